#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"

namespace fish_and_alien {

enum class TYPE { Fish, Alien };

/// A creature that waits in the tube for a place of its kind.
class FishAndAlienNormalDragItem : public Drag {
public:
    COMPONENT(FishAndAlienNormalDragItem, Drag, kind)
    TYPE kind = TYPE::Fish;

    void created() override;
    void released() override;
    void SetDefaultPos() { defaultPosition = position(); }
    void canBeTaken(bool on) { setCollider(on); }

private:
    void OnCompleteDrag();
};

/// A bubble for a fish, or a UFO for an alien. When all are taken, a tap sends it off.
class FishAndAlienNormalDropItem : public Drop {
public:
    COMPONENT(FishAndAlienNormalDropItem, Drop, kind, pos)
    TYPE kind = TYPE::Fish;
    Vec2 pos;  ///< where its creature sits, as seen from here
    bool isFilled = false;

    void take(Ref<FishAndAlienNormalDragItem> creature);
    void pressed() override;
};

class SceneManagerFishAndAlienNormal : public MiniGameManager {
public:
    MANAGER(SceneManagerFishAndAlienNormal, MiniGameManager, allAlienPrefab, allFishPrefab, allAlienDropPlaces, allFishDropPlaces,
            hinthand, hand2, mainTube, audioClipsAlien, audioClipsFish, gameElemntOfEachRound, shutterOpenSound)
    std::vector<Ref<Object>> allAlienPrefab, allFishPrefab;
    std::vector<Ref<FishAndAlienNormalDropItem>> allAlienDropPlaces, allFishDropPlaces;
    std::vector<Ref<FishAndAlienNormalDragItem>> allDragObject;  ///< in the order in which they come
    Ref<Object> hinthand, mainTube;
    Ref<HandDrag> hand2;      ///< shows the way of a fish, `hand` that of an alien
    bool canMoveOut = false;  ///< all are placed, and taps send them off
    int tapCount = 0;
    std::vector<AudioClip> audioClipsAlien, audioClipsFish;
    int gameElemntOfEachRound = 4;
    AudioClip shutterOpenSound;

    void started() override;
    void placed(TYPE kind);
    void DropComplete();
    void tapped(FishAndAlienNormalDropItem& place);
    std::string mistakeInScene() const override;

private:
    HelpingHand::Move nextMove() override;
    Routine story();
    void deal();
    std::vector<Ref<FishAndAlienNormalDragItem>> ofRound(int round) const;
    Routine ResetGame(int round);
    Routine blink(Ref<HandDrag> hand, TYPE kind, Ref<Object> place);
    bool hasPlaced[2] = {false, false};
    int blinking = 0;  ///< hands that come and go
};

}  // namespace fish_and_alien
