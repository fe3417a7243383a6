#pragma once
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace car_pixel_art {

/// A truck brings a picture of toy bricks. Dara dusts it too well, half of it falls off, and the child builds it again.
class CarPixelArtGame : public PixelGame {
public:
    MANAGER(CarPixelArtGame, PixelGame, transport, truck, board, paints, fallen, dara, dust1, dust2, hintButton, carSound,
            moveSound, appearSound, fallSound, stepSound, dusterSound, grumble, goodbye, completeSound, cheerSound, bells)
    Ref<Object> transport;  ///< the truck with all that it brings
    Ref<Animator> truck, board;
    Ref<Object> paints;  ///< below the screen until they are needed
    Ref<Object> fallen;  ///< holds the falling blocks
    Ref<Animator> dara;
    Ref<Sprite> dust1, dust2;
    Ref<Object> hintButton;
    AudioClip carSound, moveSound, appearSound, fallSound, stepSound, dusterSound, grumble, goodbye, completeSound, cheerSound;
    std::vector<AudioClip> bells;  ///< falling blocks ring in turn
    int savedPicture = 0;          ///< the picture that is kept for the next visit
    int finishedCount = 0;         ///< pictures finished in this visit
    bool wasHelped = false;        ///< the hand has shown how it is done

    void started() override;
    void touchBlock(int pixelIndex) override;

protected:
    int& savedLevel() override { return savedPicture; }
    int& levelsPlayed() override { return finishedCount; }
    void saveProgress() override;
    void layOut() override;
    void complete() override;

private:
    Routine bringPicture();
    Routine daraDusts();
    Routine daraLeaves();
    Routine dropHalf();
    void drop(int index);
    void playBell(int index);
    Routine fetchNext();
    void greet();
    double lastBell = -1;
};

}  // namespace car_pixel_art
