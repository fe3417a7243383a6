#include "games/colouring/pads/page_menu.h"

#include "core/ads/ad_manager.h"
#include "core/pictures/picture_folder.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/camera.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/page_downloader.h"

// ---- A page

void OnMenuButtonClick::showCard() {
    Texture painted = PadController::instance->keptPages.card(page.name);
    image->picture = painted ? fittedInto(ColouringPage::small, painted) : page.card;
}

void OnMenuButtonClick::tapped() {
    SoundManager::instance->PlayButtonSound();
    PadController::instance->SetBgImage(page);
}

// ---- The menu

void SceneManagerColoringPad::created() {
    if (instance.get() != this) return remove();
    if (DownloadDataFromServer::instance)
        DownloadDataFromServer::instance->OnDownload.listen(this, &SceneManagerColoringPad::LoadImage);
}

void SceneManagerColoringPad::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    help->takeTime();  // most children know what to do with pictures
    if (hasBanner) AdManager::instance->ShowBanner();
    LoadLevel();
    if (!DownloadDataFromServer::instance) return;
    DownloadDataFromServer::instance->DownloadText(static_cast<int>(allSprite.size()));
    LoadDownloadedLevel();
}

void SceneManagerColoringPad::LoadLevel() {
    if (blank) add({.card = blank});
    for (auto& page : allSprite) add(page);
}

void SceneManagerColoringPad::LoadDownloadedLevel() {
    for (auto& file : DownloadDataFromServer::instance->downloadedPages()) LoadImage(file.string());
}

void SceneManagerColoringPad::LoadImage(std::string path) { run(addStored(path)); }

/// Pages are large, so another thread reads them, in their order. One that cannot be read has no place in the menu.
Routine SceneManagerColoringPad::addStored(std::string path) {
    auto coming = inBackground([path] {
        constexpr float width = ColouringPage::small.x * 108;
        Texture picture = Texture::read(path);
        if (!picture) return picture;
        float share = width / static_cast<float>(picture.width());
        return picture.scaled(static_cast<int>(width), std::max(1, static_cast<int>(picture.height() * share)));
    });
    co_await until([&coming] { return coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    if (Texture card = coming.get())
        add({.name = std::filesystem::path(path).stem(), .card = fittedInto(ColouringPage::small, card), .file = path});
}

/// To a page, as long as none is open.
HelpingHand::Move SceneManagerColoringPad::nextMove() {
    if (!PadController::instance->imageSelectMenu->isShown()) return {};
    for (auto& card : findAll<OnMenuButtonClick>())
        if (!card->page.name.empty() && mainCamera()->view().holds(card->position())) return {card};
    return {};
}

/// Two rows, which go on to the right.
void SceneManagerColoringPad::add(const ColouringPage& page) {
    constexpr Vec2 apart{4.6f, 4.05f};
    int place = static_cast<int>(levelParent->children().size());
    auto button = copy(level, levelParent);
    button->object().name = std::to_string(count++);
    button->object().setLocalPosition({static_cast<float>(place / 2) * apart.x, (place % 2 ? -0.5f : 0.5f) * apart.y});
    button->page = page;
    button->showCard();
}
