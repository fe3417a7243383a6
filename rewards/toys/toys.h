#pragma once
#include "engine/picture.h"
#include "world/throwable.h"

/// What a toy looks like and what it can do in the tower of toys.
struct ToyKind {
    Picture picture;
    float length = 4;  ///< of its longer side
    bool isRound = false;
    bool isMagnetic = false, fitsCannon = false, ridesTrain = false;
    bool swells = false;  ///< in the tub
    Throwable::Floats water = Throwable::Floats::floats;
    std::string opinion = "funny";  ///< Dovar's
    RECORD(ToyKind, picture, length, isRound, isMagnetic, fitsCannon, ridesTrain, swells, water, opinion)
};

/// The table of all toys.
class AllToys : public Component {
public:
    COMPONENT(AllToys, Component, toys)
    std::vector<ToyKind> toys;
    static constexpr int everyones = 7;  ///< the first ones; present k is toy k + 7

    static const std::vector<ToyKind>& get();
    /// How many the child has.
    static int owned();
};

/// Any of them: `<object from="rewards/toys/toy"><PlayroomToy id="3"/></object>`, or `PlayroomToy::make`.
class PlayroomToy : public Throwable {
public:
    COMPONENT(PlayroomToy, Throwable, id)
    int id = 0;

    static Ref<PlayroomToy> make(int id, Vec2 place);
    const ToyKind& kind() const { return AllToys::get().at(id); }
    /// To one and a half of its size, after a moment of soaking, and back.
    void swell(bool isLarge);
    bool isSwollen() const { return isLarge; }
    void created() override;
    void started() override;
    void frame() override;

protected:
    /// What swells in water is not put anywhere while it is in there.
    bool fits(const Spot&) const override;

private:
    void takeLooks();
    float usualSize() const;
    bool isLarge = false;
    float sizeBefore = 0, growing = 1;  ///< seconds, from a negative one until it begins
    bool isHeard = true;
};
