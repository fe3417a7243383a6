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

constexpr int inFrontOfMoon = 600;
constexpr float monkeyMoves = 1;

// ---- A star

void StarryNightTapOnStar::pressed() {
    if (GameManager::instance->worldLock || isPointerOverInterface()) return;
    StarryNightGame::instance->starTapped();
    copyAt(objectTemplate("core/effects/right_move"), position());
    SoundManager::instance->playButtonSound(0);
    object().getAbove<Constellation>()->activateNextStar(starId);

    get<Collider>()->setOn(false);
    for (auto& twinkle : object().allBelow<SpriteAnimation>()) {
        twinkle->stopRoutines();
        twinkle->remove();
    }
    motion::stopAll(this);
    scaleTo(this, 0.5f, 0.2f);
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
        dottedLines.push_back(add("ahead", {})->get<LineDrawing>());
        normalLines.push_back(add("flown", {})->get<LineDrawing>());
        dottedLines.back()->points = normalLines.back()->points = {from, place};
        allStar.push_back(add("star", place)->get<Sprite>());
        allStar.back()->get<StarryNightTapOnStar>()->starId = static_cast<int>(allStar.size());
        from = place;
    }
    spaceShip = add("rocket", from);
    dottedLines[0]->show();
    allStar[0]->show();
}

void Constellation::started() { StarryNightGame::instance->shapeItems.push_back(&item->object()); }

void Constellation::activateNextStar(int id) {
    play(StarryNightGame::instance->ufoSound);
    Vec2 star = allStar.at(id - 1)->object().localPosition();
    Vec2 way = star - spaceShip->localPosition();
    turnTo(spaceShip, way.angle() - 90, 0.25f);
    moveLocal(spaceShip, star, 1).ease(Ease::linear).then([this, id] { onCompleteSpaceShipMovement(id); });
}

void Constellation::onCompleteSpaceShipMovement(int id) {
    dottedLines.at(id - 1)->hide();
    normalLines.at(id - 1)->show();
    fade(shade, mix(0.36f, 0.7f, static_cast<float>(id) / static_cast<float>(allStar.size())), 0.6f);
    if (id == static_cast<int>(allStar.size())) {
        run(lightUp());
    } else {
        allStar.at(id)->show();
        dottedLines.at(id)->show();
    }
}

void Constellation::dance() { item->object().getBelow<Figure>()->get<Animator>()->play("happy"); }

Routine Constellation::lightUp() {
    play(StarryNightGame::instance->growSound, {.overlaps = true});
    fade(item, 1, 0.8f);
    fade(shade, 0, 0.8f);
    for (auto& star : allStar) {
        copyAt(objectTemplate("core/effects/right_move"), star->position());
        fade(star, 0, 1);
    }
    for (auto& mark : marks) fade(mark, 0, 0.5f);
    for (auto& line : normalLines) fade(line, 0, 1);
    turnTo(spaceShip, 0, 0.25f);
    moveLocal(spaceShip, {spaceShip->localPosition().x, 10}, 2).ease(Ease::linear);
    item->get<Collider>()->setOn(true);
    cheerAll();
    co_await seconds(0.5f);
    dance();
    co_await seconds(1);
    sendAway();
}

void Constellation::sendAway() {
    play(StarryNightGame::instance->balloonFlySound, {.overlaps = true});
    move(item, StarryNightGame::instance->moon->position(), 0.7f);
    scaleTo(item, 0, 0.7f).then([] { StarryNightGame::instance->moveMonkeyToNextPosition(); });
}

std::string Constellation::mistakeInScene() const { return outline.size() < 3 ? "a constellation needs stars" : ""; }

// ---- The journey

void StarryNightGame::created() {
    cam = mainCamera();
    shuffle(items);
    for (size_t i = 0; i < objectPlaces.size(); i++) {
        items.at(i)->setPosition(objectPlaces[i]->position());
        items[i]->show();
    }
    hand->startPlace = hand->endPlace = items.at(0)->get<Constellation>()->allStar[0]->position() + Vec2{0.8f, -0.8f};
}

void StarryNightGame::started() {
    beginGame();
    run(enter());
}

Routine StarryNightGame::enter() {
    shiftOrder(spaceMonkey, 500);
    co_await moveLocal(spaceMonkey, {3.5f, spaceMonkey->localPosition().y}, 1.6f);
    move(cam, objectPlaces.at(0)->position(), 2.4f).after(0.3f);
    letMonkeyWait(0.7f).then([this] {
        if (!isStarTapped) hand->show();
    });
}

void StarryNightGame::starTapped() {
    isStarTapped = true;
    hideHint();
}

/// The star that is awake, once the view has come to rest there.
HelpingHand::Move StarryNightGame::nextMove() {
    if (counter == itemCount || hand->object().isShown() ||
        distance(cam->position(), objectPlaces.at(counter)->position()) > 0.1f)
        return {};
    for (auto& star : items.at(counter)->get<Constellation>()->allStar)
        if (star->object().isShown() && star->get<Collider>()->isOn()) return {star};
    return {};
}

/// Small, in its corner. The tween that is handed back ends when it is there.
Tween StarryNightGame::letMonkeyWait(float delay) {
    moveLocal(spaceMonkey, characterBelowPlace->localPosition(), monkeyMoves).after(delay);
    return resizeMonkey(0.4f, delay);
}

Tween StarryNightGame::resizeMonkey(float scale, float delay) {
    return scaleTo(spaceMonkey, scale, monkeyMoves).after(delay).onStart([this] { play(shrinkSound, {.overlaps = true}); });
}

void StarryNightGame::moveMonkeyToNextPosition() {
    move(spaceMonkey, objectPlaces.at(counter)->position() + Vec2{3, 0}, 1);
    resizeMonkey(1, 0);
    spaceMonkey->getBelow<Onlooker>()->cheer();
    counter++;
    copyAt(objectTemplate("core/effects/right_move"), moon->position());
    punchScale(moon, {0.3f, 0.3f}, 0.8f);
    number(fillImage->fill, static_cast<float>(counter) / itemCount, 0.5f, [this](float share) { fillImage->fill = share; });
    if (counter == itemCount) {
        run(showAllCollectElement());
    } else {
        move(cam, objectPlaces.at(counter)->position(), 1.3f).after(0.1f);
        letMonkeyWait(0.6f);
    }
}

/// The monkey flies on. The full moon comes into the middle, and all whom the child has woken dance around it.
Routine StarryNightGame::showAllCollectElement() {
    co_await seconds(1.2f);
    play(growSound, {.overlaps = true});
    moveLocal(moon, {0, 1.2f}, 1.2f).ease(Ease::sineInOut);
    scaleTo(moon, 2.8f, 1.2f).ease(Ease::sineInOut);
    moveLocal(spaceMonkey, {20, 1.5f}, 3).ease(Ease::quadIn);
    co_await seconds(1.2f);
    for (size_t i = 0; i < pos.size(); i++) {
        SoundManager::instance->playButtonSound(0);
        auto shape = shapeItems.at(i);
        shiftOrder(shape, inFrontOfMoon);
        shape->setPosition(moon->position());
        move(shape, pos[i], 0.6f).ease(Ease::backOut);
        scaleTo(shape, 0.54f, 0.5f);
        co_await seconds(0.3f);
    }
    copyAt(objectTemplate("core/effects/confetti"), cam->position() + Vec2{0, 5});
    for (int round = 0; round < 3; round++) {
        for (size_t i = 0; i < objectPlaces.size(); i++) {
            items[i]->get<Constellation>()->dance();
            jump(shapeItems[i], shapeItems[i]->position(), 0.5f, 1, 0.5f).after(0.1f * static_cast<float>(i));
        }
        if (round == 0) closeCircle(3, 2);
        co_await seconds(1.6f);
    }
}

std::string StarryNightGame::mistakeInScene() const {
    if (items.size() < objectPlaces.size()) return "there are more places than constellations";
    if (itemCount != static_cast<int>(objectPlaces.size())) return "each place needs to be played once";
    if (pos.size() > objectPlaces.size()) return "more pictures are shown at the end than are found";
    return "";
}

}  // namespace starry_night
