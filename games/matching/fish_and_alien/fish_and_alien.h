#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace fish_and_alien {

enum class Kind { Fish, Alien };

/// A creature that waits in the tube for a place of its kind.
class FishOrAlien : public Drag {
public:
    COMPONENT(FishOrAlien, Drag, kind)
    Kind kind = Kind::Fish;

    void created() override;
    void released() override;
    void setDefaultPos() { homePlace = position(); }
    void canBeTaken(bool on) { setCollider(on); }

private:
    void onCompleteDrag();
};

/// A bubble for a fish, or a UFO for an alien. When all are taken, a tap sends it off.
class BubbleOrUfo : public Drop {
public:
    COMPONENT(BubbleOrUfo, Drop, kind, pos)
    Kind kind = Kind::Fish;
    Vec2 pos;  ///< where its creature sits, as seen from here
    bool isFilled = false;

    void take(Ref<FishOrAlien> creature);
    void pressed() override;
};

class FishAndAlienGame : public MiniGameManager {
public:
    MANAGER(FishAndAlienGame, MiniGameManager, alienTemplates, fishTemplates, alienDropPlaces, fishDropPlaces, hintHand, hand2,
            mainTube, audioClipsAlien, audioClipsFish, gameElementOfEachRound, shutterOpenSound)
    std::vector<Ref<Object>> alienTemplates, fishTemplates;
    std::vector<Ref<BubbleOrUfo>> alienDropPlaces, fishDropPlaces;
    std::vector<Ref<FishOrAlien>> arrivals;  ///< in the order in which they come
    Ref<Object> hintHand, mainTube;
    Ref<SlidingHand> hand2;   ///< shows the way of a fish, `hand` that of an alien
    bool canMoveOut = false;  ///< all are placed, and taps send them off
    int tapCount = 0;
    std::vector<AudioClip> audioClipsAlien, audioClipsFish;
    int gameElementOfEachRound = 4;
    AudioClip shutterOpenSound;

    void started() override;
    void placed(Kind kind);
    void dropComplete();
    void tapped(BubbleOrUfo& place);
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine story();
    void deal();
    void sendOff(BubbleOrUfo& place);
    Routine comeBack();
    Routine dance(std::vector<Ref<BubbleOrUfo>> dancers);
    std::vector<Ref<FishOrAlien>> ofRound(int round) const;
    Routine resetGame(int round);
    Routine blink(Ref<SlidingHand> hand, Kind kind, Ref<Object> place);
    bool hasPlaced[2] = {false, false};
    int blinking = 0;  ///< hands that come and go
};

}  // namespace fish_and_alien
