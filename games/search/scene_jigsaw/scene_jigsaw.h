#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"

namespace scene_jigsaw {

/// A piece of the photograph that the child carries to its cell.
class ScenePiece : public PhotoPiece {
public:
    COMPONENT(ScenePiece, PhotoPiece)
    bool isMouseDown = false;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void wiggleHome();
};

/// Cuts the photograph, shows it for a moment and lets its pieces fly.
class JigsawPuzzleCreator : public PhotoCutter {
public:
    MANAGER(JigsawPuzzleCreator, PhotoCutter)
    int cellCount = 0;

    void started() override { cellCount = rowCount * colCount; }
    void startCreatePuzzle() { run(createPuzzle()); }
    void resetPuzzle();

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<ScenePiece>(); }

private:
    Routine createPuzzle();
    Routine setPosOfDragObjects();
};

/// A little scene that can be photographed, and what is heard in it.
class LivingScene : public Component {
public:
    COMPONENT(LivingScene, Component, audioClip)
    AudioClip audioClip;
};

/// A train carries living scenes past the photographer. Each stands still in its photograph until the child has put that
/// together.
class SceneJigsawGame : public MiniGameManager {
public:
    MANAGER(SceneJigsawGame, MiniGameManager, scenes, sceneInstantiatePlaces, mainBg, frame, print, audioClips, pig, sparkle,
            audioSource, vuvExpressionSound)
    bool worldLock = false;  ///< the game's own lock
    int dropCounter = 0;
    std::vector<Ref<Object>> scenes, sceneInstantiatePlaces, instantiatedScenes;
    Ref<Object> mainBg;  ///< the train; its first two things are one scene apart
    Ref<Object> frame;
    Ref<Object> print;                  ///< the white border of a finished picture
    std::vector<AudioClip> audioClips;  ///< see `Sound`
    Ref<Object> pig, sparkle;
    Ref<AudioSource> audioSource;
    std::vector<AudioClip> vuvExpressionSound;
    int puzzleCreateCount = 0;                         ///< scenes photographed so far
    std::vector<Ref<Animator>> selectedSceneAnimator;  ///< all that moves in the scene
    AudioClip selectedSceneAudio;

    enum Sound { scatters, placed, refused, completed, flashes, walks };
    void play(Sound sound, PlayOptions options = {}) const;

    void started() override;
    void moveBgCreatePuzzle();
    void placePiece();
    void showHint();

protected:
    HelpingHand::Move nextMove() override;

private:
    void makeScenes();
    void walkBy();
    Routine takePicture();
    Routine createPuzzle();
    Routine afterMatchComplete();
    Routine showAll();
    void flash();
    Ref<Animator> pigAnimator() const { return pig->child(0)->get<Animator>(); }
};

}  // namespace scene_jigsaw
