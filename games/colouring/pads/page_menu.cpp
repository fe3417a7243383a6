#include "games/colouring/pads/page_menu.h"

#include "core/ads/ad_manager.h"
#include "core/pictures/picture_folder.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/camera.h"
#include "games/colouring/pads/colouring_pad.h"
#include "games/colouring/pads/page_downloader.h"

// ---- A page

void PageCard::showCard() {
    Texture painted = ColouringPad::instance->keptPages.card(page.name);
    image->picture = painted ? fittedInto(ColouringPage::small, painted) : page.card;
}

void PageCard::tapped() {
    SoundManager::instance->playButtonSound();
    ColouringPad::instance->setBgImage(page);
}

// ---- The menu

void PageMenu::created() {
    if (instance.get() != this) return remove();
    if (PageDownloader::instance) PageDownloader::instance->onDownload.listen(this, &PageMenu::loadImage);
}

void PageMenu::started() {
    SoundManager::instance->playMusic(music, true);
    enterGame();
    help->takeTime();  // most children know what to do with pictures
    if (hasBanner) AdManager::instance->showBanner();
    loadLevel();
    if (!PageDownloader::instance) return;
    PageDownloader::instance->downloadText(static_cast<int>(pages.size()));
    loadDownloadedLevel();
}

void PageMenu::loadLevel() {
    if (blank) add({.card = blank});
    for (auto& page : pages) add(page);
}

void PageMenu::loadDownloadedLevel() {
    for (auto& file : PageDownloader::instance->downloadedPages()) loadImage(file.string());
}

void PageMenu::loadImage(std::string path) { run(addStored(path)); }

/// Pages are large, so another thread reads them, in their order. One that cannot be read has no place in the menu.
Routine PageMenu::addStored(std::string path) {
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
HelpingHand::Move PageMenu::nextMove() {
    if (!ColouringPad::instance->imageSelectMenu->isShown()) return {};
    for (auto& card : findAll<PageCard>())
        if (!card->page.name.empty() && mainCamera()->view().holds(card->position())) return {card};
    return {};
}

/// Two rows, which go on to the right.
void PageMenu::add(const ColouringPage& page) {
    constexpr Vec2 apart{4.6f, 4.05f};
    int place = static_cast<int>(levelParent->children().size());
    auto button = copy(level, levelParent);
    button->object().name = std::to_string(count++);
    button->object().setLocalPosition({static_cast<float>(place / 2) * apart.x, (place % 2 ? -0.5f : 0.5f) * apart.y});
    button->page = page;
    button->showCard();
}
