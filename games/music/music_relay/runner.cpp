/*
 * Turns the lane of a runner into an animation and a set of sounds, and tells the rest of the
 * relay through RelayEvents what it meets and which notes it wants. The song player listens there
 * and does the sounding. Taps and running exclude each other: a runner sings only off its run, and
 * a resident only while the lanes are closed.
 */
#include "games/music/music_relay/runner.h"

#include "engine/collider.h"
#include "games/music/music_relay/relay_events.h"

namespace music_relay {

namespace {
// The index is the lane, so the order matters; mistakeInScene() checks that the animator knows all
// six.
constexpr std::array<const char*, 6> styles{"jet", "hop", "log", "dive", "sand", "cave"};
}

void Runner::act(const std::string& state) { object().child(0)->get<Animator>()->play(state); }

void Runner::enterLane(int lane) {
    act(styles.at(lane));
    copyAt(puff, position());
    RelayEvents::onSoundsChanged(soundSet(lane));
}

// Only lane 1 depends on the voice: cow gives 6, cat 7 and frog 8, while the piano keeps set 1. A
// frog in lane 3 still uses set 3.
int Runner::soundSet(int lane) const {
    if (lane != 1 || voice == Voice::piano) return lane;
    return 6 + static_cast<int>(voice);
}

void Runner::frame() {
    if (!isRunning) return;
    // An item in the box is reported anew in each frame until it is leaving.
    for (auto& collider : collidersInBox(position(), {1.4f, 1.9f}))
        if (auto item = collider->get<Collectable>(); item && !item->isLeaving()) RelayEvents::onCollected(item->objectPointer());
}

void Runner::pressed() {
    if (!isRunning) sing();
}

void Runner::sing() {
    RelayEvents::onNoteWanted(soundSet(1), randomInt(0, 8));
    punchScale(object().child(0), {0.12f, -0.1f}, 0.4f);
}

void Resident::created() {
    RelayEvents::onLanesOpen.listen(this, [this](bool areOpen) { isBusy = areOpen; });
}

void Resident::pressed() {
    if (isBusy) return;
    RelayEvents::onNoteWanted(lane, randomInt(0, 8));
    if (auto animator = get<Animator>(); animator->knows("note"))
        animator->playAnew("note");
    else
        punchScale(this, {0.12f, -0.1f}, 0.4f);
}

std::string Runner::mistakeInScene() const {
    auto animator = object().children().empty() ? nullptr : object().child(0)->get<Animator>();
    if (!animator) return "its first child has no animator";
    for (auto& state : styles)
        if (!animator->knows(state)) return std::string("its animator does not know ") + state;
    return {};
}

}  // namespace music_relay
