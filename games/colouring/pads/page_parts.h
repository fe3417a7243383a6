#pragma once
#include <future>

#include "games/colouring/pads/colouring_page.h"

/// Which of the figures and things that are drawn on a page each pixel of its paint belongs to.
class PageParts {
public:
    /// A moment later another thread has found out. A page that is no drawing of the app has no parts.
    void find(const ColouringPage& page);
    /// Whether there are any by now.
    bool areKnown();
    /// 0 is the land behind all others.
    int at(int x, int y) const;

private:
    struct Piece {
        std::string picture;
        Rect box;
        Affine toPaint;  ///< from places on it to pixels of the page
        uint8_t part;
    };
    static std::vector<uint8_t> lookAt(const std::vector<Piece>& pieces);
    std::vector<uint8_t> parts;
    std::future<std::vector<uint8_t>> coming;
    int waited = 0;
};
