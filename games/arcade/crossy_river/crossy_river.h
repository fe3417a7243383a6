#pragma once
#include "core/game_frame/meal.h"
#include "engine/text.h"
#include "games/arcade/stone_run.h"

namespace crossy_river {

/// A layer of water as wide as the view, whose waves go on for ever: it flows by itself, and past a view that moves on.
class RiverWater : public Component {
public:
    COMPONENT(RiverWater, Component, speed, wave)
    float speed = 0.4f;  ///< to the left, in units a second
    float wave = 2;      ///< the length after which its picture repeats itself
    void lateFrame() override;

private:
    float flown = 0;
};

/// Dara crosses a river to bring Dovar a gift: through the jungle, the snow and the night, and each land has stones and clouds of
/// its own.
class SceneManagerCrossyRiver : public StoneRun {
public:
    MANAGER(SceneManagerCrossyRiver, StoneRun, bunnyAnimator, bananaPrefab, giftBox, giftLid, giftInside, bananaPopUp,
            bananaCountText, neighbours, swimmers, daraSound, stopSound, noSound, blastSound, dovarSound, boxShakeSound,
            surpriseSound, popUpSound, numberSound, food, meal)
    OPERATIONS(SceneManagerCrossyRiver, onReplayButtonClick)
    Ref<Animator> bunnyAnimator;
    Ref<Object> bananaPrefab;
    Ref<Object> giftBox, giftLid, giftInside;
    Ref<Object> bananaPopUp;
    Ref<Text> bananaCountText;
    int bananaCount = 0;
    std::vector<Ref<Object>> neighbours;  ///< who lives beside the stones, one after another
    std::vector<Ref<Object>> swimmers;    ///< come to the far side, as hungry as those who stand there
    Ref<Object> food;                     ///< a banana on the shore
    Ref<Meal> meal;
    AudioClip daraSound, stopSound, noSound, blastSound, dovarSound, boxShakeSound, surpriseSound, popUpSound, numberSound;

    void started() override;
    void frame() override;
    void collected(StoneFind::Type what) override;
    void onReplayButtonClick() { replay(); }

protected:
    int kindOf(int index) override;
    void furnish(DriftingStone& stone, int kind) override;
    bool hasUpperWay(int stone) const override { return stone % 8 >= 3 && stone % 8 < 6 && !isFirstOfLand(stone); }
    void furnishUpper(DriftingStone& stone) override;
    Vec2 placeOf(int stone) const override;
    Routine loseHeart(Ref<Object> heart) override;
    Routine arrive() override;
    void showHeart(Ref<Object> heart) override;
    void landedOn(DriftingStone& stone) override;
    HelpingHand::Move nextMove() override;
    /// The strong ones throw her on: a hippo, a whale, an octopus.
    bool isSpring(const DriftingStone& stone) const override { return stone.anim && bool(stone.object().child("Strong")); }
    void sprung(DriftingStone& stone) override;
    Leap leapTo(int stone) const override;

private:
    int landOf(int stone) const;
    /// There somebody very large says hello.
    bool isFirstOfLand(int stone) const { return stone > 0 && landOf(stone) != landOf(stone - 1); }
    void comeCloser();
    Routine openGift();
    Routine eat();
    int lastKind = 0, lilies = 0;
    bool isGiftWaiting = false;  ///< for a tap to open it
};

}  // namespace crossy_river
