#pragma once
#include <future>
#include <map>

#include "core/paint/paint_surface.h"
#include "games/colouring/pads/colouring_page.h"

/// The paper on a pad: a page with the child's paint and stickers on it.
class PageSheet : public Component {
public:
    COMPONENT(PageSheet, Component, canvas, lines, stickerPlace, flight, keepsPages)
    Ref<PaintSurface> canvas;
    Ref<Sprite> lines;         ///< the page's lines, over the paint
    Ref<Object> stickerPlace;  ///< holds an object for each page, and that the stickers
    AudioClip flight;
    bool keepsPages = false;  ///< each is found as it was left, until the scene ends; else it begins clean
    ColouringPage page;       ///< the one that lies there

    void created() override;
    void lay(const ColouringPage& to);
    void putAway();
    /// It folds towards one side, and the other page, or a new sheet of the same, unfolds from there.
    Routine turnPage(ColouringPage to, bool isBack);
    /// The one before or after it, round and round.
    const ColouringPage& beside(const std::vector<ColouringPage>& pages, bool isBack) const;
    /// Where its stickers belong.
    Ref<Object> stickers() const { return works.at(page.name).stickers; }

    /// So much of it is seen between the tools.
    static Vec2 seen();

private:
    struct Work {
        std::shared_future<std::string> paint;  ///< packed, as it is large; none where there was never any
        Ref<Object> stickers;
    };
    std::map<std::string, Work> works;  ///< by the pages' names
};
