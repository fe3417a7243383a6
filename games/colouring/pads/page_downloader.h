#pragma once
#include <filesystem>

#include "engine/event.h"
#include "engine/object.h"

/// Fetches the pages that a pad has on the content server beyond those that came with the app. What has arrived stays on the
/// device.
class PageDownloader : public Manager {
public:
    MANAGER(PageDownloader, Manager, serverBaseFolder, downloadedImageFolder)
    std::string serverBaseFolder = "ColoringPad";
    std::string downloadedImageFolder;  ///< below the app's data
    Event<std::string> onDownload;      ///< a page has arrived in this file

    /// Looks for new ones, if there is any network. Their numbers follow those of the built-in pages.
    void lookForNew(int builtInPages);
    /// Those that arrived earlier, by their numbers.
    std::vector<std::filesystem::path> downloadedPages() const;

    void created() override;

private:
    Routine fetchNew(int builtInPages);
    Routine fetchPage(int number);
    std::string address(const std::string& file) const;
    std::filesystem::path folder() const;

    bool isStoring = false;  ///< one page at a time, as each takes much memory until it is packed again
};
