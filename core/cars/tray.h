#pragma once
#include <functional>

#include "engine/object.h"
#include "engine/picture.h"

/// Lays a card for each picture into a tray from which the child decorates a car, and names it by its place in the list. That
/// place is told to `take` when the child taps the card or pulls the picture out.
void fillTray(Component& owner, Ref<Object> tray, Ref<Object> card, const std::vector<Picture>& pictures,
              const std::function<void(int)>& take);
