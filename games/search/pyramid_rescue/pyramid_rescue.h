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

/// Eyes in the dark that follow the finger.
class EyesMove : public Component {
public:
    COMPONENT(EyesMove, Component)
    void frame() override;
};

/// Dara rides up through a pyramid and looks for two lost friends. On each floor a cell opens when three reels show what stands
/// on her tablet. Behind its door waits a friend, or a monster.
class PyramidRescueGame : public MiniGameManager {
public:
    MANAGER(PyramidRescueGame, MiniGameManager, introScene, gamePlayScene, prison, prefabMonsters, prefabCharacters, characterPic,
            chParents, daraAnimator, prisons, lever, friends, lostFriends, eyeShutter, shapePictures, characterShapes, tablet,
            scrollSnaps, reelPad, pushFrom, pushTo, door, gameScene, intermissionScene, lift, wall, wallColours, prefabParticle,
            liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, scaredSounds,
            appearSound, monsterSounds, introSound)
    Ref<Object> introScene, gamePlayScene;
    Ref<Object> prison;  ///< who sat behind the door comes out here
    std::vector<Ref<Object>> prefabMonsters, prefabCharacters;
    std::vector<Picture> characterPic;   ///< an icon for each friend
    std::vector<Ref<Object>> chParents;  ///< where the two lost friends sit in the story at the beginning
    Ref<Animator> daraAnimator;
    std::vector<Ref<Object>> prisons;  ///< the windows with monsters
    Ref<LeverPress> lever;
    std::vector<Ref<Sprite>> friends;  ///< icons of those who are lost; what is below one is shown when that friend is free
    Ref<Object> lostFriends;
    Ref<Object> eyeShutter;  ///< before the eyes in the door
    std::vector<Picture> shapePictures;
    std::vector<Ref<Sprite>> characterShapes;  ///< on Dara's tablet
    Ref<Object> tablet;
    std::vector<Ref<ScrollView>> scrollSnaps;  ///< the three reels
    Ref<Object> reelPad;                       ///< holds them
    Ref<Object> pushFrom, pushTo;              ///< the hint's way over a reel
    Ref<Object> door;
    Ref<Object> gameScene, intermissionScene;  ///< a floor, and the wall between two floors
    Ref<Object> lift;
    Ref<Sprite> wall;
    std::vector<Colour> wallColours;  ///< one floor after another
    Ref<Object> prefabParticle;
    AudioClip liftSound, slotSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, appearSound;
    std::vector<AudioClip> scaredSounds, monsterSounds;
    AudioClip introSound;

    int rescueCount = 0;     ///< friends who are free
    int playCount = 0;       ///< doors that were opened
    bool gameStart = false;  ///< the reels are the child's

    void started() override;
    void frame() override;
    void sceneTransition();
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
    Routine runOff(Ref<Object> who);
    Routine ride();
    void showTablet();
    void putMonsterInPrison();
    void checkForEqualSequence(std::vector<int>& steps) const;
    void checkSequence(int reel);
    bool isMonsterNext();
    void setReelsLocked(bool areLocked);
    void waitForLever();

    std::vector<int> friendOrder;  ///< all friends; the first two are lost
    std::vector<int> lastPanels;   ///< that went past, for the rattle of the reels
};

}  // namespace pyramid_rescue
