#pragma once
#include "engine/sprite.h"
#include "petcare/washing/washing.h"
#include "world/creature.h"
#include "world/ground.h"

namespace mud_room {

/// Mud to sit in. It swallows nothing, and whoever is still clean cannot take his eyes off it.
class MudHole : public Water {
public:
    COMPONENT(MudHole, Water)
    void started() override;

protected:
    void caught(Movable& thing) override;

private:
    void tempt();
    void cheerFor(const Movable& thing) const;
};

/// One of the pets, as it lives in this house: it gets dirty, is lathered, washed and dried, wears costumes, and shows what it
/// thinks of all that. It has one reaction at a time: the newest wins, and lifting it ends each of them.
class MudPet : public Person {
public:
    COMPONENT(MudPet, Person, dreams, dream, dreamPicture)
    std::vector<Picture> dreams;
    Ref<Object> dream;  ///< the bubble, and what is in it; bright, even in a dark room
    Ref<Sprite> dreamPicture;

    /// Plays a movement with a sound. Without seconds it lasts as long as the movement, with them it goes on for so long.
    void react(const std::string& state, const AudioClip& sound = {}, float seconds = 0);
    /// Goes on until `endReaction` of the same state: a feather tickles, a radio plays.
    void beginReaction(const std::string& state, const AudioClip& sound = {});
    /// Nothing happens if it has another one by now.
    void endReaction(const std::string& state);
    /// Looks at something that it would love to have.
    void longFor(Ref<Object> thing);
    /// It stands somewhere and does nothing that matters.
    bool isFree() const { return (!isBusy() || reacting == "longing") && !isCarried() && !isFalling() && !spot(); }
    /// At rest, and silent.
    void calm();
    const std::string& reaction() const { return reacting; }  ///< none: empty
    bool isBusy() const override { return !reacting.empty(); }
    /// Proud of what it wears now.
    void strikePose();

    void getDirty();
    bool isDirty() const { return has<Mud>(); }
    bool isFoamy() const { return has<Foam>(); }
    /// Water takes mud and foam away.
    void wash(float seconds = 2);
    /// There where it is rubbed, and it lasts for a while.
    void lather(Vec2 place, float radius, const Colour& colour);
    /// A towel takes it away, there where it rubs.
    void wipe(Vec2 place, float radius);

    /// One of the costumes of the pets' closet; -1 for none. A hat that it wears goes over that of the costume, and off before
    /// the next one.
    void dressUp(int costume);
    int costume() const { return worn; }

    void eat(Movable& food) override;
    void sleep();
    bool isSleeping() const { return reacting == "sleep"; }

    std::string posture() const override;
    void created() override;

protected:
    /// Pets are not piled up.
    bool fits(const Spot& spot) const override { return !spot.get<Top>(); }
    void landed(Ground& ground) override;
    void moved() override;
    void loadChanged() override;
    void tapped() override;

private:
    Ref<Movable> hat() const;
    template <class Kind>
    bool has() const {
        auto all = object().allBelow<Kind>();
        return std::ranges::any_of(all, [](auto& one) { return one->isThere(); });
    }
    Routine play(std::string state, float seconds);
    Routine fallAsleep();
    Ref<Movable> lastHat;
    std::string reacting;
    AudioClip heard;
    RoutineHandle reactionRoutine;
    bool isInMud = false;
    int worn = -1;
    int lastDream = 0;
};

}  // namespace mud_room
