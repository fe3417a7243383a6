#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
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
    beginGame();
    startGame();
}

void SceneManagerSeaAnimalShadow::startGame() {
    dropCount = 0;
    deal();
    shuffleShadows();
    play(bubbleSound, {.loops = true});
    after(1, &SceneManagerSeaAnimalShadow::startFoodDistributorAnimation);
    moveLocal(monkey, {0, monkey->object().localPosition().y}, 3.5f).then([this] { swimIn(); });
}

void SceneManagerSeaAnimalShadow::deal() {
    auto dealt = draw(static_cast<int>(allUnderWaterAnimals.size()), static_cast<int>(allDropItems.size()));
    allDragItems.clear();
    for (size_t i = 0; i < allDropItems.size(); i++) {
        auto& shadow = allDropItems[i];
        auto animal =
            copyAt(allUnderWaterAnimalsPrefab.at(dealt[i]), {-outOfSight, rowHeight}, dragObjectParent)->get<SeaAnimal>();
        auto picture = shadow->object().getBelow<Sprite>(true);
        picture->picture = allUnderWaterAnimals[dealt[i]];
        Vec2 middle = picture->picture.box().middle();
        picture->object().setLocalPosition(-middle);
        animal->fishAnimator->object().setLocalPosition(-middle);
        Vec2 scale{randomInt(0, 2) ? 1.f : -1.f, 1};
        animal->object().setLocalScale(scale);
        shadow->object().setLocalScale(scale);
        shadow->defaultScale = scale;
        shadow->dragItemRef = animal;
        allDragItems.push_back(animal);
    }
}

void SceneManagerSeaAnimalShadow::shuffleShadows() { swapPlaces(allDropItems, static_cast<int>(allDropItems.size())); }

void SceneManagerSeaAnimalShadow::startFoodDistributorAnimation() { fishFoodBag->getBelow<Animator>()->play("Fish_food"); }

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
        if (auto& animal = allDragItems[i]; animal && animal->isReady && !animal->isMoving && allDropItems[i]->object().isShown())
            return {animal, allDropItems[i]};
    return {};
}

void SceneManagerSeaAnimalShadow::onComplete() {
    if (!countDrop(static_cast<int>(allDropItems.size()))) return;
    if (roundCount >= gameRound)
        run(dance());
    else
        swimOn();
}

/// Dara comes back, and those of the last round swim in a ring about her.
Routine SceneManagerSeaAnimalShadow::dance() {
    constexpr float away = -15, perFrame = 0.09f, turning = 50, lasts = 7.5f;
    constexpr Vec2 middle{0, 0.3f}, ring{4.3f, 2.9f};
    co_await seconds(1.2f);
    play(bubbleSound, {.loops = true});
    monkey->setPosition({away, middle.y});
    move(monkey, middle, 1.8f);
    for (auto& animal : allDragItems) animal->fishAnimator->play("happy");
    for (float time = 0; time < lasts; time += frameLength) {
        if (time >= 3.5f) gameOver();
        for (size_t i = 0; i < allDragItems.size(); i++) {
            float angle = turning * time + 360 * static_cast<float>(i) / static_cast<float>(allDragItems.size());
            Vec2 from = allDragItems[i]->position(), to = towards(from, middle + ring * turned({1, 0}, angle), perFrame);
            allDragItems[i]->setPosition(to);
            allDragItems[i]->object().setLocalScale({to.x < from.x ? -1.f : 1.f, 1});
        }
        co_await nextFrame();
    }
}

/// The reef beyond looks like this one, so camera and Dara can go back unseen.
void SceneManagerSeaAnimalShadow::swimOn() {
    Ref<Object> camera = mainCamera();
    float height = monkey->object().localPosition().y;
    moveLocal(monkey, {nextReef, height}, 2).after(3.5f).ease(Ease::linear);
    moveLocal(camera, {nextReef, 0}, 3.5f).after(2).ease(Ease::linear).then([this, camera, height] {
        monkey->object().setLocalPosition({0, height});
        camera->setLocalPosition({});
        startGame();
    });
}

}  // namespace sea_animal_shadows
