#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include <numbers>

#include "core/drag/onlooker.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/palette.h"

namespace sea_animal_shadows {

constexpr float rowHeight = -3.05f, outOfSight = 20, nextReef = 48;

// ---- Animals

void SeaAnimalShadowDragItem::pressed() {
    if (isReady) return Drag::pressed();
    fishAnimator->play("tap");
    play(SceneManagerSeaAnimalShadow::instance->balloonPopSound, {.overlaps = true});
}

void SeaAnimalShadowDragItem::released() {
    if (isLetGo()) {
        auto shadow = firstBelow<SeaAnimalShadowDropItem>();
        if (shadow && shadow->dragItemRef == this) {
            accept();
            isReady = false;
            shadow->DropComplete();
            fishAnimator->play("match");
            if (!SceneManagerSeaAnimalShadow::instance->isLastRound()) after(1, &SeaAnimalShadowDragItem::MoveOut);
            setPosition(shadow->position());
            shadow->hide();
            SceneManagerSeaAnimalShadow::instance->OnComplete();
        }
    }
    Drag::released();
}

void SeaAnimalShadowDragItem::MoveOut() {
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
    for (auto& part : monkey->coloredObjects) part->colour = colour("poppy");
    beginGame();
    StartGame();
}

void SceneManagerSeaAnimalShadow::StartGame() {
    dropCount = 0;
    deal();
    shuffleShadows();
    play(bubbleSound, {.loops = true});
    after(1, &SceneManagerSeaAnimalShadow::StartFoodDistributrAnim);
    moveLocal(monkey, {0, monkey->object().localPosition().y}, 3.5f).then([this] { swimIn(); });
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
Ref<SeaAnimalShadowDragItem> SceneManagerSeaAnimalShadow::create(int kind) {
    auto animal =
        copyAt(allUnderWaterAnimalsPrefab.at(kind), {-outOfSight, rowHeight}, dragObjectParent)->get<SeaAnimalShadowDragItem>();
    animal->fishAnimator->object().setLocalPosition(-allUnderWaterAnimals[kind].box().middle());
    return animal;
}

void SceneManagerSeaAnimalShadow::deal() {
    dealt = drawKinds();
    allDragItems.clear();
    for (size_t i = 0; i < allDropItems.size(); i++) {
        auto& shadow = allDropItems[i];
        auto animal = create(dealt[i]);
        auto picture = shadow->object().getBelow<Sprite>(true);
        picture->picture = allUnderWaterAnimals[dealt[i]];
        picture->object().setLocalPosition(-picture->picture.box().middle());
        Vec2 scale{randomInt(0, 2) ? 1.f : -1.f, 1};
        animal->object().setLocalScale(scale);
        shadow->object().setLocalScale(scale);
        shadow->defaultScale = scale;
        shadow->dragItemRef = animal;
        allDragItems.push_back(animal);
    }
}

void SceneManagerSeaAnimalShadow::shuffleShadows() { swapPlaces(allDropItems, static_cast<int>(allDropItems.size())); }

void SceneManagerSeaAnimalShadow::StartFoodDistributrAnim() { fishFoodBag->getBelow<Animator>()->play("Fish_food"); }

/// Those that look to the right come from the left and fill the left part of the row from its middle outwards.
void SceneManagerSeaAnimalShadow::swimIn() {
    int fromLeft = 0;
    for (auto& animal : allDragItems) fromLeft += animal->object().localScale().x > 0;
    int leftCount = fromLeft - 1, startingR = fromLeft;
    for (size_t i = 0; i < allDragItems.size(); i++) {
        auto& animal = allDragItems[i];
        bool looksRight = animal->object().localScale().x > 0;
        animal->get<Collider>()->setOn(true);
        animal->setPosition({looksRight ? -outOfSight : outOfSight, rowHeight});
        float x = dragItemPos.at(looksRight ? leftCount-- : startingR++);
        moveLocal(animal, {x, animal->object().localPosition().y}, 1).after(static_cast<float>(i) * 0.5f).onStart([this] {
            play(balloonPopSound);
        });
    }
    leaveFood();
}

void SceneManagerSeaAnimalShadow::leaveFood() {
    moveLocal(monkey, {15, monkey->object().localPosition().y}, 3.5f)
        .after(1)
        .ease(Ease::linear)
        .onStart([this] { fishFoodBag->getBelow<Animator>()->play("Default"); })
        .then([this] {
            hush(bubbleSound);
            showShadows();
        });
}

void SceneManagerSeaAnimalShadow::showShadows() {
    for (size_t i = 0; i < allDropItems.size(); i++) {
        play(balloonPopSound);
        allDropItems[i]->show();
        allDragItems[i]->isReady = true;
        allDragItems[i]->defaultPosition = allDragItems[i]->position();
    }
    showHint(allDragItems[0], allDropItems[0]);
}

HelpingHand::Move SceneManagerSeaAnimalShadow::nextMove() {
    for (size_t i = 0; i < allDragItems.size(); i++)
        if (auto& animal = allDragItems[i]; animal && animal->isReady && !animal->isDropped && !animal->isMoving)
            return {animal, allDropItems[i]};
    return {};
}

void SceneManagerSeaAnimalShadow::OnComplete() {
    if (!countDrop(static_cast<int>(allDropItems.size()))) return;
    if (roundCount >= gameRound)
        run(danceInRing());
    else
        swimOn();
}

/// All animals of the sea come and dance around Dara.
Routine SceneManagerSeaAnimalShadow::danceInRing() {
    constexpr float coming = 1.6f, dancing = 4.5f, turnsASecond = 0.11f;
    co_await seconds(1);
    play(bubbleSound, {.loops = true});
    play(moveSound, {.overlaps = true});
    monkey->object().setLocalPosition({-15, monkey->object().localPosition().y});
    moveLocal(monkey, {0, 0.2f}, coming);
    int kinds = static_cast<int>(allUnderWaterAnimals.size());
    for (int kind = 0; kind < kinds; kind++)
        if (std::ranges::find(dealt, kind) == dealt.end()) allDragItems.push_back(create(kind));
    auto placeAt = [count = static_cast<float>(allDragItems.size())](size_t index, float turn) {
        float angle = (static_cast<float>(index) / count + turn) * 2 * std::numbers::pi_v<float>;
        return Vec2{-4.7f * std::cos(angle), 3 * std::sin(angle)};
    };
    for (size_t i = 0; i < allDragItems.size(); i++) {
        move(allDragItems[i], placeAt(i, 0), coming);
        scaleTo(allDragItems[i], allDragItems[i]->object().localScale() * 1.25f, coming);
    }
    co_await seconds(coming);
    number(0, turnsASecond * 10, 10, [this, placeAt](float turn) {
        for (size_t i = 0; i < allDragItems.size(); i++) allDragItems[i]->setPosition(placeAt(i, turn));
    }).ease(Ease::linear);
    for (auto& animal : allDragItems) {
        animal->fishAnimator->play("match");
        animal->get<Collider>()->setOn(true);  // ticklish again
    }
    cheerAll();
    co_await seconds(dancing);
    GameOver();
}

/// The reef beyond looks like this one, so camera and Dara can go back unseen.
void SceneManagerSeaAnimalShadow::swimOn() {
    auto& landmark = allLandmarks.at(roundCount % allLandmarks.size());
    for (size_t i = 1; i < landmarks.size(); i++) landmarks[i]->picture = landmark;
    if (roundCount <= static_cast<int>(hours.size()))
        for (Object* water : hours[roundCount - 1]->children()) fade(water->get<Visual>(), 1, 3).after(2);
    Ref<Object> camera = mainCamera();
    float height = monkey->object().localPosition().y;
    moveLocal(monkey, {nextReef, height}, 2).after(3.5f).ease(Ease::linear);
    moveLocal(camera, {nextReef, 0}, 3.5f).after(2).ease(Ease::linear).then([this, camera, height] {
        monkey->object().setLocalPosition({0, height});
        camera->setLocalPosition({});
        landmarks[0]->picture = landmarks.back()->picture;
        StartGame();
    });
}

}  // namespace sea_animal_shadows
