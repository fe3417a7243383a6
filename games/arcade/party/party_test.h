#pragma once
#include <gtest/gtest.h>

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

/// From the last point to the next game.
inline void endParty(Play& play, const std::string& winner, const std::string& next) {
    auto& screens = *play.first<PartyManager>()->screens;
    play.waitFor([&] { return screens.endPanel->object().isShown(); }, 7.1f);
    EXPECT_EQ(screens.winnerName->text, winner);
    play.tap(screens.endPanel->object().child(0)->child("Next"));
    play.waitFor(next);
}
