#pragma once
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace car_pixel_art {

/// A truck brings a picture of toy bricks to somebody who waits for it. Dara dusts it too well, half of it falls off, and the
/// child builds it again. Then it comes alive, and takes its owner along.
class CarSceneManagerPixelArt : public PixelGame {
public:
    MANAGER(CarSceneManagerPixelArt, PixelGame, carBoardArea, carAnimator, pixelBoardAnimator, selectionObject, paintPanel,
            introBackup, daraCharacter, daraAnimator, dust1, dust2, hintButton, carSound, moveSound, appearSound, fallSound,
            daraAppear, daraDuster, daraExit, daraByeSound, completeSound, cheerSound, bells, customers, toy, places, tickled,
            sneeze, sneezed, sheep)
    Ref<Object> carBoardArea;
    Ref<Animator> carAnimator, pixelBoardAnimator;
    Ref<Object> selectionObject;  ///< the paints, below the screen until they are needed
    Ref<Sprite> paintPanel;
    Ref<Object> introBackup;  ///< holds the falling blocks
    Ref<Object> daraCharacter;
    Ref<Animator> daraAnimator;
    Ref<Sprite> dust1, dust2;
    Ref<Object> hintButton;
    AudioClip carSound, moveSound, appearSound, fallSound, daraAppear, daraDuster, daraExit, daraByeSound, completeSound,
        cheerSound;
    std::vector<AudioClip> bells;        ///< falling blocks ring in turn
    std::vector<Ref<Object>> customers;  ///< one for each picture of a visit
    Ref<Object> toy;                     ///< a template: what a picture becomes
    std::vector<Ref<Object>> places;     ///< of the toys in the end
    AudioClip tickled, sneeze;
    Ref<Object> sneezed;           ///< a template
    Ref<Object> sheep;             ///< looks on, and leaves with the truck
    int levelCount = 0;            ///< the picture that is kept for the next visit
    int currentGamePlayCount = 0;  ///< pictures finished in this visit
    bool isTicklish = false;       ///< what the child has built: now the child can tickle it, too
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
    void servePaints();
    Routine blockFall();
    void drop(int index);
    void playBell(int index);
    Routine onGameComplete();
    Routine truckLeaves();
    Routine customerComes();
    Routine pictureComesAlive();
    /// All that the child has built comes back with those who ride in it.
    Routine onGameEnd();
    Routine daraTickles();
    Routine childTickles();
    std::vector<Ref<Object>> toys;  ///< that the child has built
    double lastBell = -1;
};

}  // namespace car_pixel_art
