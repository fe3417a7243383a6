#include "core/keyboard/multi_touch_keyboard.h"

#include "core/character/rising_note.h"
#include "core/game_manager/game_manager.h"

void MultiTouchKeyboard::started() { colliders = object().allBelow<Collider>(); }

void MultiTouchKeyboard::frame() {
    if (isLocked()) return;
    if (fingers().empty()) return reset();
    isTouching = true;
    for (const Finger& finger : fingers()) {
        if (finger.isNew)
            checkTouch(finger);
        else if (finger.isGone)
            checkTouchEnd(finger);
        else
            checkTouchMove(finger);
    }
}

void MultiTouchKeyboard::checkTouch(const Finger& finger) {
    Key key = keyAt(finger.position());
    if (!key) return;
    playKey(key);
    touchRecorder[finger.id] = {key, finger.screen};
}

void MultiTouchKeyboard::checkTouchMove(const Finger& finger) {
    auto touch = touchRecorder.find(finger.id);
    if (touch == touchRecorder.end() || touch->second.screen == finger.screen) return;
    touch->second.screen = finger.screen;
    Key key = keyAt(finger.position()), before = touch->second.key;
    if (key == before) return;
    letGo(before, finger);
    if (key && !isHeldByOther(key, finger)) {
        playKey(key);
        touch->second.key = key;
    } else if (losesStrays()) {
        touchRecorder.erase(touch);
    }
}

void MultiTouchKeyboard::checkTouchEnd(const Finger& finger) {
    if (auto touch = touchRecorder.extract(finger.id)) letGo(touch.mapped().key, finger);
}

/// Also for fingers whose end was never seen, because the screen was locked or the app paused.
void MultiTouchKeyboard::reset() {
    if (!std::exchange(isTouching, false)) return;
    touchRecorder.clear();
    for (auto& key : colliders) rest(key);
}

MultiTouchKeyboard::Key MultiTouchKeyboard::keyAt(Vec2 place) const {
    auto hit = collidersAt(place);
    bool isKey = !hit.empty() && std::ranges::find(colliders, hit[0]) != colliders.end();
    return isKey ? hit[0] : nullptr;
}

void MultiTouchKeyboard::letGo(const Key& key, const Finger& finger) {
    if (!isHeldByOther(key, finger)) rest(key);
}

bool MultiTouchKeyboard::isHeldByOther(const Key& key, const Finger& finger) const {
    return std::ranges::any_of(touchRecorder, [&](auto& one) { return one.first != finger.id && one.second.key == key; });
}

void MultiTouchKeyboard::rest(Key key) { key->get<Visual>()->colour = {}; }

bool MultiTouchKeyboard::isLocked() const { return GameManager::instance->worldLock; }

size_t MultiTouchKeyboard::indexOf(const Key& key) const {
    return static_cast<size_t>(std::ranges::find(colliders, key) - colliders.begin());
}

void MultiTouchKeyboard::makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent) const {
    RisingNote::rise(noteTemplate, notePosition, scale, noteParent);
}
