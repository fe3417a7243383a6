#include "games/matching/spaceship_building/spaceship_building.h"

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace spaceship_building {

constexpr int partsAtOnce = 3, shapesOnShip = 3, secondStages = 3;
constexpr float oneByOne = 0.25f, fallsApart = 1.1f;

namespace {
SpaceshipBuildingGame& game() { return *SpaceshipBuildingGame::instance; }
}  // namespace

// ---- What the child carries

bool Part::fits(const PartPlace& place) const {
    auto own = get<Sprite>(), wanted = place.get<Sprite>();
    return wanted->picture == own->picture && wanted->colour == own->colour;
}

void Part::released() {
    if (isLetGo()) {
        auto place = firstUnder<PartPlace>([&](auto& one) { return fits(one); }, {1, 1});
        game().currentShip->react(place != nullptr);
        if (place) {
            accept();
            place->fill();
            hide();
            game().voyage().popBubble(static_cast<int>(std::ranges::find(game().pos, homePlace) - game().pos.begin()));
            game().rightMove(kind);
        }
    }
    Drag::released();
}

void Part::pressed() {
    Drag::pressed();
    if (isDragged && kind == Type::shipPart) scaleTo(this, {object().localScale().x < 0 ? -1.f : 1.f, 1}, 0.15f);
}

void Part::arrivedHome() {
    Drag::arrivedHome();
    if (auto small = get<WaitingSize>()) scaleTo(this, small->scale, 0.15f);
}

// ---- The places on a ship

constexpr float widestInTray = 2.15f, easyToHit = 1.5f;

void PartPlace::created() {
    willAnimate = false;
    if (plan) {
        auto picture = get<Sprite>();
        picture->setOn(false);
        Vec2 size = picture->picture.size() * 0.8f;
        object().add<Box>()->size = Vec2{std::max(size.x, easyToHit), std::max(size.y, easyToHit)};
        trimmed = copyAt(game().trim, position(), objectPointer());
        trimmed->get<Sprite>()->picture = trim;
        planned = copyAt(game().plan, position(), objectPointer());
        planned->get<Sprite>()->picture = plan;
    }
    Drop::created();
}

Ref<Part> PartPlace::makePart(Ref<Object> stage) {
    auto part = copyAt(game().part, position(), stage);
    Picture picture = get<Sprite>()->picture;
    Vec2 size = picture.size(), side{object().localScale().x, 1};
    float share = std::min(1.f, widestInTray / std::max(size.x, size.y));
    part->setLocalScale(side);
    part->get<Sprite>()->picture = picture;
    part->get<ColourFollower>()->followed = get<Sprite>();
    part->get<WaitingSize>()->scale = side * share;
    part->get<Box>()->size = Vec2{std::max(size.x, widestInTray / share), std::max(size.y, widestInTray / share)};
    part->child(0)->get<Sprite>()->picture = trim;
    return part->get<Part>();
}

void PartPlace::fill() {
    get<Sprite>()->setOn(true);
    if (planned) {
        trimmed->show();
        planned->hide();
        object().add<BuiltPart>();
    } else
        object().child(0)->hide();  // its glow
    remove();
}

void BuiltPart::pressed() {
    motion::finishAll(this);
    punchScale(this, {0.08f, 0.08f}, 0.4f);
    play(AudioClip("boing-small"), {.overlaps = true});
}

// ---- A ship

void Spaceship::started() {
    for (auto& place : rocket->allBelow<PartPlace>()) {
        objectsPartsToAssignColour.push_back(place->get<Sprite>());
        parts.push_back(place->makePart(objectPointer()));
    }
    shuffle(parts);
    createMultiOrSameColour();
}

/// All in one colour and three different shapes, or every part in its own and one shape three times.
void Spaceship::createMultiOrSameColour() {
    auto colours = game().spaceShipColours;
    shuffle(colours);
    auto kinds = draw(static_cast<int>(game().allShape.size()), shapesOnShip);
    auto passengers = draw(static_cast<int>(game().passengers.size()), shapesOnShip);
    bool isSame = std::exchange(game().isSameColour, !game().isSameColour);
    for (size_t i = 0; i < objectsPartsToAssignColour.size(); i++)
        objectsPartsToAssignColour[i]->colour = colours.at(isSame ? 0 : i);
    for (int i = 0; i < shapesOnShip; i++) {
        int kind = kinds[isSame ? i : 0];
        auto& place = shapesOnSpaceShip.at(i);
        place->picture = shapes.at(i)->picture = game().allShape[kind];
        place->object().child(0)->get<Sprite>()->picture = game().blurredShapes[kind];
        place->colour = shapes[i]->colour = place->object().parent()->get<Sprite>()->colour;
        for (auto& window : {place, shapes[i]}) {
            window->object().child("Rim")->get<Sprite>()->picture = game().allShape[kind];
            window->object().child("Passenger")->get<Sprite>()->picture = game().passengers[passengers[i]];
        }
    }
}

void Spaceship::react(bool isRight) {
    auto character = monkey->child(0);
    if (character->name.find("Baby") != std::string::npos) return;
    character->get<Animator>()->play(isRight ? "correct" : "wrong");
    play(isRight ? game().yaySound : game().noSound);
}

void Spaceship::partsMovementsAfterShake() {
    play(game().woodCrackSound, {.overlaps = true});
    for (auto& place : rocket->allBelow<PartPlace>()) place->showPlan();
    for (size_t i = 0; i < parts.size(); i++) {
        turnBy(parts[i], i % 2 ? 360.f : -360.f, fallsApart);
        move(parts[i], {24, parts[i]->position().y}, fallsApart).ease(Ease::quadIn).then([this, i] {
            if (auto size = parts[i]->get<WaitingSize>()) size->setOn(true);
        });
    }
}

void Spaceship::flyIn(Ref<Drag> item, int slot, float delay) {
    Vec2 place = game().pos.at(slot);
    item->homePlace = place;
    move(item, place, 0.5f)
        .after(delay)
        .onStart([slot] {
            play(game().appearSound, {.overlaps = true});
            game().voyage().blowBubble(slot);
        })
        .then([item] { item->get<Collider>()->setOn(true); });
}

void Spaceship::startGame() {
    bring(0, partsAtOnce);
    after(3, &Spaceship::setHandTutorial);
}

void Spaceship::bring(int from, int to) {
    for (int i = from; i < to; i++) flyIn(parts.at(i), i - from, static_cast<float>(i - from) * oneByOne);
}

void Spaceship::setHandTutorial() {
    if (game().ifDragged) return;
    for (auto& place : rocket->allBelow<PartPlace>())
        if (parts[0]->fits(*place)) return game().showHint(parts[0], place);
}

void Spaceship::bringShapes() {
    scaleTo(monkey->child(1), 0, 0.5f);
    for (int i = 0; i < shapesOnShip; i++) {
        Ref<Object> place = shapesOnSpaceShip[i];
        shapes[i]->show();
        place->show();
        Vec2 size = place->localScale();
        place->setLocalScale(0);
        scaleTo(place, size, 0.5f).after(static_cast<float>(i) * oneByOne).ease(Ease::backOut).onStart([] {
            play(game().boingSound, {.overlaps = true});
        });
        flyIn(shapes[i]->get<Part>(), i, static_cast<float>(i) * oneByOne + 0.6f);
    }
}

// ---- The journey

void Voyage::movements(int stepsNo) {
    get<PassingStars>()->begin();  // until there is something to build
    Vec2 place = player->position();
    move(player, isSideways ? Vec2{-5.21f, place.y} : Vec2{place.x, -2}, 0.8f).ease(Ease::backOut);
    moveBy(bg, isSideways ? Vec2{-70, 0} : Vec2{0, -24}, stepsNo == 0 ? 2.6f : 2.2f).ease(Ease::quadInOut).then([this, stepsNo] {
        arrived(stepsNo);
    });
    if (stepsNo == 0) play(game().helloSound);
}

void Voyage::arrived(int stepsNo) {
    play(game().waitingSound, {.overlaps = true});
    shakeObject(stepsNo);
    playingObjects.at(stepsNo)->show();
    for (Object* empty : playingObjects[stepsNo]->children()) empty->setLocalScale(0);
}

void Voyage::shakeObject(int stepNo) {
    auto stage = steps.at(stepNo);
    moveBy(stage, {1, 0}, 0.1f).ease(Ease::linear).then([this, stage, stepNo] {
        moveBy(stage, {-1, 0}, 0.1f).ease(Ease::linear).then([this, stage, stepNo] {
            if (++shakeCounter < 3) return shakeObject(stepNo);
            shakeCounter = 0;
            hush(game().waitingSound);
            stage->partsMovementsAfterShake();
            scaleTo(player->child(1), 1, 0.5f).ease(Ease::backOut).onStart([] {
                play(game().balloonFlySound, {.overlaps = true});
            });
            after(fallsApart, [this, stage] {
                get<PassingStars>()->end();
                stage->startGame();
            });
        });
    });
}

Ref<Object> Voyage::bubble(int slot) const { return playingObjects.at(game().gameWinCount)->child(slot); }

void Voyage::blowBubble(int slot) { scaleTo(bubble(slot), 1, 0.5f).ease(Ease::backOut); }

void Voyage::popBubble(int slot) { scaleTo(bubble(slot), 0, 0.15f); }

void Voyage::flyHome() {
    constexpr float aside = 3.6f, far = 14, height = 0.5f;
    get<PassingStars>()->begin();
    moveBy(bg, isSideways ? Vec2{-30, 0} : Vec2{0, -far}, 1.5f).ease(Ease::quadIn);
    float side = -1;
    for (auto& stage : steps) {
        auto ship = stage->rocket;
        ship->setParent(objectPointer(), false);
        ship->setLocalScale(isSideways ? 0.74f : 1);  // a tablet shows both
        ship->setPosition(isSideways ? Vec2{-far, height} : Vec2{side * aside, -far});
        ship->show();
        move(ship, {side * aside, height}, 1.1f).ease(Ease::backOut);
        side = 1;
    }
    shiftOrder(player, 200);
    move(player, isSideways ? Vec2{15, player->position().y} : Vec2{player->position().x, 10}, 2).ease(Ease::quadIn);
    player->child(0)->get<Animator>()->play("dance");
}

// ---- The game

void SpaceshipBuildingGame::started() {
    beginGame();
    float edge = mainCamera()->view().max.x - 2.5f;
    pos = {{edge, -2.5f}, {edge, 0.5f}, {edge, 3.5f}};
    isSameColour = randomInt(0, 2) == 1;
    gameNumber = randomInt(0, static_cast<int>(games.size()));
    currentShip = allGames.at(gameNumber);
    currentShip->show();
    voyage().show();
}

HelpingHand::Move SpaceshipBuildingGame::nextMove() {
    for (auto& item : findAll<Part>())
        if (item->get<Collider>()->isOn() && !item->isMoving)
            for (auto& place : currentShip->rocket->allBelow<PartPlace>())
                if (item->fits(*place)) return {item, place};
    return {};
}

void SpaceshipBuildingGame::rightMove(Part::Type kind) {
    ifDragged = true;
    hideHint();
    counter++;
    kind == Part::Type::shipPart ? checkFirstStepWin() : checkSecondStepWin();
}

void SpaceshipBuildingGame::checkFirstStepWin() {
    if (counter == partsAtOnce) currentShip->nextElement();
    if (counter < static_cast<int>(currentShip->parts.size())) return;
    counter = 0;
    currentShip->bringShapes();
}

void SpaceshipBuildingGame::checkSecondStepWin() {
    if (counter != shapesOnShip) return;
    bool hasEngine = currentShip->name().find("sky game 1") == std::string::npos;
    if (hasEngine) play(carRunningSound, {.loops = true});
    currentShip->anim->setOn(true);
    cheerAll();
    move(currentShip->rocket, currentShip->rocketEndPlace, 1.3f)
        .after(1.5f)
        .ease(Ease::quadIn)
        .onStart([this] {
            hush(carRunningSound);
            for (float x : {-1.4f, 0.f, 1.4f})
                copyAt(objectTemplate("core/effects/puff"), currentShip->rocket->position() + Vec2{x, -2.4f});
            play(spaceshipOpenSound);
        })
        .then([this] { nextStage(); });
    voyage().playingObjects.at(gameWinCount)->hide();
}

void SpaceshipBuildingGame::nextStage() {
    currentShip->hide();
    currentShip = allGames.at(gameNumber + secondStages);
    counter = 0;
    if (++gameWinCount == totalRound) {
        play(cheerKidSound);
        voyage().flyHome();
        after(2.2f, &SpaceshipBuildingGame::gameOver);
        return;
    }
    currentShip->show();
    voyage().movements(gameWinCount);
}

}  // namespace spaceship_building
