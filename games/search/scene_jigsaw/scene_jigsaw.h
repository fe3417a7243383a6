#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"

namespace scene_jigsaw {

/// A piece of the photograph that the child carries to its cell.
class ScenePiece : public PhotoPiece {
public:
    COMPONENT(ScenePiece, PhotoPiece)
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Routine wiggleHome();
};

/// Cuts the photograph, shows it for a moment and lets its pieces fly.
class SceneCutter : public PhotoCutter {
public:
    MANAGER(SceneCutter, PhotoCutter)
    void start() { run(createPuzzle()); }
    void clear();

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<ScenePiece>(); }

private:
    Routine createPuzzle();
};

/// A little scene that can be photographed, and what is heard in it.
class LivingScene : public Component {
public:
    COMPONENT(LivingScene, Component, sound)
    AudioClip sound;
};

/// A train carries living scenes past the photographer. Each stands still in its photograph until the child has put that
/// together.
class SceneJigsawGame : public MiniGameManager {
public:
    MANAGER(SceneJigsawGame, MiniGameManager, scenes, places, train, frame, scatterSound, placedSound, refusedSound,
            completeSound, cameraSound, walkSound, photographer, flashLight, audioSource, photographerSounds)
    InputLock piecesLock;
    int placedCount = 0;
    std::vector<Ref<Object>> scenes, places, carried;
    Ref<Object> train;  ///< the train; its first two things are one scene apart
    Ref<Object> frame;
    Ref<Object> photographer, flashLight;
    Ref<AudioSource> audioSource;
    std::vector<AudioClip> photographerSounds;
    int photographed = 0;                  ///< scenes photographed so far
    std::vector<Ref<Animator>> movements;  ///< all that moves in the scene
    AudioClip sceneSound;
    AudioClip scatterSound, placedSound, refusedSound, completeSound, cameraSound, walkSound;

    void started() override;
    void rideOn();
    void placePiece();
    void showHint();

protected:
    HelpingHand::Move nextMove() override;

private:
    void makeScenes();
    void walkBy();
    Routine showPhotographer();
    Routine takePicture();
    Routine comeAlive();
    void flash();
    Ref<Animator> photographerAnimator() const { return photographer->child(0)->get<Animator>(); }
};

}  // namespace scene_jigsaw
