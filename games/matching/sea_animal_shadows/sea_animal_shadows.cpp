/*
 * Runs a game in which sea animals are dragged onto their shadows. Each round deals animals with
 * matching shadows, lets them swim in while food is strewn, and only then shows the shadows. A
 * shadow that is shown means its animal is still to be matched; hiding it changes what a press
 * does and removes it as a target. After a full row the game either travels to the next reef,
 * which is this same one with another landmark and water, or ends.
 */
#include "games/matching/sea_animal_shadows/sea_animal_shadows.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace sea_animal_shadows {

constexpr float outOfSight = 20, nextReef = 48;

// ---- Animals

void SeaAnimal::created() {
    Drag::created();
    figure = object().getBelow<Animator>();
}

void SeaAnimal::pressed() {
    // Can be dragged only while its shadow shows. Before that and after the match, a press just
    // makes it play.
    if (shadow->object().isShown()) return Drag::pressed();
    figure->playAnew("tap");
    play(SeaAnimalShadowsGame::instance->popSound, {.overlaps = true});
}

void SeaAnimal::released() {
    // Another animal's shadow doesn't count, even if the finger lets go right on it.
    if (isLetGo() && firstUnder<Drop>() == shadow) {
        accept();
        after(1, &SeaAnimal::moveOut);
        setPosition(shadow->position());
        shadow->hide();
        SeaAnimalShadowsGame::instance->shadowFound(this);
        figure->play("match");
    }
    Drag::released();
}

Ref<Object> SeaAnimal::ownPlace() const { return shadow->object().isShown() ? shadow : nullptr; }

void SeaAnimal::moveOut() {
    play(SeaAnimalShadowsGame::instance->moveSound, {.overlaps = true});
    shiftOrder(this, 100);
    bool isMirrored = object().localScale().x < 0;
    Vec2 place = object().localPosition();
    // Leaves in the direction it looks, at the same height: mirrored ones to the left in 2
    // seconds, the others to the right in 1. It destroys itself at the end, so deal() needs only
    // to clear its list.
    moveLocal(this, {isMirrored ? -outOfSight : outOfSight, place.y}, isMirrored ? 2 : 1).ease(Ease::quadIn).then([this] {
        destroy();
    });
}

void FoodBag::answer() {
    punchTurn(this, 25, 0.7f);
    play(rustle);
}

// ---- The game

void SeaAnimalShadowsGame::started() {
    beginGame();
    run(begin(1.3f));
}

/// Dara needs so long to get there with her food. Then the animals come for it, from both sides.
Routine SeaAnimalShadowsGame::begin(float coming) {
    deal();
    // Not awaited, so the pouring runs alongside. It outlasts the arrival by 0.4 seconds: with
    // coming at 1.3, dara leaves after 1.7.
    run(strewFood(coming + 0.4f));
    co_await moveLocal(dara, {0, dara->localPosition().y}, coming);
    auto places = row();
    Tween arriving;
    for (size_t i = 0; i < animals.size(); i++) {
        float side = animals[i]->object().localScale().x > 0 ? -outOfSight : outOfSight;
        animals[i]->setPosition({side, places[i].y});
        // Holds the last tween started. All take 1 second and start one after another, so once
        // this one is done, all have arrived.
        arriving = move(animals[i], places[i], 1);
        play(popSound, {.overlaps = true});
        co_await seconds(0.12f);
    }
    co_await arriving;
    showShadows();
}

/// Its middle is where its shadow has it.
Ref<SeaAnimal> SeaAnimalShadowsGame::create(int kind) {
    auto animal = copyAt(animalTemplates.at(kind), {-outOfSight, 0}, shoal)->get<SeaAnimal>();
    animal->figure->object().setLocalPosition(-shadowPictures[kind].box().middle());
    return animal;
}

void SeaAnimalShadowsGame::deal() {
    auto kinds = draw(static_cast<int>(shadowPictures.size()), static_cast<int>(shadows.size()));
    animals.clear();
    for (size_t i = 0; i < shadows.size(); i++) {
        auto& shadow = shadows[i];
        auto animal = create(kinds[i]);
        auto picture = shadow->object().getBelow<Sprite>(true);
        picture->picture = shadowPictures[kinds[i]];
        // The same shift that create() gives the figure. With the equal scale below, the animal
        // covers its shadow exactly when released() puts it on the shadow's position.
        picture->object().setLocalPosition(-picture->picture.box().middle());
        Vec2 scale{randomInt(0, 2) ? 1.f : -1.f, 1};
        animal->object().setLocalScale(scale);
        shadow->object().setLocalScale(scale);
        shadow->defaultScale = scale;
        animal->shadow = shadow;
        animals.push_back(animal);
    }
    swapPlaces(shadows, static_cast<int>(shadows.size()));
}

/// Those that look to the right fill the left part of the row, from its middle outwards.
std::vector<Vec2> SeaAnimalShadowsGame::row() const {
    auto looksRight = [](auto& animal) { return animal->object().localScale().x > 0; };
    auto right = static_cast<int>(std::ranges::count_if(animals, looksRight));
    std::vector<Vec2> places;
    // With 5 animals of which 2 look right, right starts at 2 and left at 1: those two get places
    // 1 and 0, the others 2, 3 and 4. No place is given twice, but rowPlaces needs an entry for
    // each animal.
    for (int left = right - 1; auto& animal : animals) places.push_back(rowPlaces.at(looksRight(animal) ? left-- : right++));
    return places;
}

/// Dara swims away behind those who play already.
Routine SeaAnimalShadowsGame::strewFood(float untilGoing) {
    auto bag = foodBag->getBelow<Animator>();
    play(bubbleSound, {.loops = true});
    bag->play("pour");
    co_await seconds(untilGoing);
    co_await moveLocal(dara, {15, dara->localPosition().y}, 0.8f).ease(Ease::quadIn);
    bag->play("still");
    hush(bubbleSound);
}

void SeaAnimalShadowsGame::showShadows() {
    play(popSound);
    for (size_t i = 0; i < shadows.size(); i++) {
        shadows[i]->show();
        // Taken only now that all have arrived; earlier it would be a point on their way in.
        animals[i]->homePlace = animals[i]->position();
    }
    showHint(animals[0], shadows[0]);
}

void SeaAnimalShadowsGame::shadowFound(Ref<SeaAnimal> last) {
    if (!countDrop(static_cast<int>(shadows.size()))) return;
    if (roundCount < gameRound) return void(run(swimOn()));
    gameOver({last}, leave());
}

/// The last one swims off by itself.
Routine SeaAnimalShadowsGame::leave() { co_await seconds(3); }

/// To the next reef, at a later hour. It looks like this one, so all can go back unseen.
Routine SeaAnimalShadowsGame::swimOn() {
    constexpr float way = 2;
    Ref<Object> camera = mainCamera();
    float height = dara->localPosition().y;
    co_await seconds(2);  // the last one laughs and swims out
    auto& landmark = landmarkPictures.at(roundCount % landmarkPictures.size());
    // The landmark ahead changes before the journey, the one here only after the camera is back.
    // Both then show the same picture, so the jump isn't noticed.
    landmarks.at(1)->picture = landmark;
    // Needs a roundCount of at least 1; at() throws otherwise.
    for (Object* water : hours.at(roundCount - 1)->children()) fade(water->get<Visual>(), 1, way);
    dara->setLocalPosition({-15, height});
    moveLocal(dara, {nextReef, height}, way);
    co_await moveLocal(camera, {nextReef, 0}, way);
    // The camera and dara both go back by 48, so she keeps her place on the screen. She already
    // stands at 0 when begin() runs, which is why a short 0.2 is enough.
    camera->setLocalPosition({});
    dara->setLocalPosition({0, height});
    landmarks[0]->picture = landmark;
    run(begin(0.2f));
}

}  // namespace sea_animal_shadows
