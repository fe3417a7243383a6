/*
 * Shows the state of a button either by a picture named after the one at rest or by its size.
 * `created` has to find that picture first, since setDown and showAs go by it. setDown does
 * nothing when the state stays the same, so each sinking is undone by just one rising.
 */
#include "engine/interface/button.h"

namespace {

constexpr float sinks = 0.12f, shrinks = 0.95f;

/// The pictures that are drawn pressed and switched off, too.
bool isThick(const Picture& picture) {
    std::string kind = picture.name().substr(0, picture.name().find(' '));
    return kind == "button" || kind == "card" || kind == "key";
}

}  // namespace

void Button::created() {
    if (auto sprite = get<Sprite>(); sprite && isThick(sprite->picture)) picture = sprite->picture;
    if (!isOn()) showAs("/off");
}

void Button::enabled() { showAs(""); }

void Button::disabled() {
    // Comes first, as it puts back the picture at rest, which would replace `/off`.
    setDown(false);
    showAs("/off");
}

void Button::released() {
    setDown(false);
    Tappable::released();
}

void Button::setDown(bool to) {
    if (isDown == to) return;
    isDown = to;
    if (!picture) return object().setLocalScale(object().localScale() * (isDown ? shrinks : 1 / shrinks));
    showAs(isDown ? "/down" : "");
    for (Object* symbol : object().children())
        symbol->setLocalPosition(symbol->localPosition() + Vec2{0, isDown ? -sinks : sinks});
}

void Button::showAs(std::string_view state) {
    if (!picture) return;
    std::string name = picture.name();
    // The state goes before the first blank, so `button red` becomes `button/down red`; without a
    // blank it goes to the end.
    get<Sprite>()->picture = Picture(name.insert(std::min(name.find(' '), name.size()), state));
}
