#pragma once
#include <map>

#include "core/game_frame/mini_game_manager.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"

namespace pop_it {

enum class BubbleColour { NONE, PURPLE, BLUE, SKY, YELLOW, ORANGE, RED, PINK, GREEN };

/// A bubble of a toy.
class ToyBubble : public Component {
public:
    COMPONENT(ToyBubble, Component, colour)
    BubbleColour colour = BubbleColour::NONE;
    bool isPopped = false;
    Ref<Sprite> ownSprite;
    Picture sprite;  ///< while it is whole

    void started() override;
    void pop();
    void resetObject();
};

/// Lets all fingers pop the bubbles that they land on or slide over.
class BubblePopping : public Component {
public:
    COMPONENT(BubblePopping, Component)
    std::vector<Ref<Collider>> colliders;
    std::map<int, Ref<Collider>> touchRecorder;  ///< what each finger is on
    bool isTouching = false;

    void started() override;
    void frame() override;

private:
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
class PopPopPuzzlePieceCreator : public PhotoCutter {
public:
    MANAGER(PopPopPuzzlePieceCreator, PhotoCutter)
    void startCreatePuzzle() { run(createPuzzle()); }
    void resetObject();

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<ToyPiece>(); }

private:
    Routine createPuzzle();
};

/// The child chooses a toy, puts it together, pops all its bubbles on both sides, and gets the next one, without an end.
class PopItGame : public MiniGameManager {
public:
    MANAGER(PopItGame, MiniGameManager, boardTemplates, poppedBubblePictures, cellCount, menuPopup, audioClips)
    OPERATIONS(PopItGame, startGame, appearMenuPopup, popupCloseButtonClick)
    std::vector<Ref<Object>> boardTemplates;
    Ref<Object> popPopCharacter;
    int selectedCharacterId = 0;
    std::vector<Picture> poppedBubblePictures;  ///< one for each colour
    int popCounter = 0, rotateCountAfterPop = 0;
    int cellCount = 4, dropCounter = 0;
    Ref<Object> menuPopup;
    std::vector<AudioClip> audioClips;  ///< see `Sound`
    bool showTutorial1 = true, showTutorial2 = true;
    bool worldLock = false;  ///< the game's own lock
    bool popupCloseButtonClickFirstTime = true, ifFirstStart = true, playMenuObjectClickSound = true;

    enum Sound { unused, cuts, placed, pops, popsHigher, refused, leaves, turnsOver };
    void play(Sound sound, PlayOptions options = {}) const;

    void started() override { beginGame(); }
    void startGame(int id);
    void appearMenuPopup();
    void popupCloseButtonClick();
    void placePiece();
    void onPop(Ref<Sprite> renderer, int index);
    void resetPopCharacter();
    void resetGame() { run(finish()); }
    void hintAtPiece();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine afterMatchComplete();
    Routine turnOver();
    Routine finish();
    Routine popTogether();
    Routine changeToy();
    bool isParty = false;  ///< all pop for fun; nothing counts
    Ref<BubblePopping> popping() const { return popPopCharacter->get<BubblePopping>(); }
};

}  // namespace pop_it
