#pragma once
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/play.h"
#include "games/arcade/party/party_manager.h"

/// Through the screens before a party game, until play has begun.
inline Ref<PartyManager> beginParty(Play& play, bool isAIOn) {
    auto game = play.first<PartyManager>();
    play.tap(game->screens->selectionPanel->child(isAIOn ? "OnePlayer" : "TwoPlayers"));
    play.tap(game->screens->startPanel->child("Ready"));
    play.wait(4.1f);
    return game;
}
