#include "home/sub_menu/linked_rows.h"

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "home/more_apps/more_apps.h"
#include "home/spoken_sign.h"
#include "home/sub_menu/items.h"

namespace {

constexpr float slow = 0.5f;   ///< a glide ends here, in units a second
constexpr float drift = 0.5f;  ///< of the games' row, too
const Colour grey{2 / 3.f, 2 / 3.f, 2 / 3.f};

void say(Ref<LocalizedText> where, const std::string& key) {
    where->key = where->get<Text>()->text = key;
    where->translate();
}

}  // namespace

// ---- What both have in common

void LinkedRow::frame() {
    if (isMoving()) return;
    isPushed |= scrollRect->isHeld() || std::abs(scrollRect->speed) >= slow;  // by a wheel
    if (!isPushed || scrollRect->isHeld() || std::abs(scrollRect->speed) >= slow) return;
    isPushed = false;
    scrollRect->stop();
    rested();
}

Tween LinkedRow::moveTo(float place, float seconds) {
    scrollRect->isLocked = true;
    scrollRect->stop();
    isPushed = false;
    return moving = moveLocal(row, {place, row->object().localPosition().y}, seconds);
}

// ---- Games

void GamesRow::started() {
    if (hasOtherApps()) {
        copy(objectTemplate("home/sub_menu/apps"), row);
        row->arrange();
    }
    goTo(Constant::submenuIndex, 0);
}

/// A panel that is wider than the screen shows its beginning.
void GamesRow::goTo(int category, float seconds) {
    constexpr float edge = 0.6f, rest = 0.2f;
    if (isMoving()) return;
    category %= row->count();
    float place = row->placeFor(category) + std::max(0.f, row->width(category) / 2 + edge - viewWidth() / 2);
    if (std::abs(place - scrollRect->place()) < 0.01f) return;
    moveTo(place, seconds).then([this] { after(rest, &GamesRow::letGo); });
}

bool GamesRow::takesTouch() {
    if (touchingFinger().isNew && isMoving()) {
        moving.stop();
        stopCalls();
        letGo();
    }
    return false;
}

void GamesRow::frame() {
    LinkedRow::frame();
    // Behind a page, too, it keeps the game that the child has chosen.
    bool isTouched = scrollRect->isTouched() || isFingerAtWork();
    if (isMoving() || isPushed || isTouched || GameManager::instance->worldLock) return;
    scrollRect->setPlace(scrollRect->place() - drift * frameSeconds());
    rested();
}

void GamesRow::rested() {
    int now = row->middle();
    bool isCategory = row->object().child(size_t(now))->get<CategoryPanel>() != nullptr;
    if (isCategory && now != Constant::submenuIndex) categories->goTo(now);
}

// ---- Categories

void CategoryRow::started() { goTo(Constant::submenuIndex, 0); }

/// Two more icons on a screen so wide that these, too, stand where a tap counts.
void CategoryRow::frame() {
    float slot = row->width(0) + row->spacing;
    scrollRect->window.x = slot * (viewWidth() > 21 ? 7.f : 5.f);
    LinkedRow::frame();
}

void CategoryRow::select(int category) {
    if (isMoving()) return;
    goTo(category);
    games->goTo(category);
}

void CategoryRow::goTo(int category, float seconds) {
    constexpr float rest = 0.5f;
    if (isMoving()) return;
    Constant::submenuIndex = category % row->count();
    bool isNew = std::exchange(chosen, Constant::submenuIndex) != Constant::submenuIndex;
    if (isNew) showAllAlike();
    moveTo(row->placeFor(chosen), seconds).ease(Ease::linear).then([this, isNew] {
        if (isNew) showChosen();
        after(rest, &CategoryRow::letGo);
    });
}

void CategoryRow::letGo() {
    LinkedRow::letGo();
    setTappable(true);
}

void CategoryRow::showAllAlike() {
    title->hide();
    description->hide();
    for (auto& icon : icons()) {
        icon->object().setLocalScale(0.9f);
        icon->get<Sprite>()->colour.a = 0.5f;
    }
    setTappable(false);
}

void CategoryRow::showChosen() {
    for (auto& icon : icons()) {
        if (icon->index() != chosen) continue;
        scaleTo(icon, 1.1f, 0.1f);
        fade(icon->get<Sprite>(), 1, 0.1f);
        say(title, icon->title);
        say(description, icon->description);
    }
    title->show();
    description->show();
}

void CategoryRow::setTappable(bool to) {
    for (auto& icon : icons()) icon->get<Collider>()->setOn(to);
}

// ---- Icons

int CategoryIcon::index() const { return object().index() % object().getAbove<EndlessRow>()->count(); }

void CategoryIcon::pressed() {
    isPressed = !isPointerOverInterface();
    if (isPressed) tintTo(grey);
}

void CategoryIcon::released() {
    if (!std::exchange(isPressed, false)) return;
    tintTo({});
    float edge = viewWidth() <= 13.4f ? 0.15f : 0.2f, at = touchingFinger().screen.x / screenWidth();
    if (isTouchLost() || !touchingFinger().hasStayed || at <= edge || at >= 1 - edge) return;
    sayAloud(title);
    object().getAbove<CategoryRow>()->select(index());
}

void CategoryIcon::tintTo(const Colour& tone) {
    auto picture = get<Sprite>();
    picture->colour = tone.faded(picture->colour.a);
}
