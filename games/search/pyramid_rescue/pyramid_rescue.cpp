#include "games/search/pyramid_rescue/pyramid_rescue.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_rescue {

constexpr float floorHeight = 11.4f;
constexpr int mostDoors = 5;
constexpr float outOfView = 6;  // so far below their places, the reels and the lift are not seen

// ---- The lift

void Lever::pressed() {
    auto& game = *PyramidRescueGame::instance;
    play(game.leverSound);
    if (!isReady) {
        punchTurn(arm, 12, 0.4f);
        return;
    }
    isReady = false;
    down();
    game.run(game.ride());
}

void Lever::up() { turnTo(arm, 35, 0.2f); }
void Lever::down() { turnTo(arm, -35, 0.3f); }

void EyesMove::frame() { object().setTurn((pointer().position() - position()).angle() - 90); }

// ---- The story

void PyramidRescueGame::started() {
    beginGame();
    play(introSound);
    shuffle(friends);
    lastPanels.resize(reels.size());
    for (size_t reel = 0; reel < reels.size(); reel++)
        reels[reel]->onRest.listen(this, [this, reel](int, int) { reelRests(reel); });
    setReelsFree(false);  // a finger that rests on one would keep the others waiting
    run(begin());
}

Routine PyramidRescueGame::begin() {
    for (int i : {0, 1}) {
        copy(friends.at(i), lostPlaces.at(i))->object().getBelow<Animator>()->play("sad");
        icons.at(i)->picture = friends[i]->icon;
    }
    co_await seconds(1.2f);
    fillCells();
    lift->setLocalPosition({0, -outOfView});
    co_await throughCircle(story, tower);
    iconPanel->show();
    play(appearSound);
    play(liftSound);
    co_await moveLocal(lift, {}, 0.7f);
    hush(liftSound);
    co_await beginFloor();
}

// ---- A floor

Routine PyramidRescueGame::beginFloor() {
    shutter->hide();
    dara->play("show_tablet");
    shuffle(shapes);
    for (size_t i = 0; i < soughtShapes.size(); i++) soughtShapes[i]->picture = shapes[i];
    after(0.6f, &PyramidRescueGame::showTablet);
    co_await spinReels();
    setReelsFree(true);
}

void PyramidRescueGame::showTablet() {
    tablet->show();
    copyAt(success, tablet->position());
    play(rightSound);
}

void PyramidRescueGame::fillCells() {
    shuffle(monsters);
    for (size_t i = 0; i < cells.size(); i++) {
        for (Object* old : cells[i]->children()) old->destroy();
        copy(monsters.at(i % monsters.size()), cells[i])->setLocalScale(0.75f);
    }
}

/// The reels begin with a wrong row.
void PyramidRescueGame::avoidRightRow(std::vector<int>& steps) const {
    for (size_t reel = 0; reel < reels.size(); reel++) {
        int count = reels[reel]->content->get<EndlessRow>()->count();
        if (!isRight(reel, ((reels[reel]->panel() + steps[reel]) % count + count) % count)) return;
    }
    steps[randomInt(0, static_cast<int>(steps.size()))]++;
}

Routine PyramidRescueGame::spinReels() {
    std::vector<int> steps;
    for (size_t reel = 0; reel < reels.size(); reel++)
        steps.push_back(randomInt(4, 4 + static_cast<int>(shapes.size())) * (reel == 1 ? -1 : 1));
    avoidRightRow(steps);
    for (size_t reel = 0; reel < reels.size(); reel++) reels[reel]->goOn(steps[reel], 0.7f + 0.25f * static_cast<float>(reel));
    co_await until([this] { return std::ranges::none_of(reels, [](auto& reel) { return reel->isMoving(); }); });
}

void PyramidRescueGame::setReelsFree(bool areFree) {
    areReelsFree = areFree;
    for (auto& reel : reels) reel->isLocked = !areFree;
}

bool PyramidRescueGame::isRight(size_t reel, int panel) const {
    return reels.at(reel)->content->child(panel)->get<Sprite>()->picture == soughtShapes.at(reel)->picture;
}

void PyramidRescueGame::frame() {
    rattle();
    if (!areReelsFree || !isRowRight()) return;
    setReelsFree(false);
    run(openDoor());
}

/// The reels, as their pictures go by.
void PyramidRescueGame::rattle() {
    for (size_t reel = 0; reel < reels.size(); reel++) {
        int now = reels[reel]->content->get<EndlessRow>()->middle();
        if (std::exchange(lastPanels[reel], now) != now && tower->isShown()) play(slotSound, {.overlaps = true});
    }
}

/// Only when all are let go: a finger may still turn a right one away.
bool PyramidRescueGame::isRowRight() const {
    for (size_t reel = 0; reel < reels.size(); reel++)
        if (reels[reel]->isMoving() || lastPanels[reel] != reels[reel]->panel() || !isRight(reel)) return false;
    return true;
}

/// A reel that rests on its right picture nods.
void PyramidRescueGame::reelRests(size_t reel) {
    if (!areReelsFree || !isRight(reel)) return;
    play(rightSound, {.overlaps = true});
    punch(reels[reel], {0, -0.25f}, 0.5f);
}

HelpingHand::Move PyramidRescueGame::nextMove() {
    if (lever->isReady) return {lever, nullptr};
    if (!areReelsFree) return {};
    size_t reel = 0;
    while (reel + 1 < reels.size() && isRight(reel)) reel++;
    Vec2 middle = reels[reel]->position();
    pushFrom->setPosition(middle - Vec2{0, 0.7f});
    pushTo->setPosition(middle + Vec2{0, 0.9f});
    return {pushFrom, pushTo};
}

// ---- Behind the door

Routine PyramidRescueGame::openDoor() {
    play(completeSound);
    for (auto& reel : reels) punchScale(reel, {0.1f, 0.1f}, 0.6f);
    co_await seconds(0.7f);
    dara->play("put_tablet_away");
    tablet->hide();
    shutter->show();
    moveLocal(reelPad, {0, -outOfView}, 0.7f).ease(Ease::backIn);  // who comes out stands there
    play(shutterSound, {.loops = true});
    co_await moveLocal(door, {0, 3.2f}, 0.9f);
    hush(shutterSound);
    openedDoors++;
    if (isMonsterNext()) {
        co_await setFreeMonster();
    } else {
        Ref<Object> who = copy(friends.at(freedCount), behindDoor);
        co_await setFree(who);
        if (freedCount == 2) co_return gameOver({who}, runOff(who));
        co_await danceAndGo(who);
    }
    waitForLever();
}

/// Mostly, but a friend waits behind the second door if there was none behind the first, and behind the last.
bool PyramidRescueGame::isMonsterNext() {
    bool canBe = openedDoors == 1 || (openedDoors < mostDoors && freedCount > 0);
    return canBe && randomInt(0, 5) != 0;
}

Routine PyramidRescueGame::setFree(Ref<Object> lost) {
    lost->getBelow<Animator>()->play("happy");
    dara->play("excited");
    play(yaaySound);
    auto icon = icons.at(freedCount++);
    icon->object().child(0)->show();
    icon->colour.a = 0.47f;
    punchScale(icon, {0.3f, 0.3f}, 0.6f);
    co_await stepOut(lost);
}

Routine PyramidRescueGame::danceAndGo(Ref<Object> who) {
    copyAt(objectTemplate("core/effects/confetti"), Vec2{behindDoor->position().x, 5.4f});
    who->getBelow<Animator>()->play("dance");
    co_await seconds(0.8f);
    co_await runOff(who);
    help->hurry();
}

Routine PyramidRescueGame::setFreeMonster() {
    auto who = copy(randomOf(monsters), behindDoor);
    who->getBelow<Animator>()->play("scary");
    int fright = randomInt(0, 2);
    dara->play(fright == 0 ? "shiver" : "scared");
    play(scaredSounds.at(fright));
    play(randomOf(monsterSounds), {.overlaps = true});
    co_await stepOut(who);
    co_await seconds(0.9f);
    dara->play("giggle");
    co_await runOff(who);
    bool isFirst = openedDoors - freedCount == 1;
    if (isFirst) help->hurry();  // later the child knows the lever
}

/// Out of the dark and down to the floor, in front of all the rest.
Tween PyramidRescueGame::stepOut(Ref<Object> who) {
    constexpr float ground = -4.4f;
    shiftOrder(who, 200);
    scaleTo(who, 1.5f, 0.7f).after(0.4f);
    return jump(who, {who->position().x, ground}, 0.6f, 1, 0.7f).after(0.4f);
}

Routine PyramidRescueGame::runOff(Ref<Object> who) {
    who->getBelow<Animator>()->play("walk");
    play(runningSound);
    scaleTo(who, who->localScale() * 1.6f, 1.8f).ease(Ease::quadIn);  // nearer and nearer to the child
    co_await moveLocal(who, {-3, -12}, 1.8f).ease(Ease::quadIn);
    who->destroy();
}

void PyramidRescueGame::waitForLever() {
    lever->isReady = true;
    lever->up();
    play(leverSound);
}

// ---- The ride

Routine PyramidRescueGame::ride() {
    Vec2 away{0, floorHeight};
    play(liftSound);
    between->setLocalPosition(away);
    constexpr float half = 0.9f;
    moveLocal(floor, -away, half).ease(Ease::quadIn);
    co_await moveLocal(between, {}, half).ease(Ease::quadIn);
    door->setLocalPosition({});
    reelPad->setLocalPosition({});
    floor->setLocalPosition(away);
    fillCells();
    wall->colour = wallColours.at(openedDoors % wallColours.size());
    moveLocal(between, -away, half);
    moveLocal(floor, {}, half).then([this] { hush(liftSound); });
    co_await beginFloor();
}

}  // namespace pyramid_rescue
