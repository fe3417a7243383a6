#pragma once
#include "core/character/character.h"
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"

namespace underwater_colours {

/// A friend in a diving boat of one colour.
class DivingBoat : public Drop {
public:
    COMPONENT(DivingBoat, Drop, fishPlaces)
    Colour colour;
    std::vector<Vec2> fishPlaces;  ///< under the glass
    int fishCount = 0;             ///< that have come on board

    Vec2 nextPlace() { return fishPlaces.at(fishCount++ % fishPlaces.size()); }
};

/// A fish of a shoal. It goes on board where its colour is.
class Fish : public ThingWithPlace {
public:
    COMPONENT(Fish, ThingWithPlace, colour, colourWord)
    Colour colour;
    AudioClip colourWord;

    Ref<Object> ownPlace() const override;
    void released() override;

private:
    void goOnBoard(Ref<DivingBoat> boat);
};

/// Two friends dive past three shoals and take all fish of their colours along.
class UnderwaterColoursGame : public MiniGameManager {
public:
    MANAGER(UnderwaterColoursGame, MiniGameManager, colours, character1, character2, sea, farSea, fishes, shoals, fishPlaces,
            submarine, passengers, party, submarineSound, bubbleSound, yaySound)
    std::vector<Colour> colours;
    Ref<Character> character1, character2;
    Ref<Object> sea, farSea;
    std::vector<Ref<Fish>> fishes;
    std::vector<Ref<Object>> shoals;  ///< fish come below them
    std::vector<Vec2> fishPlaces;
    std::vector<Ref<Fish>> shoal;  ///< that is here now
    Ref<Object> submarine, passengers, party;
    int wantedCount = 0;  ///< fish of the shoal that find a friend
    AudioClip submarineSound, bubbleSound, yaySound;

    void started() override;
    void fishTaken();
    std::string mistakeInScene() const override;

private:
    void fillShoal();
    void paint(Ref<Character> character, const Colour& colour);
    void sayColour(Ref<Character> character);
    Routine arrive();
    Routine letBubblesRise();
    Routine travel();
    Routine travelOn();
    Routine passBy();
    Routine leave();
    Routine diveOn();
    void swimOff();
};

}  // namespace underwater_colours
