#include "rewards/dress_up/dress_up.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/scroll_view.h"
#include "engine/settings.h"
#include "rewards/gifts/visit.h"

namespace dress_up {

namespace {
auto& game() { return *DressUpGame::instance; }
constexpr int bees = 3;
}  // namespace

// ---- The clothes

void DressUpGame::started() {
    bool hasNewest = beginVisit(Badge::dresses, music);
    auto& kinds = allGifts()->dressTemplates;
    auto& owned = GameManager::instance->gameData.avalableDressCount;
    DressGift::onChosen.listen(this, &DressUpGame::choose);
    for (size_t kind = 0; kind < kinds.size(); kind++) {
        lists.at(kind)->fill(kinds[kind].dressPrefab, owned.at(kind));
        for (auto& gift : lists[kind]->gifts) gift->get<DressGift>()->kind = static_cast<int>(kind);
    }
    auto newest = lists.at(hasNewest ? settings.get(newestDressKey, 0) : 0);
    if (newest->object().getAbove<ScrollView>())
        run(newest->present(hasNewest));
    else if (hasNewest)
        showNewestCostume();
    curtainTurn = curtain->localTurn();
    for (auto& bee : jarBees) placesInJar.push_back(bee->position());
    for (auto& bee : flyingBees) placesOutside.push_back(bee->position());
    help->next = [this] { return nextMove(); };
}

/// Something to put on, then the rope to the other rack.
HelpingHand::Move DressUpGame::nextMove() {
    if (lists[0]->object().getAbove<ScrollView>()->isMoving() || !canChangeRack) return {};
    auto& rack = isCostumeRackOn ? lists.back() : lists[1];
    return {hasChosen || rack->wonCount() == 0 ? rope : Ref<Object>(rack->first()), {}};
}

void DressUpGame::showNewestCostume() {
    hasNewestCostume = true;
    after(1, &DressUpGame::changeRack);
}

/// A costume takes off all else; what is put on over it stays.
void DressUpGame::choose(int kind, int serialNo) {
    auto& chosen = GameManager::instance->gameData.selectedItemNo;
    if (kind == static_cast<int>(lists.size()) - 1) chosen.assign(chosen.size(), -1);
    chosen.at(kind) = serialNo;
    hasChosen = true;
    GameManager::instance->saveGameData();
    play(selectSound);
    spin();
    if (!isRopeKnown) help->hurry();
}

/// He turns before the mirror, and has it on when he is back.
void DressUpGame::spin() {
    motion::finishAll(body);
    cheerAll();
    body->play("clap");
    number(0, 360, 0.6f, [this](float degrees) { body->object().setFlip(0, degrees); }).ease(Ease::sineInOut);
    after(0.15f, [this] { tuvo->changeDress(); });
    copyAt(objectTemplate("core/effects/success"), body->position() + Vec2{0, 2});
}

void DressUpGame::undress() {
    tuvo->undress();
    body->play("giggle");
    play(selectSound);
}

/// He smiles first; the album may have opened meanwhile.
void DressUpGame::takePhoto() {
    body->play("happy");
    after(0.45f, [this] {
        if (!HelpingHand::isBehindPage(body->object())) photo->takePhoto();
    });
}

// ---- The racks

void DressUpGame::changeRack() {
    if (!motion::isAnyRunning(rope)) punch(rope, {0, -0.6f}, 0.5f);
    if (!std::exchange(canChangeRack, false)) return;
    isRopeKnown = !hasNewestCostume;  // for that one it goes by itself
    playClick();
    run(swapRacks());
}

Routine DressUpGame::swapRacks() {
    play(curtainSound);
    co_await turnTo(curtain, 0, 0.8f).ease(Ease::quadOut);
    isCostumeRackOn = !isCostumeRackOn;
    hasChosen = false;
    costumeRack->setShown(isCostumeRackOn);
    otherRack->setShown(!isCostumeRackOn);
    if (std::exchange(hasNewestCostume, false)) run(lists.back()->present(true));
    play(curtainSound);
    co_await turnTo(curtain, curtainTurn, 0.8f).ease(Ease::quadIn);
    canChangeRack = true;
}

// ---- The fireflies

void FireflyJar::answer() { game().letOneOut(); }

/// While costumes hang there, or are about to, the fireflies sleep. While one of them flies the curtain stays where it is.
void DressUpGame::letOneOut() {
    if (beesOut >= bees) return;
    play(jarTapSound);
    if (isCostumeRackOn || hasNewestCostume || !canChangeRack) {
        if (!motion::isAnyRunning(jar)) shakeTurn(jar, 6, 0.4f);
        return;
    }
    canChangeRack = false;
    play(jarSound, {.delay = 1});
    jarCollider->setOn(false);
    jar->play("fly_away");
    run(letOut(beesOut));
}

Routine DressUpGame::letOut(int bee) {
    auto inside = jarBees.at(bee);
    co_await seconds(2);  // until the lid is open
    co_await move(inside, wayOut.at(0)->position(), 0.2f);
    co_await move(inside, wayOut.at(1)->position(), 0.2f);
    play(flySound);
    co_await move(inside, placesOutside.at(bee), 1).ease(Ease::sineInOut);
    inside->hide();
    flyingBees.at(bee)->show();
    canChangeRack = true;
    jarCollider->setOn(++beesOut < bees);
}

void Firefly::answer() {
    light->setShown(!light->isShown());
    game().lightChanged(light->isShown());
}

void DressUpGame::lightChanged(bool isOn) {
    constexpr float darkness = 0.2f;
    play(lightSound);
    lightsOff += isOn ? -1 : 1;
    fade(night, darkness * static_cast<float>(lightsOff), 0.5f);
    if (isOn) return;
    body->play("yawn");
    play(yawnSound);
    if (lightsOff == bees) run(backToDay());
}

/// All dark: they fly home, and it is day again.
Routine DressUpGame::backToDay() {
    for (auto& bee : flyingBees) bee->setOn(false);
    jar->play("open");
    co_await seconds(1.5f);
    lightsOff = beesOut = 0;
    fade(night, 0, 1.5f);
    for (int bee = 0; bee < bees; bee++) {
        flyingBees[bee]->hide();
        flyingBees[bee]->get<Firefly>()->light->show();
        flyingBees[bee]->setOn(true);
        jarBees[bee]->show();
        run(backToJar(bee));
    }
}

Routine DressUpGame::backToJar(int bee) {
    auto inside = jarBees.at(bee);
    co_await seconds(0.3f * static_cast<float>(bee + 1));
    play(flySound);
    co_await move(inside, wayOut.at(1)->position(), 1).ease(Ease::sineInOut);
    co_await move(inside, wayOut.at(0)->position(), 0.2f);
    co_await move(inside, placesInJar.at(bee), 0.2f);
    if (bee < bees - 1) co_return;
    jar->play("fly_idle");
    jarCollider->setOn(true);
    play(jarSound);
}

}  // namespace dress_up
