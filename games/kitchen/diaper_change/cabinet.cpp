#include "games/kitchen/diaper_change/cabinet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

namespace {

DiaperChangeGame& game() { return *DiaperChangeGame::instance; }

bool isOnPet(Vec2 place) {
    return std::ranges::any_of(collidersAt(place), [](auto& one) { return bool(one->template get<DiaperPet>()); });
}

}  // namespace

// ---- A drawer

void Drawer::created() { showOnly(-1); }

void Drawer::showOnly(int index) {
    for (int i = 0; auto& thing : childGameObject) thing->setShown(i++ == index);
}

Ref<Object> Drawer::shownThing() const {
    for (auto& thing : childGameObject)
        if (thing->isShown()) return thing;
    return nullptr;
}

void Drawer::shakePosition() {
    shaking = every(0.1f, 1.8f, [this] {
        play(AudioClip("rattle"));
        shake(this, {0.16f, 0}, 0.5f);
    });
}

void Drawer::answer() {
    if (isBusy) return;
    if (!isShaking() && !game().isFreePlay()) {  // not yet
        play(AudioClip("rattle"));
        shake(this, {0.07f, 0}, 0.3f);
        return;
    }
    shaking.stop();
    run(showNext());
}

Routine Drawer::showNext() {
    constexpr float time = 0.4f;
    isBusy = true;
    letTake(false);
    play(AudioClip("drawer"));
    if (std::exchange(isOpen, false)) co_await moveLocal(drawer, {}, time);
    if (makesDiapers && childGameObject.size() < 2) makeObject();
    showOnly(tapCount);
    tapCount = (tapCount + 1) % static_cast<int>(childGameObject.size());
    letTake(false);
    co_await moveLocal(drawer, {openPosX, 0}, time).ease(Ease::backOut);
    letTake(true);
    isOpen = true;
    isBusy = false;
}

void Drawer::letTake(bool canBeTaken) {
    if (auto thing = shownThing()) thing->get<Collider>()->setOn(canBeTaken);
}

void Drawer::makeObject() {
    tapCount = static_cast<int>(childGameObject.size());
    childGameObject.push_back(copy(game().diaperTemplate, drawer));
}

void Drawer::keepOnly(Ref<Object> thing) {
    for (auto& other : childGameObject)
        if (other != thing) other->destroy();
    childGameObject = {thing};
    tapCount = 0;
}

void Drawer::closeCabinetForNew() {
    shaking.stop();
    stopRoutines();
    motion::stopAll(drawer);
    drawer->setLocalPosition({});
    isOpen = isBusy = false;
    tapCount = 0;
    showOnly(-1);
    if (!makesDiapers || game().isDesign) return;
    for (auto& diaper : childGameObject) diaper->destroy();
    childGameObject.clear();
}

// ---- Tissues

void TissueBox::pressed() {
    play(tissueUse);
    tissue = copyAt(tissueTemplate, touchingFinger().position());
    tissue->get<Sprite>()->colour = randomOf(colours);
}

void TissueBox::dragged() {
    if (!tissue) return;
    tissue->setPosition(touchingFinger().position());
    wipe(isOnPet(tissue->position()));
}

void TissueBox::wipe(bool isOnPet) {
    if (std::exchange(isWiping, isOnPet) == isOnPet) return;
    game().character().play(isOnPet ? "sad_idle" : "idle");
    isOnPet ? play(eraseSound, {.loops = true}) : hush(eraseSound);
    if (isOnPet) game().wiped();
}

void TissueBox::released() {
    if (!tissue) return;
    wipe(false);
    moveBy(tissue, {0, -12}, 1.6f).ease(Ease::quadIn).then([used = std::exchange(tissue, nullptr)] { used->destroy(); });
}

// ---- What pets like

void PowderOrToy::pressed() {
    if (!isMoving) homePlace = position();
    Tool::pressed();
    if (!isDragged) return;
    if (isPowder) object().setTurn(130);
    if (powderParticleEffect) powderParticleEffect->show();
    play(sound, {.loops = true});
}

void PowderOrToy::work() {
    if (std::exchange(isFelt, isOnPet(position())) || !isFelt) return;
    game().pleased();
}

void PowderOrToy::rest() {
    isFelt = false;
    object().setTurn(0);
    if (powderParticleEffect) powderParticleEffect->hide();
    hush(sound);
}

void PetBubbleWand::pressed() {
    if (!isMoving) homePlace = position();
    Tool::pressed();
    game().character().play("happy");
}

void PetBubbleWand::rest() { game().character().play("idle"); }

// ---- The guest

void WindowGuest::created() { startPlace = parent->localPosition(); }

void WindowGuest::enabled() {
    if (sound) play(sound, {.loops = playLoop, .overlaps = true});
    run(enableClick());
}

Routine WindowGuest::enableClick() {
    constexpr float way = 10;
    if (itemCollider) itemCollider->setOn(false);
    if (customAnimation) {
        parent->setLocalPosition(startPlace - Vec2{way, 0});
        moveLocal(parent, startPlace, 2);
    } else {
        animator->play("entry");
    }
    co_await realSeconds(entryAnimationDuration);
    if (itemCollider) itemCollider->setOn(true);
    if (oneShot) parent->hide();
}

void WindowGuest::pressed() { run(playTapAnim()); }

Routine WindowGuest::playTapAnim() {
    constexpr float way = 10;
    if (itemCollider) itemCollider->setOn(false);
    if (customAnimation) {
        co_await moveLocal(parent, startPlace + Vec2{way, 0}, 2);
        if (itemCollider) itemCollider->setOn(true);
    } else {
        animator->play("tap");
        co_await realSeconds(exitAnimationDuration);
        if (itemCollider) itemCollider->setOn(true);
        parent->hide();
    }
}

void WindowGuest::disabled() {
    if (sound && SoundManager::instance) hush(sound);
    motion::stopAll(parent);
    parent->setLocalPosition(startPlace);
}

}  // namespace diaper_change
