#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace ufo_match {

/// How all that belongs to one UFO looks.
struct Paint {
    Colour colour, shade;
    Picture pattern;
    AudioClip word;  ///< says the colour
};

/// A UFO that is equipped with seven things of its colour, and then leaves.
class UFO_Color_Pattern_Match_Drop_Items : public Drop {
public:
    COMPONENT(UFO_Color_Pattern_Match_Drop_Items, Drop, spriteRenderer, spriteRendererForDarkColor, enableObjects, alienPos,
              leftDoor, rightDoor, lightBeam)
    std::vector<Ref<Sprite>> spriteRenderer;
    std::vector<Ref<Sprite>> spriteRendererForDarkColor;  ///< the doors, then patterns
    std::vector<Ref<Object>> enableObjects;               ///< lower part, plate, flag and stand
    Vec2 alienPos;
    Ref<Object> leftDoor, rightDoor, lightBeam;
    int dropCount = 0;  ///< things it has got
    int enableObjectCount = 0;
    Ref<Animator> alienAnimator;

    void SetUpColor(const Paint& paint);
    const Colour& color() const { return spriteRenderer.at(0)->colour; }
    void DropComplete() override;
    void OpenDoor();
    void CloseDoor();
    void PlayAlienAnimation(const std::string& state);

private:
    void showNext() { enableObjects.at(enableObjectCount++)->show(); }
    void leave();
};

/// Something for the UFO of its colour.
class UFO_Color_Pattern_Match_Drag_Items : public Drag {
public:
    COMPONENT(UFO_Color_Pattern_Match_Drag_Items, Drag, spriteRenderer, spriteRendererForDarkColor, isAlien, isSuitcase, isCandy,
              suitcaseYpos, usedSound)
    std::vector<Ref<Sprite>> spriteRenderer, spriteRendererForDarkColor;
    Colour color;
    AudioClip colourWord;
    bool isAlien = false, isSuitcase = false, isCandy = false;
    float suitcaseYpos = 0;  ///< where the hatch is
    AudioClip usedSound;

    void paint(const Paint& paint);
    void released() override;

private:
    void giveTo(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo);
    void sitDown(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo);
    void stow(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo);
    void OnCompleteDrag();
};

/// Three UFOs get ready in seven stages.
class SceneManagerUFO_Color_Pattern_Match : public MiniGameManager {
    using Items = std::vector<Ref<UFO_Color_Pattern_Match_Drag_Items>>;

public:
    MANAGER(SceneManagerUFO_Color_Pattern_Match, MiniGameManager, allColor, allColorShadow, colourWords, allPatternSprites,
            allDropItems, lowerPartUfoDrag, alienDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag, spaceshipStandDrag,
            gameElementCountOfEachRound, balloonPopSound, spaceshipOpenSound)
    std::vector<Colour> allColor, allColorShadow;
    std::vector<AudioClip> colourWords;
    std::vector<Picture> allPatternSprites;
    std::vector<int> selectedColorIndex, selectedPatternIndex;
    std::vector<Ref<UFO_Color_Pattern_Match_Drop_Items>> allDropItems;
    Items lowerPartUfoDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag, spaceshipStandDrag;
    Items alienDrag;  ///< one for each colour
    int gameElementCountOfEachRound = 3;
    AudioClip balloonPopSound, spaceshipOpenSound;

    void started() override;
    void DropComplete();
    std::string mistakeInScene() const override;

private:
    int UniqueRandomNo(std::vector<int>& taken, size_t length);
    Paint paintOf(int ufo) const;
    Items selectedAliens();
    Items itemsOf(int stage);
    Routine setUp(int stage);
};

}  // namespace ufo_match
