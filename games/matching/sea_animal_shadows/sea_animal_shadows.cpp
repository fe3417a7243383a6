#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/draw.h"
#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/palette.h"
#include "engine/touch.h"

namespace sea_animal_shadows {

constexpr float rowHeight = -3.05f, outOfSight = 20, nextReef = 48;

// ---- Animals

void SeaAnimal::pressed() {
    if (isReady) return Drag::pressed();
    fishAnimator->play("tap");
    play(SceneManagerSeaAnimalShadow::instance->balloonPopSound, {.overlaps = true});
}

void SeaAnimal::released() {
    if (isLetGo()) {
        auto shadow = firstBelow<Shadow>();
        if (shadow && shadow->dragItemRef == this) {
            accept();
            shadow->dropComplete();
            fishAnimator->play("match");
            setPosition(shadow->position());
            shadow->hide();
            auto& reef = *SceneManagerSeaAnimalShadow::instance;
            if (reef.isLastRound())
                reef.fillGiant(this);
            else
                after(1, &SeaAnimal::moveOut);
            reef.onComplete();
        }
    }
    Drag::released();
}

void SeaAnimal::moveOut() {
    play(SceneManagerSeaAnimalShadow::instance->moveSound, {.overlaps = true});
    shiftOrder(this, 100);
    bool isMirrored = object().localScale().x < 0;
    Vec2 place = object().localPosition();
    moveLocal(this, {isMirrored ? -outOfSight : outOfSight, place.y}, isMirrored ? 2 : 1).ease(Ease::quadIn).then([this] {
        destroy();
    });
}

void FoodBag::answer() {
    punchTurn(this, 25, 0.7f);
    play(rustle);
}

// ---- The game

void SceneManagerSeaAnimalShadow::started() {
    for (auto& part : monkey->colouredObjects) part->colour = colour("poppy");
    enterWithMusic();
    run(begin());
}

Routine SceneManagerSeaAnimalShadow::begin() {
    deal();
    run(strewFood(1.7f));
    co_await moveLocal(monkey, {0, monkey->object().localPosition().y}, 1.3f);
    auto places = row();
    for (size_t i = 0; i < allDragItems.size(); i++) {
        float side = allDragItems[i]->object().localScale().x > 0 ? -outOfSight : outOfSight;
        allDragItems[i]->setPosition({side, rowHeight});
        move(allDragItems[i], {places[i], rowHeight}, 1);
        play(balloonPopSound, {.overlaps = true});
        co_await seconds(0.12f);
    }
    co_await seconds(0.8f);
    showShadows();
}

/// First those who did not come in the last round.
std::vector<int> SceneManagerSeaAnimalShadow::drawKinds() const {
    int count = static_cast<int>(allUnderWaterAnimals.size());
    auto kinds = draw(count, count);
    std::ranges::stable_partition(kinds, [this](int kind) { return std::ranges::find(dealt, kind) == dealt.end(); });
    kinds.resize(allDropItems.size());
    return kinds;
}

/// Its middle is where its shadow has it.
Ref<SeaAnimal> SceneManagerSeaAnimalShadow::create(int kind) {
    auto animal = copyAt(allUnderWaterAnimalsPrefab.at(kind), {-outOfSight, rowHeight}, dragObjectParent)->get<SeaAnimal>();
    animal->fishAnimator->object().setLocalPosition(-allUnderWaterAnimals[kind].box().middle());
    animal->get<Collider>()->setOn(true);
    return animal;
}

void SceneManagerSeaAnimalShadow::deal() {
    dropCount = 0;
    dealt = drawKinds();
    allDragItems.clear();
    for (size_t i = 0; i < allDropItems.size(); i++) {
        auto& shadow = allDropItems[i];
        auto animal = create(dealt[i]);
        auto picture = shadow->object().getBelow<Sprite>(true);
        picture->picture = allUnderWaterAnimals[dealt[i]];
        picture->colour = shades.at(roundCount % shades.size());
        motion::stopAll(picture);  // the last one may still sway
        picture->object().setLocalPosition(-picture->picture.box().middle());
        picture->object().setLocalTurn(0);
        Vec2 scale{randomInt(0, 2) ? 1.f : -1.f, 1};
        animal->object().setLocalScale(scale);
        shadow->object().setLocalScale(scale);
        shadow->defaultScale = scale;
        shadow->dragItemRef = animal;
        allDragItems.push_back(animal);
    }
    swapPlaces(allDropItems, static_cast<int>(allDropItems.size()));
}

/// Those that look to the right fill the left part of the row, from its middle outwards.
std::vector<float> SceneManagerSeaAnimalShadow::row() const {
    auto looksRight = [](auto& animal) { return animal->object().localScale().x > 0; };
    auto right = static_cast<int>(std::ranges::count_if(allDragItems, looksRight));
    std::vector<float> places;
    for (int left = right - 1; auto& animal : allDragItems)
        places.push_back(dragItemPos.at(looksRight(animal) ? left-- : right++));
    return places;
}

/// Dara swims away behind those who play already.
Routine SceneManagerSeaAnimalShadow::strewFood(float untilGoing) {
    auto bag = fishFoodBag->getBelow<Animator>();
    play(bubbleSound, {.loops = true});
    bag->play("Fish_food");
    co_await seconds(untilGoing);
    co_await moveLocal(monkey, {15, monkey->object().localPosition().y}, 0.8f).ease(Ease::quadIn);
    bag->play("Default");
    hush(bubbleSound);
}

void SceneManagerSeaAnimalShadow::showShadows() {
    play(balloonPopSound);
    for (size_t i = 0; i < allDropItems.size(); i++) {
        allDropItems[i]->show();
        run(sway(allDropItems[i]));
        allDragItems[i]->isReady = true;
        allDragItems[i]->defaultPosition = allDragItems[i]->position();
    }
    showHint(allDragItems[0], allDropItems[0]);
}

Routine SceneManagerSeaAnimalShadow::sway(Ref<Shadow> shadow) {
    constexpr float tilt = 16, rise = 0.35f, pace = 0.9f;
    auto picture = shadow->object().child("Picture");
    Vec2 home = picture->localPosition();
    for (float side = randomInt(0, 2) ? 1.f : -1.f; roundCount == 1 && shadow->object().isShown(); side = -side) {
        moveLocal(picture, home + Vec2{0, rise * side}, pace).ease(Ease::sineInOut);
        co_await turnTo(picture, tilt * side, pace).ease(Ease::sineInOut);
    }
}

HelpingHand::Move SceneManagerSeaAnimalShadow::nextMove() {
    for (size_t i = 0; i < allDragItems.size(); i++)
        if (auto& animal = allDragItems[i]; animal && animal->isReady && !animal->isMoving && allDropItems[i]->object().isShown())
            return {animal, allDropItems[i]};
    return {};
}

void SceneManagerSeaAnimalShadow::onComplete() {
    if (!countDrop(static_cast<int>(allDropItems.size()))) return;
    if (roundCount >= gameRound) return void(run(wakeGiant()));
    after(0.3f, &SceneManagerSeaAnimalShadow::wakeResident);
    run(swimOn());
}

void SceneManagerSeaAnimalShadow::wakeResident() {
    constexpr Vec2 out{3, -0.3f};  // below the middle of the row, where the animals have been
    auto& resident = residents.at(roundCount - 1);
    play(wakeSound);
    resident->show();
    resident->setLocalScale(0);
    scaleTo(resident, 1, 0.5f).ease(Ease::backOut);
    moveBy(resident, out, 0.6f).ease(Ease::backOut);
    resident->child("Figure")->get<Animator>()->play("wave");
}

/// The largest shadow of all comes out of the deep, and those of the animals are gaps in it.
Routine SceneManagerSeaAnimalShadow::meetGiant() {
    constexpr float away = -16, dozing = 0.94f;
    constexpr Vec2 aboveRow{0.3f, 0.75f};
    for (size_t i = 0; i < allDropItems.size(); i++) {
        allDropItems[i]->object().setParent(giant);
        allDropItems[i]->object().setLocalPosition(school.at(i));
    }
    Vec2 middle = mainCamera()->position();
    giant->setLocalScale(dozing);
    giant->setPosition(middle + Vec2{away, 0});
    giant->show();
    play(bubbleSound, {.loops = true});
    for (auto& animal : allDragItems) animal->fishAnimator->play("scared");
    co_await move(giant, middle + aboveRow, 1.2f).ease(Ease::sineOut);
    hush(bubbleSound);
}

/// It gets brighter with each animal that has found its place.
void SceneManagerSeaAnimalShadow::fillGiant(Ref<SeaAnimal> animal) {
    animal->object().setParent(giant);
    auto body = giant->getBelow<Sprite>();
    tint(body, mix(body->colour, colour("lagoon"), 1 / static_cast<float>(allDropItems.size() + 1 - dropCount)), 0.4f);
    punchScale(giant, {0.06f, 0.06f}, 0.5f);
    play(wakeSound, {.overlaps = true});
}

/// With Dara as its pilot it comes alive.
Routine SceneManagerSeaAnimalShadow::wakeGiant() {
    constexpr float away = -15;
    co_await seconds(0.6f);
    monkey->setPosition({away, 0});
    monkey->object().setParent(giant);
    scaleTo(monkey, 0.6f, 0.8f);
    co_await moveLocal(monkey, pilot, 0.8f);
    play(wakeSound);
    scaleTo(giant, 1.06f, 0.5f).ease(Ease::backOut);
    co_await move(giant, mainCamera()->position(), 0.5f);
    copyAt(objectTemplate("core/effects/success"), giant->position());
    giant->getBelow<Sprite>()->setOn(false);
    giant->child("Alive")->show();
    Ref<Object> whole = giant->parent();
    whole->get<Animator>()->play("swim");
    for (size_t i = 0; i < allDragItems.size(); i++) {
        allDragItems[i]->fishAnimator->play("match");
        moveLocal(allDragItems[i], seats.at(i), 0.4f).ease(Ease::backOut);
    }
    co_await seconds(0.5f);
    co_await run(tour());
    co_await run(leapOut());
    gameOver();
}

/// The child leads the giant by a finger through all the reefs, and those who live there come along. The last reef looks like the
/// first one, so all can go back unseen.
Routine SceneManagerSeaAnimalShadow::tour() {
    constexpr float size = 0.68f, low = -0.9f, high = 1.3f, drift = 4.8f, pull = 3, reach = 6;
    Ref<Object> whole = giant->parent(), camera = mainCamera();
    Vec2 start = camera->position(), speed;
    for (size_t i = 0; i < residents.size(); i++) {
        landmarks.at(i + 1)->picture = allLandmarks.at(i);
        residents[i]->show();
        residents[i]->setPosition(landmarks[i + 1]->object().position() + Vec2{0, 1.6f});
    }
    scaleTo(whole, size, 0.8f).ease(Ease::backOut);
    get<PassingStars>()->begin();
    showHint(giant, findObject("Turtle"));
    size_t aboard = 0;
    while (whole->position().x < nextReef) {
        co_await nextFrame();
        Vec2 at = whole->position(), way;
        if (auto fingers = playingFingers(); !fingers.empty()) {
            hideHint();
            way = fingers.back().position() - at;  // the one that came last
        }
        way = {std::clamp(way.x, -1.f, reach), std::clamp(way.y, -reach, reach)};
        speed = mix(speed, way * pull + Vec2{drift, 0}, 0.1f);
        at += speed * frameSeconds();
        whole->setPosition({std::max(at.x, start.x), std::clamp(at.y, start.y + low, start.y + high)});
        whole->setTurn(std::clamp(speed.y * 2, -14.f, 14.f));
        float ahead = std::min(speed.x * 0.15f, 1.5f);
        camera->setPosition({mix(camera->position().x, std::max(at.x + ahead, start.x), 0.12f), start.y});
        if (aboard < residents.size() && at.x > residents[aboard]->position().x - 3.5f) comeAlong(aboard++);
    }
    hideHint();
    get<PassingStars>()->end();
    turnTo(whole, 0, 0.4f);
    co_await move(camera, start + Vec2{nextReef, 0}, 0.5f);
    landmarks[0]->object().hide();
    camera->setPosition(start);
    whole->setPosition(whole->position() - Vec2{nextReef, 0});
    circleMaskForGameEndTransition->setPosition(whole->position());
}

/// Up through the surface, as soon as the child says so, and down again with a splash.
Routine SceneManagerSeaAnimalShadow::leapOut() {
    constexpr float surface = 10.6f, afloat = 12.9f, peak = 15.6f, steep = 28;
    Ref<Object> whole = giant->parent(), camera = mainCamera();
    float x = camera->position().x;
    above->show();
    co_await nextTouch(1.5f);
    auto splashUp = [this, x] {
        play(AudioClip("splash"), {.overlaps = true});
        for (float aside : {-2.5f, 0.f, 2.5f})
            copyAt(objectTemplate("core/effects/splash"), Vec2{x + aside, surface})->setLocalScale(1.6f);
    };
    play(wakeSound);
    turnTo(whole, steep, 0.4f);
    scaleTo(findObject("Turtle"), 0, 0.4f);  // it stays below
    move(camera, {x, surface + 3.4f}, 0.9f).ease(Ease::sineInOut);
    after(0.55f, splashUp);
    co_await move(whole, {x, peak}, 1.1f).ease(Ease::quadOut);
    cheerAll();
    for (auto& animal : allDragItems) animal->fishAnimator->play("match");
    copyAt(objectTemplate("core/effects/success"), whole->position());
    turnTo(whole, 0, 0.7f);
    co_await move(whole, {x, afloat}, 0.7f).ease(Ease::quadIn);
    splashUp();
    move(whole, {x, afloat + 0.35f}, 1.1f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    co_await seconds(0.6f);
    circleMaskForGameEndTransition->setPosition(whole->position());
}

/// Its home stays behind, empty, and the water there is clear again.
void SceneManagerSeaAnimalShadow::comeAlong(size_t number) {
    auto resident = residents.at(number);
    bool isFirst = number == 0;
    fade(landmarks.at(number + 1), 0, 1.2f).after(0.5f);
    play(wakeSound, {.overlaps = true});
    cheerAll();
    for (auto& animal : allDragItems) animal->fishAnimator->play("match");
    resident->setParent(giant);
    moveLocal(resident, isFirst ? Vec2{2.7f, 2.1f} : Vec2{-5.6f, -2.9f}, 0.7f).ease(Ease::backOut);
}

/// To where the next ones wait already, at a later hour. The reef there looks like this one, so all can go back unseen.
Routine SceneManagerSeaAnimalShadow::swimOn() {
    constexpr float way = 2;
    Ref<Object> camera = mainCamera();
    Vec2 here = camera->localPosition();
    float height = monkey->object().localPosition().y;
    co_await seconds(0.6f);
    auto& landmark = allLandmarks.at(roundCount % allLandmarks.size());
    for (size_t i = 1; i < landmarks.size(); i++) landmarks[i]->picture = landmark;
    for (Object* water : hours.at(roundCount - 1)->children()) fade(water->get<Visual>(), 1, way);
    deal();
    auto places = row();
    for (size_t i = 0; i < allDragItems.size(); i++) allDragItems[i]->setPosition({places[i] + nextReef, rowHeight});
    monkey->object().setLocalPosition({-15, height});
    run(strewFood(way + 0.02f));
    moveLocal(monkey, {nextReef, height}, way);
    co_await moveLocal(camera, here + Vec2{nextReef, 0}, way);
    camera->setLocalPosition(here);
    residents.at(roundCount - 1)->hide();
    monkey->object().setLocalPosition({0, height});
    for (auto& animal : allDragItems) animal->setPosition(animal->position() - Vec2{nextReef, 0});
    landmarks[0]->picture = landmark;
    if (isLastRound())
        co_await meetGiant();
    else
        co_await seconds(0.7f);  // until Dara no longer hides them
    showShadows();
}

std::string SceneManagerSeaAnimalShadow::mistakeInScene() const {
    if (shades.empty()) return "the shadows need a colour";
    return std::min(school.size(), seats.size()) < allDropItems.size() ? "each shadow needs a place in the giant" : "";
}

}  // namespace sea_animal_shadows
