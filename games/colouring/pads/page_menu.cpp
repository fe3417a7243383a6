#include "games/colouring/pads/page_menu.h"

#include "core/pictures/picture_folder.h"
#include "engine/background.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/texture_from_server.h"
#include "games/colouring/pads/colouring_pad.h"
#include "games/colouring/pads/page_downloader.h"

void PageMenu::created() {
    if (instance.get() != this) return remove();
    if (PageDownloader::instance)
        PageDownloader::instance->onDownload.listen(this, [this](const std::string& file) { run(addStored(file)); });
}

void PageMenu::started() {
    beginGame();
    help->takeTime();  // most children know what to do with pictures
    if (blank) add({.card = blank});
    for (auto& page : pages) add(page);
    if (!PageDownloader::instance) return;
    PageDownloader::instance->lookForNew(static_cast<int>(pages.size()));
    for (auto& file : PageDownloader::instance->downloadedPages()) run(addStored(file));
}

/// Pages are large, so another thread reads them, one at a time and in their order. One that cannot be read has no place in the
/// menu.
Routine PageMenu::addStored(std::filesystem::path file) {
    co_await until([this] { return !std::exchange(isReading, true); });
    auto coming = inBackground([file] { return decodeFromServer(readFile(file).value_or(""), ColouringPage::small); });
    co_await until([&coming] { return coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    isReading = false;
    if (Texture small = coming.get()) add({.name = file.stem(), .card = fittedInto(ColouringPage::small, small), .file = file});
}

/// To a page, as long as none is open.
HelpingHand::Move PageMenu::nextMove() {
    if (!ColouringPad::instance->menu->isShown()) return {};
    for (auto& card : findAll<PageCard>())
        if (!card->page.name.empty() && mainCamera()->view().holds(card->position())) return {card};
    return {};
}

void PageMenu::add(const ColouringPage& page) {
    PageCard::add(card, cards, page)->onTap.listen(this, [page] { ColouringPad::instance->openPage(page); });
}
