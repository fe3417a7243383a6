#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace mummy_hide_and_seek {

/// Two eyes in the dark of a coffin. They are seen only through their holes, which open like lids.
class MummyEyes : public Component {
public:
    COMPONENT(MummyEyes, Component, eyeMask1, eyeMask2)
    Ref<Object> eyeMask1, eyeMask2;

    void created() override;
    void open(bool isOpen);
};

/// A coffin that rises out of the sand. Perhaps a mummy hides in it.
class Coffin : public Component {
public:
    COMPONENT(Coffin, Component, sand, coffin, coffinCover, box, lid, mummyEyes, coffinMummy, path, layeringUpValue, scaleX,
              mummyTemplate)
    Ref<Visual> sand;  ///< flies about while the coffin moves
    Ref<Object> coffin, coffinCover;
    Picture box, lid;  ///< each coffin has its own colour, which helps to remember
    Ref<MummyEyes> mummyEyes;
    Ref<Object> coffinMummy;
    Ref<AudioSource> doorOpenAudioSource;
    std::vector<Vec2> path;  ///< where a found mummy runs, as seen from the coffin
    int layeringUpValue = 500;
    int scaleX = 1;  ///< -1 for a mummy that runs to the left
    bool mummyExists = false;
    Ref<Collider> collider2D;
    Ref<Object> mummyTemplate;

    void created() override;
    void enabled() override;
    void pressed() override;

private:
    void showCoffin();
    void hideCoffin();
    void coffinMoveUp();
    void coffinMoveDown();
    Tween glide(float height);
    void settle();
    Routine openCoffin(bool isSearched);
    Tween moveLid(float x, const Colour& shade, float duration);
    void mummyRun();
};

/// A storm that sweeps through the hall. Nobody can open a coffin in it.
class SandStorm : public Component {
public:
    COMPONENT(SandStorm, Component, coffinColliders)
    std::vector<Ref<Collider>> coffinColliders;

    void enabled() override;
    void disabled() override { letTouch(true); }

private:
    void letTouch(bool isOn);
};

/// Sand trickles from the ceiling, now here, now there: the streams are its children.
class SandFall : public Component {
public:
    COMPONENT(SandFall, Component)
    std::vector<Ref<Object>> sandDusts;

    void started() override;

private:
    Routine trickle();
};

/// Three mummies show where they hide. Five times the child finds them all.
class MummyHideAndSeekGame : public MiniGameManager {
public:
    MANAGER(MummyHideAndSeekGame, MiniGameManager, camera, torch1, torch2, coffins, mummies, sand, progressFill, guard, band,
            bandMusic, coffinMoveSound, mummyFound, incorrectSound, sandStormSound, mummyRunSounds)
    Ref<Camera> camera;
    Ref<Object> torch1, torch2;  ///< torches at the sides of the view
    std::vector<Ref<Object>> coffins;
    std::vector<Ref<Object>> mummies;  ///< one in each coffin; the first three of them hide in this round
    Ref<Object> sand;                  ///< the storm
    Ref<Sprite> progressFill;
    Ref<Animator> guard;            ///< watches, and knows it all
    std::vector<Ref<Object>> band;  ///< one of those who were found stays after each round, and plays
    AudioClip bandMusic;
    AudioClip coffinMoveSound, mummyFound, incorrectSound, sandStormSound;
    std::vector<AudioClip> mummyRunSounds;
    int mummiesGone = 0;   ///< of this round, have run away
    int mummiesFound = 0;  ///< of this round
    int playCount = 0;     ///< rounds completed
    Event<> roundOver;     ///< a round is over, and the coffins sink

    void started() override;
    /// From the second round on the child knows what happens, and everything is quicker.
    float pace() const { return playCount == 0 ? 0.25f : 0.2f; }
    void checkGameStatus();
    void playMummyRunSound();
    void playMummyFoundSound();
    void playWrongSound();
    void playCoffinMoveSound();
    void playCoffinDoorSound(Ref<AudioSource> audioSource);

protected:
    HelpingHand::Move nextMove() override;

private:
    void startGame();
    void sandStorm();
    void enableCoffins(bool enable);
    void disableMummies();
    void randomEnableMummies();
    void lightTorches();
    void joinBand(Ref<Object> one);
    Routine concert();
};

}  // namespace mummy_hide_and_seek
