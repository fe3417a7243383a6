#include "core/keyboard/multi_touch_keyboard.h"

#include "core/character/rising_note.h"
#include "core/game_manager/game_manager.h"

void MultiTouchKeyboard::started() { colliders = object().allBelow<Collider>(); }

void MultiTouchKeyboard::frame() {
    if (isLocked()) return;
    forgetLifted();
    for (const Finger& finger : fingers()) {
        if (finger.isNew)
            land(finger);
        else if (!finger.isGone)
            glide(finger);
    }
}

void MultiTouchKeyboard::land(const Finger& finger) {
    Key key = keyAt(finger.position());
    if (!key) return;
    playKey(key);
    touchRecorder[finger.id] = {key, finger.screen};
}

void MultiTouchKeyboard::glide(const Finger& finger) {
    auto found = touchRecorder.find(finger.id);
    if (found == touchRecorder.end() || found->second.screen == finger.screen) return;
    Touch& touch = found->second;
    touch.screen = finger.screen;
    Key key = keyAt(finger.position());
    if (key == touch.key) return;
    touch.isStray = true;
    restUnlessPlayed(touch.key);
    if (key && std::ranges::none_of(touchRecorder, [&](auto& one) { return one.second.key == key; })) {
        playKey(key);
        touch = {key, finger.screen};
    } else if (losesStrays()) {
        touchRecorder.erase(found);
    }
}

/// Also fingers whose end was never seen, because the screen was locked or the app paused.
void MultiTouchKeyboard::forgetLifted() {
    std::vector<Key> left;
    std::erase_if(touchRecorder, [&](auto& touch) {
        auto isStillDown = [&](auto& finger) { return finger.id == touch.first && !finger.isNew && !finger.isGone; };
        if (std::ranges::any_of(fingers(), isStillDown)) return false;
        left.push_back(touch.second.key);
        return true;
    });
    for (auto& key : left) restUnlessPlayed(key);
}

MultiTouchKeyboard::Key MultiTouchKeyboard::keyAt(Vec2 place) const {
    auto hit = collidersAt(place);
    bool isKey = !hit.empty() && std::ranges::find(colliders, hit[0]) != colliders.end();
    return isKey ? hit[0] : nullptr;
}

void MultiTouchKeyboard::restUnlessPlayed(const Key& key) {
    auto plays = [&](auto& touch) { return touch.second.key == key && !touch.second.isStray; };
    if (std::ranges::none_of(touchRecorder, plays)) rest(key);
}

void MultiTouchKeyboard::rest(Key key) { key->get<Visual>()->colour = {}; }

bool MultiTouchKeyboard::isLocked() const { return GameManager::instance->worldLock; }

size_t MultiTouchKeyboard::indexOf(const Key& key) const {
    return static_cast<size_t>(std::ranges::find(colliders, key) - colliders.begin());
}

void MultiTouchKeyboard::makeNote(Vec2 notePosition, float scale, Ref<Object> noteParent) const {
    RisingNote::rise(noteTemplate, notePosition, scale, noteParent);
}
