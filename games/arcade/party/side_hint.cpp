#include "games/arcade/party/side_hint.h"

#include "engine/game.h"

void SideHint::begin() {
    setOn(true);
    show();
}

void SideHint::end() {
    touched();
    setOn(false);
}

void SideHint::frame() {
    constexpr float patience = 10;
    if (hand) return;
    rest += frameSeconds();
    if (rest > patience) show();
}

void SideHint::show() {
    rest = 0;
    hand = copy(objectTemplate("games/arcade/party/side_hand"), randomOf(places));
    hand->setLocalPosition({});
}

bool SideHint::touched() {
    rest = 0;
    if (!hand) return false;
    hand->destroy();
    hand = nullptr;
    return true;
}
