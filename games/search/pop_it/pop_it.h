#pragma once
#include <map>

#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"

namespace pop_it {

enum class BubbleColour { none, purple, blue, sky, yellow, orange, red, pink, green };

/// A bubble of a toy.
class ToyBubble : public Component {
public:
    COMPONENT(ToyBubble, Component, colour)
    BubbleColour colour = BubbleColour::none;
    bool isPopped = false;

    void started() override { whole = get<Sprite>()->picture; }
    void pop();
    void mend();

private:
    Picture whole;
};

/// Lets all fingers pop the bubbles that they land on or slide over.
class BubblePopping : public Component {
public:
    COMPONENT(BubblePopping, Component)
    std::vector<Ref<Collider>> colliders;
    std::map<int, Ref<Collider>> touched;  ///< what each finger is on
    bool isTouching = false;

    /// Where fingers went while the toy turned is no way over its bubbles.
    void enabled() override { places.clear(); }
    void started() override;
    void frame() override;

private:
    std::map<int, Vec2> places;  ///< where each finger was
    void touch(const Finger& finger, Vec2 place);
    void press(int finger, Ref<Collider> bubble);
    void slide(int finger, Ref<Collider> bubble);
    void reset();
};

/// A piece of the toy's photograph.
class ToyPiece : public PhotoPiece {
public:
    COMPONENT(ToyPiece, PhotoPiece)
    void pressed() override;
    void dragged() override;
    void released() override;
};

/// Photographs the toy and cuts the photograph into pieces.
class ToyCutter : public PhotoCutter {
public:
    MANAGER(ToyCutter, PhotoCutter)
    void start() { run(createPuzzle()); }
    /// Also in the middle of its work, when the child has chosen another toy.
    void stop();

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<ToyPiece>(); }

private:
    Routine createPuzzle();
};

/// The child chooses a toy, puts it together, pops all its bubbles on both sides, and gets the next one, without an end.
class PopItGame : public MiniGameManager {
public:
    MANAGER(PopItGame, MiniGameManager, toys, poppedPictures, menu, cutSound, placedSound, popSound, higherPopSound, refusedSound,
            leaveSound, turnSound)
    OPERATIONS(PopItGame, choose, openMenu, closeMenu)
    std::vector<Ref<Object>> toys;
    Ref<Object> toy;
    int toyNumber = 0;
    std::vector<Picture> poppedPictures;  ///< one for each colour
    int poppedCount = 0, placedCount = 0;
    bool isTurnedOver = false;
    Ref<Object> menu;
    AudioClip cutSound, placedSound, popSound, higherPopSound, refusedSound, leaveSound, turnSound;
    bool isWayToShow = true, isSlideToShow = true;
    InputLock piecesLock;

    void started() override { beginGame(); }
    void choose(int id);
    void openMenu();
    void closeMenu();
    void placePiece();
    void onPop();
    void hintAtPiece();

protected:
    HelpingHand::Move nextMove() override;

private:
    void hideMenu();
    void begin(int id);
    Routine giveToy();
    void showSlide();
    Routine turnOver();
    Routine changeToy();
    Ref<BubblePopping> popping() const { return toy->get<BubblePopping>(); }
};

}  // namespace pop_it
