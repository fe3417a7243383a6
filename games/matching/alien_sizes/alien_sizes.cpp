#include "games/matching/alien_sizes/alien_sizes.h"

#include "core/drag/drag.h"
#include "core/game_frame/closing_circle.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace alien_sizes {

namespace {
constexpr int heldInFront = 1200;
constexpr float width = 4.1f, gap = 0.55f;  // those of the largest, and between all
// Heights: first those on the ground, then those in the sky.
constexpr float aboveView = 12, floating = 2.4f, parked = -2, belowView = -10;
constexpr float sky = 24, beforePlanets = 26, farAway = 35, planetsFrom = 16, planetsAt = 21.4f;
}  // namespace

// ---- Aliens

void Alien::created() {
    collider = get<Collider>();
    figure = object().getBelow<Figure>();
}

void Alien::floatInBubble() {
    bubble->show();
    run(bob());
}

Routine Alien::bob() {
    while (true) {
        co_await move(this, {position().x, floating + 0.3f}, 0.8f).ease(Ease::sineInOut);
        co_await move(this, {position().x, floating - 0.2f}, 0.8f).ease(Ease::sineInOut);
    }
}

void Alien::pressed() {
    auto& game = *AlienSizesGame::instance;
    isAway = true;
    game.hideHint();
    stopRoutines();
    motion::stopAll(this);
    shiftOrder(this, heldInFront);
    fromFinger = position() - touchingFinger().position();
    if (bubble->isShown()) leaveBubble();
    act("hang");
    for (auto& other : game.aliens) other->figure->lookAt(this);
    Drag::onHeld(this);
}

void Alien::leaveBubble() {
    bubble->hide();
    copyAt(objectTemplate("core/effects/pop"), position());
    play(AlienSizesGame::instance->popSound, {.overlaps = true});
}

void Alien::dragged() { setPosition(touchingFinger().position() + fromFinger); }

void Alien::released() {
    auto landing = isTouchLost() ? nullptr : landingBelow();
    if (landing && landing->id == id) return land(landing);
    if (landing) {
        play(AlienSizesGame::instance->wrongSound, {.overlaps = true});
        act("no");
        Drag::onRefused(this);
    } else
        act("giggle");
    goBack();
}

/// Below its middle, or else below the finger that has taken it by its head or its feet.
Ref<Landing> Alien::landingBelow() const {
    auto below = collidersInBox(position(), object().localScale() * 1.2f);
    std::ranges::copy(collidersAt(touchingFinger().position()), std::back_inserter(below));
    for (auto& collider : below)
        if (auto landing = collider->get<Landing>()) return landing;
    return nullptr;
}

void Alien::land(Ref<Landing> landing) {
    auto& game = *AlienSizesGame::instance;
    play(game.rightSound);
    shiftOrder(this, -heldInFront);
    object().setParent(landing);
    object().setLocalPosition(landing->seat);
    landing->get<Collider>()->setOn(false);
    isPlaced = true;
    isAway = false;
    Drag::onAccepted(this);
    act("happy");
    play(game.alienSound, {.overlaps = true});
    game.landed(std::exchange(isAboard, true));
    game.letOthersMove();
}

/// The others wait until it is there, so after a mere tap it takes no time. Another finger that has come need not wait.
void Alien::goBack() {
    if (!isTouchLost()) AlienSizesGame::instance->letNobodyMove();
    collider->setOn(false);
    moveLocal(this, startPlace, isOnlyTapped() ? 0.2f : 1).then([this] {
        shiftOrder(this, -heldInFront);
        isAway = false;
        AlienSizesGame::instance->letOthersMove();
        if (!isAboard) floatInBubble();
    });
}

// ---- The rounds

void AlienSizesGame::started() {
    beginGame();
    run(beginRound());
}

void AlienSizesGame::letNobodyMove() {
    for (auto& alien : aliens) alien->collider->setOn(false);
}

void AlienSizesGame::letOthersMove() {
    for (auto& alien : aliens) alien->collider->setOn(!alien->isPlaced && !alien->isAway);
}

/// One of each size, side by side in any order, a little to the right of the back button.
template <class Kind>
std::vector<Ref<Kind>> AlienSizesGame::deal(const std::vector<Ref<Object>>& templates, float y) {
    int count = static_cast<int>(sizes.size());
    std::vector<Ref<Kind>> dealt(sizes.size());
    float x = -5.05f;
    for (int i : draw(count, count)) {
        float half = width * sizes[i] / 2;
        auto one = copyAt(templates.at(i % templates.size()), {x + half, y});
        one->setLocalScale(sizes[i]);
        dealt[i] = one->template get<Kind>();
        dealt[i]->id = i;
        x += 2 * half + gap;
    }
    return dealt;
}

Routine AlienSizesGame::beginRound() {
    dealRound();
    co_await dropIn();
    co_await raiseUfos();
    beginPhase(ufos);
}

void AlienSizesGame::dealRound() {
    shuffle(alienTemplates);
    shuffle(sizes);
    aliens = deal<Alien>(alienTemplates, aboveView);
    planets = deal<Landing>({planet}, planetsFrom);
    ufos = deal<Landing>({ufo}, belowView);
    for (size_t i = 0; i < ufos.size(); i++) {
        ufos[i]->paint->colour = planets[i]->paint->colour = aliens[i]->colour;
        planets[i]->hide();
    }
}

Routine AlienSizesGame::dropIn() {
    letNobodyMove();
    for (auto& alien : aliens) {
        play(alienSound, {.overlaps = true});
        alien->startPlace = {alien->position().x, floating};
        move(alien, alien->startPlace, 0.6f).ease(Ease::linear).then([alien] { alien->floatInBubble(); });
        co_await seconds(0.35f);
    }
}

Routine AlienSizesGame::raiseUfos() {
    for (auto& one : ufos) {
        co_await seconds(0.25f);
        play(ufoSound, {.overlaps = true});
        move(one, {one->position().x, parked}, 0.6f).ease(Ease::linear);
    }
    co_await seconds(0.6f);
}

void AlienSizesGame::beginPhase(const std::vector<Ref<Landing>>& landings) {
    letOthersMove();
    if (roundCount == 0) hand->showWay(aliens.at(0), landings.at(0));
}

HelpingHand::Move AlienSizesGame::nextMove() {
    for (size_t i = 0; i < aliens.size(); i++)
        if (aliens[i]->collider->isWorking()) return {aliens[i], (aliens[i]->isAboard ? planets : ufos)[i]};
    return {};
}

void AlienSizesGame::landed(bool isOnPlanet) {
    if (++landedCount < static_cast<int>(aliens.size())) return;
    landedCount = 0;
    play(completeSound, {.overlaps = true});
    run(isOnPlanet ? leavePlanets() : flyToPlanets());
}

void AlienSizesGame::flyUfos(float toY, float seconds) {
    for (auto& one : ufos) move(one, {one->position().x, toY}, seconds);
}

Routine AlienSizesGame::flyToPlanets() {
    co_await seconds(0.7f);
    play(flyingSound, {.loops = true, .overlaps = true});
    flyUfos(beforePlanets, 1.7f);
    co_await move(mainCamera(), {0, sky}, 1.7f);
    hush(flyingSound);
    for (auto& one : planets) {
        co_await seconds(0.2f);
        play(planetSound, {.overlaps = true});
        one->show();
        move(one, {one->position().x, planetsAt}, 0.6f);
    }
    co_await seconds(0.6f);
    for (auto& alien : aliens) {
        alien->isPlaced = false;
        alien->startPlace = alien->object().localPosition();
    }
    beginPhase(planets);
}

Routine AlienSizesGame::leavePlanets() {
    co_await seconds(0.8f);
    play(flyingSound, {.overlaps = true});
    flyUfos(farAway, 1.2f);
    for (auto& alien : aliens) alien->act("wave");
    if (++roundCount == gameRound) {
        endCircle->get<ClosingCircle>()->closeOn(aliens[0]);
        co_return gameOver();
    }
    co_await seconds(0.7f);
    play(travelSound, {.overlaps = true});
    showThatOfTheRound(moons);
    co_await move(mainCamera(), {0, 0}, 1.5f);
    for (auto& one : ufos) one->destroy();
    for (auto& one : planets) one->destroy();
    showThatOfTheRound(skies);
    run(beginRound());
}

void AlienSizesGame::showThatOfTheRound(const std::vector<Ref<Object>>& places) {
    for (size_t i = 0; i < places.size(); i++) places[i]->setShown(static_cast<int>(i) == roundCount);
}

// ---- Scenery

void ShuffledRow::started() {
    shuffle(sizes);
    Vec2 middle = place;
    float reach = 0;  // from the middle of the last one to its edge
    for (size_t i = 0; i < sizes.size(); i++) {
        auto one = copyAt(thing, middle);
        one->setLocalScale(sizes[i]);
        float half = one->get<Collider>()->bounds().size().x / 2;
        if (i > 0) middle.x += reach + gap + half;
        one->setPosition(middle);
        reach = half;
    }
}

}  // namespace alien_sizes
