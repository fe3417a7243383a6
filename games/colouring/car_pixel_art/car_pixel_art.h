#pragma once
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace car_pixel_art {

/// A truck brings a picture of toy bricks. Dara dusts it too well, half of it falls off, and the child builds it again.
class CarPixelArtGame : public PixelGame {
public:
    MANAGER(CarPixelArtGame, PixelGame, carBoardArea, car, pixelBoard, paints, introBackup, daraCharacter, daraAnimator, dust1,
            dust2, hintButton, carSound, moveSound, appearSound, fallSound, daraAppear, daraDuster, daraExit, daraByeSound,
            completeSound, cheerSound, bells)
    Ref<Object> carBoardArea;
    Ref<Animator> car, pixelBoard;
    Ref<Object> paints;       ///< the paints, below the screen until they are needed
    Ref<Object> introBackup;  ///< holds the falling blocks
    Ref<Object> daraCharacter;
    Ref<Animator> daraAnimator;
    Ref<Sprite> dust1, dust2;
    Ref<Object> hintButton;
    AudioClip carSound, moveSound, appearSound, fallSound, daraAppear, daraDuster, daraExit, daraByeSound, completeSound,
        cheerSound;
    std::vector<AudioClip> bells;  ///< falling blocks ring in turn
    int levelCount = 0;            ///< the picture that is kept for the next visit
    int currentGamePlayCount = 0;  ///< pictures finished in this visit
    bool oneTimeShow = false;      ///< the hand has shown how it is done

    void started() override;
    void disabled() override;
    void changeColourWork(int pixelIndex) override;

protected:
    int& savedLevel() override { return levelCount; }
    int& levelsPlayed() override { return currentGamePlayCount; }
    void saveProgress() override;
    void setPixelColour() override;
    void painted(int index, bool isRight) override;
    void complete() override;

private:
    Routine startingSceneActivity();
    Routine daraDusts();
    Routine blockFall();
    void drop(int index);
    void playBell(int index);
    Routine onGameComplete();
    void greet();
    double lastBell = -1;
};

}  // namespace car_pixel_art
