#pragma once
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

/// Dara crosses a river on the backs of turtles and hippos and on lilies, to bring Dovar a gift.
class CrossyRiverGame : public StoneRun {
public:
    MANAGER(CrossyRiverGame, StoneRun, dovar, bananaTemplate, giftBox, giftLid, giftInside, bananaPanel, bananaText, skies,
            neighbours, daraSound, sinkSound, sadSound, popSound, dovarSound, boxShakeSound, surpriseSound, panelSound,
            numberSound)
    Ref<Animator> dovar;
    Ref<Object> bananaTemplate;
    Ref<Object> giftBox, giftLid, giftInside;
    Ref<Object> bananaPanel;
    Ref<Text> bananaText;
    int bananaCount = 0;
    std::vector<Ref<Sprite>> skies;       ///< one for each stretch of the way, the later ones in front
    std::vector<Ref<Object>> neighbours;  ///< who lives beside the stones, one after another
    AudioClip daraSound, sinkSound, sadSound, popSound, dovarSound, boxShakeSound, surpriseSound, panelSound, numberSound;

    void started() override;
    void frame() override;
    void collected(StoneFind::Kind what) override;

protected:
    int kindOf(int index) override;
    void furnish(DriftingStone& stone, int kind) override;
    Routine loseHeart(Ref<Object> heart) override;
    Routine arrive() override;
    void showHeart(Ref<Object> heart) override;
};

}  // namespace crossy_river
