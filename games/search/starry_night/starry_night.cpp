#include "games/search/starry_night/starry_night.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/sprite_animation.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace starry_night {

constexpr int inFrontOfStars = 500, inFrontOfMoon = 600;
constexpr float monkeyMoves = 1;  // seconds

// ---- A star

void Star::pressed() {
    StarryNightGame::instance->starTapped();
    copyAt(objectTemplate("core/effects/success"), position());
    playClick();
    auto constellation = object().getAbove<Constellation>();
    constellation->run(constellation->flyTo(number));

    get<Collider>()->setOn(false);
    for (auto& twinkle : object().allBelow<SpriteAnimation>()) {
        twinkle->stopRoutines();
        twinkle->remove();
    }
    get<Sprite>()->picture = Picture("night-star 1.35");  // it may have blinked
    motion::stopAll(this);
    scaleTo(this, 0.5f, 0.2f);
}

/// Who draws from star to star with one finger gets on as well.
void Star::hovered() {
    if (!GameManager::instance->worldLock) pressed();
}

// ---- A constellation

void Constellation::created() {
    auto add = [this](const std::string& name, Vec2 place) {
        auto made = copy(objectTemplate("games/search/starry_night/" + name), &object());
        made->setLocalPosition(place);
        return made;
    };
    Vec2 from = outline.back();
    for (Vec2 place : outline) {
        marks.push_back(add("mark", place)->get<Sprite>());
        ahead.push_back(add("ahead", {})->get<LineDrawing>());
        flown.push_back(add("flown", {})->get<LineDrawing>());
        ahead.back()->points = flown.back()->points = {from, place};
        stars.push_back(add("star", place)->get<Sprite>());
        stars.back()->get<Star>()->number = static_cast<int>(stars.size());
        from = place;
    }
    rocket = add("rocket", from);
    ahead[0]->show();
    stars[0]->show();
}

Routine Constellation::flyTo(int number) {
    play(StarryNightGame::instance->rocketSound);
    Vec2 star = stars.at(number - 1)->object().localPosition();
    Vec2 way = star - rocket->localPosition();
    turnTo(rocket, way.angle() - 90, 0.25f);
    co_await moveLocal(rocket, star, 1).ease(Ease::linear);
    ahead.at(number - 1)->hide();
    flown.at(number - 1)->show();
    fade(shade, shade->colour.a + 0.34f / static_cast<float>(stars.size()), 0.6f);
    if (number == static_cast<int>(stars.size())) {
        co_await lightUp();
    } else {
        stars.at(number)->show();
        ahead.at(number)->show();
    }
}

void Constellation::dance() { sleeper->object().getBelow<Figure>()->get<Animator>()->play("happy"); }

Routine Constellation::lightUp() {
    play(StarryNightGame::instance->wakeSound, {.overlaps = true});
    fade(sleeper, 1, 0.8f);
    fade(shade, 0, 0.8f);
    for (auto& star : stars) {
        copyAt(objectTemplate("core/effects/success"), star->position());
        fade(star, 0, 1);
    }
    for (auto& mark : marks) fade(mark, 0, 0.5f);
    for (auto& line : flown) fade(line, 0, 1);
    turnTo(rocket, 0, 0.25f);
    moveLocal(rocket, {rocket->localPosition().x, 10}, 2).ease(Ease::linear);
    sleeper->get<Collider>()->setOn(true);
    cheerAll();
    co_await seconds(0.5f);
    dance();
    co_await seconds(1.5f);
    play(StarryNightGame::instance->flySound, {.overlaps = true});
    move(sleeper, StarryNightGame::instance->moon->position(), 0.7f);
    co_await scaleTo(sleeper, 0, 0.7f);
    StarryNightGame::instance->goOn();
}

std::string Constellation::mistakeInScene() const { return outline.size() < 3 ? "a constellation needs stars" : ""; }

// ---- The journey

void StarryNightGame::created() {
    cam = mainCamera();
    shuffle(constellations);
    for (size_t i = 0; i < places.size(); i++) {
        constellations.at(i)->setPosition(places[i]->position());
        constellations[i]->show();
    }
    hand->startPlace = hand->endPlace = constellations.at(0)->stars[0]->position() + Vec2{0.8f, -0.8f};
}

void StarryNightGame::started() {
    beginGame();
    run(enter());
}

Routine StarryNightGame::enter() {
    shiftOrder(monkey, inFrontOfStars);
    co_await moveLocal(monkey, {3.5f, monkey->localPosition().y}, 1.6f);
    move(cam, places.at(0)->position(), 2.4f).after(0.3f);
    letMonkeyWait(1.7f).then([this] {
        if (!hasTapped) hand->show();
    });
}

void StarryNightGame::starTapped() {
    hasTapped = true;
    hideHint();
}

/// The star that is awake, once the view has come to rest there.
HelpingHand::Move StarryNightGame::nextMove() {
    if (finishedCount == static_cast<int>(places.size()) || hand->object().isShown() ||
        distance(cam->position(), places.at(finishedCount)->position()) > 0.1f)
        return {};
    for (auto& star : constellations.at(finishedCount)->stars)
        if (star->object().isShown() && star->get<Collider>()->isOn()) return {star};
    return {};
}

/// Small, in its corner. The tween that is handed back ends when it is there.
Tween StarryNightGame::letMonkeyWait(float delay) {
    moveLocal(monkey, waitingPlace->localPosition(), monkeyMoves).after(delay);
    return scaleMonkey(0.4f, delay);
}

Tween StarryNightGame::scaleMonkey(float scale, float delay) {
    return scaleTo(monkey, scale, monkeyMoves).after(delay).onStart([this] { play(monkeySound, {.overlaps = true}); });
}

void StarryNightGame::goOn() {
    move(monkey, places.at(finishedCount)->position() + Vec2{3, 0}, monkeyMoves);
    scaleMonkey(1, 0);
    monkey->getBelow<Onlooker>()->cheer();
    finishedCount++;
    copyAt(objectTemplate("core/effects/success"), moon->position());
    punchScale(moon, {0.3f, 0.3f}, 0.8f);
    number(moonLight->fill, static_cast<float>(finishedCount) / static_cast<float>(places.size()), 0.5f,
           [this](float share) { moonLight->fill = share; });
    if (finishedCount == static_cast<int>(places.size())) {
        run(celebrate());
    } else {
        move(cam, places.at(finishedCount)->position(), 1.3f).after(monkeyMoves);
        letMonkeyWait(1.3f);
    }
}

/// The monkey flies on. The full moon comes into the middle, and all whom the child has woken dance around it.
Routine StarryNightGame::celebrate() {
    co_await seconds(1.2f);
    play(wakeSound, {.overlaps = true});
    moveLocal(moon, {0, 1.2f}, 1.2f).ease(Ease::sineInOut);
    scaleTo(moon, 2.8f, 1.2f).ease(Ease::sineInOut);
    co_await moveLocal(monkey, {20, 1.5f}, 2).ease(Ease::quadIn);
    for (size_t i = 0; i < partyPlaces.size(); i++) {
        playClick();
        auto& shape = constellations[i]->sleeper;
        shiftOrder(shape, inFrontOfMoon);
        shape->setPosition(moon->position());
        move(shape, partyPlaces[i], 0.6f).ease(Ease::backOut);
        scaleTo(shape, 0.54f, 0.5f);
        co_await seconds(0.3f);
    }
    for (int round = 0; round < 3; round++) {
        for (size_t i = 0; i < partyPlaces.size(); i++) {
            constellations[i]->dance();
            jump(constellations[i]->sleeper, partyPlaces[i], 0.5f, 1, 0.5f).after(0.1f * static_cast<float>(i));
        }
        if (round == 0) gameOver();
        co_await seconds(1.6f);
    }
}

std::string StarryNightGame::mistakeInScene() const {
    if (constellations.size() < places.size()) return "there are more places than constellations";
    if (partyPlaces.size() > places.size()) return "more pictures are shown at the end than are found";
    return "";
}

}  // namespace starry_night
