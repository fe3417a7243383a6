#pragma once
#include <filesystem>
#include <functional>
#include <string>

/// What is handed to other apps.
struct Sharing {
    std::filesystem::path picture;  ///< empty for words alone
    std::string subject, text, link;
};

/// What became of it, and which app took it, if the device says so.
struct Shared {
    enum Result { notAvailable, cancelled, shared, pictureSaved, textCopied } result;
    std::string app;
};

/// Opens the device's list of apps that take something. A desktop has none: it saves the picture among the user's own, or
/// copies the words.
extern std::function<void(const Sharing& what, std::function<void(const Shared&)> done)> share;
