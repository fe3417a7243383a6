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
class Ufo : public Drop {
public:
    COMPONENT(Ufo, Drop, sprites, darkSprites, enableObjects, alienPlace, leftDoor, rightDoor, lightBeam)
    std::vector<Ref<Sprite>> sprites;
    std::vector<Ref<Sprite>> darkSprites;    ///< the doors, then patterns
    std::vector<Ref<Object>> enableObjects;  ///< lower part, plate, flag and stand
    Vec2 alienPlace;
    Ref<Object> leftDoor, rightDoor, lightBeam;
    int dropCount = 0;  ///< things it has got
    int enableObjectCount = 0;
    Ref<Animator> alien;

    void setUpColour(const Paint& paint);
    const Colour& colour() const { return sprites.at(0)->colour; }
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
    COMPONENT(UfoItem, Drag, sprites, darkSprites, isAlien, isSuitcase, isCandy, suitcaseYPos, usedSound)
    std::vector<Ref<Sprite>> sprites, darkSprites;
    Colour colour;
    AudioClip colourWord;
    bool isAlien = false, isSuitcase = false, isCandy = false;
    float suitcaseYPos = 0;  ///< where the hatch is
    AudioClip usedSound;

    void paint(const Paint& paint);
    void released() override;

private:
    void giveTo(Ref<Ufo> ufo);
    void sitDown(Ref<Ufo> ufo);
    void stow(Ref<Ufo> ufo);
    void onCompleteDrag();
};

/// Three UFOs get ready in seven stages.
class UfoMatchGame : public MiniGameManager {
    using Items = std::vector<Ref<UfoItem>>;

public:
    MANAGER(UfoMatchGame, MiniGameManager, allColour, colourShadows, colourWords, patternPictures, ufos, lowerPartUfoDrag,
            alienDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag, spaceshipStandDrag, gameElementCountOfEachRound,
            balloonPopSound, spaceshipOpenSound)
    std::vector<Colour> allColour, colourShadows;
    std::vector<AudioClip> colourWords;
    std::vector<Picture> patternPictures;
    std::vector<int> selectedColourIndex, selectedPatternIndex;
    std::vector<Ref<Ufo>> ufos;
    Items lowerPartUfoDrag, patternPlateDrag, flagDrag, suitcaseDrag, candyDrag, spaceshipStandDrag;
    Items alienDrag;  ///< one for each colour
    int gameElementCountOfEachRound = 3;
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
    Routine setUp(int stage);
    Routine flyPast();
};

}  // namespace ufo_match
