#pragma once
#include <future>
#include <map>
#include <string>
#include <vector>

#include "engine/texture.h"

/// What a child has painted on the pages of a pad. It stays on the device, so that each page is found as it was left.
class KeptPages {
public:
    struct Sticker {
        std::string picture;
        Vec2 place;
    };
    struct Work {
        Texture paint;  ///< none where the page is untouched
        std::vector<Sticker> stickers;
    };

    std::string pad;  ///< each pad has its own

    ~KeptPages() { finish(); }

    /// Another thread packs and writes it.
    void keep(const std::string& page, const Work& work);
    void keepCard(const std::string& page, const Texture& card);
    void forget(const std::string& page);
    Work read(const std::string& page);
    /// How it looked, small; none where the page is untouched.
    Texture card(const std::string& page) const;
    /// Waits until all is written.
    void finish();

private:
    std::filesystem::path file(const std::string& page, const char* ending) const;
    std::future<void> writing;
    std::map<std::string, Texture> newCards;
};
