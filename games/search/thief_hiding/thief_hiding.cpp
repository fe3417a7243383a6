#include "games/search/thief_hiding/thief_hiding.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace thief_hiding {

using Hideout = ThiefHidingGame;

namespace {
enum Window { withThief = 1, empty = 2 };
enum Crying { lockedIn, found };
constexpr float doorX = 2.8f;
constexpr float inRoom = 0.51f;  ///< a thief's size in the tower

}  // namespace

// ---- The thieves

void Thief::created() {
    thiefSprite = object().allBelow<Visual>(true);
    thiefCollider = get<Collider>();
    thief = get<Animator>();
    sizeOutside = object().localScale().x;
}

void Thief::enabled() {
    thiefDefaultPlace = position();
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
    hideout.isTapOnThief = isCarried = true;
    thiefLayerUp();
    thiefCollider->setOn(false);
    thiefMaskOff();
    offset = position() - pointer().position();
    thief->play("drag");
    hideout.policeStation->shadowOnOff(true);
    Drag::onHeld(this);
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
    auto below = collidersAt(pointer().position());
    if (!isTouchLost() && !below.empty() && below[0]->get<PoliceStation>())
        run(goToJail());
    else
        run(goBack());
}

Routine Thief::goToJail() {
    Ref<Hideout> hideout = Hideout::instance;
    auto station = hideout->policeStation;
    object().setParent(nullptr);
    thiefMaskOn();
    scaleTo(this, inRoom, 0.5f);
    co_await move(this, station->thiefShadow.at(station->shadowIndex)->position() + Vec2{0, -0.37f}, 0.5f);
    hideout->hideHint();
    Drag::onAccepted(this);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 1});
    thief->play("crying");
    play(hideout->cryingSounds[lockedIn]);
    after(1.2f, &Thief::laugh);
    station->shadowOnOff(false);
    station->shadowIndex = (station->shadowIndex + 1) % static_cast<int>(station->thiefShadow.size());
    if (station->shadowIndex == 0) hideout->restartGame();
    station->jailGateClose();
    hideout->isTapOnThief = false;
}

/// Nobody stays sad in there.
void Thief::laugh() {
    thief->play("tickled");
    play(Hideout::instance->tickleSound);
}

/// Caught, and tickled. He stays in his window.
Routine Thief::wriggle() {
    Ref<Hideout> hideout = Hideout::instance;
    thief->play("tickled");
    play(hideout->tickleSound);
    hideout->policeStation->shadowOnOff(false);
    co_await jump(this, thiefDefaultPlace, 0.4f, 1, 0.3f);
    thiefMaskOn();
    hideout->isTapOnThief = false;
    thiefCollider->setOn(true);
}

Routine Thief::goBack() {
    Ref<Hideout> hideout = Hideout::instance;
    hideout->hideHint();
    Drag::onRefused(this);
    co_await move(this, thiefDefaultPlace, 0.5f);
    thiefMaskOn();
    hideout->policeStation->jailGateClose();
    hideout->policeStation->shadowOnOff(false);
    hideout->isTapOnThief = false;
    thiefCollider->setOn(true);
    hideout->closeAllWindow();
}

// ---- The windows

void Shutters::created() { windowCollider = get<Collider>(); }

void Shutters::pressed() {
    auto& hideout = *Hideout::instance;
    if (!hideout.isGameStart || hideout.isTapOnThief) return rattle();
    auto& station = *hideout.policeStation;
    hideout.closeAllWindow();
    windowCollider->setOn(false);
    hide();
    windowChild->object().show();
    if (hideout.currentWindowPicture) {
        station.jailGateClose();
        station.isJailOpen = hideout.currentWindowPicture == windowChild->picture;
    }
    hideout.currentWindowPicture = windowChild->picture;
    play(hideout.windowSound);
    auto thief = windowChild->object().getBelow<Thief>(true);
    if (!thief) return Drag::onRefused(this);  // baker and officer are surprised
    thief->show();
    thief->thief->play("crying");
    station.jailGateOpen();
    play(hideout.cryingSounds[found]);
    for (auto& friendly : findAll<Onlooker>()) friendly->cheer();
    hideout.toggleHint(thief);
}

void Shutters::rattle() {
    shakeTurn(this, 3, 0.5f);
    for (auto& friendly : findAll<Onlooker>()) friendly->get<Figure>()->lookAt(this);
    play(Hideout::instance->laughSound);
}

// ---- The tower

void PoliceStation::created() { gateDefaultPlace = position(); }

void PoliceStation::jailGateOpen() {
    play(Hideout::instance->sirenSound, {.loops = true});
    sirenAni->play("play");
    moveGate(gateDefaultPlace.x + 3.5f);
}

void PoliceStation::jailGateClose() {
    moveGate(gateDefaultPlace.x);
    sirenAni->play("stop");
    hush(Hideout::instance->sirenSound);
}

void PoliceStation::moveGate(float x) {
    motion::stopAll(policeGate);
    move(policeGate, {x, policeGate->position().y}, 1).onStart([this] {
        if (!isJailOpen) play(Hideout::instance->jailGateSound);
    });
}

// ---- The game

void Hideout::started() {
    SoundManager::instance->stopMusic();
    run(play());
    enterGame();
    help->takeTime();  // where they hide is for the child to find out
}

Routine Hideout::play() {
    co_await intro();
    run(tease());
    while (true) {
        co_await shuffleWindowList();
        int round = gameRoundNumberComplete;
        co_await until([this, round] { return gameRoundNumberComplete > round && !isGameStart; });
        if (gameRoundNumberComplete >= gameRoundNumber) break;
        currentWindowPicture = {};
        getDark();
    }
    gameOver();
}

Routine Hideout::intro() {
    ::play(chase, {.loops = true});
    co_await move(introParent, {0, introParent->position().y}, 0.7f).ease(Ease::linear);
    co_await move(bgParent, {-21, bgParent->position().y}, 1).ease(Ease::linear);
    co_await move(introParent, {20, introParent->position().y}, 0.5f).ease(Ease::linear);
    hush(chase);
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
    ufoDefaultPlace = ufo->position();
    bombAni = bomb->child(0)->get<Animator>();
}

Routine Hideout::shuffleWindowList() {
    int count = static_cast<int>(windows.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        std::swap(windowSprites[i], windowSprites[j]);
        std::swap(windows[i], windows[j]);
    }
    co_await seconds(0.2f);
    for (int i = 0; i < count; i++) {
        auto window = windowSprites[i];
        windows[i]->hide();
        windows[i]->windowCollider->setOn(false);
        window->object().show();
        bool hasThief = i < static_cast<int>(thieves.size());
        window->picture = windowPictures[hasThief ? withThief : empty];
        if (!hasThief) continue;
        auto thief = thieves[i];
        thief->setPosition(window->position() + Vec2{0, -0.9f});
        thief->object().setParent(window);
        thief->show();
        thief->thief->play("happy");
        ::play(happySound);
        thief->thiefCollider->setOn(true);
    }
    co_await seconds(1.6f);
    closeAllWindow();
    isGameStart = true;
}

/// Now and then somebody behind the shutters cannot help laughing.
Routine Hideout::tease() {
    while (true) {
        co_await seconds(randomFloat(3.5f, 6));
        if (!isGameStart || isTapOnThief) continue;
        std::vector<Ref<Shutters>> hiding;
        for (auto& window : windows)
            if (window->object().isShown() && window->windowChild->object().getBelow<Thief>(true)) hiding.push_back(window);
        if (!hiding.empty()) randomOf(hiding)->rattle();
    }
}

void Hideout::closeAllWindow() {
    hideHint();
    for (size_t i = 0; i < windows.size(); i++) {
        windows[i]->show();
        windows[i]->windowCollider->setOn(true);
        auto& window = windowSprites[i]->object();
        if (!window.children().empty()) window.child(0)->hide();
        window.hide();
    }
}

void Hideout::toggleHint(Ref<Object> thief) {
    if (isTutorialComplete)
        hideHint();
    else
        showHint(thief, policeStation);
}

/// A window behind which somebody hides, and then the way to the tower.
HelpingHand::Move Hideout::nextMove() {
    if (!isGameStart || isTapOnThief || hand->object().isShown()) return {};
    for (auto& thief : thieves)
        if (thief->object().isActive() && thief->thiefCollider->isWorking()) return {thief, policeStation};
    for (size_t i = 0; i < windows.size(); i++)
        if (windowSprites[i]->object().getBelow<Thief>(true)) return {windows[i], nullptr};
    return {};
}

Routine Hideout::breakOut() {
    gameRoundNumberComplete++;
    co_await seconds(0.3f);
    run(ufoBombing());
    co_await seconds(3.4f);
    ::play(blastSound);
    shake(mainCamera(), {0.1f, 0.1f}, 1);
    co_await seconds(0.6f);
    bombAni->reset();
    bomb->hide();
    policeStation->jailGateOpen();
    if (gameRoundNumberComplete >= gameRoundNumber) {
        co_await share();
        co_return;
    }
    for (auto& thief : thieves) {
        thief->thief->play("happy");
        ::play(happySound);
        thief->thiefMaskOff();
        thief->gotoDefaultLayer();
        scaleTo(thief, thief->sizeOutside, 0.5f);
        jump(thief, {doorX, thiefPolice->position().y}, 1, 2, 1).then([thief] { thief->hide(); });
        co_await seconds(0.3f);
    }
    co_await seconds(0.8f);
    policeStation->jailGateClose();
    closeAllWindow();
    deactivateThief();
    isGameStart = false;
}

/// Nobody hides any more: there is cake for thieves, officer and baker.
Routine Hideout::share() {
    feast->show();
    feast->setLocalScale(0.2f);
    scaleTo(feast, 1, 0.5f).ease(Ease::backOut);
    ::play(windowSound);
    for (size_t i = 0; i < thieves.size(); i++) {
        auto thief = thieves[i];
        thief->thief->play("happy");
        ::play(happySound);
        thief->thiefMaskOff();
        thief->gotoDefaultLayer();
        scaleTo(thief, 0.95f, 0.8f);
        jump(thief, seats.at(i), 1, 2, 1).then([thief] { thief->thief->play("tickled"); });
        co_await seconds(0.3f);
    }
    JoinsIn::call();
    scaleTo(mainCamera(), 0.92f, 1.2f).ease(Ease::sineInOut);
    move(mainCamera(), {0, -0.4f}, 1.2f).ease(Ease::sineInOut);
    co_await seconds(3);
    isGameStart = false;
}

void Hideout::getDark() {
    for (auto& thing : outdoors->allBelow<Sprite>()) tint(thing, {0.7f, 0.74f, 1}, 2);
    nightSky->show();
}

Routine Hideout::ufoBombing() {
    float above = policeStation->position().x;
    ::play(ufoSound);
    co_await move(ufo, {above, ufo->position().y}, 0.7f);
    ::play(laughSound, {.overlaps = true});
    bomb->setPosition(ufo->position());
    bomb->setLocalScale(0);
    bomb->show();
    scaleTo(bomb, 1, 0.7f);
    co_await move(bomb, {above, -3.1f}, 0.7f).ease(Ease::quadIn);
    ::play(ufoSound);
    move(ufo, {ufoDefaultPlace.x, ufo->position().y}, 1);
    bombAni->play("bomb_blast");
}

void Hideout::deactivateThief() {
    for (auto& thief : thieves) thief->hide();
}

std::string Hideout::mistakeInScene() const {
    if (windows.size() != windowSprites.size()) return "each window needs its shutters";
    if (seats.size() < thieves.size()) return "each thief needs a seat at the feast";
    return windows.size() < thieves.size() ? "there are more thieves than windows" : "";
}

}  // namespace thief_hiding
