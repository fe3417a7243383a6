#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace fish_to_boat {

/// A colour with its mark, for children who see two colours as one.
struct Flag {
    RECORD(Flag, colour, mark)
    Colour colour;
    Picture mark;
};

/// A boat that waits for four fish of its colour.
class Boat : public Drop {
public:
    COMPONENT(Boat, Drop, place, signs, sail, mast)
    float place = 0;  ///< where it waits; it comes from outside, and goes there again
    Colour colour;
    int landed = 0;                  ///< its fish so far
    std::vector<Ref<Sprite>> signs;  ///< one lights up for each of them
    Ref<Sprite> sail;
    Ref<Object> mast;
    Ref<Character> sailor;

    void created() override;
    void pressed() override;
    void fitOut(const Flag& flag, Ref<Character> who);
    Routine arrive(float delay);
    void leave(float seconds);
    void countFish();
    bool isFull() const { return landed == static_cast<int>(signs.size()); }

private:
    Routine hoistSail();
    float outside = 0;
};

/// A fish that swims past. It jumps into a boat of its colour and escapes from everywhere else.
class Fish : public Drag {
public:
    COMPONENT(Fish, Drag, colour, markedAt, caught)
    Colour colour;
    std::string markedAt = "tail";  ///< the point of the figure that wears the colour's mark
    AudioClip caught;

    void started() override;
    void pressed() override;
    void released() override;

private:
    void offerTo(Ref<Boat> boat);
    Routine jumpInto(Ref<Boat> boat);
    Routine escape();
    void swimAway();
    float gapInStream(float seconds) const;
};

/// Two boats of different colours, and a stream of fish that ends when both are full.
class FishToBoatGame : public MiniGameManager {
public:
    MANAGER(FishToBoatGame, MiniGameManager, flags, sailors, fishes, boats, signs, gladSign, stream, whale, splash, badge,
            yaySound, boingSound, noSound, mastSound, bubblesSound)
    std::vector<Flag> flags;
    std::vector<Ref<Character>> sailors;
    std::vector<Ref<Fish>> fishes;
    std::vector<Ref<Boat>> boats;
    Ref<Object> signs;
    Picture gladSign;
    Ref<Object> stream;  ///< of fish
    int fishCount = 0;   ///< fish that have come
    Ref<Object> whale;   ///< comes up where the first boat was
    Ref<Object> splash;
    Ref<Object> badge;  ///< on which a fish wears its mark
    int boatsGone = 0;
    AudioClip yaySound, boingSound, noSound, mastSound, bubblesSound;

    void created() override;
    void started() override;
    void sailOff(Ref<Boat> boat);
    const Picture& markOf(const Colour& colour) const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine sendFish();
    void comeUp(float x);
    Ref<Fish> nextFish();
    Ref<Fish> fishOf(const Ref<Boat>& boat) const;
};

}  // namespace fish_to_boat
