#pragma once
#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace pixel_art {

/// Toy bricks: a white shape gets its colours, brick by brick, and comes alive.
class SceneManagerPixelArt : public PixelGame {
public:
    MANAGER(SceneManagerPixelArt, PixelGame, mainLayout2, sideImagePixelLayout, submenuPanel, submenuItemHolder, submenuItem,
            alive, fooddropSound, gameEndSound, apearSound)
    OPERATIONS(SceneManagerPixelArt, OnLeftShiftButtonTap, OnRightShiftButtonTap, BackToSubmenu)
    Ref<Sprite> mainLayout2;           ///< the same picture on the wall, as far as it is painted
    Ref<Sprite> sideImagePixelLayout;  ///< what it is to be
    Ref<Object> submenuPanel, submenuItemHolder;
    Ref<Object> submenuItem;  ///< template of an entry; its second child is the picture
    Ref<Animator> alive;      ///< moves the blocks when the picture is finished
    AudioClip fooddropSound, gameEndSound, apearSound;
    int currentGamePlayCount = 0;  ///< pictures finished in this visit

    void started() override;
    void SelectLevel(int index);
    void SelectColor(int buttonId) override;
    void OnHintButtonTap() override;
    void OnLeftShiftButtonTap() { shift(-1); }
    void OnRightShiftButtonTap() { shift(1); }
    void BackToSubmenu();

protected:
    int& savedLevel() override { return chosenLevel; }
    int& levelsPlayed() override { return currentGamePlayCount; }
    /// The child chooses its picture, so none is kept for the next visit.
    void SavePogress() override { chosenLevel = (levelId + 1) % totalNumberOfLevels; }
    void beginLevel() override { open(chosenLevel); }
    void SetPixelColor() override;
    void painted(int index, bool isRight) override;
    void complete() override;

private:
    void ResetColorArea();
    void open(int level);
    void shift(int by);
    Routine comeAlive();
    Texture drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const;
    HelpingHand::Move nextMove() override;
    int chosenLevel = 0;
    RoutineHandle joy;
    Texture copyOnWall;
};

}  // namespace pixel_art
