#include "games/matching/spaceship_building/spaceship_building.h"

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/draw.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace spaceship_building {

constexpr int beforePlanet = 200;
constexpr int partsAtOnce = 3, shapesOnShip = 3, secondStages = 3;
constexpr float oneByOne = 0.25f, fallsApart = 0.8f;

namespace {
SceneManagerSpaceshipBuilding& game() { return *SceneManagerSpaceshipBuilding::instance; }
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
            game().voyage().popBubble(
                static_cast<int>(std::ranges::find(game().allPos, defaultPosition) - game().allPos.begin()));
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
    hold();
}

void BuiltPart::hold() {
    Ref<Object> own = object().parent(), around = own->parent();
    Ref<Object> craft = around->get<Voyage>() ? own : around;  // two ships that are joined fly as one
    ship = craft->parent()->get<Voyage>() ? craft : nullptr;
    if (ship) grip = ship->position() - touchingFinger().position();
}

/// Two ships side by side need room to fly on a tablet, too.
static float joinedSize() { return std::min(mainCamera()->view().size().x / 18, 1.f) * 0.8f; }

/// Where a ship can fly and be seen as a whole.
static Vec2 inSight(Vec2 place) {
    constexpr float highest = 2, lowest = -1;
    float farthest = mainCamera()->view().max.x - (game().voyage().joined ? 5 * joinedSize() : 2.5f);
    return {std::clamp(place.x, -farthest, farthest), std::clamp(place.y, lowest, highest)};
}

void BuiltPart::dragged() {
    if (!ship) return;
    float lean = game().voyage().joined ? 15 : 40;
    Vec2 to = inSight(touchingFinger().position() + grip);
    if (distance(to, ship->position()) < 0.01f) return;
    motion::stopAll(ship);
    ship->setLocalTurn(std::clamp((ship->position().x - to.x) * lean, -lean, lean));
    ship->setPosition(to);
    game().voyage().paintSky(*ship);
    game().voyage().wakeWorlds();
    if (game().voyage().joinIfClose()) hold();
}

/// A loop, and it hovers upright again.
void BuiltPart::released() {
    if (!ship) return;
    motion::stopAll(ship);
    move(ship, inSight(ship->position()), 0.5f);  // it may still have been on its way
    turnBy(ship, 360 - ship->localTurn(), 0.9f).ease(Ease::quadInOut);
    play(game().spaceshipOpenSound);
    ship = nullptr;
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
        place->object().child(0)->get<Sprite>()->picture = game().allShapeWithBlurOutLine[kind];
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
    Vec2 place = game().allPos.at(slot);
    item->defaultPosition = place;
    move(item, place, 0.4f)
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
    Journey::getAllOn(static_cast<float>(stepsNo) / static_cast<float>(steps.size()));
    get<PassingStars>()->begin();  // until there is something to build
    Vec2 place = player->position();
    move(player, isSideways ? Vec2{-5.21f, place.y} : Vec2{place.x, -2}, 0.8f).ease(Ease::backOut);
    moveBy(bg, isSideways ? Vec2{-70, 0} : Vec2{0, -24}, 1.5f).ease(Ease::quadInOut).then([this, stepsNo] { arrived(stepsNo); });
    if (stepsNo == 0) play(game().helloSound);
}

void Voyage::arrived(int stepsNo) {
    play(game().waitingSound, {.overlaps = true});
    shakeObject(stepsNo);
    playingObjects.at(stepsNo)->show();
    for (int slot = 0; slot < partsAtOnce; slot++) {
        bubble(slot)->setPosition(game().allPos[slot]);
        bubble(slot)->setLocalScale(0);
    }
}

void Voyage::shakeObject(int stepNo) {
    auto stage = steps.at(stepNo);
    moveBy(stage, {1, 0}, 0.1f).ease(Ease::linear).then([this, stage, stepNo] {
        moveBy(stage, {-1, 0}, 0.1f).ease(Ease::linear).then([this, stage, stepNo] {
            if (++shakeCounter < 2) return shakeObject(stepNo);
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

void Voyage::board(Ref<Object> ship) {
    constexpr float boarding = 0.6f;
    for (auto& local : bg->allBelow<Onlooker>()) {
        if (!mainCamera()->view().holds(local->position())) continue;
        aboard.push_back(local);
        scaleTo(local, 0.25f, boarding);
        jump(local, ship->position(), 2, 1, boarding).then([local] { local->object().hide(); });
    }
}

void Voyage::flyHome() {
    constexpr float far = 14, height = 0.7f, tabletWidth = 13.3f;
    float room = std::clamp(mainCamera()->view().size().x / tabletWidth, 1.f, isSideways ? 1.5f : 1.15f);
    float aside = 3.6f * room, size = (isSideways ? 0.74f : 0.8f) * room;  // a tablet shows both
    Journey::getAllOn(1);
    get<PassingStars>()->begin();
    moveBy(bg, isSideways ? Vec2{-30, 0} : Vec2{0, -far}, 1.5f).ease(Ease::quadIn);
    float side = -1;
    for (auto& stage : steps) {
        auto ship = stage->rocket;
        ship->setParent(objectPointer(), false);
        ship->setLocalScale(size);
        ship->setPosition(isSideways ? Vec2{-far, height} : Vec2{side * aside, -far});
        ship->show();
        move(ship, {side * aside, height}, 1.1f).ease(Ease::backOut);
        turnBy(ship, -side * 360, 1.2f).after(1.5f).ease(Ease::quadInOut);
        side = 1;
    }
    shiftOrder(player, beforePlanet);
    move(player, {0, -3.4f}, 1).ease(Ease::backOut);
    player->child(0)->get<Animator>()->play("dance");
    run(getOut());
}

Routine Voyage::getOut() {
    constexpr float ground = -3.4f, apart = 2.1f, size = 0.75f;
    planet = copyAt(home, {0, ground - 7}, objectPointer());
    shiftOrder(planet, 100);
    move(planet, {0, ground}, 1.2f).ease(Ease::backOut);
    co_await seconds(1.3f);
    for (size_t i = 0; i < aboard.size(); i++) {
        auto& one = aboard[i];
        float side = i < (aboard.size() + 1) / 2 ? -1 : 1, row = static_cast<float>(1 + i % 2);
        one->setParent(objectPointer());
        one->setPosition({side * 3.6f, 0});
        one->show();
        shiftOrder(one, 250);
        scaleTo(one, size, 0.7f);
        jump(one, {side * apart * row, ground - 0.35f * row}, 1.5f, 1, 0.7f);
        one->getBelow<Onlooker>()->cheer();
        play(game().appearSound, {.overlaps = true});
        co_await seconds(0.2f);
    }
}

bool Voyage::joinIfClose() {
    constexpr float close = 4.2f;
    if (joined || distance(steps[0]->rocket->position(), steps[1]->rocket->position()) > close) return false;
    join();
    return true;
}

void Voyage::join() {
    if (joined) return;
    float halfShip = (isSideways ? 2.75f : 2.3f) * steps[0]->rocket->localScale().y, side = -1;
    joined = createObject("Joined", objectPointer());
    joined->setIndex(std::min(steps[0]->rocket->index(), steps[1]->rocket->index()));
    joined->setPosition({0, 0.7f});
    joined->setLocalScale(joinedSize());
    for (auto& stage : steps) {
        motion::stopAll(stage->rocket);
        scaleTo(stage->rocket, stage->rocket->localScale(), 0.3f);
        stage->rocket->setParent(joined);
        turnTo(stage->rocket, 0, 0.3f);
        moveLocal(stage->rocket, {side * halfShip, 0}, 0.3f).ease(Ease::backOut);
        side = 1;
    }
    copyAt(objectTemplate("core/effects/success"), joined->position());
    play(game().woodCrackSound);
    play(game().yaySound, {.overlaps = true});
}

Routine Voyage::setOff() {
    constexpr float boarding = 0.6f, night = 2;
    for (auto& one : aboard) {
        motion::stopAll(one);
        scaleTo(one, 0.25f, boarding);
        jump(one, joined->position(), 2, 1, boarding).then([one] { one->hide(); });
        play(game().boingSound, {.overlaps = true});
        co_await seconds(0.15f);
    }
    co_await seconds(0.4f);
    motion::stopAll(player);
    scaleTo(player, player->localScale(), 0.6f);  // on a tablet the ship is smaller, and so is who flies it
    player->setParent(joined);
    player->setLocalTurn(0);                                 // the ship may be in the middle of a loop
    moveLocal(player, {0, 0.3f}, 0.6f).ease(Ease::backOut);  // it looks out between both
    player->child("Cloud")->hide();
    player->setIndex(0);
    shiftOrder(player, -beforePlanet);
    Journey::getAllOn(night);
    get<PassingStars>()->end();  // now the child makes its own
    move(planet, planet->position() - Vec2{0, 8}, 1.4f).ease(Ease::quadIn);
    play(game().spaceshipOpenSound);
    punchScale(joined, {0.1f, 0.1f}, 0.6f);
    worlds = copyAt(game().night, {0, 0}, objectPointer());
    worlds->setIndex(joined->index());
    move(joined, {0.4f * joined->position().x, -0.7f}, 0.8f).ease(Ease::quadInOut);  // so that it hides none of them
    co_await seconds(0.8f);
}

void SleepingWorld::wake() {
    isAwake = true;
    face->picture = awake;
    light->show();
    punchScale(this, {0.3f, 0.3f}, 0.7f);
    turnBy(this, 360, 0.9f).ease(Ease::quadInOut);
    copyAt(objectTemplate("core/effects/success"), position());
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 1});
    play(game().yaySound, {.overlaps = true});
}

void Voyage::wakeWorlds() {
    constexpr float close = 3.2f;
    if (!worlds) return;
    for (auto& world : worlds->allBelow<SleepingWorld>()) {
        auto isClose = [&](auto& stage) { return distance(world->position(), stage->rocket->position()) < close; };
        if (!world->isAwake && std::ranges::any_of(steps, isClose)) world->wake();
    }
}

void Voyage::paintSky(const Object& ship) {
    constexpr float apart = 0.8f;
    if (distance(ship.position(), lastStar) < apart) return;
    lastStar = ship.position();
    starsInSky++;
    auto star = copyAt(game().skyStar, lastStar, objectPointer());
    star->setIndex(joined ? joined->index() : std::min(steps[0]->rocket->index(), steps[1]->rocket->index()));  // behind them
    star->get<Sprite>()->colour = game().spaceShipColours.at(starsInSky % game().spaceShipColours.size());
    float size = star->localScale().x;
    star->setLocalScale(0);
    scaleTo(star, size, 0.3f).ease(Ease::backOut);
    scaleTo(star, 0, 0.6f).after(1.6f).then([star] { star->destroy(); });  // the last ones follow the ship
    star->setTurn(randomFloat(-30, 30));
}

// ---- The game

void SceneManagerSpaceshipBuilding::started() {
    beginGame();
    Rect view = mainCamera()->view();
    float apart = view.size().y * 0.31f;
    for (int slot = 0; slot < partsAtOnce; slot++)
        allPos.push_back({view.max.x - 2.2f, view.middle().y + apart * static_cast<float>(slot - 1)});
    isSameColour = randomInt(0, 2) == 1;
    gameNumber = randomInt(0, static_cast<int>(games.size()));
    currentShip = allGames.at(gameNumber);
    currentShip->show();
    voyage().show();
}

HelpingHand::Move SceneManagerSpaceshipBuilding::nextMove() {
    if (gameWinCount == totalRound) {
        auto& ships = voyage().steps;
        auto part = ships[0]->rocket->getBelow<BuiltPart>();
        if (!voyage().joined) return {part, ships[1]->rocket};
        if (voyage().worlds)
            for (auto& world : voyage().worlds->allBelow<SleepingWorld>())
                if (!world->isAwake) return {part, world};
        return {};
    }
    for (auto& item : findAll<Part>())
        if (item->get<Collider>()->isOn() && !item->isMoving)
            for (auto& place : currentShip->rocket->allBelow<PartPlace>())
                if (item->fits(*place)) return {item, place};
    return {};
}

void SceneManagerSpaceshipBuilding::rightMove(Part::Type kind) {
    ifDragged = true;
    hideHint();
    counter++;
    kind == Part::Type::shipPart ? checkFirstStepWin() : checkSecondStepWin();
}

void SceneManagerSpaceshipBuilding::checkFirstStepWin() {
    if (counter == partsAtOnce) currentShip->nextElement();
    if (counter < static_cast<int>(currentShip->parts.size())) return;
    counter = 0;
    currentShip->bringShapes();
}

void SceneManagerSpaceshipBuilding::checkSecondStepWin() {
    if (counter == shapesOnShip) run(launch());
}

/// The engine is running and all are aboard: it waits for the child's touch.
Routine SceneManagerSpaceshipBuilding::launch() {
    constexpr float boarding = 0.7f, patience = 2;
    bool hasEngine = currentShip->name().find("sky game 1") == std::string::npos;
    if (hasEngine) play(carRunningSound, {.loops = true});
    currentShip->anim->setOn(true);
    cheerAll();
    voyage().board(currentShip->rocket);
    voyage().playingObjects.at(gameWinCount)->hide();
    co_await seconds(boarding);
    co_await nextTouch(patience);
    hush(carRunningSound);
    for (float x : {-1.4f, 0.f, 1.4f})
        copyAt(objectTemplate("core/effects/puff"), currentShip->rocket->position() + Vec2{x, -2.4f});
    play(spaceshipOpenSound);
    co_await move(currentShip->rocket, currentShip->rocketEndPos, 0.9f).ease(Ease::quadIn);
    nextStage();
}

void SceneManagerSpaceshipBuilding::nextStage() {
    currentShip->hide();
    currentShip = allGames.at(gameNumber + secondStages);
    counter = 0;
    if (++gameWinCount == totalRound) {
        play(cheerKidSound);
        voyage().flyHome();
        run(flyAbout());
        return;
    }
    currentShip->show();
    voyage().movements(gameWinCount);
}

/// The child brings both ships together. They are one from then on, with room for all, and it paints the night with it.
Routine SceneManagerSpaceshipBuilding::flyAbout() {
    constexpr float patience = 6;
    co_await seconds(2.8f);  // until all have got out
    help->hurry();
    Standstill apart;
    co_await until([&] { return voyage().joined || apart.count() > patience; });
    voyage().join();
    co_await voyage().setOff();
    help->hurry();
    Standstill flying;
    co_await until([&] { return voyage().isNightAwake() || flying.count() > 2 * patience; });
    co_await seconds(0.8f);
    move(voyage().joined, {0, -0.7f}, 0.8f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    voyage().player->child(0)->get<Animator>()->play("dance");
    gameOver();
}

}  // namespace spaceship_building
