#include "games/colouring/pads/page_downloader.h"

#include <array>
#include <charconv>

#include "core/links/content_server.h"
#include "engine/background.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/texture_from_server.h"
#include "engine/web.h"

namespace fs = std::filesystem;

namespace {

/// The number that the text is, apart from white space around it; 0 if it is none.
int numberIn(const std::string& text) {
    constexpr auto space = " \t\r\n";
    size_t first = std::min(text.find_first_not_of(space), text.size());
    int number = 0;
    auto [end, error] = std::from_chars(text.data() + first, text.data() + text.size(), number);
    bool isAlone = text.find_first_not_of(space, static_cast<size_t>(end - text.data())) == std::string::npos;
    return error == std::errc() && isAlone ? number : 0;
}

}  // namespace

void PageDownloader::created() {
    if (instance.get() != this) remove();
}

fs::path PageDownloader::folder() const { return dataFolder() / downloadedImageFolder; }

std::string PageDownloader::address(const std::string& file) const {
    return onContentServer("/wp-content/uploads/NibbletonGames/" + serverBaseFolder + "/" + file);
}

std::vector<fs::path> PageDownloader::downloadedPages() const {
    std::error_code error;
    fs::create_directories(folder(), error);
    std::vector<fs::path> pages;
    for (auto& entry : fs::directory_iterator(folder(), error))
        if (entry.path().extension() == ".png") pages.push_back(entry.path());
    std::ranges::sort(pages, {}, [](auto& page) { return std::pair(numberIn(page.stem()), page.string()); });
    return pages;
}

void PageDownloader::lookForNew(int builtInPages) {
    if (isNetworkReachable() && !address("").empty()) run(fetchNew(builtInPages));
}

Routine PageDownloader::fetchNew(int builtInPages) {
    auto request = web.get(address("0.txt"));
    co_await until([&request] { return request.isDone(); });
    if (!request.answer().isGood()) {
        log("download error");
        co_return;
    }
    constexpr int most = 1000;  // no pad has so many; a damaged number would keep it asking for ever
    int last = numberIn(request.answer().body);
    if (last > most) co_return log("there cannot be " + std::to_string(last) + " pages");
    auto stored = downloadedPages();
    if (last == static_cast<int>(stored.size())) co_return;
    std::array<RoutineHandle, 4> underWay;  // each page takes memory until it is stored
    for (int page = builtInPages + 1; page <= last; page++) {
        bool isThere = std::ranges::count(stored, folder() / (std::to_string(page) + ".png")) > 0;
        if (!isThere) {
            auto& place = underWay[static_cast<size_t>(page) % underWay.size()];
            if (place.isRunning()) co_await place;
            place = run(fetchPage(page));
        }
        co_await seconds(0.1f);
    }
}

Routine PageDownloader::fetchPage(int number) {
    auto request = web.get(address(std::to_string(number) + ".png"));
    co_await until([&request] { return request.isDone(); });
    fs::path file = folder() / (std::to_string(number) + ".png");
    co_await until([this] { return !std::exchange(isStoring, true); });
    std::string bytes = request.answer().isGood() ? request.answer().body : std::string();
    auto storing = inBackground([bytes, file] {
        Texture page = bytes.empty() ? Texture() : decodeFromServer(bytes);
        return page && page.writePng(file);
    });
    co_await until([&storing] { return storing.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    isStoring = false;
    if (storing.get())
        onDownload(file.string());
    else
        log("download error");
}
