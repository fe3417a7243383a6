#pragma once
#include "engine/event.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"
#include "games/colouring/pads/colouring_page.h"

/// A page to choose, as it is before anybody has coloured it.
class PageCard : public Tappable {
public:
    COMPONENT(PageCard, Tappable, image, frames)
    ColouringPage page;
    Ref<Sprite> image;
    std::vector<Picture> frames;  ///< in which the cards hang, one after the other; or all in that of the template
    Event<> onTap;

    /// One more, behind those that are there. They lie in two rows, which go on to the right.
    static Ref<PageCard> add(const Ref<PageCard>& original, const Ref<Object>& menu, const ColouringPage& page);

protected:
    void tapped() override;
};
