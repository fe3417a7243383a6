#pragma once
#include "core/game_frame/touch_each.h"
#include "core/motion/steered.h"
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace car_pixel_art {

/// A truck brings a picture of toy bricks to somebody who waits for it. Dara dusts it too well, half of it falls off, and the
/// child builds it again and gives it real wheels. Its owner gets on, and the child drives it through towers of bricks. In the
/// end all drive together.
class CarSceneManagerPixelArt : public PixelGame {
public:
    MANAGER(CarSceneManagerPixelArt, PixelGame, carBoardArea, carAnimator, pixelBoardAnimator, selectionObject, paintPanel,
            introBackup, daraCharacter, daraAnimator, dust1, dust2, hintButton, carSound, moveSound, appearSound, fallSound,
            daraAppear, daraDuster, daraExit, daraByeSound, completeSound, cheerSound, bells, customers, toy, wheel, towers,
            lastTowers, crash)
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
    std::vector<AudioClip> bells;                 ///< falling blocks ring in turn
    std::vector<Ref<Object>> customers;           ///< one for each picture of a visit
    Ref<Object> toy;                              ///< a template: what a picture becomes
    Ref<Object> wheel;                            ///< a template: it has a radius of 1
    std::vector<Ref<Object>> towers, lastTowers;  ///< for each picture, and in the end
    Ref<Object> crash;                            ///< a template: a tower bursts
    int levelCount = 0;                           ///< the picture that is kept for the next visit
    int currentGamePlayCount = 0;                 ///< pictures finished in this visit
    bool oneTimeShow = false;                     ///< the hand has shown how it is done

    void started() override;
    void disabled() override;
    void changeColourWork(int pixelIndex) override;

protected:
    int& savedLevel() override { return levelCount; }
    int& levelsPlayed() override { return currentGamePlayCount; }
    void saveProgress() override;
    void setPixelColour() override;
    void painted(int index, bool isRight) override;
    void partWoke(int index) override;
    void complete() override;

private:
    Routine startingSceneActivity();
    Routine daraDusts();
    void servePaints();
    Routine blockFall();
    void drop(int index);
    void playBell(int index);
    void clickInBeside(int index);
    Routine onGameComplete();
    Routine truckLeaves();
    Routine customerComes();
    Routine pictureComesAlive();
    Routine fitWheels(Ref<Object> bricks);
    /// The child steers what it has built through the towers.
    Routine drive(std::vector<Ref<Object>> through);
    void crashInto(Ref<Object> tower);
    /// All that the child has built comes back, and follows the last one through more towers.
    Routine onGameEnd();
    HelpingHand::Move nextMove() override;
    std::vector<Ref<Object>> toys;  ///< that the child has built
    double lastBell = -1;
};

}  // namespace car_pixel_art
