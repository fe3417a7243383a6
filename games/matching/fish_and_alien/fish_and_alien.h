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
    void setDefaultPos() { defaultPosition = position(); }
    void canBeTaken(bool on) { setCollider(on); }
    void putOnDisguise() { disguise()->show(); }
    void throwOffDisguise();

private:
    Ref<Object> disguise() const { return object().child("Disguise"); }
    void onCompleteDrag();
};

/// It is a fish and an alien at once, so that it is at home on both sides.
class FishAlien : public Drag {
public:
    COMPONENT(FishAlien, Drag)
    void released() override;
    /// The child can carry it once more.
    void comeBack();
};

/// A bubble for a fish, or a UFO for an alien. It comes large and empty, and flies up to the others with whom it has taken. When
/// all are taken, a tap sends it to the rainbow.
class BubbleOrUfo : public Drop {
public:
    COMPONENT(BubbleOrUfo, Drop, kind, pos)
    Kind kind = Kind::Fish;
    Vec2 pos;  ///< where its creature sits, as seen from here
    bool isFilled = false;

    void arrive(Vec2 dock, float size);
    void goTo(Vec2 place, float size);
    void take(Ref<FishOrAlien> creature);
    void pressed() override;

private:
    void makeRoom();
};

class SceneManagerFishAndAlienNormal : public MiniGameManager {
public:
    MANAGER(SceneManagerFishAndAlienNormal, MiniGameManager, allAlienPrefab, allFishPrefab, allAlienDropPlaces, allFishDropPlaces,
            hintHand, hand2, mainTube, shaft, newWorld, hosts, fishAlien, audioClipsAlien, audioClipsFish, gameElementOfEachRound,
            shutterOpenSound)
    std::vector<Ref<Object>> allAlienPrefab, allFishPrefab;
    std::vector<Ref<BubbleOrUfo>> allAlienDropPlaces, allFishDropPlaces;
    std::vector<Ref<FishOrAlien>> allDragObject;  ///< in the order in which they come
    Ref<Object> hintHand, mainTube;
    Ref<Object> shaft;               ///< in which the tube runs, between the two worlds
    Ref<Object> newWorld;            ///< on which the hosts meet at the end
    std::vector<Ref<Object>> hosts;  ///< one of the aliens, one of the fish
    Ref<FishAlien> fishAlien;        ///< both want it
    Ref<SlidingHand> hand2;          ///< shows the way of a fish, `hand` that of an alien
    bool canMoveOut = false;         ///< all are placed, and taps send them off
    int tapCount = 0;
    std::vector<AudioClip> audioClipsAlien, audioClipsFish;
    int gameElementOfEachRound = 4;
    AudioClip shutterOpenSound;

    void started() override;
    void placed(Kind kind);
    /// The next empty one of a kind comes to where one has left.
    void bringNext(Kind kind, Vec2 dock);
    Vec2 placeInFleet(Kind kind);
    float dockSize() const;
    void dropComplete();
    void tapped(BubbleOrUfo& place);
    void visited(Kind kind) { run(welcome(kind)); }
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine story();
    void deal();
    Vec2 placeOnArch(const BubbleOrUfo& one, float lean) const;
    void sendOff(BubbleOrUfo& place);
    void openGiants();
    bool hasGiants = false;
    Routine callFishAlien();
    Routine welcome(Kind kind);
    Ref<Object> hostOf(Kind kind) const { return hosts.at(kind == Kind::Alien ? 0 : 1); }
    Routine gather();
    Routine comeBack();
    void openWorlds();
    Routine dance(std::vector<Ref<BubbleOrUfo>> dancers);
    std::vector<Ref<FishOrAlien>> ofRound(int round) const;
    Routine resetGame(int round);
    Routine blink(Ref<SlidingHand> hand, Kind kind, Ref<Object> place);
    const std::vector<Ref<BubbleOrUfo>>& places(Kind kind) const;
    bool hasPlaced[2] = {false, false};
    bool hasWelcomed[2] = {false, false};  ///< the one that belongs to both sides
    int fleet[2] = {0, 0};                 ///< how many have flown up
    int blinking = 0;                      ///< hands that come and go
};

}  // namespace fish_and_alien
