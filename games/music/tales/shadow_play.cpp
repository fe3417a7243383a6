#include "games/music/tales/shadow_play.h"

#include "core/sound_manager/sound_manager.h"

namespace tales {

void ShadowPlay::answer() {
    play(click, {.overlaps = true});
    shadows.at(shown)->object().hide();
    shown = (shown + 1) % shadows.size();
    auto next = shadows[shown];
    next->object().show();
    next->play("dance");
    punchScale(next, {0.1f, 0.14f}, 0.5f);
}

}  // namespace tales
