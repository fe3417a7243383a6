/*
 * Places the guests anew when the screen's width has changed, and hides those that do not fit
 * between its edges.
 */
#include "games/music/side_guests.h"

#include "engine/collider.h"

void SideGuests::follow() {
    if (float now = screenWidth(); now == std::exchange(width, now)) return;
    for (Ref<Object> guest : object().children()) {
        auto anchor = guest->get<Anchor>();
        if (!anchor) continue;
        guest->show();
        anchor->follow();
        Rect place = guest->get<Collider>()->bounds();
        // With screen at 8, a guest from 6 to 9 is hidden.
        guest->setShown(-anchor->screen <= place.min.x && place.max.x <= anchor->screen);
    }
}
