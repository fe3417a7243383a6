#include "games/music/tales/shadow_play.h"

#include "core/sound_manager/sound_manager.h"

namespace tales {

void ShadowPlay::answer() {
    bool wasKnown = friends.at(who)->object().isShown();
    (wasKnown ? friends : shadows).at(who)->object().hide();
    if (wasKnown) who = (who + 1) % shadows.size();
    if (!wasKnown) met++;
    auto seen = wasKnown ? shadows.at(who) : friends.at(who);
    seen->object().show();
    seen->play(wasKnown ? "dance" : "clap");
    punchScale(seen, {0.1f, 0.14f}, 0.5f);
    play(wasKnown ? next : voices.at(who), {.overlaps = true});
    if (!wasKnown) copyAt(objectTemplate("core/effects/success"), seen->position() + Vec2{0, 2});
}

}  // namespace tales
