#pragma once
#include "engine/interface/scroll_view.h"
#include "games/arcade/stone_run.h"

namespace pyramid_escape {

/// Dovar finds his way out of a pyramid, over drums that play a tune as he goes. The lock of the gate wants the shape that flew
/// along with him.
class PyramidEscapeGame : public StoneRun {
public:
    MANAGER(PyramidEscapeGame, StoneRun, drums, storyView, wayView, ghostTemplate, butterflyBubble, shapeTemplates, shapes, lock,
            wantedShapes, wheel, panels, pushFrom, pushTo, gate, gateOpening, wayOut, neighbour, sadDovar, tune, introSound,
            ghostSound, gateSound, matchSound, sadSound, walkSound, panelSound)
    Ref<Object> storyView, wayView;  ///< one after the other
    std::vector<Picture> drums;      ///< how the stones look here
    Ref<Object> ghostTemplate, butterflyBubble;
    std::vector<Ref<Object>> shapeTemplates;  ///< one of them flies along
    std::vector<Picture> shapes;              ///< their pictures, in the same order
    int wanted = 0;                           ///< which one this time
    Ref<Object> lock;
    std::vector<Ref<Sprite>> wantedShapes;  ///< all that show the shape to find
    Ref<ScrollView> wheel;
    std::vector<Ref<Sprite>> panels;  ///< of the wheel
    Ref<Object> pushFrom, pushTo;     ///< the hint's way over them
    Ref<Object> gate;
    Vec2 gateOpening{0, 4};  ///< how far the gate moves
    Ref<Object> wayOut;
    Ref<Figure> neighbour;  ///< dances beside the gate when he is gone
    Ref<Animator> sadDovar;
    std::vector<AudioClip> tune;  ///< a note for each stone
    AudioClip introSound, ghostSound, gateSound, matchSound, sadSound, walkSound, panelSound;

    void started() override;
    void replay() override;
    /// The lock wants the shape of this panel.
    bool isRight(int panel) const { return panels.at(panel)->picture == shapes.at(wanted); }
    /// A panel has come to rest in the middle.
    void panelRests(int current, int previous);

protected:
    int kindOf(int) override { return 0; }
    void furnish(DriftingStone& stone, int kind) override;
    void landedOn(DriftingStone& stone) override;
    Routine loseHeart(Ref<Object> heart) override;
    void outOfHearts() override;
    void showHeart(Ref<Object> heart) override;
    Routine arrive() override;
    HelpingHand::Move nextMove() override;

private:
    Routine intro();
    Routine leave();
    Routine shutGate(Vec2 shut);
    bool isSearching = false;
};

}  // namespace pyramid_escape
