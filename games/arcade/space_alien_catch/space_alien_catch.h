#pragma once
#include <deque>

#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "core/motion/journey.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace space_alien_catch {

/// A saucer that wants five aliens of one colour.
class Saucer : public Component {
public:
    COMPONENT(Saucer, Component, rope, ufoFront, ufoBack, ufoLight, alienPosInUfo, thoughtBubble, alienImage, wantedHat)
    Ref<Rope> rope;
    Ref<Sprite> ufoFront, ufoBack;
    std::vector<Ref<Sprite>> ufoLight;
    std::vector<Ref<Object>> alienPosInUfo;  ///< the seats behind the glass
    Ref<Object> thoughtBubble;
    Ref<Sprite> alienImage, wantedHat;
};

/// An alien that looks out of a hole for a while and sinks back.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, kind)
    int kind = 0;            ///< its place in the list of kinds
    int hole = 0;            ///< where it is out
    bool isCorrect = false;  ///< hooked
    bool isWaiting = false;  ///< at the top, or on its way there
    bool isLeaping = false;  ///< through the air, and cannot climb down
    bool isOut = false;      ///< it need not climb up first

    void started() override { cycle = run(alienUpDown()); }
    void pressed() override;
    /// Another one is to look out here.
    void makeRoom();
    /// Stays where it is, and cannot be hooked again.
    void beHooked();
    /// Not me!
    void duck();
    /// Over to another hole, in the sight of all.
    void leapTo(int other, float height);
    /// For good.
    void sink();

private:
    Routine alienUpDown();
    Routine climbDown();
    Routine leap(Ref<Object> opening, float height);
    RoutineHandle cycle;
};

/// The ground between the holes. Whoever touches it shoots the rope there in vain.
class SpaceLand : public Component {
public:
    COMPONENT(SpaceLand, Component)
    void pressed() override;
};

/// Three saucers come, each for five aliens of its colour. The first one shoots its claw at whoever is touched, at the second one
/// the finger pulls the claw up again, and the third one is flown by the finger and fetches whoever is below it.
class SceneManagerSpaceAlien : public MiniGameManager {
public:
    MANAGER(SceneManagerSpaceAlien, MiniGameManager, alienList, alienColour, alienImageList, alienPosList, ufo, ufoPos, onOffList,
            ufoEndPos, cameraMove, earth, landing, giant, journey, cheese, cheeseColours, hats, lifts, correct, wrong, ufoSound,
            ufoGone, ropeSound, laugh)
    std::vector<Ref<Object>> alienList;     ///< one of each kind,
    std::vector<Colour> alienColour;        ///< its colour,
    std::vector<Picture> alienImageList;    ///< and how saucers think of it
    std::vector<Ref<Object>> alienPosList;  ///< the holes
    Ref<Object> ufo, ufoPos;
    std::vector<Picture> onOffList;
    std::vector<Ref<Object>> ufoEndPos;  ///< where full saucers park, high above
    Ref<Object> cameraMove;
    Ref<Object> earth, landing;  ///< far away, and at the end
    Ref<Object> giant;           ///< behind the moon
    Ref<Journey> journey;
    std::vector<Ref<Visual>> cheese;    ///< all that the moon is made of
    std::vector<Colour> cheeseColours;  ///< another kind for each saucer
    std::vector<Picture> hats;          ///< another one for each that is wanted
    std::vector<Picture> lifts;         ///< what carries them out of their holes there
    AudioClip correct, wrong, ufoSound, ufoGone, ropeSound, laugh;

    int countAlien = 0;        ///< in this saucer
    int spaceshipCount = 0;    ///< saucers that are full
    int selectAlien = 0;       ///< the kind that is wanted
    bool isClicked = true;     ///< the rope is busy
    bool isGameReset = false;  ///< a saucer is here and collects
    Ref<Saucer> currentSaucer;
    bool isGiantShy = false;  ///< it waits to be called

    void started() override;
    void frame() override;
    void tap(Alien& alien);
    void shootAt(Vec2 place);
    /// It has sunk back: the next one comes out there.
    void alienSank(Ref<Alien> alien);
    /// One of the wanted kind goes away: the next one comes out of another hole.
    void callWanted(int emptied);

private:
    void alienShuffle();
    Routine alienAdd();
    Ref<Alien> comeOut(int kind, int hole);
    void nextOut(int hole);
    void dressAsWished(Ref<Alien> alien);
    void wishAnew();
    Routine ufoMove();
    Routine playTricks();
    Routine miss(Vec2 place);
    Routine carry(Ref<Alien> alien);
    Routine fetch(Ref<Alien> alien);
    void grab(Alien& alien);
    bool isFlown() const;
    bool fly();
    void fetchBelow();
    Routine resetUfo();
    Routine callGiant();
    Routine ufoDestroy();
    HelpingHand::Move nextMove() override;
    float course = 0;                   ///< where the finger sends the saucer
    bool isOnItsWay = false;            ///< and fetches somebody there
    std::deque<int> inactiveAlienList;  ///< kinds that wait for a free hole
};

}  // namespace space_alien_catch
