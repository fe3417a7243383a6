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
    COMPONENT(MummyEyes, Component, leftHole, rightHole)
    Ref<Object> leftHole, rightHole;

    void created() override;
    void open(bool isOpen);
};

/// A coffin that rises out of the sand. Perhaps a mummy hides in it.
class Coffin : public Component {
public:
    COMPONENT(Coffin, Component, sand, coffin, cover, box, lid, eyes, mummy, path, mummyTemplate)
    Ref<Visual> sand;  ///< flies about while the coffin moves
    Ref<Object> coffin, cover;
    Picture box, lid;  ///< each coffin has its own colour, which helps to remember
    Ref<MummyEyes> eyes;
    Ref<Object> mummy;
    Ref<AudioSource> doorSound;
    std::vector<Vec2> path;  ///< where a found mummy runs, as seen from the coffin
    bool hasMummy = false;
    Ref<Collider> collider;
    Ref<Object> mummyTemplate;

    void created() override;
    void enabled() override;
    void pressed() override;

private:
    void showCoffin();
    void hideCoffin();
    void rise();
    void sink();
    Tween glide(float height);
    void settle();
    Routine openCoffin(bool isSearched);
    Tween moveLid(float x, const Colour& shade, float duration);
    void letMummyRun();
};

/// A storm that sweeps through the hall. Nobody can open a coffin in it.
class SandStorm : public Component {
public:
    COMPONENT(SandStorm, Component, coffins)
    std::vector<Ref<Collider>> coffins;

    void enabled() override;
    void disabled() override { letTouch(true); }

private:
    Routine blow();
    void letTouch(bool isOn);
};

/// Sand trickles from the ceiling, now here, now there: the streams are its children.
class SandFall : public Component {
public:
    COMPONENT(SandFall, Component)
    std::vector<Ref<Object>> streams;

    void started() override;

private:
    Routine trickle();
};

/// Three mummies show where they hide. Five times the child finds them all.
class MummyHideAndSeekGame : public MiniGameManager {
public:
    MANAGER(MummyHideAndSeekGame, MiniGameManager, camera, torch1, torch2, coffins, storm, moonlight, guard, band, bandMusic,
            coffinMoveSound, mummyFound, wrongSound, sandStormSound, mummyRunSounds)
    Ref<Camera> camera;
    Ref<Object> torch1, torch2;        ///< torches at the sides of the view
    std::vector<Ref<Coffin>> coffins;  ///< in each round in another order, and the first three have a mummy
    Ref<Object> storm;
    Ref<Sprite> moonlight;
    Ref<Animator> guard;            ///< watches, and knows it all
    std::vector<Ref<Object>> band;  ///< one of those who were found stays after each round, and plays
    AudioClip bandMusic;
    AudioClip coffinMoveSound, mummyFound, wrongSound, sandStormSound;
    std::vector<AudioClip> mummyRunSounds;
    int mummiesGone = 0;   ///< of this round, have run away
    int mummiesFound = 0;  ///< of this round
    int roundsDone = 0;    ///< rounds completed
    Event<> roundOver;     ///< a round is over, and the coffins sink

    void started() override;
    /// From the second round on the child knows what happens, and everything is quicker.
    float pace() const { return roundsDone == 0 ? 0.25f : 0.2f; }
    void runnerGone();
    void coffinSearched(bool hadMummy);

protected:
    HelpingHand::Move nextMove() override;

private:
    void startGame();
    void sandStorm();
    void hideMummies();
    void lightTorches();
    void joinBand(Ref<Object> one);
    Routine concert();
};

}  // namespace mummy_hide_and_seek
