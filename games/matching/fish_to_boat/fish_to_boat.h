#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/sound_manager/ensemble.h"
#include "engine/sprite.h"

namespace fish_to_boat {

/// A boat that waits for four fish of its colour.
class Boat : public Drop {
public:
    COMPONENT(Boat, Drop, emojis, instruments, parts)
    Colour colour;
    int emojiIndex = 0;                ///< fish that it has been given
    int aboard = 0;                    ///< those of them that have landed
    std::vector<Ref<Sprite>> emojis;   ///< one lights up for each of them
    std::vector<Picture> instruments;  ///< each fish finds one on board
    std::vector<AudioClip> parts;      ///< and plays this on it
    Ref<Character> character;          ///< who sails it

    void started() override;
    void pressed() override;
    void countFish(const Picture& sign);
    void strikeUp(Ref<Object> fish, int seat);
    bool isFull() const { return emojiIndex == static_cast<int>(emojis.size()); }
};

/// A fish that swims past. It jumps into a boat of its colour and escapes from everywhere else.
class Fish : public Drag {
public:
    COMPONENT(Fish, Drag, colour, markedAt, boatRemovePos, caught)
    Colour colour;
    std::string markedAt = "tail";  ///< the point of the figure that wears the colour's mark
    float boatRemovePos = -20;      ///< where a boat sails to when this was its last fish
    AudioClip caught;

    void started() override;
    void pressed() override;
    void released() override;
    void setSortingOrder(int value) { shiftOrder(this, value); }

private:
    void offerTo(Ref<Boat> boat);
    Routine jumpInto(Ref<Boat> boat);
    void joinBand(Ref<Boat> boat, int seat);
    void escape();
    void swimAway(float seconds);
    Ref<Object> badge;  ///< the mark of its colour, until it is on board
};

/// Two boats of different colours, and a stream of fish that ends when both are full. All who have found their boat are a band.
class SceneManagerFishToBoat : public MiniGameManager {
public:
    MANAGER(SceneManagerFishToBoat, MiniGameManager, colours, animals, emojiActive, fishes, fishParent, boat1, boat2, berth1,
            berth2, waves, water, sail1, sail2, mast1, mast2, splash, numberOfBoatEntered, marks, badge, instrument, octopus,
            gull, whale, fountain, giant, yaySound, boingSound, noSound, appearSound, bubblesSound)
    std::vector<Colour> colours;
    std::vector<Ref<Character>> animals;
    std::vector<Picture> emojiActive;
    std::vector<Ref<Fish>> fishes;
    Ref<Object> fishParent;
    Ref<Fish> fish;   ///< the last one that came
    int counter = 0;  ///< fish that have come
    Ref<Boat> boat1, boat2;
    Ref<Object> berth1, berth2;  ///< where they wait, and how large they are there
    std::vector<Ref<Visual>> waves;
    std::vector<Colour> water;  ///< tints of the waves, from morning to night
    Ref<Sprite> sail1, sail2;
    Ref<Object> mast1, mast2;
    Ref<Object> splash;
    std::vector<Picture> marks;  ///< in the order of the colours, for children who see two of them as one
    Ref<Object> badge;           ///< on which a fish wears its mark
    Ref<Object> instrument;      ///< held by a fish on board
    Ref<Object> octopus;         ///< swims between the boats and dances at their feast
    Ref<Object> gull, whale, fountain;
    Ref<Object> giant;  ///< the largest fish of all, which carries both boats in the end
    int boatRemoveCount = 0, numberOfBoatEntered = 2;
    AudioClip yaySound, boingSound, noSound, appearSound, bubblesSound;

    void created() override;
    void started() override;
    /// Each of a boat's fish gets there another way: by itself, thrown by the octopus, carried by the gull, blown up by the
    /// whale.
    Routine bring(Ref<Fish> fish, Ref<Boat> boat, int seat);
    void fishLanded();
    void sailOff(Ref<Boat> boat, float to);
    Picture markOf(const Colour& colour) const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void fitOut(Ref<Boat> boat, Ref<Sprite> sail, const Colour& colour, Ref<Character> animal);
    void sailIn(Ref<Boat> boat, Ref<Object> berth, Ref<Object> mast);
    void swingUp(Ref<Object> sailor, Ref<Object> mast);
    Routine fishInstantiate();
    void meetAgain();
    void board(Ref<Object> boat);
    Routine rideTheGiant();
    Vec2 gullHome;
    std::vector<Colour> marked;  ///< the colours as the scene lists them
    Ref<Fish> nextFish();
    bool isWanted(const Colour& colour) const;
    Ref<Fish> fishOf(const Ref<Boat>& boat) const;
    bool wasWanted = true;  ///< the last fish that came
};

}  // namespace fish_to_boat
