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
    COMPONENT(Saucer, Component, rope, front, back, lamps, seats, bubble, wish)
    Ref<Rope> rope;
    Ref<Sprite> front, back;
    std::vector<Ref<Sprite>> lamps;
    std::vector<Ref<Object>> seats;  ///< the seats behind the glass
    Ref<Object> bubble;              ///< shows what it thinks of
    Ref<Sprite> wish;
};

/// An alien that looks out of a hole for a while and sinks back.
class Alien : public Component {
public:
    COMPONENT(Alien, Component, kind)
    int kind = 0;  ///< its place in the list of kinds
    int hole = 0;  ///< where it is out
    bool isHooked = false;
    bool isWaiting = false;  ///< at the top, or on its way there

    void started() override { cycle = run(lookOut()); }
    void pressed() override;
    /// Stays where it is, and cannot be hooked again.
    void beHooked();
    /// Not me!
    void duck();
    /// For good.
    void sink();

private:
    Routine lookOut();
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
    MANAGER(SpaceAlienCatchGame, MiniGameManager, kinds, holes, saucerTemplate, saucerPlace, litLamp, parkingPlaces, view,
            journey, rightSound, wrongSound, comeSound, goSound, ropeSound, laughSound)
    std::vector<AlienKind> kinds;  ///< the first saucer wants the first one, and so on
    std::vector<Ref<Object>> holes;
    Ref<Object> saucerTemplate, saucerPlace;
    Picture litLamp;
    std::vector<Ref<Object>> parkingPlaces;  ///< where full saucers park, high above
    Ref<Object> view;
    Ref<Journey> journey;
    AudioClip rightSound, wrongSound, comeSound, goSound, ropeSound, laughSound;

    int passengers = 0;  ///< in this saucer
    int fullSaucers = 0;
    int wanted = 0;  ///< the kind that is wanted
    bool isRopeBusy = true;
    bool isCollecting = false;  ///< a saucer is here and collects
    Ref<Saucer> saucer;

    void started() override;
    void tap(Alien& alien);
    void shootAt(Vec2 place);
    /// It has sunk back: the next one comes out there.
    void sank(Ref<Alien> alien);

private:
    Routine beginRound();
    void comeOut(int kind, int hole);
    void nextOut(int hole);
    Routine bringSaucer();
    Routine miss(Vec2 place);
    Routine fetch(Ref<Alien> alien);
    Routine sitDown(Ref<Alien> alien, int seat);
    Routine flyOff();
    Routine flyHome();
    Routine takeOff();
    HelpingHand::Move nextMove() override;
    std::deque<int> waiting;  ///< kinds that wait for a free hole
};

}  // namespace space_alien_catch
