#pragma once
#include "core/people/made_person.h"
#include "engine/interface/tappable.h"

namespace character_maker {

/// What somebody does in a place when the child touches them: away with a toy, mostly up in the air, and back again.
struct Ride {
    Picture toy;
    Vec2 at;  ///< from the feet
    bool isInFront = false;
    std::string state;  ///< of the person meanwhile
    Vec2 way;
    float turn = 0;
    std::string landing;  ///< an effect
    RECORD(Ride, toy, at, isInFront, state, way, turn, landing)
};

/// Carries a person away with a toy, and back again.
class Rider : public Component {
public:
    COMPONENT(Rider, Component, toy)
    Ref<Sprite> toy;
    void play(const Ride& ride, const Ref<MadePerson>& person);
    /// Back on the ground at once.
    void rest();
    void created() override { belly = object().localPosition(); }

private:
    Routine go(Ride ride, Ref<MadePerson> person);
    Vec2 belly;  ///< where it is on the ground
    bool isAway = false;
    RoutineHandle riding;
};

/// Somebody in the class photo. A tap calls them onto the stage, or lets them play while a newcomer is welcomed.
class Classmate : public Tappable {
public:
    COMPONENT(Classmate, Tappable, character, cross, rider)
    OPERATIONS(Classmate, deleteCharacter)
    Ref<MadePerson> character;
    Ref<Rider> rider;
    Ref<Object> cross;  ///< asks whether they may go; shown while the bin is open
    void deleteCharacter();
    void enabled() override;

protected:
    void tapped() override;
};

/// All people that the child has made, in up to three rows, the newest in front. The first one has a blank figure to begin with;
/// later a button brings the next one, until there are as many as can be.
class ClassPhoto : public Component {
public:
    COMPONENT(ClassPhoto, Component, tile, newCharacterObjIcon, another, steps, rides)
    Ref<Classmate> tile;
    Ref<Object> newCharacterObjIcon, another;
    std::vector<Ref<Object>> steps;  ///< for the second and the third row
    std::vector<Ride> rides;         ///< for each place

    void created() override;
    /// The others make room for the newcomer.
    void add(int id);
    void remove(const Ref<Classmate>& who);
    void showCrosses(bool shown);
    /// Each goes to their place.
    void arrange(float seconds);
    bool hasCrosses() const { return !people.empty() && people[0]->cross->isShown(); }
    int characterCount() const { return static_cast<int>(people.size()); }
    const std::vector<Ref<Classmate>>& all() const { return people; }

private:
    void join(int id);
    std::vector<Ref<Classmate>> people;  ///< the oldest first
};

}  // namespace character_maker
