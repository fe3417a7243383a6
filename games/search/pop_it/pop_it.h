#pragma once
#include <map>

#include "core/game_frame/mini_game_manager.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"

namespace pop_it {

enum class COLOR { NONE, PURPLE, BLUE, SKY, YELLOW, ORANGE, RED, PINK, GREEN };

/// A bubble of a toy.
class PopObject : public Component {
public:
    COMPONENT(PopObject, Component, color)
    COLOR color = COLOR::NONE;
    bool isPopped = false;
    Ref<Sprite> spriteRenderer;
    Picture sprite;  ///< while it is whole

    void started() override;
    void PopObjects();
    void ResetObject();
};

/// Lets all fingers pop the bubbles that they land on or slide over.
class TouchPopObjects : public Component {
public:
    COMPONENT(TouchPopObjects, Component)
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
class PuzzleDrag : public PhotoPiece {
public:
    COMPONENT(PuzzleDrag, PhotoPiece)
    void pressed() override;
    void dragged() override;
    void released() override;
};

/// Photographs the toy and cuts the photograph into pieces.
class PopPop_PuzzlePieceCreator : public PhotoCutter {
public:
    MANAGER(PopPop_PuzzlePieceCreator, PhotoCutter)
    void StartCreatePuzzle() { run(CreatePuzzle()); }
    void ResetObject();

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<PuzzleDrag>(); }

private:
    Routine CreatePuzzle();
};

/// The child chooses a toy, puts it together, pops all its bubbles on both sides, and gets the next one, without an end.
class SceneManagerPopPopGame : public MiniGameManager {
public:
    MANAGER(SceneManagerPopPopGame, MiniGameManager, poppopPrefabs, popedBubbleSprite, numberOfCell, menuPopup, audioClips)
    OPERATIONS(SceneManagerPopPopGame, StartGame, AppearMenuPopup, PopupCloseButtonClick)
    std::vector<Ref<Object>> poppopPrefabs;
    Ref<Object> popPopCharacter;
    int selectedCharacterId = 0;
    std::vector<Picture> popedBubbleSprite;  ///< one for each colour
    int popCounter = 0, rotateCountAfterPop = 0;
    int numberOfCell = 4, dropCounter = 0;
    Ref<Object> menuPopup;
    std::vector<AudioClip> audioClips;  ///< see `Sound`
    bool showTutorial1 = true, showTutorial2 = true;
    bool disableClickOnScreen = false;  ///< the game's own lock
    bool popupCloseButtonClickFirstTime = true, ifFirstStart = true, playMenuObjectClickSound = true;

    enum Sound { unused, cuts, placed, pops, popsHigher, refused, leaves, turnsOver };
    void play(Sound sound, PlayOptions options = {}) const;

    void started() override { beginGame(); }
    void StartGame(int id);
    void AppearMenuPopup();
    void PopupCloseButtonClick();
    void PlacePiece();
    void OnPop(Ref<Sprite> renderer, int index);
    void ResetPopcharacter();
    void ResetGame() { run(finish()); }
    void hintAtPiece();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine AfterMatchComplete();
    Routine turnOver();
    Routine finish();
    Routine popTogether();
    Routine changeToy();
    bool isParty = false;  ///< all pop for fun; nothing counts
    Ref<TouchPopObjects> popping() const { return popPopCharacter->get<TouchPopObjects>(); }
};

}  // namespace pop_it
