#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

namespace pyramid_rescue {

/// Takes the lift to the next floor, when there is nobody left to free on this one.
class LeverPress : public Component {
public:
    COMPONENT(LeverPress, Component, arm)
    Ref<Object> arm;
    bool clickable = false;

    void pressed() override;
    void moveLeverUp();
    void moveLeverDown();
};

/// A window with a monster behind bars. It only wants to come along.
class Cell : public Component {
public:
    COMPONENT(Cell, Component, inmate, bars)
    Ref<Object> inmate, bars;
    bool isOpen = false;
    void pressed() override;
};

/// Eyes in the dark that follow the finger.
class EyesMove : public Component {
public:
    COMPONENT(EyesMove, Component)
    void frame() override;
};

/// Dara rides up through a pyramid and looks for two lost friends. On each floor a cell opens when three reels show what stands
/// on her tablet. Behind its door waits a friend, or a monster.
class PyramidRescueController : public MiniGameManager {
public:
    MANAGER(PyramidRescueController, MiniGameManager, introScene, gamePlayScene, prison, prefabMonsters, prefabCharacters,
            characterPic, chParents, daraAnimator, prisons, cells, lever, friends, lostFriends, eyeShutter, shapePictures,
            floorPictures, characterShapes, tablet, scrollSnaps, pushFrom, pushTo, door, gameScene, intermissionScene, summit,
            lift, rooms, prefabParticle, liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound,
            rightSound, scaredSound, appearSound, monsterSounds, introSound)
    Ref<Object> introScene, gamePlayScene;
    Ref<Object> prison;  ///< who sat behind the door comes out here
    std::vector<Ref<Object>> prefabMonsters, prefabCharacters;
    std::vector<Picture> characterPic;   ///< an icon for each friend
    std::vector<Ref<Object>> chParents;  ///< where the two lost friends sit in the story at the beginning
    Ref<Animator> daraAnimator;
    std::vector<Ref<Object>> prisons;  ///< where monsters sit in the windows
    std::vector<Ref<Cell>> cells;
    Ref<LeverPress> lever;
    std::vector<Ref<Sprite>> friends;  ///< icons of those who are lost; what is below one is shown when that friend is free
    Ref<Object> lostFriends;
    Ref<Object> eyeShutter;                    ///< before the eyes in the door
    std::vector<Picture> shapePictures;        ///< of this floor,
    std::vector<Picture> floorPictures;        ///< and of the next ones, one set after another
    std::vector<Ref<Sprite>> characterShapes;  ///< on Dara's tablet
    Ref<Object> tablet;
    std::vector<Ref<ScrollView>> scrollSnaps;  ///< the three reels
    Ref<Object> pushFrom, pushTo;              ///< the hint's way over a reel
    Ref<Object> door;
    Ref<Object> gameScene, intermissionScene;  ///< a floor, and the wall between two floors
    Ref<Object> summit;                        ///< the roof, where all meet in the end
    Ref<Object> lift;
    std::vector<Ref<Object>> rooms;  ///< one floor after another
    Ref<Object> prefabParticle;
    AudioClip liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, scaredSound,
        appearSound;
    std::vector<AudioClip> monsterSounds;
    AudioClip introSound;

    int rescueCount = 0;      ///< friends who are free
    int playCount = 0;        ///< doors that were opened
    bool canFreeAll = false;  ///< both friends are free
    bool gameStart = false;   ///< the reels are the child's

    void started() override;
    void frame() override;
    void sceneTransition();
    void cellOpened();
    /// What a reel shows.
    const Picture& shown(int reel) const;
    bool isRight(int reel) const { return shown(reel) == characterShapes.at(reel)->picture; }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine switchToPlayableScene();
    Routine setUpGame();
    Routine autoScroll();
    Routine openDoor();
    Routine setFreeFriend();
    Routine setFreeMonster();
    Tween stepOut(Ref<Object> who);
    void hopOn(Ref<Object> who);
    Routine ride();
    Routine celebrateAll();
    Routine comeUp(Ref<Object> who, Vec2 place, float size);
    void showTablet();
    void changePictures();
    void putMonsterInPrison();
    void checkForEqualSequence(std::vector<int>& steps) const;
    void checkSequence(int reel);
    bool isMonsterNext();
    void setReelsLocked(bool areLocked);
    void waitForLever();

    size_t riders = 0;
    std::vector<int> friendOrder;  ///< all friends; the first two are lost
    std::vector<int> lastPanels;   ///< that went past, for the rattle of the reels
};

}  // namespace pyramid_rescue
