#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace fish_to_boat {

/// A boat that waits for four fish of its colour.
class Boat : public Drop {
public:
    COMPONENT(Boat, Drop, emojis)
    Colour colour;
    int emojiIndex = 0;               ///< fish that have landed
    std::vector<Ref<Sprite>> emojis;  ///< one lights up for each of them
    Ref<Character> character;         ///< who sails it

    void started() override;
    void pressed() override;
    void countFish(const Picture& sign);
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
    void jumpInto(Ref<Boat> boat);
    void sitDown(Ref<Boat> boat, int seat);
    void escape();
    void swimAway();
    float gapInStream(float seconds) const;
};

/// Two boats of different colours, and a stream of fish that ends when both are full.
class FishToBoatGame : public MiniGameManager {
public:
    MANAGER(FishToBoatGame, MiniGameManager, colours, animals, emojiActive, fishes, emojiParent, fishParent, boat1, boat2, sail1,
            sail2, mast1, mast2, whale, splash, fullBoats, marks, badge, yaySound, boingSound, noSound, appearSound, bubblesSound)
    std::vector<Colour> colours;
    std::vector<Ref<Character>> animals;
    std::vector<Picture> emojiActive;
    std::vector<Ref<Fish>> fishes;
    Ref<Object> emojiParent, fishParent;
    Ref<Fish> fish;   ///< the last one that came
    int counter = 0;  ///< fish that have come
    Ref<Boat> boat1, boat2;
    Ref<Sprite> sail1, sail2;
    Ref<Object> mast1, mast2;
    Ref<Object> whale;  ///< comes up where the first boat was
    Ref<Object> splash;
    std::vector<Picture> marks;  ///< in the order of the colours, for children who see two of them as one
    Ref<Object> badge;           ///< on which a fish wears its mark
    int boatRemoveCount = 0, fullBoats = 2;
    AudioClip yaySound, boingSound, noSound, appearSound, bubblesSound;

    void created() override;
    void started() override;
    void sailOff(Ref<Boat> boat, float to);
    void comeUp(float x);
    Picture markOf(const Colour& colour) const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    void fitOut(Ref<Boat> boat, Ref<Sprite> sail, const Colour& colour, Ref<Character> animal);
    void swingUp(Ref<Object> sailor, Ref<Object> mast);
    Routine fishInstantiate();
    std::vector<Colour> marked;  ///< the colours as the scene lists them
    Ref<Fish> nextFish();
    Ref<Fish> fishOf(const Ref<Boat>& boat) const;
};

}  // namespace fish_to_boat
