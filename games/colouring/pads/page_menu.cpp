#include "games/colouring/pads/page_menu.h"

#include "core/ads/ad_manager.h"
#include "core/pictures/picture_folder.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/camera.h"
#include "games/colouring/pads/colouring_pad.h"
#include "games/colouring/pads/page_downloader.h"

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

void PageMenu::add(const ColouringPage& page) {
    PageCard::add(level, levelParent, page)->onTap.listen(this, [page] { ColouringPad::instance->setBgImage(page); });
}
