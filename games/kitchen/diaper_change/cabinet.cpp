/*
 * Runs what the child handles around the pet: the drawers, the tissues, the tools that lie in the
 * drawers, and the guest at the window. A drawer rattles from callChild until a tap, which answer
 * turns into showNext: it slides shut, picks the next thing and slides out again. Tissues, powder
 * and toys look for a pet under them with isOnPet and tell the game once per contact.
 */
#include "games/kitchen/diaper_change/cabinet.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/kitchen/diaper_change/diaper_change.h"

namespace diaper_change {

namespace {

DiaperChangeGame& game() { return *DiaperChangeGame::instance; }

/// Something of that size touches it.
bool isOnPet(Vec2 place, Vec2 size) {
    return std::ranges::any_of(collidersInBox(place, size), [](auto& one) { return bool(one->template get<DiaperPet>()); });
}

}  // namespace

// ---- A drawer

void Drawer::created() { showOnly(-1); }

// An index that no thing has, such as -1, hides them all.
void Drawer::showOnly(int index) {
    for (int i = 0; auto& thing : things) thing->setShown(i++ == index);
}

Ref<Object> Drawer::shownThing() const {
    for (auto& thing : things)
        if (thing->isShown()) return thing;
    return nullptr;
}

void Drawer::callChild() {
    shaking = every(0.1f, 1.8f, [this] {
        play(AudioClip("rattle"));
        shake(this, {0.16f, 0}, 0.5f);
    });
}

void Drawer::answer() {
    if (isBusy) return;
    // Before the pet has its new diaper only a shaking drawer opens, which keeps the order of the
    // game's routine; in free play they all do.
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
    // Nothing else in the class sets isBusy, so the refusal of taps in answer rests on this object
    // living as long as the routine.
    While sliding(isBusy);
    letTake(false);
    play(AudioClip("drawer"));
    if (std::exchange(isOpen, false)) co_await moveLocal(tray, {}, time);
    // From an empty drawer the first tap adds and shows diaper 0, the second adds and shows diaper
    // 1. With two there none is added, and the remainder makes the taps alternate: 0, 1, 0.
    if (makesDiapers && things.size() < 2) addDiaper();
    showOnly(tapCount);
    tapCount = (tapCount + 1) % static_cast<int>(things.size());
    // Needed again, since another thing may be shown now than the one locked above.
    letTake(false);
    co_await moveLocal(tray, {openAt, 0}, time).ease(Ease::backOut);
    letTake(true);
    isOpen = true;
}

void Drawer::letTake(bool canBeTaken) {
    if (auto thing = shownThing()) thing->get<Collider>()->setOn(canBeTaken);
}

void Drawer::addDiaper() {
    // Set before the new one is added, so it is the index the new one gets and showNext shows it
    // at once.
    tapCount = static_cast<int>(things.size());
    things.push_back(copy(game().diaperTemplate, tray));
}

void Drawer::keepOnly(Ref<Object> thing) {
    for (auto& other : things)
        if (other != thing) other->destroy();
    things = {thing};
    tapCount = 0;
}

void Drawer::shut() {
    shaking.stop();
    // A showNext still under way would otherwise go on and open the drawer again.
    stopRoutines();
    motion::stopAll(tray);
    tray->setLocalPosition({});
    isOpen = false;
    tapCount = 0;
    showOnly(-1);
    // Reads hasNewDiaper, so the game has to set it for the chosen pet before it shuts the
    // drawers.
    if (!makesDiapers || game().hasNewDiaper) return;
    for (auto& diaper : things) diaper->destroy();
    things.clear();
}

// ---- Tissues

void TissueBox::pressed() {
    play(pullSound);
    tissue = copyAt(tissueTemplate, touchingFinger().position());
    tissue->get<Sprite>()->colour = randomOf(colours);
}

void TissueBox::dragged() {
    if (!tissue) return;
    tissue->setPosition(touchingFinger().position());
    wipe(isOnPet(tissue->position(), {1.2f, 1.2f}));
}

void TissueBox::wipe(bool isOnPet) {
    // Does something only when contact begins or ends, so the looping sound and the pet's mood are
    // not started anew at each movement.
    if (std::exchange(isWiping, isOnPet) == isOnPet) return;
    game().pet().play(isOnPet ? "sad" : "idle");
    isOnPet ? play(wipeSound, {.loops = true}) : hush(wipeSound);
    if (isOnPet) game().wiped();
}

void TissueBox::released() {
    if (!tissue) return;
    wipe(false);
    // The member is emptied at once, so the next touch can take another tissue while this one
    // falls and is destroyed by its own motion.
    moveBy(tissue, {0, -12}, 1.6f).ease(Ease::quadIn).then([used = std::exchange(tissue, nullptr)] { used->destroy(); });
}

// ---- What pets like

void PowderOrToy::pressed() {
    Tool::pressed();
    if (!isDragged) return;
    if (isPowder) object().setTurn(130);
    if (cloud) cloud->show();
    play(sound, {.loops = true});
}

void PowderOrToy::work() {
    // Passes only when it was off the pet before and is on it now; staying on it tells the game
    // nothing more.
    if (std::exchange(isFelt, isOnPet(position(), get<Box>()->size)) || !isFelt) return;
    game().pleased();
}

void PowderOrToy::rest() {
    isFelt = false;
    object().setTurn(0);
    if (cloud) cloud->hide();
    hush(sound);
}

void PetBubbleWand::pressed() {
    Tool::pressed();
    game().pet().play("happy");
}

void PetBubbleWand::rest() { game().pet().play("idle"); }

// ---- The guest

void WindowGuest::enabled() {
    play(song, {.loops = isSongLooped, .overlaps = true});
    run(comeIn());
}

namespace {
constexpr Vec2 outOfView{10, 0};
constexpr float sliding = 2;
}  // namespace

Routine WindowGuest::comeIn() {
    // It can't be tapped until it has arrived, so leave never starts while it is coming in.
    get<Collider>()->setOn(false);
    if (slides) {
        object().setLocalPosition(home - outOfView);
        co_await moveLocal(this, home, sliding);
    } else {
        get<Animator>()->play("entry");
        co_await seconds(get<Animator>()->length());
    }
    get<Collider>()->setOn(true);
    if (onlyPassesBy) hide();
}

void WindowGuest::pressed() { run(leave()); }

Routine WindowGuest::leave() {
    get<Collider>()->setOn(false);
    if (slides) {
        co_await moveLocal(this, home + outOfView, sliding);
    } else {
        get<Animator>()->play("tap");
        co_await seconds(get<Animator>()->length());
    }
    hide();
}

void WindowGuest::disabled() {
    if (SoundManager::instance) hush(song);
    motion::stopAll(this);
    // Hidden in mid-slide or after leaving, it would otherwise stand beside its home when it next
    // comes in by animation, which sets no position here.
    object().setLocalPosition(home);
}

}  // namespace diaper_change
