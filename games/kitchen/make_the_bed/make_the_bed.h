#pragma once
#include "core/drag/tool.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/paint/dust_area.h"
#include "engine/animator.h"

namespace make_the_bed {

class ThingToPlace;

/// A box for what lies on the floor, or a bed, which takes whatever has its colour.
class BedOrBox : public Drop {
public:
    COMPONENT(BedOrBox, Drop, kind, bed, foot, bedsheet, pillow, lamp, dirt, sleeper)
    std::string kind;                    ///< what a box takes
    Ref<Visual> bed, foot;               ///< have the bed's colour
    Ref<Object> bedsheet, pillow, lamp;  ///< what is put there, hidden until then
    Ref<DustArea> dirt;
    Ref<Object> sleeper;  ///< where the guest lies
    bool isSwept = false;
    BareSpot dustiest;  ///< where the hand leads the duster

    bool takes(const ThingToPlace& thing) const;
    void paint(const Colour& colour);
    bool hasColour(const Colour& colour) const { return bed && bed->colour == colour; }
};

/// Something that has a place in this room.
class ThingToPlace : public Drag {
public:
    COMPONENT(ThingToPlace, Drag, kind, coloured)
    std::string kind;                   ///< toy, dust, bedsheet, pillow, lamp or guest
    std::vector<Ref<Visual>> coloured;  ///< the first one tells whose it is

    void paint(const Colour& colour);
    Colour colour() const { return coloured.empty() ? Colour{} : coloured[0]->colour; }
    void released() override;

private:
    Routine fallInto(Ref<BedOrBox> box);
    Routine lieOn(Ref<BedOrBox> bed);
    Routine goToBed(Ref<BedOrBox> bed);
};

/// Wipes the bed of its own colour, as long as it is held over it.
class Duster : public Tool {
public:
    COMPONENT(Duster, Tool, head, dust)
    Ref<Visual> head;  ///< coloured
    Ref<Object> dust;  ///< flies up while it wipes

protected:
    void work() override;
    void rest() override;

private:
    void pause();
    Vec2 rubbedAt;
};

/// A ball of fluff cannot help sneezing.
class Sneezer : public Component {
public:
    COMPONENT(Sneezer, Component, achoo)
    AudioClip achoo;
    void started() override;
    void pressed() override { sneeze(); }

private:
    void sneeze();
};

/// A lamp beside a bed.
class BedsideLamp : public Component {
public:
    COMPONENT(BedsideLamp, Component, light)
    Ref<Object> light;
    void released() override;
};

/// An evening: tidy up, dust, lay the beds, light the lamps, and good night.
class MakeTheBedGame : public MiniGameManager {
public:
    MANAGER(MakeTheBedGame, MiniGameManager, clutter, colours, animals, floorThings, clutterPlaces, toyBox, fluffBin, bed1, bed2,
            duster, bedsheet, pillow, lamp, left, right, night, darkness, lightsOut, rubSound, chimesSound, sleepBreathSound)
    enum Stage { floor, dusting, sheets, pillows, lamps, guests, sleeping };

    std::vector<Ref<Object>> clutter;  ///< toys first, then as many kinds of fluff
    std::vector<Colour> colours;       ///< shuffled; the beds have the first two
    std::vector<Ref<Object>> animals;
    Ref<Object> floorThings;
    std::vector<Vec2> clutterPlaces;  ///< on the floor: half of them for toys, half for fluff
    Ref<BedOrBox> toyBox, fluffBin, bed1, bed2;
    Ref<Object> duster, bedsheet, pillow, lamp;  ///< templates
    Ref<Object> left, right;                     ///< where each pair waits
    Ref<Visual> night;                           ///< behind the window
    Ref<Visual> darkness;                        ///< the dark in the room
    Ref<Visual> lightsOut;                       ///< the dark over the beds
    AudioClip rubSound, chimesSound, sleepBreathSound;

    Stage stage = floor;
    std::vector<Ref<Object>> things;  ///< of this stage

    void started() override;
    /// One more thing is where it belongs.
    void placed(Ref<Object> thing);
    void checkBeds();
    void lampLit();
    Ref<BedOrBox> bedOf(const Colour& colour) const { return bed1->hasColour(colour) ? bed1 : bed2; }
    std::string mistakeInScene() const override;

private:
    Routine bringBoxes();
    void goOn();
    Routine bring(Ref<Object> kind);
    Routine bringGuests();
    Routine putDustersAway();
    Routine goOnWithout(std::vector<Ref<Object>> pair);
    Routine sleep();
    Routine snoreInTheDark();
    HelpingHand::Move nextMove() override;
};

}  // namespace make_the_bed
