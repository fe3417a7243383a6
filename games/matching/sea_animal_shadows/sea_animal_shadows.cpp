#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include "core/game_frame/touch_each.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/palette.h"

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
            if (!SceneManagerSeaAnimalShadow::instance->isLastRound()) after(1, &SeaAnimal::moveOut);
            setPosition(shadow->position());
            shadow->hide();
            SceneManagerSeaAnimalShadow::instance->onComplete();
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
    for (float side = randomInt(0, 2) ? 1.f : -1.f; roundCount > 0 && shadow->object().isShown(); side = -side) {
        if (roundCount > 1) moveLocal(picture, home + Vec2{0, rise * side}, pace).ease(Ease::sineInOut);
        co_await turnTo(picture, tilt * side, pace).ease(Ease::sineInOut);
    }
}

HelpingHand::Move SceneManagerSeaAnimalShadow::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front(), nullptr};
    for (size_t i = 0; i < allDragItems.size(); i++)
        if (auto& animal = allDragItems[i]; animal && animal->isReady && !animal->isMoving && allDropItems[i]->object().isShown())
            return {animal, allDropItems[i]};
    return {};
}

void SceneManagerSeaAnimalShadow::onComplete() {
    if (!countDrop(static_cast<int>(allDropItems.size()))) return;
    after(0.3f, &SceneManagerSeaAnimalShadow::wakeResident);
    run(roundCount >= gameRound ? formGiant() : swimOn());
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

/// The largest shadow of all comes out of the deep. The child sends all the animals of the sea into it, with each of them it gets
/// brighter, and with Dara as their pilot it comes alive.
Routine SceneManagerSeaAnimalShadow::formGiant() {
    constexpr float away = -15, waiting = 0.8f;
    constexpr Vec2 aboveAll{0, 0.9f};
    co_await seconds(1);
    play(bubbleSound, {.loops = true});
    giant->show();
    Vec2 middle = mainCamera()->position();
    giant->setPosition(middle + Vec2{away, 0});
    giant->setLocalScale(waiting);
    scaleTo(residents.at(roundCount - 1), 0, 0.5f);
    move(giant, middle + aboveAll, 1.4f);
    for (auto& animal : allDragItems) animal->fishAnimator->play("scared");
    co_await seconds(1.6f);
    for (int kind = 0; kind < static_cast<int>(allUnderWaterAnimals.size()); kind++)
        if (std::ranges::find(dealt, kind) == dealt.end()) allDragItems.push_back(create(kind));
    co_await lineUp();
    size_t inside = 0;
    auto shadow = giant->getBelow<Sprite>();
    Colour dark = shadow->colour, alive = colour("lagoon");
    std::vector<Ref<Object>> waitingAnimals(allDragItems.begin(), allDragItems.end());
    std::function<void(Ref<Object>)> fill = [&](Ref<Object> animal) {
        animal->setParent(giant);
        scaleTo(animal, 0.8f, 0.6f);
        animal->getBelow<Animator>()->play("match");
        jump(animal, giant->world()(school.at(inside++)), 1.5f, 1, 0.6f);
        shadow->colour = mix(dark, alive, static_cast<float>(inside) / static_cast<float>(allDragItems.size() + 1));
        punchScale(giant, {0.05f, 0.05f}, 0.5f);
        play(wakeSound, {.overlaps = true});
    };
    auto filling = run(get<TouchEach>()->go(waitingAnimals, fill));
    co_await filling;
    co_await seconds(0.6f);
    monkey->setPosition({away, 0});
    monkey->object().setParent(giant);
    scaleTo(monkey, 0.6f, 1);
    co_await moveLocal(monkey, pilot, 1);
    play(wakeSound);
    scaleTo(giant, 1, 0.5f).ease(Ease::backOut);
    co_await move(giant, middle, 0.5f);
    copyAt(objectTemplate("core/effects/success"), giant->position());
    shadow->setOn(false);
    giant->child("Alive")->show();
    for (auto& animal : allDragItems) animal->fishAnimator->play("match");
    giant->parent()->get<Animator>()->play("swim");
    co_await seconds(2.5f);
    gameOver();
}

/// Below the giant, where the child has taken them from before.
Routine SceneManagerSeaAnimalShadow::lineUp() {
    constexpr float size = 0.8f, gap = 0.3f;
    Rect view = mainCamera()->view();
    float room = std::min((view.size().x - gap) / static_cast<float>(allDragItems.size()), 2.2f);
    for (size_t i = 0; i < allDragItems.size(); i++) {
        auto& animal = allDragItems[i];
        float along = static_cast<float>(i) - static_cast<float>(allDragItems.size() - 1) / 2;
        animal->isReady = false;
        animal->fishAnimator->play("match");
        scaleTo(animal, size, 0.5f);
        move(animal, {view.middle().x + along * room, rowHeight}, 0.7f);
        playApart(balloonPopSound, 0.1f);
        co_await seconds(0.08f);
    }
    co_await seconds(0.7f);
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
    showShadows();
}

std::string SceneManagerSeaAnimalShadow::mistakeInScene() const {
    if (shades.empty()) return "the shadows need a colour";
    return school.size() < allUnderWaterAnimals.size() ? "each kind of animal needs a place in the giant" : "";
}

}  // namespace sea_animal_shadows
