#pragma once
#include "core/drag/onlooker.h"
#include "core/motion/steered.h"
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace pixel_art {

/// Toy bricks: a white shape gets its colours, brick by brick, and comes alive.
class SceneManagerPixelArt : public PixelGame {
public:
    MANAGER(SceneManagerPixelArt, PixelGame, mainLayout2, sideImagePixelLayout, submenuPanel, submenuItemHolder, submenuItem,
            alive, plate, friends, homes, stars, burst, tools, foodDropSound, gameEndSound, appearSound)
    OPERATIONS(SceneManagerPixelArt, onLeftShiftButtonTap, backToSubmenu)
    Ref<Sprite> mainLayout2;           ///< the same picture, which hangs on the wall when it is finished
    Ref<Sprite> sideImagePixelLayout;  ///< what it is to be
    Ref<Object> submenuPanel, submenuItemHolder;
    Ref<Object> submenuItem;           ///< template of an entry; its second child is the picture
    Ref<Animator> alive;               ///< moves the blocks when the picture is finished
    Ref<Sprite> plate;                 ///< on which it is built
    std::vector<Ref<Object>> friends;  ///< each rides on a finished picture
    std::vector<Ref<Object>> homes;    ///< of those pictures, while the next ones are painted
    std::vector<Ref<Object>> stars;    ///< to catch in the end, when the last picture leads the others through the night
    Ref<Object> burst;                 ///< a template: what each of them bursts into
    std::vector<Ref<Object>> tools;    ///< make room for them
    AudioClip foodDropSound, gameEndSound, appearSound;
    int currentGamePlayCount = 0;  ///< pictures finished in this visit

    void started() override;
    void selectLevel(int index);
    /// What is left of a part takes its colour from the others. A finished picture jumps off its plate at a touch.
    void changeColourWork(int pixelIndex) override;
    void selectColour(int buttonId) override;
    void onHintButtonTap() override;
    void onLeftShiftButtonTap();
    void backToSubmenu();

protected:
    int& savedLevel() override { return chosenLevel; }
    int& levelsPlayed() override { return currentGamePlayCount; }
    /// The child chooses its picture, so none is kept for the next visit.
    void saveProgress() override { chosenLevel = (levelId + 1) % totalNumberOfLevels; }
    void beginLevel() override { open(chosenLevel); }
    void setPixelColour() override;
    void painted(int index, bool isRight) override;
    void partWoke(int index) override;
    void complete() override;

private:
    void resetColourArea();
    void offerPaints();
    /// What the child paints with, so that nothing stands beside a finished picture.
    void showPaints(bool isShown);
    /// Bare bricks that want the chosen colour hop, and have a touch of it.
    void invite();
    void open(int level);
    Routine comeAlive();
    void keepCopy();
    /// The picture that was finished last hops off its plate and stays beside the game.
    void moveOut();
    /// The last picture leaves its plate, and the child leads it and all others on a walk.
    Routine showAll();
    void catchStar(Ref<Object> star);
    void mount(Ref<Object> who, Ref<Object> on, Ref<Object> bricks, float size);
    std::vector<Ref<Object>> finished;  ///< copies of their bricks, in this visit
    std::vector<AudioClip> voices;      ///< of the same pictures
    Texture drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const;
    HelpingHand::Move nextMove() override;
    int chosenLevel = 0;
    RoutineHandle joy;
    double finishedAt = 0;
    Texture copyOnWall;
};

}  // namespace pixel_art
