#pragma once
#include <string>

#include "engine/event.h"

/// The device's keyboard, which phones show on their screen while a text field asks for it.
namespace keyboard {

enum class Key { erase, eraseNext, left, right, begin, end, enter };

/// `field` is where the letters go, in the world: the keyboard does not cover it.
void open(const Rect& field);
void close();

extern Event<std::string> onTyped;
/// Letters that are still being chosen, as in Japanese. They are empty when the choice is over.
extern Event<std::string> onComposed;
extern Event<Key> onKey;

}  // namespace keyboard
