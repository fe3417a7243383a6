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
    COMPONENT(Saucer, Component, rope, ufoFront, ufoBack, ufoLight, alienPosInUfo, thoughtBubble, alienImage)
    Ref<Rope> rope;
    Ref<Sprite> ufoFront, ufoBack;
    std::vector<Ref<Sprite>> ufoLight;
    std::vector<Ref<Object>> alienPosInUfo;  ///< the seats behind the glass
    Ref<Object> thoughtBubble;
    Ref<Sprite> alienImage;
};

/// An alien that looks out of a hole for a while and sinks back.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, kind)
    int kind = 0;            ///< its place in the list of kinds
    int hole = 0;            ///< where it is out
    bool isCorrect = false;  ///< hooked
    bool isWaiting = false;  ///< at the top, or on its way there

    void started() override { cycle = run(alienUpDown()); }
    void pressed() override;
    /// Stays where it is, and cannot be hooked again.
    void beHooked();
    /// Not me!
    void duck();
    /// For good.
    void sink();

private:
    Routine alienUpDown();
    RoutineHandle cycle;
};

/// The ground between the holes. Whoever touches it shoots the rope there in vain.
class SpaceLand : public Component {
public:
    COMPONENT(SpaceLand, Component)
    void pressed() override;
};

/// A kind of alien.
struct AlienKind {
    RECORD(AlienKind, alien, colour, thought)
    Ref<Object> alien;
    Colour colour;
    Picture thought;  ///< how saucers think of it
};

/// Three saucers come, each for five aliens of its colour.
class SpaceAlienCatchGame : public MiniGameManager {
public:
    MANAGER(SpaceAlienCatchGame, MiniGameManager, kinds, alienPlaces, ufo, ufoPlace, onOffPictures, ufoEndPlaces, cameraMove,
            journey, correct, wrong, ufoSound, ufoGone, ropeSound, laugh)
    std::vector<AlienKind> kinds;          ///< the first saucer wants the first one, and so on
    std::vector<Ref<Object>> alienPlaces;  ///< the holes
    Ref<Object> ufo, ufoPlace;
    std::vector<Picture> onOffPictures;
    std::vector<Ref<Object>> ufoEndPlaces;  ///< where full saucers park, high above
    Ref<Object> cameraMove;
    Ref<Journey> journey;
    AudioClip correct, wrong, ufoSound, ufoGone, ropeSound, laugh;

    int countAlien = 0;        ///< in this saucer
    int spaceshipCount = 0;    ///< saucers that are full
    int selectAlien = 0;       ///< the kind that is wanted
    bool isClicked = true;     ///< the rope is busy
    bool isGameReset = false;  ///< a saucer is here and collects
    Ref<Saucer> currentSaucer;

    void started() override;
    void tap(Alien& alien);
    void shootAt(Vec2 place);
    /// It has sunk back: the next one comes out there.
    void alienSank(Ref<Alien> alien);

private:
    Routine alienAdd();
    void comeOut(int kind, int hole);
    void nextOut(int hole);
    Routine ufoMove();
    Routine miss(Vec2 place);
    Routine fetch(Ref<Alien> alien);
    Routine sitDown(Ref<Alien> alien, int seat);
    Routine resetUfo();
    Routine ufoDestroy();
    HelpingHand::Move nextMove() override;
    std::deque<int> inactiveAlienList;  ///< kinds that wait for a free hole
};

}  // namespace space_alien_catch
