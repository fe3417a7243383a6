#include "games/music/piano_party/great_wave.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/motion.h"
#include "engine/visual.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

namespace {
constexpr Vec2 below{0, -7};
constexpr int beforeInstruments = 2;
constexpr float reaches = 0.5f;  ///< so many seconds until it stands over the deck

/// As they are drawn: the wave runs down to the right, the others are part of a great circle.
constexpr float steepness = 0.14f, circle = 24.5f;
constexpr float inDegrees = 57.3f;
}  // namespace

float GreatWave::surfaceAt(float x) const { return ride == 0 ? -0.75f - steepness * x : -0.5f - x * x / (2 * circle); }
float GreatWave::slopeAt(float x) const { return -inDegrees * (ride == 0 ? steepness : x / circle); }

void GreatWave::come() {
    if (isRolling()) return;
    auto& band = SceneManagerPianoParty::instance->allCharacter;
    while (boards.size() < band.size()) boards.push_back(copy(board, this));
    for (auto& one : band) shiftOrder(one, beforeInstruments);
    for (size_t i = 0; i < rides.size(); i++) rides[i]->setShown(i == ride);
    for (auto& one : boards) one->setShown(ride == 0);
    object().show();
    object().setPosition(below);
    move(this, {}, 1.6f).ease(Ease::quadOut);  // no higher, as heads would leave the picture
    play(sound);
    after(reaches, [this] {
        for (auto& one : drowned) one->hide();
    });
    after(7, &GreatWave::leave);
}

void GreatWave::swell() {
    if (isRolling() && !motion::isAnyRunning(this)) punch(this, {0, 0.45f}, 0.5f);
}

void GreatWave::leave() {
    auto& scene = *SceneManagerPianoParty::instance;
    bool isLast = ride + 1 == rides.size();
    scene.travelTo(isLast ? -1 : static_cast<int>(ride));
    for (auto& one : drowned) one->show();
    move(this, below, 0.8f).ease(Ease::quadIn).then([this] {
        frame();
        object().hide();
        for (auto& one : SceneManagerPianoParty::instance->allCharacter) shiftOrder(one, -beforeInstruments);
    });
    after(0.9f, [this, isLast] {
        ride = (ride + 1) % rides.size();
        if (isLast) SceneManagerPianoParty::instance->comeHome();
    });
}

/// Whoever it reaches is lifted off the deck.
void GreatWave::frame() {
    constexpr float deck = -1.5f;
    auto& band = SceneManagerPianoParty::instance->allCharacter;
    for (size_t i = 0; i < boards.size(); i++) {
        float x = band[i]->position().x, surface = position().y + surfaceAt(x);
        bool isAfloat = surface > deck;
        band[i]->characterAnim->object().setLocalPosition({0, std::max(deck, surface)});
        band[i]->characterAnim->object().setLocalTurn(isAfloat ? slopeAt(x) : 0);
        boards[i]->setPosition({x, surface});
    }
}

}  // namespace piano_party
