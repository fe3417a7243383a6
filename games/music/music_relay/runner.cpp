#include "games/music/music_relay/runner.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "games/music/music_relay/music_relay_manager.h"

namespace music_relay {

namespace {
constexpr std::array<const char*, 6> styles{"Jet", "Jump", "LogWalk", "Scuba", "SandJumpReverse", "UndergroundWalk"};
}

void MusicRelay_JumpCharacterController::PlayCharecterAnimation(const std::string& state) {
    object().child(0)->get<Animator>()->play(state);
}

void MusicRelay_JumpCharacterController::EnterLane(int lane) {
    PlayCharecterAnimation(styles.at(lane));
    copyAt(puff, position());
}

int MusicRelay_JumpCharacterController::SoundSet(int lane) const {
    if (lane != 1 || musicType == EnumType::piano) return lane;
    return 6 + static_cast<int>(musicType);
}

void MusicRelay_JumpCharacterController::frame() {
    if (!isRunning) return;
    for (auto& collider : collidersInBox(position(), {1.4f, 1.9f}))
        if (auto item = collider->get<Collectable>(); item && !item->isLeaving()) {
            MusicRelayManager::instance->callback.OnPopParticleSpawned(item->objectPointer());
            item->destroy();
        }
}

void MusicRelay_JumpCharacterController::pressed() {
    if (isRunning) return;
    MusicRelayManager::instance->laneAudio->PlayNote(SoundSet(1), randomInt(0, 8));
    punchScale(object().child(0), {0.12f, -0.1f}, 0.4f);
}

void Resident::pressed() {
    auto& relay = *MusicRelayManager::instance;
    if (relay.isCharacterScroll) return;
    relay.laneAudio->PlayNote(lane, randomInt(0, 8));
    get<Animator>()->play("note");
}

std::string MusicRelay_JumpCharacterController::mistakeInScene() const {
    auto animator = object().children().empty() ? nullptr : object().child(0)->get<Animator>();
    if (!animator) return "its first child has no animator";
    for (auto& state : styles)
        if (!animator->knows(state)) return std::string("its animator does not know ") + state;
    return {};
}

}  // namespace music_relay
