#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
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
class Fish : public Drag {
public:
    COMPONENT(Fish, Drag, colour, colourWord)
    Colour colour;
    AudioClip colourWord;

    void released() override;

private:
    void goOnBoard(Ref<DivingBoat> boat);
};

/// Two friends dive past three shoals and take all fish of their colours along.
class UnderwaterColoursGame : public MiniGameManager {
public:
    MANAGER(UnderwaterColoursGame, MiniGameManager, colours, character1, character2, sea, farSea, fishes, shoals, fishPlaces,
            submarine, passengers, party, playerCount, submarineSound, bubbleSound, yaySound)
    std::vector<Colour> colours;
    std::vector<Colour> wantedColours;  ///< the first two are those of the friends
    Ref<Character> character1, character2;
    Ref<Object> sea, farSea;
    std::vector<Ref<Fish>> fishes;
    std::vector<Ref<Object>> shoals;  ///< fish come below them
    std::vector<Vec2> fishPlaces;
    std::vector<Ref<Fish>> shoal;  ///< that is here now
    Ref<Object> submarine, passengers, party;
    int playerCount = 2;
    int wantedCount = 2;  ///< fish of the shoal that find a friend
    AudioClip submarineSound, bubbleSound, yaySound;

    void started() override;
    void fishTaken();
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Colour drawColour();
    void fillShoal();
    bool isWanted(const Colour& colour) const { return colour == wantedColours.at(0) || colour == wantedColours.at(1); }
    Ref<Fish> fishOf(const Colour& colour) const;
    void paint(Ref<Character> character, const Colour& colour);
    void sayColour(int character);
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
