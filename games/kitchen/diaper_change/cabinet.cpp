#include "games/kitchen/diaper_change/cabinet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

namespace {

SceneManagerDiaperDesign& game() { return *SceneManagerDiaperDesign::instance; }

bool isOnPet(Vec2 place) {
    return std::ranges::any_of(collidersAt(place),
                               [](auto& one) { return bool(one->template get<CharacterControllerdiaperDesign>()); });
}

}  // namespace

// ---- A drawer

void CabinetDiaperDisine::created() { showOnly(-1); }

void CabinetDiaperDisine::showOnly(int index) {
    for (int i = 0; auto& thing : childGameobject) thing->setShown(i++ == index);
}

Ref<Object> CabinetDiaperDisine::shownThing() const {
    for (auto& thing : childGameobject)
        if (thing->isShown()) return thing;
    return nullptr;
}

void CabinetDiaperDisine::ShakePosation() {
    shaking = every(0.1f, 1.8f, [this] {
        play(AudioClip("rattle"));
        shake(this, {0.16f, 0}, 0.5f);
    });
}

void CabinetDiaperDisine::answer() {
    if (isBusy || !(isShaking() || game().isFreePlay())) return;
    shaking.stop();
    run(showNext());
}

Routine CabinetDiaperDisine::showNext() {
    constexpr float time = 0.4f;
    isBusy = true;
    letTake(false);
    play(AudioClip("drawer"));
    if (std::exchange(isOpen, false)) co_await moveLocal(drawer, {}, time);
    if (makesDiapers && childGameobject.size() < 2) InstantiateObject();
    showOnly(tapCount);
    tapCount = (tapCount + 1) % static_cast<int>(childGameobject.size());
    letTake(false);
    co_await moveLocal(drawer, {openPosX, 0}, time).ease(Ease::backOut);
    letTake(true);
    isOpen = true;
    isBusy = false;
}

void CabinetDiaperDisine::letTake(bool canBeTaken) {
    if (auto thing = shownThing()) thing->get<Collider>()->setOn(canBeTaken);
}

void CabinetDiaperDisine::InstantiateObject() {
    tapCount = static_cast<int>(childGameobject.size());
    childGameobject.push_back(copy(game().newDesignDieaperPrefab, drawer));
}

void CabinetDiaperDisine::keepOnly(Ref<Object> thing) {
    for (auto& other : childGameobject)
        if (other != thing) other->destroy();
    childGameobject = {thing};
    tapCount = 0;
}

void CabinetDiaperDisine::CloseCabinateForNew() {
    shaking.stop();
    stopRoutines();
    motion::stopAll(drawer);
    drawer->setLocalPosition({});
    isOpen = isBusy = false;
    tapCount = 0;
    showOnly(-1);
    if (!makesDiapers || game().isDesign) return;
    for (auto& diaper : childGameobject) diaper->destroy();
    childGameobject.clear();
}

// ---- Tissues

void NapkinBoxDiaperDesign::pressed() {
    play(tissueUse);
    tissue = copyAt(tissuePrefab, touchingFinger().position());
    tissue->get<Sprite>()->colour = randomOf(colors);
}

void NapkinBoxDiaperDesign::dragged() {
    if (!tissue) return;
    tissue->setPosition(touchingFinger().position());
    wipe(isOnPet(tissue->position()));
}

void NapkinBoxDiaperDesign::wipe(bool isOnPet) {
    if (std::exchange(isWiping, isOnPet) == isOnPet) return;
    game().character().play(isOnPet ? "sad_idle" : "idle");
    isOnPet ? play(errage, {.loops = true}) : hush(errage);
    if (isOnPet) game().wiped();
}

void NapkinBoxDiaperDesign::released() {
    if (!tissue) return;
    wipe(false);
    moveBy(tissue, {0, -12}, 1.6f).ease(Ease::quadIn).then([used = std::exchange(tissue, nullptr)] { used->destroy(); });
}

// ---- What pets like

void PowderDiaperDesign::pressed() {
    if (!isMoving) defaultPosition = position();
    Tool::pressed();
    if (!isDragged) return;
    if (power) object().setTurn(130);
    if (powerParticalEffct) powerParticalEffct->show();
    play(sound, {.loops = true});
}

void PowderDiaperDesign::work() {
    if (std::exchange(isFelt, isOnPet(position())) || !isFelt) return;
    game().pleased();
}

void PowderDiaperDesign::rest() {
    isFelt = false;
    object().setTurn(0);
    if (powerParticalEffct) powerParticalEffct->hide();
    hush(sound);
}

void AirBublePopDiaperDesign::pressed() {
    if (!isMoving) defaultPosition = position();
    Tool::pressed();
    game().character().play("happy");
}

void AirBublePopDiaperDesign::rest() { game().character().play("idle"); }

// ---- The guest

void DressAdon::created() { defaultPos = parent->localPosition(); }

void DressAdon::enabled() {
    if (sound) play(sound, {.loops = playLoop, .overlaps = true});
    run(EnableClick());
}

Routine DressAdon::EnableClick() {
    constexpr float way = 10;
    if (itemCollider) itemCollider->setOn(false);
    if (CustomAnim) {
        parent->setLocalPosition(defaultPos - Vec2{way, 0});
        moveLocal(parent, defaultPos, 2);
    } else {
        animator->play("entry");
    }
    co_await realSeconds(EntryanimDur);
    if (itemCollider) itemCollider->setOn(true);
    if (oneShot) parent->hide();
}

void DressAdon::pressed() { run(PlayTapAnim()); }

Routine DressAdon::PlayTapAnim() {
    constexpr float way = 10;
    if (itemCollider) itemCollider->setOn(false);
    if (CustomAnim) {
        co_await moveLocal(parent, defaultPos + Vec2{way, 0}, 2);
        if (itemCollider) itemCollider->setOn(true);
    } else {
        animator->play("tap");
        co_await realSeconds(ExitanimDur);
        if (itemCollider) itemCollider->setOn(true);
        parent->hide();
    }
}

void DressAdon::disabled() {
    if (sound && SoundManager::instance) hush(sound);
    motion::stopAll(parent);
    parent->setLocalPosition(defaultPos);
}

}  // namespace diaper_change
