#include "games/search/thief_hiding/thief_hiding.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace thief_hiding {

using Hideout = SceneManagerThiefHiding;

namespace {
enum Window { withThief = 1, empty = 2 };
enum Crying { lockedIn, found };
constexpr float doorX = 2.8f;
constexpr float feastMiddle = -0.7f;
constexpr float inRoom = 0.51f;     ///< a thief's size in the tower
constexpr Vec2 inWindow{0, -0.9f};  ///< his feet
}  // namespace

// ---- The thieves

void Thief::created() {
    thiefSprite = object().allBelow<Visual>(true);
    thiefCollider = get<Collider>();
    thiefAnimator = get<Animator>();
    sizeOutside = object().localScale().x;
}

void Thief::enabled() {
    thiefDefaultPos = position();
    if (Hideout::instance->isIntroPanelOff) thiefMaskOn();
}

void Thief::thiefMaskOn() {
    for (auto& sprite : thiefSprite) {
        sprite->masked = Masked::inside;
        sprite->layer = Layer("MenuObject");
    }
}

void Thief::thiefMaskOff() {
    for (auto& sprite : thiefSprite) sprite->masked = Masked::always;
}

void Thief::gotoDefaultLayer() {
    for (auto& sprite : thiefSprite) sprite->layer = Layer("layerondrag");
}

void Thief::thiefLayerUp() {
    layerUp = true;
    shiftOrder(this, 100);
}

void Thief::thiefLayerDown() {
    if (std::exchange(layerUp, false)) shiftOrder(this, -100);
}

void Thief::pressed() {
    auto& hideout = *Hideout::instance;
    if (!hideout.isGameStart || hideout.isTapOnThief) return;
    stopFleeing();
    hideout.isTapOnThief = isCarried = true;
    thiefLayerUp();
    thiefCollider->setOn(false);
    thiefMaskOff();
    offset = position() - pointer().position();
    thiefAnimator->play("drag");
    hideout.policeStationScript->shadowOnOff(true);
    Drag::onHeld(this);
}

Routine Thief::flee(bool isOnLedge) {
    constexpr float left = -5.2f, pace = 3.2f;
    float right = isOnLedge ? 1.6f : -0.2f, height = isOnLedge ? -0.45f : -4.8f;
    co_await seconds(0.7f);
    thiefMaskOff();
    gotoDefaultLayer();
    thiefAnimator->play("run");
    bool isGoingRight = position().x < (left + right) / 2;
    co_await jump(this, {std::clamp(position().x, left, right), height}, 0.8f, 1, 0.4f);
    for (;; isGoingRight = !isGoingRight) {
        float goal = isGoingRight ? right : left;
        object().setFlip(0, isGoingRight ? 0 : 180);
        play(Hideout::instance->laughClip, {.overlaps = true});
        co_await move(this, {goal, height}, std::abs(goal - position().x) / pace).ease(Ease::linear);
    }
}

void Thief::stopFleeing() {
    fleeing.stop();
    motion::stopAll(this);
    object().setFlip(0, 0);
}

void Thief::dragged() {
    if (isCarried) setPosition(pointer().position() + offset);
}

void Thief::released() {
    if (!std::exchange(isCarried, false)) return;
    thiefLayerDown();
    if (isOnlyTapped()) {
        run(wriggle());
        return;
    }
    play(Hideout::instance->laughClip, {.overlaps = true});
    auto below = collidersAt(pointer().position());
    if (!isTouchLost() && !below.empty() && below[0]->get<PoliceStation>())
        run(goToJail());
    else
        run(goBack());
}

Routine Thief::goToJail() {
    Ref<Hideout> hideout = Hideout::instance;
    auto station = hideout->policeStationScript;
    object().setParent(nullptr);
    thiefMaskOn();
    scaleTo(this, inRoom, 0.5f);
    co_await move(this, station->thiefShadow.at(station->shadowIndex)->position() + Vec2{0, -0.37f}, 0.5f);
    hideout->hideHint();
    Drag::onAccepted(this);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 1});
    thiefAnimator->play("crying");
    play(hideout->cryingClip[lockedIn]);
    after(1.2f, &Thief::laugh);
    station->shadowOnOff(false);
    station->shadowIndex = (station->shadowIndex + 1) % static_cast<int>(station->thiefShadow.size());
    hideout->thiefCaught();
    station->jailGateClose();
    hideout->isTapOnThief = false;
}

/// Nobody stays sad in there.
void Thief::laugh() {
    thiefAnimator->play("tickled");
    play(Hideout::instance->tickleClip);
}

/// Caught, and tickled. He stays in his window.
Routine Thief::wriggle() {
    Ref<Hideout> hideout = Hideout::instance;
    thiefAnimator->play("tickled");
    play(hideout->tickleClip);
    hideout->policeStationScript->shadowOnOff(false);
    co_await jump(this, thiefDefaultPos, 0.4f, 1, 0.3f);
    thiefMaskOn();
    hideout->isTapOnThief = false;
    thiefCollider->setOn(true);
}

Routine Thief::goBack() {
    Ref<Hideout> hideout = Hideout::instance;
    hideout->hideHint();
    Drag::onRefused(this);
    co_await move(this, thiefDefaultPos, 0.5f);
    thiefMaskOn();
    hideout->policeStationScript->jailGateClose();
    hideout->policeStationScript->shadowOnOff(false);
    hideout->isTapOnThief = false;
    thiefCollider->setOn(true);
    hideout->closeAllWindow();
}

// ---- The windows

void Shutters::created() { windowCollider = get<Collider>(); }

void Shutters::pressed() {
    auto& hideout = *Hideout::instance;
    if (!hideout.isGameStart || hideout.isTapOnThief) return rattle();
    auto& station = *hideout.policeStationScript;
    hideout.closeAllWindow();
    windowCollider->setOn(false);
    hide();
    windowChild->object().show();
    if (hideout.currentWindowSprite) {
        station.jailGateClose();
        station.isJailOpen = hideout.currentWindowSprite == windowChild->picture;
    }
    hideout.currentWindowSprite = windowChild->picture;
    play(hideout.windowClip);
    auto thief = windowChild->object().getBelow<Thief>(true);
    if (!thief) return Drag::onRefused(this);  // baker and officer are surprised
    thief->show();
    thief->thiefAnimator->play("crying");
    if (station.shadowIndex > 0 || hideout.gameRoundNumberComplete > 0) thief->beginToFlee(station.shadowIndex % 2 == 0);
    station.jailGateOpen();
    play(hideout.cryingClip[found]);
    for (auto& friendly : findAll<Onlooker>()) friendly->cheer();
    hideout.toggleHint(thief);
}

void Shutters::rattle() {
    shakeTurn(this, 3, 0.5f);
    for (auto& friendly : findAll<Onlooker>()) friendly->get<Figure>()->lookAt(this);
    play(Hideout::instance->laughClip);
}

// ---- The tower

void PoliceStation::created() { gateDefaultPos = position(); }

void PoliceStation::jailGateOpen() {
    play(Hideout::instance->sirenClip, {.loops = true});
    sirenAni->play("play");
    moveGate(gateDefaultPos.x + 3.5f);
}

void PoliceStation::jailGateClose() {
    moveGate(gateDefaultPos.x);
    sirenAni->play("stop");
    hush(Hideout::instance->sirenClip);
}

void PoliceStation::moveGate(float x) {
    motion::stopAll(policeGate);
    move(policeGate, {x, policeGate->position().y}, 1).onStart([this] {
        if (!isJailOpen) play(Hideout::instance->jailGateClip);
    });
}

// ---- The game

void Hideout::started() {
    SoundManager::instance->stopBgMusic();
    run(play());
    enterGame();
}

Routine Hideout::play() {
    co_await intro();
    run(tease());
    while (true) {
        co_await shuffleWindowList();
        int round = gameRoundNumberComplete;
        co_await until([this, round] { return gameRoundNumberComplete > round && !isGameStart; });
        if (gameRoundNumberComplete >= gameRoundNumber) break;
        currentWindowSprite = {};
        co_await moveIntoCake();
    }
    gameOver();
}

Routine Hideout::intro() {
    ::play(bgClip, {.loops = true});
    co_await move(introParent, {0, introParent->position().y}, 0.7f).ease(Ease::linear);
    co_await move(bgParent, {-21, bgParent->position().y}, 1).ease(Ease::linear);
    co_await move(introParent, {20, introParent->position().y}, 0.5f).ease(Ease::linear);
    hush(bgClip);
    loader->show();
    co_await scaleTo(loader, 0, 0.3f);
    introPart->hide();
    gamePart->show();
    scaleTo(loader, 35, 0.5f);
    ::play(thiefEnterHouse);
    co_await move(thiefPolice, {0, thiefPolice->position().y}, 0.8f).ease(Ease::linear);
    thiefPolice->get<Animator>()->play("enter");
    co_await seconds(1);
    isIntroPanelOff = true;
    thiefPolice->hide();
    officer->show();
    ufoDefaultPos = ufo->position();
    bombAni = bomb->object().child(0)->get<Animator>();
}

Routine Hideout::shuffleWindowList() {
    int count = static_cast<int>(windowList.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        std::swap(windowOpenCloseList[i], windowOpenCloseList[j]);
        std::swap(windowList[i], windowList[j]);
    }
    co_await seconds(0.2f);
    for (int i = 0; i < count; i++) {
        auto window = windowOpenCloseList[i];
        windowList[i]->hide();
        windowList[i]->windowCollider->setOn(false);
        window->object().show();
        bool hasThief = i < static_cast<int>(thiefList.size());
        window->picture = windowTypeList[hasThief ? withThief : empty];
        if (!hasThief) continue;
        auto thief = thiefList[i];
        thief->setPosition(window->position() + inWindow);
        thief->object().setParent(window);
        thief->show();
        thief->thiefAnimator->play("happy");
        ::play(happyClip);
        thief->thiefCollider->setOn(true);
    }
    co_await seconds(1.6f);
    closeAllWindow();
    isGameStart = true;
}

/// Now and then somebody behind the shutters cannot help laughing, and his tail is seen.
Routine Hideout::tease() {
    while (true) {
        co_await seconds(randomFloat(1.5f, 3));
        if (!isGameStart || isTapOnThief) continue;
        std::vector<Ref<Shutters>> hiding;
        for (auto& window : windowList)
            if (window->object().isShown() && window->windowChild->object().getBelow<Thief>(true)) hiding.push_back(window);
        if (hiding.empty()) continue;
        auto window = randomOf(hiding);
        window->rattle();
        auto tail = window->object().parent()->child("Tail");
        tail->show();
        co_await seconds(1.5f);
        tail->hide();
    }
}

void Hideout::closeAllWindow() {
    hideHint();
    for (size_t i = 0; i < windowList.size(); i++) {
        windowList[i]->show();
        windowList[i]->windowCollider->setOn(true);
        windowList[i]->object().parent()->child("Tail")->hide();
        auto window = windowOpenCloseList[i];
        if (auto thief = window->object().getBelow<Thief>(true)) {  // wherever he has run
            thief->stopFleeing();
            thief->setPosition(window->position() + inWindow);
            thief->hide();
        }
        window->hide();
    }
}

void Hideout::toggleHint(Ref<Object> thief) {
    if (isTutorialComplete)
        hideHint();
    else
        showHint(thief, policeStationScript);
}

/// A window behind which somebody hides, and then the way to the tower.
HelpingHand::Move Hideout::nextMove() {
    if (bomb->object().isActive()) return {bomb, nullptr};
    if (!isGameStart || isTapOnThief || hand->object().isShown()) return {};
    for (auto& thief : thiefList)
        if (thief->object().isActive() && thief->thiefCollider->isWorking()) return {thief, policeStationScript};
    for (size_t i = 0; i < windowList.size(); i++)
        if (windowOpenCloseList[i]->object().getBelow<Thief>(true)) return {windowList[i], nullptr};
    return {};
}

void Hideout::thiefCaught() {
    if (policeStationScript->shadowIndex == 0)
        restartGame();
    else if (gameRoundNumberComplete > 0)
        run(changeWindows());
}

/// In the second round those who are left do not stay where they were. A child that looks on sees where they go.
Routine Hideout::changeWindows() {
    constexpr float way = 1;
    isGameStart = false;
    closeAllWindow();
    std::vector<Ref<Thief>> left;
    std::vector<Ref<Sprite>> free;
    for (auto& window : windowOpenCloseList) {
        if (auto thief = window->object().getBelow<Thief>(true))
            left.push_back(thief);
        else
            free.push_back(window);
    }
    shuffle(free);
    for (size_t i = 0; i < left.size(); i++) {
        auto thief = left[i];
        std::swap(thief->object().parent()->get<Sprite>()->picture, free.at(i)->picture);
        thief->object().setParent(nullptr);
        thief->show();
        thief->thiefMaskOff();
        thief->gotoDefaultLayer();
        thief->thiefAnimator->play("happy");
        jump(thief, free[i]->position() + inWindow, 1, 1, way);
    }
    ::play(happyClip);
    co_await seconds(way);
    for (size_t i = 0; i < left.size(); i++) {
        left[i]->thiefMaskOn();
        left[i]->object().setParent(free[i]);
        left[i]->hide();
    }
    isGameStart = true;
}

Routine Hideout::breakOut() {
    gameRoundNumberComplete++;
    co_await seconds(0.3f);
    co_await dropCake();
    co_await burstCake();
    policeStationScript->jailGateOpen();
    if (gameRoundNumberComplete >= gameRoundNumber) {
        co_await share();
        co_return;
    }
    for (auto& thief : thiefList) {
        thief->thiefAnimator->play("happy");
        ::play(happyClip);
        thief->thiefMaskOff();
        thief->gotoDefaultLayer();
        scaleTo(thief, thief->sizeOutside, 0.5f);
        jump(thief, {doorX, thiefPolice->position().y}, 1, 2, 1).then([thief] { thief->hide(); });
        co_await seconds(0.3f);
    }
    co_await seconds(0.8f);
    policeStationScript->jailGateClose();
    closeAllWindow();
    deactivateThief();
    isGameStart = false;
}

/// Nobody hides any more: thieves, officer and baker eat up the hideout. Each touch is a bite.
Routine Hideout::share() {
    constexpr Vec2 onTheLamp{7.9f, 0.85f};
    spreadOut();
    for (auto& window : windowList) scaleTo(window->object().parent(), 0, 0.4f);
    jump(bird, onTheLamp, 1, 1, 0.8f);
    ::play(windowClip);
    for (size_t i = 0; i < thiefList.size(); i++) {
        auto thief = thiefList[i];
        thief->thiefAnimator->play("happy");
        ::play(happyClip);
        thief->thiefMaskOff();
        thief->gotoDefaultLayer();
        scaleTo(thief, 0.95f, 0.8f);
        jump(thief, seats.at(i), 1, 2, 1).then([thief] { thief->thiefAnimator->play("tickled"); });
        co_await seconds(0.3f);
    }
    JoinsIn::call();
    co_await seconds(1.2f);
    std::vector<Ref<Object>> guests{officer, baker};
    for (auto& thief : thiefList) guests.push_back(thief);
    co_await cakeHouse->feed(guests);
    comeCloser();
    for (auto& thief : thiefList) thief->thiefAnimator->play("happy");
    isGameStart = false;
}

/// On a long screen nobody has to stand before anybody.
void Hideout::spreadOut() {
    constexpr float wider = 1.4f;
    if (!isLongScreen()) return;
    auto spread = [](Vec2& place) { place.x = feastMiddle + wider * (place.x - feastMiddle); };
    for (auto& seat : seats) spread(seat);
    for (auto& friendly : {officer, baker}) spread(friendly->get<JoinsIn>()->place);
}

/// As close as all of them can be seen, with their feet at the lower edge. On a long screen they fill the view already.
void Hideout::comeCloser() {
    constexpr float ground = -5, allOfThem = 12.9f;
    if (isLongScreen()) return;
    float height = allOfThem * screenHeight / screenWidth();
    scaleTo(mainCamera(), height / 10, 1.2f).ease(Ease::sineInOut);
    move(mainCamera(), {feastMiddle, ground + height / 2}, 1.2f).ease(Ease::sineInOut);
}

/// Who loves cake hides in one: it grows out of the snow, and its windows are elsewhere.
Routine Hideout::moveIntoCake() {
    constexpr Vec2 shoulder{2.25f, -0.35f}, besideTheCake{2.85f, -4.65f};
    outdoors->goTo(1);
    nightSky->show();
    bird->setPosition(shoulder);
    officer->setPosition(besideTheCake);
    cakeHouse->show();
    cakeHouse->object().setLocalScale(0.2f);
    scaleTo(cakeHouse, 1, 0.6f).ease(Ease::backOut);
    windowTypeList = cakeWindows;
    for (size_t i = 0; i < windowList.size(); i++) {
        auto window = windowList[i]->object().parent();
        window->hide();
        window->setPosition(cakePlaces.at(i));
        window->child("Sill")->get<Sprite>()->picture = cakeSill;
        windowList[i]->get<Sprite>()->picture = cakeWindows.front();
    }
    co_await seconds(0.6f);
    for (auto& window : windowList) window->object().parent()->show();
}

Routine Hideout::dropCake() {
    float above = policeStationScript->position().x;
    ::play(ufoClip);
    co_await move(ufo, {above, ufo->position().y}, 0.7f);
    ::play(laughClip, {.overlaps = true});
    bomb->object().setPosition(ufo->position());
    bomb->object().setLocalScale(0);
    bomb->show();
    scaleTo(bomb, 1, 0.7f);
    co_await move(bomb, {above, -3.1f}, 0.7f).ease(Ease::quadIn);
    ::play(ufoClip);
    move(ufo, {ufoDefaultPos.x, ufo->position().y}, 1);
}

Routine Hideout::burstCake() {
    bombAni->play("swells");
    bomb->isTapped = false;
    for (float patience = 3; patience > 0 && !bomb->isTapped; patience -= frameSeconds()) co_await nextFrame();
    bombAni->play("bursts");
    ::play(blastClip);
    shake(mainCamera(), {0.1f, 0.1f}, 1);
    co_await seconds(0.6f);
    bombAni->reset();
    bomb->hide();
}

void Hideout::deactivateThief() {
    for (auto& thief : thiefList) thief->hide();
}

std::string Hideout::mistakeInScene() const {
    if (windowList.size() != windowOpenCloseList.size()) return "each window needs its shutters";
    if (cakePlaces.size() < windowList.size()) return "each window needs its place in the cake";
    if (seats.size() < thiefList.size()) return "each thief needs a seat at the feast";
    return windowList.size() < thiefList.size() ? "there are more thieves than windows" : "";
}

}  // namespace thief_hiding
