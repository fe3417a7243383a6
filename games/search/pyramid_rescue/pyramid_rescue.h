#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "games/search/pyramid_rescue/turning_stone.h"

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

/// Somebody who has just come out of the dark. The child lifts them onto the lift, and a mere tap lets them hop there.
class Freed : public Component {
public:
    COMPONENT(Freed, Component, lift, squeals)
    Ref<Object> lift;
    std::vector<AudioClip> squeals;
    bool isThere = false;
    void offer(Ref<Object> who);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Ref<Object> who;
    Vec2 home, held;  ///< where they stand, and from there to the finger
    float way = 0;    ///< how far the finger has carried them
};

/// Eyes in the dark that follow the finger.
class EyesMove : public Component {
public:
    COMPONENT(EyesMove, Component)
    void frame() override;
};

/// Dara rides up through a pyramid and looks for two lost friends. On each floor three large stones close a hall. They
/// sink when they show what is carved above them. In the dark waits a friend, or a monster. Friends are the wall themselves: one
/// stone has the head, one the belly and one the feet.
class PyramidRescueController : public MiniGameManager {
public:
    MANAGER(PyramidRescueController, MiniGameManager, introScene, gamePlayScene, prison, prefabMonsters, prefabCharacters,
            characterPic, chParents, daraAnimator, prisons, cells, lever, freed, friends, lostFriends, eyeShutter, shapePictures,
            floorPictures, characterShapes, tablet, stones, stonePictures, door, gameScene, intermissionScene, summit, lift,
            totem, totemPictures, inHall, totemStones, portrait, portraitShapes, heads, bellies, feet, decks, touchEach, rooms,
            prefabParticle, liftSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, scaredSound,
            appearSound, monsterSounds, introSound)
    Ref<Object> introScene, gamePlayScene;
    Ref<Object> prison;                       ///< who sat behind the door comes out here
    std::vector<Ref<Object>> prefabMonsters;  ///< who is still locked up; each is there only once
    std::vector<Ref<Object>> prefabCharacters;
    std::vector<Picture> characterPic;   ///< an icon for each friend
    std::vector<Ref<Object>> chParents;  ///< where the two lost friends sit in the story at the beginning
    Ref<Animator> daraAnimator;
    std::vector<Ref<Object>> prisons;  ///< where monsters sit in the windows
    std::vector<Ref<Cell>> cells;
    Ref<LeverPress> lever;
    Ref<Freed> freed;
    std::vector<Ref<Sprite>> friends;  ///< icons of those who are lost; what is below one is shown when that friend is free
    Ref<Object> lostFriends;
    Ref<Object> eyeShutter;                    ///< before the eyes in the door
    std::vector<Picture> shapePictures;        ///< of this floor,
    std::vector<Picture> floorPictures;        ///< and of the next ones, one set after another
    std::vector<Ref<Sprite>> characterShapes;  ///< on the tablet, one above each stone
    Ref<Object> tablet;
    std::vector<Ref<TurningStone>> stones;
    std::vector<Picture> stonePictures;  ///< what they are made of, in one room after another
    Ref<Object> door;                    ///< holds the stones
    Ref<Object> totem;                   ///< of stones with a friend on them,
    std::vector<Picture> totemPictures;  ///< which are as large as what is on them
    std::vector<Ref<Object>> inHall;     ///< not seen where the totem stands
    std::vector<Ref<TurningStone>> totemStones;
    Ref<Object> portrait;  ///< of that friend
    std::vector<Ref<Sprite>> portraitShapes;
    std::vector<Picture> heads, bellies, feet;  ///< of each friend
    Ref<Object> gameScene, intermissionScene;   ///< a floor, and the wall between two floors
    Ref<Object> summit;                         ///< the roof, where all meet in the end
    Ref<Object> lift;
    std::vector<Ref<Object>> decks;  ///< of the lift: one more for every two who ride along
    Ref<TouchEach> touchEach;
    std::vector<Ref<Object>> rooms;  ///< one floor after another
    Ref<Object> prefabParticle;
    AudioClip liftSound, leverSound, shutterSound, runningSound, yaaySound, completeSound, rightSound, scaredSound, appearSound;
    std::vector<AudioClip> monsterSounds;
    AudioClip introSound;

    int rescueCount = 0;      ///< friends who are free
    int playCount = 0;        ///< doors that were opened
    bool canFreeAll = false;  ///< both friends are free
    bool gameStart = false;   ///< the stones are the child's

    void started() override;
    void sceneTransition();
    void cellOpened();
    bool isRight(int stone) const { return stones.at(stone)->shown() == characterShapes.at(stone)->picture; }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine switchToPlayableScene();
    Routine setUpGame();
    Routine turnStones();
    Routine openDoor();
    void letPicturesFly();
    void placeTotem(bool isThere);
    void carveTotem();
    Routine wakeTotem();
    Routine setFreeFriend();
    Routine setFreeMonster();
    Tween stepOut(Ref<Object> who);
    Routine comeAlong(Ref<Object> who);
    Tween hopOn(Ref<Object> who);
    Routine ride();
    Routine celebrateAll();
    Routine comeUp(Ref<Object> guest);
    void showTablet();
    void carveStones();
    void disguise(int stone, bool isDisguised);
    void putMonsterInPrison();
    void stoneRests(int stone);
    bool drawMonster(int door) const;
    void setStonesLocked(bool areLocked);
    void waitForLever();

    bool isMonsterNext = false;                          ///< behind these stones
    std::vector<Ref<Object>> freeFriends, freeMonsters;  ///< they ride along
    size_t friendsUp = 0, monstersUp = 0;                ///< on the roof
    std::vector<int> friendOrder;                        ///< all friends; the first two are lost
};

}  // namespace pyramid_rescue
