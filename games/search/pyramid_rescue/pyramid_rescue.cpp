#include "games/search/pyramid_rescue/pyramid_rescue.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace pyramid_rescue {

constexpr float floorHeight = 11.4f;
constexpr int mostDoors = 5;
constexpr int inFrontOfAll = 200, behindDara = -128;  // steps in the order

// ---- The lift

void LeverPress::pressed() {
    auto& game = *PyramidRescueController::instance;
    play(game.leverSound);
    if (!clickable) {
        punchTurn(arm, 12, 0.4f);
        return;
    }
    clickable = false;
    moveLeverDown();
    game.sceneTransition();
}

void LeverPress::moveLeverUp() { turnTo(arm, 35, 0.2f); }
void LeverPress::moveLeverDown() { turnTo(arm, -35, 0.3f); }

void EyesMove::frame() { object().setTurn((pointer().position() - position()).angle() - 90); }

// ---- The cells

void Cell::pressed() {
    auto& game = *PyramidRescueController::instance;
    play(randomOf(game.monsterSounds), {.overlaps = true});
    if (auto animator = inmate->getBelow<Animator>()) animator->play(game.canFreeAll ? "dance" : "giggle");
    if (!game.canFreeAll || std::exchange(isOpen, true)) return;
    play(game.leverSound, {.overlaps = true});
    copyAt(game.prefabParticle, position());
    shiftOrder(bars, 180);
    turnBy(bars, 80, 0.9f);
    moveBy(bars, {0, -12}, 0.9f).ease(Ease::backIn).then([this] { bars->hide(); });
    game.cellOpened();
}

// ---- Out of the dark

void Freed::offer(Ref<Object> somebody) {
    who = somebody;
    home = who->position();
    isThere = false;
    object().show();
}

void Freed::pressed() {
    if (isThere) return;
    motion::stopAll(who);
    held = who->position() - touchingFinger().position();
    way = 0;
    play(randomOf(squeals), {.overlaps = true});
    who->getBelow<Animator>()->play("hang");
    punchScale(who, {-0.2f, 0.25f}, 0.5f);
}

void Freed::dragged() {
    if (isThere) return;
    Vec2 place = touchingFinger().position() + held;
    way += distance(place, who->position());
    who->setPosition(place);
}

void Freed::released() {
    constexpr float near = 3.6f, tapped = 0.4f;
    if (isThere) return;
    isThere = way < tapped || std::abs(who->position().x - lift->position().x) < near;
    who->getBelow<Animator>()->play("happy");
    if (!isThere) move(who, home, 0.4f).ease(Ease::sineOut);
}

// ---- The story

void PyramidRescueController::started() {
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    play(introSound);
    enterGame();
    AdManager::instance->showBanner();
    for (int i = 0; i < static_cast<int>(prefabCharacters.size()); i++) friendOrder.push_back(i);
    shuffle(friendOrder);
    for (int i = 0; i < static_cast<int>(stones.size()); i++)
        for (auto& stone : {stones[i], totemStones[i]}) stone->onRest = [this, i] { stoneRests(i); };
    run(switchToPlayableScene());
}

Routine PyramidRescueController::switchToPlayableScene() {
    for (int i : {0, 1}) {
        copy(prefabCharacters.at(friendOrder[i]), chParents.at(i))->getBelow<Animator>()->play("sad");
        friends.at(i)->picture = characterPic.at(friendOrder[i]);
    }
    co_await seconds(1.2f);
    Vec2 place = lift->localPosition();
    lift->setLocalPosition(place - Vec2{0, floorHeight});
    carveStones();
    co_await throughCircle(introScene, gamePlayScene);
    circleMaskForGameEndTransition->setPosition(place + Vec2{0, 1.7f});  // round Dara at the end
    lostFriends->show();
    play(appearSound);
    play(liftSound);
    moveLocal(lift, place, 1).then([this] { hush(liftSound); });
    co_await setUpGame();
}

// ---- A floor

Routine PyramidRescueController::setUpGame() {
    putMonsterInPrison();
    eyeShutter->hide();
    lever->hide();
    daraAnimator->play("point");
    after(1, &PyramidRescueController::showTablet);
    co_await turnStones();
    gameStart = true;
    setStonesLocked(false);
}

void PyramidRescueController::showTablet() {
    tablet->show();
    copyAt(prefabParticle, tablet->position());
    play(rightSound);
}

void PyramidRescueController::putMonsterInPrison() {
    shuffle(prefabMonsters);
    for (size_t i = 0; i < prisons.size(); i++) {
        for (Object* old : prisons[i]->children()) old->destroy();
        copy(prefabMonsters.at(i % prefabMonsters.size()), prisons[i])->setLocalScale(0.75f);
    }
}

/// While nobody looks.
void PyramidRescueController::carveStones() {
    isMonsterNext = drawMonster(playCount + 1);
    placeTotem(!isMonsterNext);
    if (!isMonsterNext) return carveTotem();
    shuffle(shapePictures);
    for (size_t i = 0; i < characterShapes.size(); i++) {
        characterShapes[i]->picture = shapePictures[i];
        disguise(static_cast<int>(i), true);
    }
    for (auto& stone : stones) stone->carve(stonePictures.at(playCount % stonePictures.size()), shapePictures);
}

void PyramidRescueController::placeTotem(bool isThere) {
    if (totem->isShown() == isThere) return;
    totem->setShown(isThere);
    for (auto& one : inHall) one->setShown(!isThere);
    std::swap(stones, totemStones);
    std::swap(characterShapes, portraitShapes);
    std::swap(tablet, portrait);
}

/// Turned the right way, the stones are the friend.
void PyramidRescueController::carveTotem() {
    std::vector<int> looks(friendOrder);
    std::swap(looks[0], looks[rescueCount]);  // who is lost is the first side of each stone
    const std::vector<Picture>* parts[] = {&heads, &bellies, &feet};
    for (size_t i = 0; i < stones.size(); i++) {
        std::vector<Picture> sides;
        for (size_t side = 0; side < shapePictures.size(); side++) sides.push_back(parts[i]->at(looks[side]));
        characterShapes[i]->picture = sides[0];
        stones[i]->carve(totemPictures.at(i), sides);
        stones[i]->object().show();
    }
}

/// What is meant gets harder to see: after the first floor it is a shadow, then it stands on its head. It shows itself when its
/// stone is right.
void PyramidRescueController::disguise(int stone, bool isDisguised) {
    constexpr Colour shadow{0.2f, 0.16f, 0.32f, 1}, plain{1, 1, 1, 1};
    int way = isDisguised && !totem->isShown() ? playCount % 3 : 0;
    tint(characterShapes.at(stone), way == 1 ? shadow : plain, 0.3f);
    turnTo(characterShapes.at(stone), way == 2 ? 180 : 0, 0.3f);
}

/// The first one always ends on a wrong side, so no floor is solved before the child has come.
Routine PyramidRescueController::turnStones() {
    for (auto& stone : stones) stone->turn(randomInt(1, static_cast<int>(shapePictures.size())));
    co_await until([this] { return std::ranges::none_of(stones, [](auto& stone) { return stone->isTurning(); }); });
}

void PyramidRescueController::setStonesLocked(bool areLocked) {
    for (auto& stone : stones) stone->isLocked = areLocked;
}

/// One that shows its right picture nods and shines.
void PyramidRescueController::stoneRests(int stone) {
    stones[stone]->rim->setShown(isRight(stone));
    if (!gameStart) return;
    disguise(stone, !isRight(stone));
    if (isRight(stone)) {
        for (auto* riders : {&freeFriends, &freeMonsters})
            for (auto& rider : *riders) rider->getBelow<Animator>()->play("happy");
        play(rightSound, {.overlaps = true});
        punchScale(stones[stone], {0.1f, 0.1f}, 0.5f);
        punchScale(characterShapes[stone], {0.3f, 0.3f}, 0.5f);
    }
    for (int i = 0; i < static_cast<int>(stones.size()); i++)
        if (stones[i]->isTurning() || !isRight(i)) return;
    gameStart = false;
    setStonesLocked(true);
    run(openDoor());
}

HelpingHand::Move PyramidRescueController::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front(), nullptr};
    if (canFreeAll)
        for (auto& cell : cells)
            if (!cell->isOpen) return {cell, nullptr};
    if (lever->clickable) return {lever, nullptr};
    if (freed->object().isShown()) return {freed, lift};
    if (!gameStart) return {};
    int stone = 0;
    while (stone < 2 && isRight(stone)) stone++;
    return {stones[stone], nullptr};
}

// ---- Behind the door

Routine PyramidRescueController::openDoor() {
    play(completeSound);
    co_await seconds(0.5f);
    tablet->hide();
    if (totem->isShown()) {
        playCount++;
        co_await wakeTotem();
        co_return;
    }
    letPicturesFly();
    eyeShutter->show();
    play(shutterSound, {.loops = true});
    co_await moveLocal(door, {0, -3.3f}, 0.8f).ease(Ease::quadIn);
    hush(shutterSound);
    playCount++;
    if (isMonsterNext)
        co_await setFreeMonster();
    else
        co_await setFreeFriend();
}

/// Friends are rare, but the last door of five hides one at the latest.
bool PyramidRescueController::drawMonster(int door) const {
    bool canBe = door == 1 || (door < mostDoors && rescueCount > 0);
    return canBe && randomInt(0, 5) != 0;
}

/// Out of their stones, as large as life.
void PyramidRescueController::letPicturesFly() {
    constexpr float apart = 3.4f, high = 9, large = 1.7f, seconds = 1.4f;
    float side = -apart;
    for (auto& stone : stones) {
        auto picture = copyAt(stone->sides[0]->object().child(0), stone->position());
        shiftOrder(picture, inFrontOfAll);
        scaleTo(picture, large, seconds / 2);
        turnBy(picture, -side * 60, seconds);
        jump(picture, stone->position() + Vec2{side, high}, 1, 1, seconds).ease(Ease::sineIn).then([picture] {
            picture->destroy();
        });
        copyAt(prefabParticle, stone->position());
        side += apart;
    }
}

/// Stone after stone bursts, and there they stand as large as life.
Routine PyramidRescueController::wakeTotem() {
    for (auto& stone : stones) {
        copyAt(objectTemplate("core/effects/puff"), stone->position());
        punchScale(stone, {0.15f, 0.15f}, 0.3f);
        play(rightSound, {.overlaps = true});
        co_await seconds(0.2f);
    }
    for (auto& stone : stones) stone->object().hide();
    co_await setFreeFriend();
}

Routine PyramidRescueController::setFreeFriend() {
    auto who = copy(prefabCharacters.at(friendOrder.at(rescueCount)), prison);
    who->getBelow<Animator>()->play("happy");
    daraAnimator->play("excited");
    play(yaaySound);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{prison->position().x, 5.4f});
    auto icon = friends.at(rescueCount++);
    icon->object().child(0)->show();
    icon->colour.a = 0.47f;
    punchScale(icon, {0.3f, 0.3f}, 0.6f);
    co_await stepOut(who);
    who->getBelow<Animator>()->play("dance");
    co_await comeAlong(who);
    freeFriends.push_back(who);
    co_await hopOn(who);
    if (rescueCount < 2) {
        waitForLever();
        co_return;
    }
    canFreeAll = true;  // nobody stays behind bars
    help->hurry();
}

Routine PyramidRescueController::setFreeMonster() {
    auto who = copy(prefabMonsters.back(), prison);  // the first ones look out of the windows
    prefabMonsters.pop_back();
    who->getBelow<Animator>()->play("scary");
    daraAnimator->play("scared");
    play(scaredSound);
    play(randomOf(monsterSounds), {.overlaps = true});
    co_await stepOut(who);
    co_await comeAlong(who);
    daraAnimator->play("giggle");
    freeMonsters.push_back(who);
    co_await hopOn(who);
    waitForLever();
}

void PyramidRescueController::cellOpened() {
    if (std::ranges::all_of(cells, [](auto& cell) { return cell->isOpen; })) waitForLever();
}

/// The lift comes to the roof, and the child lets all off: the monsters only wanted to play.
Routine PyramidRescueController::celebrateAll() {
    daraAnimator->play("happy");
    summit->show();
    lostFriends->hide();
    play(liftSound);
    moveLocal(gameScene, {0, -floorHeight}, 1.2f);
    co_await moveLocal(summit, {}, 1.2f);
    hush(liftSound);
    daraAnimator->play("dance");
    for (size_t i = 0; i < prisons.size(); i++) {
        auto monster = copyAt(prefabMonsters.at(i), {12, -4.2f});
        run(comeUp(monster));
    }
    std::vector<Ref<Object>> riders;
    for (auto* some : {&freeMonsters, &freeFriends})
        for (auto& rider : *some) riders.push_back(rider->getBelow<Animator>());
    auto letOff = [this](Ref<Object> figure) { run(comeUp(figure->parent())); };
    co_await touchEach->go(riders, letOff);
    co_await seconds(1.2f);
    play(yaaySound);
    circleMaskForGameEndTransition->setPosition({0.9f, -2.4f});
    gameOver();
}

/// To the next place on the roof: friends in front, monsters around them.
Routine PyramidRescueController::comeUp(Ref<Object> guest) {
    constexpr Vec2 inFront[] = {{-1.2f, -4.5f}, {1.5f, -4.5f}};
    constexpr Vec2 behind[] = {{3.6f, -4.3f}, {5.3f, -4.1f}, {0.5f, -0.8f}, {2.9f, -0.8f}, {5.2f, -0.8f}};
    bool isFriend = std::ranges::find(freeFriends, guest) != freeFriends.end();
    Vec2 place = isFriend ? inFront[friendsUp++ % 2] : behind[monstersUp++ % 5];
    guest->setParent(summit);
    shiftOrder(guest, inFrontOfAll - static_cast<int>(place.y * 40));  // who stands nearer is in front
    scaleTo(guest, isFriend ? 1.5f : 1.25f, 0.8f);
    guest->getBelow<Animator>()->play("happy");
    play(runningSound, {.overlaps = true});
    co_await jump(guest, place, 1.2f, 3, 1);
    guest->getBelow<Animator>()->play("dance");
}

/// Out of the dark, in front of all the rest.
Tween PyramidRescueController::stepOut(Ref<Object> who) {
    shiftOrder(who, inFrontOfAll);
    scaleTo(who, 2.1f, 0.7f).after(0.4f);
    return moveLocal(who, {0, -0.3f}, 0.7f).after(0.4f);
}

/// As soon as the child has lifted them over.
Routine PyramidRescueController::comeAlong(Ref<Object> who) {
    for (auto& collider : who->allBelow<Collider>()) collider->setOn(false);  // so that the finger meets nobody else
    freed->offer(who);
    help->hurry();
    co_await until([this] { return freed->isThere; });
    freed->object().hide();
    for (auto& collider : who->allBelow<Collider>()) collider->setOn(true);
}

/// Whoever was behind a door comes along, and the lift gets higher from floor to floor.
Tween PyramidRescueController::hopOn(Ref<Object> who) {
    constexpr Vec2 places[] = {{-0.95f, 3.35f}, {0.95f, 3.35f}, {0.1f, 5.25f}, {1.35f, 5.25f}, {1.35f, 0}};
    constexpr float size = 0.6f;
    size_t riders = freeFriends.size() + freeMonsters.size();
    Vec2 place = places[std::min(riders, std::size(places)) - 1];
    if (size_t deck = (riders - 1) / 2; deck < decks.size()) decks[deck]->show();
    play(runningSound);
    who->setParent(lift);
    scaleTo(who, size, 0.8f);
    return jump(who, lift->world()(place), 1.5f, 2, 0.8f).then([who] {
        shiftOrder(who, behindDara);
        who->getBelow<Animator>()->play("happy");
    });
}

void PyramidRescueController::waitForLever() {
    lever->show();
    lever->clickable = true;
    lever->moveLeverUp();
    play(leverSound);
}

// ---- The ride

void PyramidRescueController::sceneTransition() { run(canFreeAll ? celebrateAll() : ride()); }

Routine PyramidRescueController::ride() {
    Vec2 away{0, floorHeight};
    play(liftSound);
    intermissionScene->setLocalPosition(away);
    constexpr float half = 0.9f;
    moveLocal(gameScene, -away, half).ease(Ease::quadIn);
    co_await moveLocal(intermissionScene, {}, half).ease(Ease::quadIn);
    door->setLocalPosition({});
    gameScene->setLocalPosition(away);
    for (auto& room : rooms) room->setShown(room == rooms.at(playCount % rooms.size()));
    size_t count = shapePictures.size(), first = (static_cast<size_t>(playCount) - 1) * count % floorPictures.size();
    std::copy_n(floorPictures.begin() + static_cast<std::ptrdiff_t>(first), count, shapePictures.begin());
    carveStones();
    moveLocal(intermissionScene, -away, half);
    moveLocal(gameScene, {}, half).then([this] { hush(liftSound); });
    co_await setUpGame();
}

}  // namespace pyramid_rescue
