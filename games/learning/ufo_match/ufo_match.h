#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/steered.h"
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
class Ufo : public Drop {
public:
    COMPONENT(Ufo, Drop, spriteRenderer, spriteRendererForDarkColour, enableObjects, alienPos, leftDoor, rightDoor, lightBeam)
    std::vector<Ref<Sprite>> spriteRenderer;
    std::vector<Ref<Sprite>> spriteRendererForDarkColour;  ///< the doors, then patterns
    std::vector<Ref<Object>> enableObjects;                ///< lower part, plate, flag and stand
    Vec2 alienPos;
    Ref<Object> leftDoor, rightDoor, lightBeam;
    int dropCount = 0;  ///< things it has got
    int enableObjectCount = 0;
    Ref<Animator> alienAnimator;

    void setUpColour(const Paint& paint);
    const Colour& colour() const { return spriteRenderer.at(0)->colour; }
    void dropComplete() override;
    void openDoor();
    void closeDoor();
    void playAlienAnimation(const std::string& state);

private:
    void showNext() { enableObjects.at(enableObjectCount++)->show(); }
    void leave();
};

/// Something for the UFO of its colour.
class UfoItem : public Drag {
public:
    COMPONENT(UfoItem, Drag, spriteRenderer, spriteRendererForDarkColour, isAlien, isSuitcase, isCandy, suitcaseYPos, bubble,
              usedSound)
    std::vector<Ref<Sprite>> spriteRenderer, spriteRendererForDarkColour;
    Colour colour;
    AudioClip colourWord;
    bool isAlien = false, isSuitcase = false, isCandy = false;
    float suitcaseYPos = 0;  ///< where the hatch is
    Ref<Object> bubble;      ///< in which it comes, if it does not stay behind
    AudioClip usedSound;

    void paint(const Paint& paint);
    /// Its colour tells nothing any more.
    void showOnlySign(const Colour& ground, const Colour& sign);
    void released() override;

private:
    void giveTo(Ref<Ufo> ufo);
    void sitDown(Ref<Ufo> ufo);
    void stow(Ref<Ufo> ufo);
    void onCompleteDrag();
};

/// Three UFOs get ready in seven stages. Twice the child flies them on to another planet.
class SceneManagerUfoColourPatternMatch : public MiniGameManager {
    using Items = std::vector<Ref<UfoItem>>;

public:
    MANAGER(SceneManagerUfoColourPatternMatch, MiniGameManager, allColour, allColourShadow, unpainted, signColour, colourWords,
            allPatternSprites, allDropItems, lowerPartUfoDrag, alienDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag,
            spaceshipStandDrag, gameElementCountOfEachRound, hovering, parked, treats, crab, sunglasses, balloonPopSound,
            spaceshipOpenSound)
    std::vector<Colour> allColour, allColourShadow;
    Colour unpainted, signColour;  ///< of things that only their sign tells apart
    std::vector<AudioClip> colourWords;
    std::vector<Picture> allPatternSprites;
    std::vector<int> selectedColourIndex, selectedPatternIndex;
    std::vector<Ref<Ufo>> allDropItems;
    Items lowerPartUfoDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag, spaceshipStandDrag;
    Items alienDrag;  ///< one for each colour
    int gameElementCountOfEachRound = 3;
    float hovering = 0, parked = 0;       ///< heights of the UFOs: above things on the ground, below those in the air
    std::vector<Ref<Object>> treats;      ///< on the way to the second planet, and to the third
    Ref<Object> crab;                     ///< sleeps where they land in the end
    std::vector<Ref<Object>> sunglasses;  ///< for each alien there
    AudioClip balloonPopSound, spaceshipOpenSound;

    void started() override;
    void dropComplete();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    int uniqueRandomNumber(std::vector<int>& taken, size_t length);
    Paint paintOf(int ufo) const;
    Items selectedAliens();
    Items itemsOf(int stage);
    void changePlaces(float height);
    Routine flyOn(Ref<Object> things);
    void landAll(float height);
    Routine setUp(int stage);
    Routine goOnHoliday();
    void wakeCrab();
    void getOut(Ref<Ufo> ufo);
    void unpack(Ref<Ufo> ufo);
    Ref<Steered> leader;  ///< of the UFOs, while the finger leads them
};

}  // namespace ufo_match
