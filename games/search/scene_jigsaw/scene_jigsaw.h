#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/pulled.h"
#include "core/pictures/photo_puzzle.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/figure.h"

namespace scene_jigsaw {

/// A piece of the photograph that the child carries to its cell.
class ScenePiece : public PhotoPiece {
public:
    COMPONENT(ScenePiece, PhotoPiece)
    bool isMouseDown = false;

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    /// From now on somebody holds it in the air, unless it is in the hand.
    void hangOn(Ref<Object> carrier) { this->carrier = carrier; }

private:
    void wiggleHome();
    void thankCarrier();
    Ref<Object> carrier;
    float time = 0;  ///< in the air, since it came there
};

/// Cuts the photograph, shows it for a moment and lets its pieces fly.
class JigsawPuzzleCreator : public PhotoCutter {
public:
    MANAGER(JigsawPuzzleCreator, PhotoCutter, trays, rows, sketches, paper, carriers)
    std::vector<Ref<Object>> trays;     ///< for each photograph the slots of its pieces, which say how many there are,
    std::vector<int> rows;              ///< and in how many rows it is cut
    std::vector<float> sketches;        ///< the paler it is where the pieces belong, the harder it is
    Ref<Object> paper;                  ///< on which one sees that
    std::vector<Ref<Object>> carriers;  ///< three for the pieces of each but the first
    int numberOfCell = 0;

    void startCreatePuzzle(int number);
    void resetPuzzle();
    /// What a piece shows comes alive where it was laid: there one looks through the photograph at the scene itself.
    void openWindow(const PhotoPiece& piece);

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<ScenePiece>(); }

private:
    Routine createPuzzle();
    Routine setPosOfDragObjects();
    void coverCells();
    void letCarry();
    int photograph = 0;
    void showOutlines();
};

/// A little scene that can be photographed, and what is heard in it.
class LivingScene : public Component {
public:
    COMPONENT(LivingScene, Component, audioClip, star)
    AudioClip audioClip;
    std::string star;  ///< the figure that steps out of it
};

/// The whole picture answers, because who lives there is small.
class FinishedPicture : public Component {
public:
    COMPONENT(FinishedPicture, Component)
    void pressed() override;
};

/// Covers a picture of the exhibition until the child touches it.
class Veil : public Component {
public:
    COMPONENT(Veil, Component)
    bool hasFallen = false;
    void pressed() override;
};

/// A train carries living scenes past the photographer. Each stands still in its photograph until the child has put that
/// together.
class SceneManagerJigsawPuzzle : public MiniGameManager {
public:
    MANAGER(SceneManagerJigsawPuzzle, MiniGameManager, allScenes, sceneInstantiatePoses, mainBg, day, frame, finished, stars,
            print, exhibition, audioClips, pig, sparkle, audioSource, vuvExpressionSound)
    bool disableClickOnScreen = false;  ///< the game's own lock
    int dropCounter = 0;
    std::vector<Ref<Object>> allScenes, sceneInstantiatePoses, instantiatedScenes;
    Ref<Object> mainBg;  ///< the train; its first two things are one scene apart
    Ref<Journey> day;    ///< it goes by as the train goes on
    Ref<Object> frame;
    Ref<Object> finished;               ///< takes the touch on a finished picture
    std::vector<Ref<Object>> stars;     ///< who has stepped out of each
    Ref<Object> print;                  ///< the white border of a finished picture
    Ref<Object> exhibition;             ///< where all of them hang in the end
    std::vector<AudioClip> audioClips;  ///< see `Sound`
    Ref<Object> pig, sparkle;
    Ref<AudioSource> audioSource;
    std::vector<AudioClip> vuvExpressionSound;
    int puzzleCreateCount = 0;                         ///< scenes photographed so far
    std::vector<Ref<Animator>> selectedSceneAnimator;  ///< all that moves in the scene
    AudioClip selectedSceneAudio;
    std::vector<Ref<Object>> birds;  ///< that have brought a piece and wait for the whole picture

    enum Sound { scatters, placed, refused, completed, flashes, walks, steps };
    void play(Sound sound, PlayOptions options = {}) const;

    void started() override;
    void moveBgCreatePuzzle();
    void placePiece();
    void showHint();
    /// The scene behind the photograph, which stands still while it is photographed.
    void setAlive(bool isAlive);
    /// All that lies in that part of the scene answers.
    void stirUp(Rect part);

protected:
    HelpingHand::Move nextMove() override;

private:
    void instantiateScenes();
    void walkBy();
    Routine pullOn(float way);
    Routine takePicture(float ride);
    Routine createPuzzle(float ride);
    Routine afterMatchComplete();
    void letBirdsGo();
    Routine letStarOut();
    Routine showAll();
    void look(Vec2 place, float size);
    void flash();
    Ref<Figure> waving;  ///< in the picture that was finished
    Ref<Animator> pigAnimator() const { return pig->child(0)->get<Animator>(); }
};

}  // namespace scene_jigsaw
