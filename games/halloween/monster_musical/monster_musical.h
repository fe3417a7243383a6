#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/keyboard/multi_touch_keyboard.h"
#include "core/motion/scroll_cam.h"
#include "core/sound_manager/ensemble.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace monster_musical {

/// Where one monster at a time sings for all.
class SoloStage : public Component {
public:
    COMPONENT(SoloStage, Component, singerPlace)
    Ref<Object> singerPlace;
};

/// A monster of the street. The first tap wakes it; then a tap lets it play its own part, and on the stage it sings.
class Monster : public Drag {
public:
    COMPONENT(Monster, Drag, animator, isAsleep, song, music, tapState, notes)
    Ref<Animator> animator;
    bool isAsleep = true;          ///< it still pretends to sleep
    AudioClip song;                ///< on the stage
    AudioClip music;               ///< wherever else it is
    std::string tapState = "tap";  ///< how it plays that
    Ref<Particles> notes;          ///< rise from it as long as it is heard
    bool isOnStage = false;        ///< also on its way home from there

    void pressed() override;
    void released() override;
    bool isSinging() const;
    bool isPlaying() const;
    void stopSong();
    void stopMusic();
    /// At home, and nobody holds it.
    bool isAtHome() const { return !isDragged && !isMoving && !isOnStage; }
    /// Another one takes the stage.
    void leaveStage();

protected:
    void arrivedHome() override;

private:
    void wake();
    void takeStage(SoloStage& stage);
    void toggleMusic();
    void walkHome();
    void perform(const AudioClip& part, const std::string& state);
    void stop(const AudioClip& part);
    void comeForward(int orders);
    Tween hop;
    int forward = 0;  ///< how far it lies in front of those who stand at home
};

/// Shows the whole street once. Then the finger pushes it, unless it holds a monster or a key.
class ScrollCamera : public ScrollCam {
public:
    COMPONENT(ScrollCamera, ScrollCam)

protected:
    bool isFree() const override;
    Ref<Object> carriedBy(const Finger& finger) const override;
};

/// The teeth of the widest mouth in the street.
class ToothPiano : public MultiTouchKeyboard {
public:
    COMPONENT(ToothPiano, MultiTouchKeyboard, tiles, tilesAtRest, animator)
    std::vector<Picture> tiles, tilesAtRest;  ///< of each key, pressed and at rest
    Ref<Animator> animator;                   ///< whose mouth it is

protected:
    void playKey(Key key) override;
    void rest(Key key) override;

private:
    static void show(const Key& key, const std::vector<Picture>& looks);
};

/// A pair of eyes in the dark that follows the view.
class DarkEyes : public Component {
public:
    COMPONENT(DarkEyes, Component, pupils, whose)
    Ref<Object> pupils;
    Ref<Figure> whose;  ///< none for things
    void lateFrame() override;
};

/// A street where everybody is a musician. All parts belong to one piece, so whoever is woken joins the band.
class MonsterMusicalGame : public MiniGameManager {
public:
    MANAGER(MonsterMusicalGame, MiniGameManager, balloonPictures, view, moon, stageAnimator, hintArrows, darkness, monsterSounds,
            monsterSoundsLong, piano, stage)
    std::vector<Picture> balloonPictures;
    Ref<ScrollCamera> view;
    Ref<Animator> moon, stageAnimator;
    std::vector<Ref<Object>> hintArrows;  ///< over a monster, and over the stage
    std::array<bool, 2> needsHint{true, true};
    Ref<Visual> darkness;
    std::vector<AudioClip> monsterSounds, monsterSoundsLong;
    Ref<ToothPiano> piano;
    Ref<SoloStage> stage;
    Ref<Ensemble> band;
    Ref<Monster> singer;

    void created() override { band = get<Ensemble>(); }
    void started() override;
    /// The view has shown the street.
    bool isOpen() const { return view->canScroll; }
    void setLights(bool areOn);
    void hasWoken();
    void hasSung();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine hintToWake();
    Routine hintToSing();
};

}  // namespace monster_musical
