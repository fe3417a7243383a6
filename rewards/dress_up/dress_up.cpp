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
        dressContainers.at(kind)->fill(kinds[kind].dressPrefab, owned.at(kind));
        for (auto& gift : dressContainers[kind]->gifts) gift->get<DressGift>()->itemType = static_cast<int>(kind);
    }
    auto newest = dressContainers.at(hasNewest ? settings.get(newestDressKey, 0) : 0);
    if (newest->object().getAbove<ScrollView>())
        run(newest->present(hasNewest));
    else if (hasNewest)
        showNewestCostume();
    bananaLeafDefaultRotation = bananaLeaf->localTurn();
    for (auto& bee : beesInJar) jarBeePlaces.push_back(bee->position());
    for (auto& bee : beeColliders) places.push_back(bee->position());
    help->next = [this]() -> HelpingHand::Move {
        if (dressContainers[0]->object().getAbove<ScrollView>()->isMoving() || photo->isOpen() ||
            PictureGallery::instance->wall->isShown() || !canChangeRack)
            return {};
        auto& rack = isCostumeRackOn ? dressContainers.back() : dressContainers[1];
        return {hasChosen || rack->wonCount() == 0 ? ropeParent : Ref<Object>(rack->first()), {}};
    };
}

void DressUpGame::showNewestCostume() {
    hasNewestCostume = true;
    after(1, &DressUpGame::changeRack);
}

/// A costume takes off all else; what is put on over it stays.
void DressUpGame::choose(int kind, int serialNo) {
    auto& chosen = GameManager::instance->gameData.selectedItemNo;
    if (kind == static_cast<int>(chosen.size()) - 1) chosen.assign(chosen.size(), -1);
    chosen.at(kind) = serialNo;
    hasChosen = true;
    GameManager::instance->saveGameData();
    play(selectSound);
    spin();
}

/// He turns before the mirror, and has it on when he is back.
void DressUpGame::spin() {
    motion::finishAll(tuvoAnimator);
    cheerAll();
    tuvoAnimator->play("happy1");
    number(0, 360, 0.6f, [this](float degrees) { tuvoAnimator->object().setFlip(0, degrees); }).ease(Ease::sineInOut);
    after(0.15f, [this] { tuvo->changeDress(); });
    copyAt(objectTemplate("core/effects/success"), tuvoAnimator->position() + Vec2{0, 2});
}

void DressUpGame::tuvoDressReset() {
    tuvo->onResetDress();
    tuvoAnimator->play("giggle");
    play(selectSound);
}

void DressUpGame::takePhoto() {
    tuvoAnimator->play("happy");
    after(0.45f, [this] { photo->takePhoto(); });
}

// ---- The racks

void DressUpGame::changeRack() {
    if (!motion::isAnyRunning(ropeParent)) punch(ropeParent, {0, -0.6f}, 0.5f);
    if (!std::exchange(canChangeRack, false)) return;
    SoundManager::instance->playButtonSound();
    run(swapRacks());
}

Routine DressUpGame::swapRacks() {
    play(curtainSound);
    co_await turnTo(bananaLeaf, 0, 0.8f).ease(Ease::quadOut);
    isCostumeRackOn = !isCostumeRackOn;
    hasChosen = false;
    costumeRack->setShown(isCostumeRackOn);
    otherRack->setShown(!isCostumeRackOn);
    if (std::exchange(hasNewestCostume, false)) run(dressContainers.back()->present(true));
    play(curtainSound);
    co_await turnTo(bananaLeaf, bananaLeafDefaultRotation, 0.8f).ease(Ease::quadIn);
    canChangeRack = true;
}

// ---- The fireflies

void FireflyJar::answer() { game().doFlyAnim(); }

/// While costumes hang there, or are about to, the fireflies sleep. While one of them flies the curtain stays where it is.
void DressUpGame::doFlyAnim() {
    if (jarTapCount >= bees) return;
    play(jarTapSound);
    if (isCostumeRackOn || hasNewestCostume || !canChangeRack) {
        if (!motion::isAnyRunning(jar)) shakeTurn(jar, 6, 0.4f);
        return;
    }
    canChangeRack = false;
    play(jarSound, {.delay = 1});
    jarCollider->setOn(false);
    jar->play("fly jar");
    run(letOut(jarTapCount));
}

Routine DressUpGame::letOut(int bee) {
    auto inside = beesInJar.at(bee);
    co_await seconds(0.8f);
    co_await move(inside, jarBeeExitPlaces.at(0)->position(), 0.25f);
    co_await move(inside, jarBeeExitPlaces.at(1)->position(), 0.25f);
    jar->play("fly_idle");
    play(fireFlySound);
    co_await move(inside, places.at(bee), 1).ease(Ease::sineInOut);
    inside->hide();
    beeColliders.at(bee)->show();
    canChangeRack = true;
    jarCollider->setOn(++jarTapCount < bees);
}

void Firefly::answer() {
    beeLight->setShown(!beeLight->isShown());
    game().lightChanged(beeLight->isShown());
}

void DressUpGame::lightChanged(bool isOn) {
    constexpr float darkness = 0.2f;
    play(fireFlyLightOffSound);
    beeTapCount += isOn ? -1 : 1;
    fade(night, darkness * static_cast<float>(beeTapCount), 0.5f);
    if (isOn) return;
    tuvoAnimator->play("yawn");
    play(yawnSound);
    if (beeTapCount == bees) run(doResetWork());
}

/// All dark: they fly home, and it is day again.
Routine DressUpGame::doResetWork() {
    for (auto& bee : beeColliders) bee->setOn(false);
    jar->play("jar animation open");
    co_await seconds(1.5f);
    beeTapCount = jarTapCount = 0;
    fade(night, 0, 1.5f);
    for (int bee = 0; bee < bees; bee++) {
        beeColliders[bee]->hide();
        beeColliders[bee]->get<Firefly>()->beeLight->show();
        beeColliders[bee]->setOn(true);
        beesInJar[bee]->show();
        run(backToJar(bee));
    }
}

Routine DressUpGame::backToJar(int bee) {
    auto inside = beesInJar.at(bee);
    co_await seconds(0.3f * static_cast<float>(bee + 1));
    play(fireFlySound);
    co_await move(inside, jarBeeExitPlaces.at(1)->position(), 1).ease(Ease::sineInOut);
    co_await move(inside, jarBeeExitPlaces.at(0)->position(), 0.2f);
    co_await move(inside, jarBeePlaces.at(bee), 0.2f);
    if (bee < bees - 1) co_return;
    jar->play("fly_idle");
    jarCollider->setOn(true);
    play(jarSound);
}

}  // namespace dress_up
