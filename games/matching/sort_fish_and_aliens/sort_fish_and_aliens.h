#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/text.h"

namespace sort_fish_and_aliens {

enum class Habitat { water, space };

/// Where creatures of a kind belong.
class Zone : public Component {
public:
    COMPONENT(Zone, Component, habitat)
    Habitat habitat = Habitat::water;
};

/// A fish or an alien that floats in, in a bubble.
class FishOrAlien : public Drag {
public:
    COMPONENT(FishOrAlien, Drag, isAbleToDrag, habitat, blastColour, isColourBlast)
    bool isAbleToDrag = true;
    Habitat habitat = Habitat::water;
    std::vector<Colour> blastColour{{1, 1, 1},
                                    {0, 0, 1},
                                    {0, 1, 0},
                                    {0, 1, 1},
                                    {1, 0, 1},
                                    {1, 0, 0},
                                    {1, 235 / 255.f, 4 / 255.f},
                                    {1, 235 / 255.f, 4 / 255.f},
                                    {1, 0, 0.5f},
                                    {1, 0, 0},
                                    {1, 0, 1}};
    bool isColourBlast = true;  ///< its bubble bursts in one of these colours

    void arrive();
    void pressed() override;
    void released() override;
    void updateLayer(int number);

private:
    void sortIn();
    void burst();
    void leave();
};

/// The monkey collects the aliens in space, the rabbit the fish in the water. Whoever has enough first has won.
class SortFishAndAliensGame : public MiniGameManager {
public:
    MANAGER(SortFishAndAliensGame, MiniGameManager, bubblePlace, monkeyPlace, bunnyPlace, monkey, bunny, allAlien, allFish,
            blastTemplate, winPanel, scorePanel, monkeyUi, bunnyUi, monkeyScoreText, bunnyScoreText, scoreText, top, bottom,
            totalRound, boingSound, appearSound, cheerKidSound, yaySound)
    Ref<Object> bubblePlace, monkeyPlace, bunnyPlace, monkey, bunny;
    std::vector<Ref<FishOrAlien>> allAlien, allFish;
    Ref<Object> blastTemplate, winPanel, scorePanel, monkeyUi, bunnyUi;
    Ref<Text> monkeyScoreText, bunnyScoreText, scoreText;
    int monkeyScore = 0, bunnyScore = 0;
    Ref<Object> top, bottom;  ///< the boards with the scores
    int totalRound = 5;
    AudioClip boingSound, appearSound, cheerKidSound, yaySound;

    void started() override;
    void count(const FishOrAlien& creature);
    void createFishOrAlien();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine introduce();
    Ref<FishOrAlien> fetch(int aliens, int fish);
    Ref<FishOrAlien> waiting;  ///< the next one, already in view
    void flyScore(Vec2 from, Ref<Object> board);
    Routine delayOnWinPop(Ref<Object> winner);
};

}  // namespace sort_fish_and_aliens
