#pragma once
#include <filesystem>

#include "engine/event.h"
#include "engine/object.h"

/// Fetches the pages that a pad has on the content server beyond those that came with the app. What has arrived stays on the
/// device.
class DownloadDataFromServer : public Manager {
public:
    MANAGER(DownloadDataFromServer, Manager, serverBaseFolder, DownloadedImageFolder)
    std::string serverBaseFolder = "ColoringPad";
    std::string DownloadedImageFolder;  ///< below the app's data
    Event<std::string> OnDownload;      ///< a page has arrived in this file

    /// Looks for new ones, if there is any network. Their numbers follow those of the built-in pages.
    void DownloadText(int builtInPages);
    /// Those that arrived earlier, by their numbers.
    std::vector<std::filesystem::path> downloadedPages() const;

    void created() override;

private:
    Routine DownloadTxt(int builtInPages);
    Routine DownloadImg(int number);
    std::string address(const std::string& file) const;
    std::filesystem::path folder() const;
};
