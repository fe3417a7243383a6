#include "games/search/thief_hiding/thief_hiding.h"

#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace thief_hiding {

using Hideout = ThiefHidingGame;

namespace {
constexpr int carriedInFront = 100;
constexpr float doorX = 2.8f;
constexpr float inRoom = 0.51f;  ///< a thief's size in the tower
}  // namespace

// ---- The thieves

void Thief::created() {
    parts = object().allBelow<Visual>(true);
    collider = get<Collider>();
    anim = get<Animator>();
    sizeOutside = object().localScale().x;
}

void Thief::enabled() {
    motion::finishAll(this);  // he may have been shut in while he wriggled
    hidingPlace = position();
    if (Hideout::instance->isIntroOver) stayInside();
}

void Thief::stayInside() {
    for (auto& sprite : parts) {
        sprite->masked = Masked::inside;
        sprite->layer = Layer("MenuObject");
    }
}

void Thief::showWhole() {
    for (auto& sprite : parts) sprite->masked = Masked::always;
}

Tween Thief::comeOut(Vec2 to) {
    anim->play("happy");
    play(Hideout::instance->happySound);
    showWhole();
    for (auto& part : parts) part->layer = Layer("layerondrag");
    scaleTo(this, sizeOutside, 0.5f);
    return jump(this, to, 1, 2, 1);
}

void Thief::pressed() {
    auto& hideout = *Hideout::instance;
    if (!hideout.isPlaying || hideout.isThiefOnHisWay) return;
    hideout.isThiefOnHisWay = isCarried = true;
    motion::stopAll(this);
    shiftOrder(this, carriedInFront);
    collider->setOn(false);
    showWhole();
    fromFinger = position() - pointer().position();
    anim->play("drag");
    hideout.station->showFreeRoom(true);
    Drag::onHeld(this);
}

void Thief::dragged() {
    if (isCarried) setPosition(pointer().position() + fromFinger);
}

void Thief::released() {
    if (!std::exchange(isCarried, false)) return;
    shiftOrder(this, -carriedInFront);
    if (isOnlyTapped()) {
        wriggle();
        return;
    }
    play(AudioClip("whoosh"));  // off into his room, or back
    auto below = collidersAt(pointer().position());
    if (!isTouchLost() && !below.empty() && below[0]->get<PoliceStation>())
        run(goToJail());
    else
        run(goBack());
}

/// Meanwhile the child can look for the next one.
Routine Thief::goToJail() {
    Ref<Hideout> hideout = Hideout::instance;
    auto station = hideout->station;
    auto room = station->rooms.at(station->freeRoom);
    station->freeRoom = (station->freeRoom + 1) % static_cast<int>(station->rooms.size());
    hideout->isThiefOnHisWay = false;
    hideout->hideHint();
    object().setParent(nullptr);
    stayInside();
    scaleTo(this, inRoom, 0.5f);
    co_await move(this, room->position() + Vec2{0, -0.37f}, 0.5f);
    Drag::onAccepted(this);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 1});
    anim->play("crying");
    play(hideout->lockedInSound);
    after(1.2f, &Thief::laugh);
    room->hide();
    if (room == station->rooms.back()) hideout->run(hideout->breakOut());
    if (!hideout->isThiefOnHisWay && !hideout->foundThief()) station->closeGate();
}

/// Nobody stays sad in there.
void Thief::laugh() {
    anim->play("tickled");
    play(Hideout::instance->tickleSound);
}

/// Caught, and tickled. He stays in his window, and can be taken at once.
void Thief::wriggle() {
    auto& hideout = *Hideout::instance;
    laugh();
    hideout.station->showFreeRoom(false);
    stayInside();
    jump(this, hidingPlace, 0.4f, 1, 0.3f);
    hideout.isThiefOnHisWay = false;
    collider->setOn(true);
}

Routine Thief::goBack() {
    Ref<Hideout> hideout = Hideout::instance;
    hideout->hideHint();
    Drag::onRefused(this);
    co_await move(this, hidingPlace, 0.5f);
    stayInside();
    hideout->station->closeGate();
    hideout->station->showFreeRoom(false);
    hideout->isThiefOnHisWay = false;
    collider->setOn(true);
    hideout->closeWindows();
}

// ---- The windows

void Shutters::created() { collider = get<Collider>(); }

void Shutters::pressed() {
    auto& hideout = *Hideout::instance;
    if (!hideout.isPlaying || hideout.isThiefOnHisWay) return rattle();
    auto& station = *hideout.station;
    if (hideout.foundThief()) station.closeGate();  // he hides again
    hideout.closeWindows();
    collider->setOn(false);
    hide();
    openWindow->object().show();
    station.isGateSilent = hideout.lastOpened == openWindow->picture;
    hideout.lastOpened = openWindow->picture;
    play(hideout.windowSound);
    auto thief = this->thief();
    if (!thief) return Drag::onRefused(this);  // baker and officer are surprised
    thief->show();
    thief->anim->play("crying");
    station.openGate();
    play(hideout.foundSound);
    cheerAll();
    hideout.showWayOnce(thief);
}

void Shutters::rattle() {
    shakeTurn(this, 3, 0.5f);
    for (auto& friendly : findAll<Onlooker>()) friendly->get<Figure>()->lookAt(this);
    if (thief() || !Hideout::instance->isPlaying) play(Hideout::instance->laughSound);
}

// ---- The tower

void PoliceStation::openGate() {
    play(Hideout::instance->sirenSound, {.loops = true});
    siren->play("play");
    moveGate(position().x + 3.5f);
}

void PoliceStation::closeGate() {
    moveGate(position().x);
    siren->play("stop");
    hush(Hideout::instance->sirenSound);
}

void PoliceStation::moveGate(float x) {
    motion::stopAll(gate);
    move(gate, {x, gate->position().y}, 1).onStart([this] {
        if (!isGateSilent) play(Hideout::instance->gateSound);
    });
}

// ---- The game

void Hideout::started() {
    run(story());
    beginGame();
    SoundManager::instance->stopMusic();
    help->takeTime();  // where they hide is for the child to find out
}

Routine Hideout::story() {
    co_await intro();
    run(tease());
    while (true) {
        co_await hideThieves();
        int round = roundsDone;
        co_await until([this, round] { return roundsDone > round && !isPlaying; });
        if (roundsDone >= rounds) co_return;
        lastOpened = {};
        getDark();
    }
}

Routine Hideout::intro() {
    play(chaseSound, {.loops = true});
    co_await move(runners, {0, runners->position().y}, 0.7f).ease(Ease::linear);
    co_await move(street, {-21, street->position().y}, 1).ease(Ease::linear);
    co_await move(runners, {20, runners->position().y}, 0.5f).ease(Ease::linear);
    hush(chaseSound);
    transition->show();
    co_await scaleTo(transition, 0, 0.3f);
    introScene->hide();
    gameScene->show();
    scaleTo(transition, 35, 0.5f);
    play(doorSound);
    co_await move(arrival, {0, arrival->position().y}, 0.8f).ease(Ease::linear);
    arrival->get<Animator>()->play("enter");
    co_await seconds(1);
    isIntroOver = true;
    arrival->hide();
    officer->show();
}

Routine Hideout::hideThieves() {
    shuffle(windows);
    co_await seconds(1);  // they run upstairs
    for (size_t i = 0; i < windows.size(); i++) {
        auto window = windows[i]->openWindow;
        windows[i]->hide();
        windows[i]->collider->setOn(false);
        window->object().show();
        bool hasThief = i < thieves.size();
        window->picture = hasThief ? litWindow : emptyWindow;
        if (!hasThief) continue;
        auto thief = thieves[i];
        thief->setPosition(window->position() + Vec2{0, -0.9f});
        thief->object().setParent(window);
        thief->show();
        thief->anim->play("happy");
        play(happySound);
        thief->collider->setOn(true);
    }
    co_await seconds(2);
    closeWindows();
    isPlaying = true;
}

/// Now and then somebody behind the shutters cannot help laughing.
Routine Hideout::tease() {
    while (true) {
        co_await seconds(randomFloat(3.5f, 6));
        if (!isPlaying || isThiefOnHisWay) continue;
        std::vector<Ref<Shutters>> hiding;
        for (auto& window : windows)
            if (window->object().isShown() && window->thief()) hiding.push_back(window);
        if (!hiding.empty()) randomOf(hiding)->rattle();
    }
}

void Hideout::closeWindows() {
    hideHint();
    for (auto& window : windows) {
        window->show();
        window->collider->setOn(true);
        if (auto thief = window->thief()) thief->hide();
        window->openWindow->hide();
    }
}

Ref<Thief> Hideout::foundThief() const {
    auto found = std::ranges::find_if(thieves, [](auto& one) { return one->object().isActive() && one->collider->isWorking(); });
    return found == thieves.end() ? nullptr : *found;
}

/// A window behind which somebody hides, and then the way to the tower.
HelpingHand::Move Hideout::nextMove() {
    if (!isPlaying || isThiefOnHisWay || hand->object().isShown()) return {};
    if (auto thief = foundThief()) return {thief, station};
    for (auto& window : windows)
        if (window->thief()) return {window, nullptr};
    return {};
}

Routine Hideout::breakOut() {
    roundsDone++;
    co_await seconds(0.3f);
    run(dropBomb());
    co_await seconds(3.4f);  // until the cake has come, swollen and burst
    play(blastSound);
    shake(mainCamera(), {0.1f, 0.1f}, 1);
    co_await seconds(0.6f);
    cake->reset();
    bomb->hide();
    station->openGate();
    for (auto& thief : thieves) {
        thief->comeOut({doorX, arrival->position().y}).then([thief] { thief->hide(); });
        co_await seconds(0.3f);
    }
    if (roundsDone >= rounds) gameOver();
    co_await seconds(0.8f);
    station->closeGate();
    closeWindows();
    isPlaying = false;
}

void Hideout::getDark() {
    for (auto& thing : outdoors->allBelow<Sprite>()) tint(thing, {0.7f, 0.74f, 1}, 2);
    nightSky->show();
}

Routine Hideout::dropBomb() {
    float home = ufo->position().x, above = station->position().x;
    play(ufoSound);
    co_await move(ufo, {above, ufo->position().y}, 0.7f);
    play(laughSound, {.overlaps = true});
    bomb->setPosition(ufo->position());
    bomb->setLocalScale(0);
    bomb->show();
    scaleTo(bomb, 1, 0.7f);
    co_await move(bomb, {above, -3.1f}, 0.7f).ease(Ease::quadIn);
    play(ufoSound);
    move(ufo, {home, ufo->position().y}, 1);
    cake->play("bomb_blast");
}

std::string Hideout::mistakeInScene() const {
    return windows.size() < thieves.size() ? "there are more thieves than windows" : "";
}

}  // namespace thief_hiding
