#include "games/search/pyramid_rescue/pyramid_rescue.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_rescue {

constexpr float floorHeight = 11.4f;
constexpr int mostDoors = 5;
constexpr float reelPadDepth = 5;  // so far it sinks out of the picture

// ---- The lift

void LeverPress::pressed() {
    auto& game = *PyramidRescueGame::instance;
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

// ---- The story

void PyramidRescueGame::started() {
    SoundManager::instance->playMusic(music, true);
    play(introSound);
    enterGame();
    AdManager::instance->showBanner();
    for (int i = 0; i < static_cast<int>(prefabCharacters.size()); i++) friendOrder.push_back(i);
    shuffle(friendOrder);
    lastPanels.resize(scrollSnaps.size());
    for (int reel = 0; reel < static_cast<int>(scrollSnaps.size()); reel++)
        scrollSnaps[reel]->onRest.listen(this, [this, reel](int, int) { checkSequence(reel); });
    run(switchToPlayableScene());
}

Routine PyramidRescueGame::switchToPlayableScene() {
    for (int i : {0, 1}) {
        copy(prefabCharacters.at(friendOrder[i]), chParents.at(i))->getBelow<Animator>()->play("sad");
        friends.at(i)->picture = characterPic.at(friendOrder[i]);
    }
    co_await seconds(1.2f);
    Vec2 place = lift->localPosition();
    lift->setLocalPosition(place - Vec2{0, floorHeight});
    co_await throughCircle(introScene, gamePlayScene);
    lostFriends->show();
    play(appearSound);
    play(liftSound);
    moveLocal(lift, place, 1).then([this] { hush(liftSound); });
    co_await setUpGame();
}

// ---- A floor

Routine PyramidRescueGame::setUpGame() {
    putMonsterInPrison();
    eyeShutter->hide();
    daraAnimator->play("dara_show_tablet");
    shuffle(shapePictures);
    for (size_t i = 0; i < characterShapes.size(); i++) characterShapes[i]->picture = shapePictures[i];
    after(0.6f, &PyramidRescueGame::showTablet);
    co_await autoScroll();
    gameStart = true;
    setReelsLocked(false);
}

void PyramidRescueGame::showTablet() {
    tablet->show();
    copyAt(prefabParticle, tablet->position());
    play(rightSound);
}

void PyramidRescueGame::putMonsterInPrison() {
    shuffle(prefabMonsters);
    for (size_t i = 0; i < prisons.size(); i++) {
        for (Object* old : prisons[i]->children()) old->destroy();
        copy(prefabMonsters.at(i % prefabMonsters.size()), prisons[i])->setLocalScale(0.75f);
    }
}

/// The reels begin with a wrong row.
void PyramidRescueGame::checkForEqualSequence(std::vector<int>& steps) const {
    bool isEqual = true;
    for (int reel = 0; reel < 3; reel++) {
        auto& view = *scrollSnaps[reel];
        int count = view.content->get<EndlessRow>()->count(), panel = ((view.panel() + steps[reel]) % count + count) % count;
        isEqual = isEqual && view.content->child(panel)->get<Sprite>()->picture == characterShapes[reel]->picture;
    }
    if (isEqual) steps[randomInt(0, 3)]++;
}

Routine PyramidRescueGame::autoScroll() {
    std::vector<int> steps;
    for (int reel = 0; reel < 3; reel++)
        steps.push_back(randomInt(4, 4 + static_cast<int>(shapePictures.size())) * (reel == 1 ? -1 : 1));
    checkForEqualSequence(steps);
    for (int reel = 0; reel < 3; reel++) scrollSnaps[reel]->goOn(steps[reel], 0.7f + 0.25f * static_cast<float>(reel));
    co_await until([this] { return std::ranges::none_of(scrollSnaps, [](auto& reel) { return reel->isMoving(); }); });
}

void PyramidRescueGame::setReelsLocked(bool areLocked) {
    for (auto& reel : scrollSnaps) reel->isLocked = areLocked;
}

const Picture& PyramidRescueGame::shown(int reel) const {
    auto& view = *scrollSnaps.at(reel);
    return view.content->child(view.panel())->get<Sprite>()->picture;
}

/// They rattle as their pictures go by.
void PyramidRescueGame::frame() {
    for (size_t reel = 0; reel < scrollSnaps.size(); reel++) {
        int now = scrollSnaps[reel]->content->get<EndlessRow>()->middle();
        if (std::exchange(lastPanels[reel], now) != now && gamePlayScene->isShown()) play(slotSound, {.overlaps = true});
    }
}

/// A reel that rests on its right picture nods.
void PyramidRescueGame::checkSequence(int reel) {
    if (!gameStart) return;
    if (isRight(reel)) {
        play(rightSound, {.overlaps = true});
        punch(scrollSnaps[reel], {0, -0.25f}, 0.5f);
    }
    for (int i = 0; i < 3; i++)
        if (scrollSnaps[i]->isMoving() || !isRight(i)) return;
    gameStart = false;
    setReelsLocked(true);
    run(openDoor());
}

HelpingHand::Move PyramidRescueGame::nextMove() {
    if (lever->clickable) return {lever, nullptr};
    if (!gameStart) return {};
    int reel = 0;
    while (reel < 2 && isRight(reel)) reel++;
    Vec2 middle = scrollSnaps[reel]->position();
    pushFrom->setPosition(middle - Vec2{0, 0.7f});
    pushTo->setPosition(middle + Vec2{0, 0.9f});
    return {pushFrom, pushTo};
}

// ---- Behind the door

Routine PyramidRescueGame::openDoor() {
    play(completeSound);
    for (auto& reel : scrollSnaps) punchScale(reel, {0.1f, 0.1f}, 0.6f);
    co_await seconds(0.7f);
    daraAnimator->play("dara_show_tablet_reverse");
    tablet->hide();
    eyeShutter->show();
    moveBy(reelPad, {0, -reelPadDepth}, 0.7f).ease(Ease::backIn);  // who comes out stands there
    play(shutterSound, {.loops = true});
    co_await moveLocal(door, {0, 3.2f}, 0.9f);
    hush(shutterSound);
    playCount++;
    if (isMonsterNext())
        co_await setFreeMonster();
    else
        co_await setFreeFriend();
}

/// Friends are rare, but the last door of five hides one at the latest.
bool PyramidRescueGame::isMonsterNext() {
    bool canBe = playCount == 1 || (playCount < mostDoors && rescueCount > 0);
    return canBe && randomInt(0, 5) != 0;
}

Routine PyramidRescueGame::setFreeFriend() {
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
    bool isLast = rescueCount == 2;
    if (isLast) {
        endCircle->setPosition(who->position() + Vec2{0, 2.9f});
        gameOver();
        daraAnimator->play("dance");
    }
    who->getBelow<Animator>()->play("dance");
    co_await seconds(isLast ? 3 : 0.8f);
    run(runOff(who));
    if (!isLast) waitForLever();
}

Routine PyramidRescueGame::setFreeMonster() {
    auto who = copy(randomOf(prefabMonsters), prison);
    who->getBelow<Animator>()->play("scary");
    daraAnimator->play("scared");
    play(randomOf(scaredSounds));
    play(randomOf(monsterSounds), {.overlaps = true});
    co_await stepOut(who);
    co_await seconds(0.9f);
    daraAnimator->play("giggle");
    run(runOff(who));
    waitForLever();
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
    co_await moveLocal(who, {-3, -12}, 1.8f).ease(Ease::quadIn);
    who->destroy();
}

void PyramidRescueGame::waitForLever() {
    lever->clickable = true;
    lever->moveLeverUp();
    play(leverSound);
}

// ---- The ride

void PyramidRescueGame::sceneTransition() { run(ride()); }

Routine PyramidRescueGame::ride() {
    Vec2 away{0, floorHeight};
    play(liftSound);
    intermissionScene->setLocalPosition(away);
    constexpr float half = 0.9f;
    moveLocal(gameScene, -away, half).ease(Ease::quadIn);
    co_await moveLocal(intermissionScene, {}, half).ease(Ease::quadIn);
    door->setLocalPosition({});
    reelPad->setLocalPosition(reelPad->localPosition() + Vec2{0, reelPadDepth});
    gameScene->setLocalPosition(away);
    wall->colour = wallColours.at(playCount % wallColours.size());
    moveLocal(intermissionScene, -away, half);
    moveLocal(gameScene, {}, half).then([this] { hush(liftSound); });
    co_await setUpGame();
}

}  // namespace pyramid_rescue
