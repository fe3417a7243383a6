#include "games/music/piano_party/band_member.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/piano_party/piano_party.h"

namespace piano_party {

void BandMember::started() {
    animator = object().child(0)->get<Animator>();
    perform();
}

void BandMember::fallSilent() {
    PianoPartyGame& scene = *PianoPartyGame::instance;
    scene.band->leave(std::exchange(part, {}));
    if (auto spot = scene.spotAt(position())) animator->play(spot->state + "_idle");
}

void BandMember::perform() {
    fallSilent();
    PianoPartyGame& scene = *PianoPartyGame::instance;
    auto spot = scene.spotAt(position());
    if (!spot || !isPlayingInstrument) return;
    part = spot->loop ? spot->loop : singing;
    scene.band->join(part);
    scene.band->lead(animator, spot->state);
}

void BandMember::pressed() {
    if (PianoPartyGame::instance->isAnybodyOnTheWay()) return;
    fallSilent();
    Drag::pressed();
    animator->play("lifted");
}

void BandMember::released() {
    if (!isDragged) return;
    PianoPartyGame& scene = *PianoPartyGame::instance;
    auto spot = scene.spotAt(position());
    bool hasStayed = spot && spot == scene.spotAt(homePlace) && !isTouchLost();
    bool isTapped = isOnlyTapped() || hasStayed;
    auto isOther = [this](BandMember& one) { return &one != this; };
    auto partner = isLetGo() && !isTapped ? firstUnder<BandMember>(isOther, {0.001f, 2}) : nullptr;
    endHold();  // only now, since the finger that holds it points at the partner, too
    if (isTapped) isPlayingInstrument = !isPlayingInstrument;
    if (!partner) {
        if (!isTapped) isPlayingInstrument = false;
        return glideHome();
    }
    copyAt(objectTemplate("core/effects/success"), position());
    playRight();
    onAccepted(this);
    scene.hasSwapped = true;
    Vec2 home = homePlace;
    hopTo(partner->homePlace);
    partner->hopTo(home);
}

void BandMember::hopTo(Vec2 spot) {
    homePlace = spot;
    if (isDragged) return;  // it gets there when the child lets it go
    stay();
    changing.stop();
    changing = run(hop());
}

Routine BandMember::hop() {
    fallSilent();
    setCollider(false);
    animator->play("leap");
    co_await jump(this, homePlace, 1.3f, 1, 0.5f);
    arrivedHome();
}

void BandMember::arrivedHome() {
    Drag::arrivedHome();
    perform();
}

}  // namespace piano_party
