#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"

namespace underwater_colours {

/// A friend in a diving boat of one colour.
class UnderWaterColorMatchingDrop : public Drop {
public:
    COMPONENT(UnderWaterColorMatchingDrop, Drop, fishPlaces)
    Colour color;
    std::vector<Vec2> fishPlaces;  ///< under the glass
    int fishCount = 0;             ///< that have come on board

    Vec2 nextPlace() { return fishPlaces.at(fishCount++ % fishPlaces.size()); }
};

/// A fish of a shoal. It goes on board where its colour is.
class UnderWaterColorMatchingDrag : public Drag {
public:
    COMPONENT(UnderWaterColorMatchingDrag, Drag, color, colourWord)
    Colour color;
    AudioClip colourWord;

    void released() override;
    /// The shoal has arrived: it can be carried, and comes back to where it is now.
    void settleHere();
    void SetLayerOrder(int value) { shiftOrder(this, value); }

private:
    void goOnBoard(Ref<UnderWaterColorMatchingDrop> boat);
};

/// Two friends dive past three shoals and take all fish of their colours along.
class SceneManagerUnderWaterColorMatching : public MiniGameManager {
public:
    MANAGER(SceneManagerUnderWaterColorMatching, MiniGameManager, allColor, character1, character2, bg, farScenery, allFishes,
            fishContainer1, fishContainer2, fishContainer3, fishPos, submarine, particale, playerCount, submarineSound,
            bubbleSound, yaySound)
    std::vector<Colour> allColor;
    std::vector<Colour> selectedColor;  ///< the first two are those of the friends
    Ref<Character> character1, character2;
    Ref<Object> bg, farScenery;
    std::vector<Ref<UnderWaterColorMatchingDrag>> allFishes;
    Ref<Object> fishContainer1, fishContainer2, fishContainer3;
    std::vector<Vec2> fishPos;
    std::vector<Ref<UnderWaterColorMatchingDrag>> dragFishList;  ///< the shoal
    Ref<Object> submarine, particale;
    int playerCount = 2;
    int dragCount = 2;  ///< fish of the shoal that find a friend
    AudioClip submarineSound, bubbleSound, yaySound;

    void started() override;
    void OnDragComplete();
    std::string mistakeInScene() const override;

private:
    Colour NewColor();
    void ResetFishes(Ref<Object> container);
    bool isWanted(const Colour& colour) const { return colour == selectedColor.at(0) || colour == selectedColor.at(1); }
    Ref<UnderWaterColorMatchingDrag> fishOf(const Colour& colour) const;
    void paint(Ref<Character> character, const Colour& colour);
    void sayColour(int character);
    Routine arrive();
    Routine letBubblesRise();
    Routine travel(float to);
    Routine travelOn(Ref<Object> from, Ref<Object> next, float to);
    Routine leave();
    void swimOff(Ref<Object> container);
};

}  // namespace underwater_colours
