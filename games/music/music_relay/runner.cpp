#include "games/music/music_relay/runner.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "games/music/music_relay/music_relay_manager.h"

namespace music_relay {

namespace {
constexpr std::array<const char*, 6> styles{"Jet", "Jump", "LogWalk", "Scuba", "SandJumpReverse", "UndergroundWalk"};
constexpr Vec2 onFoot{0, -1}, onBack{-0.1f, -0.75f};  // where its figure stands
}  // namespace

void Runner::playCharacterAnimation(const std::string& state) { object().child(0)->get<Animator>()->play(state); }

void Runner::enterLane(int lane) {
    playCharacterAnimation(steed ? "Ride" : styles.at(lane));
    copyAt(puff, position());
}

void Runner::mount(Ref<Object> animal) {
    constexpr float from = -11;
    steed = copy(animal, this);
    Vec2 place = steed->localPosition();
    steed->setLocalPosition({from, place.y - 1});
    moveLocal(steed, place, 0.7f).ease(Ease::backOut);
    moveLocal(object().child(0), onBack, 0.7f).ease(Ease::backOut);
    playCharacterAnimation("Ride");
}

void Runner::getOff() {
    constexpr float away = 18;
    if (!steed) return;
    auto animal = std::exchange(steed, nullptr);
    moveLocal(object().child(0), onFoot, 0.3f);
    animal->setParent(object().parent());
    motion::moveBy(animal, {away, 1.5f}, 1.4f).ease(Ease::quadIn).then([animal] { animal->destroy(); });
}

int Runner::soundSet(int lane) const {
    if (lane != 1 || musicType == RunnerVoice::piano) return lane;
    return 6 + static_cast<int>(musicType);
}

void Runner::frame() {
    if (!isRunning) return;
    Vec2 reach = steed ? Vec2{4.2f, 3.6f} : Vec2{1.4f, 1.9f};
    for (auto& collider : collidersInBox(position(), reach))
        if (auto item = collider->get<Collectable>()) {
            collider->setOn(false);
            MusicRelayManager::instance->callback.onPickedUp(item->objectPointer());
        }
}

void Runner::pressed() {
    if (isRunning) return;
    MusicRelayManager::instance->laneAudio->playNote(soundSet(1), randomInt(0, 8));
    punchScale(object().child(0), {0.12f, -0.1f}, 0.4f);
}

void Resident::pressed() {
    auto& relay = *MusicRelayManager::instance;
    if (relay.areLanesOpen) return;
    relay.laneAudio->playNote(lane, randomInt(0, 8));
    get<Animator>()->play("note");
}

std::string Runner::mistakeInScene() const {
    auto animator = object().children().empty() ? nullptr : object().child(0)->get<Animator>();
    if (!animator) return "its first child has no animator";
    for (auto& state : styles)
        if (!animator->knows(state)) return std::string("its animator does not know ") + state;
    return {};
}

}  // namespace music_relay
