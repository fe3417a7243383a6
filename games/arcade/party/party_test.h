#pragma once
#include <gtest/gtest.h>

#include <optional>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/play.h"
#include "games/arcade/party/party_manager.h"

/// Through the screens before a party game, until play has begun.
inline Ref<PartyManager> beginParty(Play& play, bool isAgainstComputer) {
    auto game = play.first<PartyManager>();
    play.tap(game->screens->selectionPanel->child(isAgainstComputer ? "OnePlayer" : "TwoPlayers"));
    play.tap(game->screens->startPanel->child("Ready"));
    play.wait(4.1f);
    return game;
}

/// A tablet and the longest phone.
constexpr float partyScreens[] = {1440, 2520};

/// Both children touch at once, each on their own half; the second one where the first one's place is in the mirror.
class TwoHands {
public:
    explicit TwoHands(Vec2 first) : TwoHands(first, {-first.x, first.y}) {}
    TwoHands(Vec2 first, Vec2 second) {
        input::fingerDown(1, mainCamera()->toScreen(first));
        input::fingerDown(2, mainCamera()->toScreen(second));
    }
    ~TwoHands() {
        input::fingerUp(1);
        input::fingerUp(2);
    }
    TwoHands(const TwoHands&) = delete;
};

/// As far out and as low as a child plays: where the friends look on.
inline Vec2 outerCorner() { return partyField(0).min + Vec2{1.3f, 1.1f}; }

/// Two children of equal speed play at once, a dozen times, on a tablet and on a phone: neither side is better. `next` tells
/// where a side would touch now.
inline void expectFair(const std::string& scene, const std::function<std::optional<Vec2>(Play&, int side)>& next) {
    int wins[2] = {0, 0};
    for (int round = 0; round < 12; round++) {
        Play play(scene);
        setScreenWidth(partyScreens[round % 2]);
        seedRandom(round + 1);
        auto game = beginParty(play, false);
        float waits[2] = {0, 0};
        for (int steps = 0; !game->isWon; steps++) {
            ASSERT_LT(steps, 6000) << "nobody wins";
            for (int side : {round / 2 % 2, 1 - round / 2 % 2})
                if ((waits[side] -= 0.05f) <= 0)
                    if (auto place = next(play, side)) {
                        input::fingerDown(side + 1, mainCamera()->toScreen(*place));
                        waits[side] = randomFloat(0.25f, 0.55f);
                    }
            play.wait(0.033f);
            for (int side : {0, 1}) input::fingerUp(side + 1);
            play.wait(0.017f);
        }
        wins[game->points[1] > game->points[0]]++;
    }
    EXPECT_GT(std::min(wins[0], wins[1]), 2) << wins[0] << " to " << wins[1];
}

/// From the last point to the next game.
inline void endParty(Play& play, int winner, const std::string& next) {
    auto& screens = *play.first<PartyManager>()->screens;
    play.waitFor([&] { return screens.endPanel->object().isShown(); }, 7.1f);
    EXPECT_EQ(screens.winnerImage->picture, screens.playerImage[winner]->picture);
    play.wait(1.5f);
    play.tap(screens.endPanel->object().child("Next"));
    play.waitFor(next);
}
