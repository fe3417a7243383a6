#pragma once
#include <functional>
#include <string>

#include "engine/event.h"

/// The device's keyboard, which phones show on their screen while a text field asks for it.
namespace keyboard {

enum class Key { erase, eraseNext, left, right, begin, end, enter };

/// `field` is where the letters go, in the world: the keyboard does not cover it.
void open(const Rect& field);
void close();
/// False once the device's own key has put it away.
bool isOpen();
/// Whether it covers the lower part of the screen. Devices and tests put their own answer here.
extern std::function<bool()> isOnScreen;

extern Event<std::string> onTyped;
/// Letters that are still being chosen, as in Japanese. They are empty when the choice is over.
extern Event<std::string> onComposed;
extern Event<Key> onKey;
/// A letter's key goes down while no text is typed: `l`.
extern Event<char> onLetter;

}  // namespace keyboard
