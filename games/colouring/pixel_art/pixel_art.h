#pragma once
#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace pixel_art {

/// Toy bricks: a white shape gets its colours, brick by brick, and comes alive.
class PixelArtGame : public PixelGame {
public:
    MANAGER(PixelArtGame, PixelGame, wallPicture, target, menu, menuEntries, menuEntry, alive, dancer, places, tools,
            completeSound, cheerSound, appearSound)
    OPERATIONS(PixelArtGame, showPrevious, showNext, openMenu)
    Ref<Sprite> wallPicture;  ///< the same picture on the wall, as far as it is painted
    Ref<Sprite> target;       ///< what it is to be
    Ref<Object> menu, menuEntries;
    Ref<Object> menuEntry;            ///< template of an entry; its second child is the picture
    Ref<Animator> alive;              ///< moves the blocks when the picture is finished
    Ref<Object> dancer;               ///< template of an earlier picture that comes back at the end
    std::vector<Ref<Object>> places;  ///< where those dance
    std::vector<Ref<Object>> tools;   ///< make room for them
    AudioClip completeSound, cheerSound, appearSound;
    int finishedCount = 0;  ///< pictures finished in this visit

    void started() override;
    void selectLevel(int index);
    void selectColour(int buttonId) override;
    void toggleHints() override;
    void showPrevious() { shift(-1); }
    void showNext() { shift(1); }
    void openMenu();

protected:
    int& savedLevel() override { return levelId; }
    int& levelsPlayed() override { return finishedCount; }
    /// The child chooses its picture, so none is kept for the next visit.
    void saveProgress() override { levelId = (levelId + 1) % totalNumberOfLevels; }
    void beginLevel() override { open(levelId); }
    void layOut() override;
    void painted(int index, bool isRight) override;
    void complete() override;

private:
    void clearPlate();
    void open(int level);
    void shift(int by);
    Routine comeAlive();
    void showAll();
    std::vector<Picture> finished;  ///< in this visit
    Texture drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const;
    HelpingHand::Move nextMove() override;
    RoutineHandle joy;
    Texture copyOnWall;
};

}  // namespace pixel_art
