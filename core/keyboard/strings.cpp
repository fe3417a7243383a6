#include "core/keyboard/strings.h"

#include "engine/game.h"
#include "engine/sprite.h"

void Strings::swing(Key string, float interval) {
    auto& handle = swings[string.get()];
    handle.stop();
    handle = run(swinging(string, interval));
}

Routine Strings::swinging(Key string, float interval) {
    for (size_t i = 0; i < swingPictures.size(); i++) {
        string->get<Sprite>()->picture = swingPictures[i];
        co_await seconds(interval);
    }
}

Vec2 Strings::touchedPlace(const Key& string) {
    for (const Finger& finger : fingers())
        if (string->holds(finger.position())) return {finger.position().x, string->position().y};
    return string->position();
}
