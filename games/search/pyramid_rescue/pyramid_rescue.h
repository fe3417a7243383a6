#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

namespace pyramid_rescue {

/// Takes the lift to the next floor, when there is nobody left to free on this one.
class Lever : public Component {
public:
    COMPONENT(Lever, Component, arm)
    Ref<Object> arm;
    bool isReady = false;

    void pressed() override;
    void up();
    void down();
};

/// Eyes in the dark that follow the finger.
class EyesMove : public Component {
public:
    COMPONENT(EyesMove, Component)
    void frame() override;
};

class LostFriend : public Component {
public:
    COMPONENT(LostFriend, Component, icon)
    Picture icon;
};

/// Dara rides up through a pyramid and looks for two lost friends. On each floor a cell opens when three reels show what stands
/// on her tablet. Behind its door waits a friend, or a monster.
class PyramidRescueGame : public MiniGameManager {
public:
    MANAGER(PyramidRescueGame, MiniGameManager, story, tower, behindDoor, monsters, friends, lostPlaces, dara, cells, lever,
            icons, iconPanel, shutter, shapes, soughtShapes, tablet, reels, reelPad, pushFrom, pushTo, door, floor, between, lift,
            wall, wallColours, success, liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound,
            rightSound, scaredSounds, appearSound, monsterSounds, introSound)
    Ref<Object> story, tower;
    Ref<Object> behindDoor;  ///< who sat behind the door comes out here
    std::vector<Ref<Object>> monsters;
    std::vector<Ref<LostFriend>> friends;  ///< the first two are lost
    std::vector<Ref<Object>> lostPlaces;   ///< where the two lost friends sit in the story at the beginning
    Ref<Animator> dara;
    std::vector<Ref<Object>> cells;  ///< the windows with monsters
    Ref<Lever> lever;
    std::vector<Ref<Sprite>> icons;  ///< icons of those who are lost; what is below one is shown when that friend is free
    Ref<Object> iconPanel;
    Ref<Object> shutter;  ///< before the eyes in the door
    std::vector<Picture> shapes;
    std::vector<Ref<Sprite>> soughtShapes;  ///< on Dara's tablet
    Ref<Object> tablet;
    std::vector<Ref<ScrollView>> reels;  ///< the three reels
    Ref<Object> reelPad;                 ///< holds them
    Ref<Object> pushFrom, pushTo;        ///< the hint's way over a reel
    Ref<Object> door;
    Ref<Object> floor, between;  ///< a floor, and the wall between two floors
    Ref<Object> lift;
    Ref<Sprite> wall;
    std::vector<Colour> wallColours;  ///< one floor after another
    Ref<Object> success;
    AudioClip liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, appearSound;
    std::vector<AudioClip> scaredSounds, monsterSounds;
    AudioClip introSound;

    int freedCount = 0;  ///< friends who are free
    int openedDoors = 0;
    bool areReelsFree = false;  ///< the reels are the child's

    void started() override;
    void frame() override;
    Routine ride();
    /// A reel shows what stands on the tablet.
    bool isRight(size_t reel) const { return isRight(reel, reels.at(reel)->panel()); }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine begin();
    Routine beginFloor();
    Routine spinReels();
    Routine openDoor();
    Routine setFree(Ref<Object> lost);
    Routine danceAndGo(Ref<Object> who);
    Routine setFreeMonster();
    Tween stepOut(Ref<Object> who);
    Routine runOff(Ref<Object> who);
    void showTablet();
    void fillCells();
    void avoidRightRow(std::vector<int>& steps) const;
    bool isRight(size_t reel, int panel) const;
    void rattle();
    bool isRowRight() const;
    void reelRests(size_t reel);
    bool isMonsterNext();
    void setReelsFree(bool areFree);
    void waitForLever();

    std::vector<int> lastPanels;  ///< that went past, for the rattle of the reels
};

}  // namespace pyramid_rescue
