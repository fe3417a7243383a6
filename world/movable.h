#pragma once
#include <optional>

#include "core/drag/finger_way.h"
#include "engine/audio.h"
#include "engine/visual.h"
#include "world/kinds.h"

class Spot;
class Ground;

/// What a thing does where nothing takes it.
enum class Missed { falls, rises, fliesHome, sinks };
/// To which side something is thrown out: where there is no room for it, to the other one, too, or not.
enum class Aim { anySide, thatSide };

/// Something that the child picks up: a toy, food, a tool, a dog, a person. It is loose or in one `Spot`, and then the spot's
/// child in the tree: there is no other link. Its object's 0 0 is its foot.
class Movable : public Component {
public:
    COMPONENT(Movable, Component, weight, missed, isThrown, rolls, soundOnTap)
    float weight = 1;
    Missed missed = Missed::falls;
    bool isThrown = true;  ///< flies on as the finger moved; else it comes straight down
    bool rolls = false;    ///< round: it rolls on where it has come down, and comes to rest upright
    AudioClip soundOnTap;  ///< its own, when it is tapped or lands with nothing on it

    Ref<Spot> spot() const;                  ///< whose child it is; none while it is loose
    std::vector<Ref<Spot>> spots() const;    ///< its own: mouth, hand, top
    std::vector<Ref<Movable>> load() const;  ///< what is in them
    int height() const;                      ///< of the pile that begins with it
    float wholeWeight() const;
    bool isCarried() const { return state == State::carried; }
    bool isFalling() const { return state == State::falling; }
    bool hasFinger() const { return isPressed; }  ///< one rests on it or carries it
    bool isMadeInPlay() const { return isMade; }  ///< so that no scene brings it back
    Vec2 middle() const;                          ///< of what can be touched

    // Nothing else changes where it is.
    void lift();                             ///< into the finger, with all it carries
    void letGo(Vec2 speed = {});             ///< falls until something is under its foot
    void lieAt(Vec2 place);                  ///< rests there at once
    void putInto(Spot& spot);                ///< asks nobody: see `Spot::wants`
    void flyTo(Spot& spot);                  ///< and into it, if it still wants it then; else it falls from there
    Ref<Movable> become(Ref<Object> other);  ///< a copy of another thing takes its place
    void destroy();                          ///< what it carries falls off first
    /// Of something, about so fast: to where it is seen, and in nobody's way.
    void throwOut(Vec2 speed, Aim aim = Aim::anySide);
    /// What stands on it falls off.
    void dropLoad();

    static constexpr float rim = 0.35f;  ///< that the middle of things keeps from the edges of the view and of the world
    static Ref<Movable> inFinger();      ///< what the child carries now
    /// The finger that presses something else, such as the machine that has made it, carries it from now on.
    void takeFinger();

    // What it is while it is loose, from the start as the scene has put it. In a spot it is upright.
    void setOwnSize(float size);
    float ownSize() const { return std::abs(own.x); }
    void face(bool isAsDrawn);  ///< or in a mirror, to look the other way
    void setOwnTurn(float degrees);
    float ownTurn() const { return lean; }

    std::string mistakeInScene() const override;
    void created() override;
    void enabled() override;
    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    /// Where it goes when the finger draws it there; carpets keep to their band.
    virtual Vec2 follow(Vec2 place) const;
    /// Whether it can be put there at all, whatever the spot takes.
    virtual bool fits(const Spot&) const { return true; }
    virtual void landed(Ground&) {}
    virtual void arrived(Spot&) {}
    virtual void loadChanged() {}  ///< something came into or left one of its own spots
    virtual void moved() {}        ///< it was lifted, let go, put somewhere or has come to rest
    /// It comes back to where it was, and arriving is its answer.
    virtual void tapped();
    /// What it does when it is let go and nothing takes it; see `missed`. A flight of its own ends with `land` or another one.
    virtual Routine missing(Vec2 speed);
    /// Comes to rest where it is, and is caught by the ground there.
    void land();
    Routine fall(Vec2 speed);
    /// Straight down, to that height of the ground.
    Routine fallTo(float height);
    /// Along the ground, until it is slow, or over its edge.
    Routine roll(float speed);
    /// In a bow, `pace` units a second.
    Routine fly(Vec2 to, float pace);

private:
    friend class Spot;
    friend class Gulp;
    friend class World;
    friend class Litter;
    enum class State { resting, carried, falling };

    void leave();
    void settleIn(Spot& spot);
    void rest();
    void lieIn(Layer layer, int order);
    void showFeet();
    void setTouchable(bool isTouchable);
    Routine flight(Ref<Spot> to);

    // finger_takes.cpp
    void leanToFinger();
    void leanBy(Vec2 way);
    void carry(Vec2 finger);

    // who_takes.cpp
    void drop(Vec2 finger, Vec2 speed);
    std::vector<Ref<Spot>> spotsAt(Vec2 finger) const;
    Ref<Spot> catcherAt(Vec2 foot) const;  ///< what takes it there as if a finger had let it go

    // comes_down.cpp
    void beginFlight();
    Vec2 wayOut(Vec2 speed, Aim aim = Aim::anySide);
    /// Let go by a finger, and taken by nobody: not out of sight behind whoever did not want it.
    void comeDownBefore(Ref<Movable> who, Vec2 finger);
    Routine rise(Vec2 speed);
    Routine flyHome();
    Routine sink(Vec2 speed);
    Routine hopBack(bool isAtTop);
    /// Panels that do not want it, and from there down: on a roof behind them nobody would see it.
    Routine hopOff(std::vector<Ref<Collider>> panels);
    void spinTo(float degrees);
    void comeForward();  ///< with the whole pile that it belongs to, if it is hidden on the street

    State state = State::resting;
    bool isMade = false;    ///< in play, by itself, so that no scene brings it back
    int heirTo = 0;         ///< the id of the scene's own thing that became this one
    int litter = 0;         ///< the number of the one that counts it
    int mostAbout = 0;      ///< of its kind that stay until the next visit; as many as there are without it
    int madeAt = ++latest;  ///< as which of all
    static inline int latest = 0;
    Ref<Spot> seat;                 ///< that knows of it
    Vec2 own;                       ///< its size while it is loose
    float lean = 0;                 ///< its turn while it is loose
    float spin = 0;                 ///< by how much its picture is turned about its middle now
    int order = 0;                  ///< by how much its pictures were lifted
    std::optional<float> standsAt;  ///< the height of the ground below what it was on
    std::optional<Vec2> tappedAt;   ///< where a finger has just found it standing
    Vec2 home;                      ///< where the scene has put it
    Ref<Spot> homeSpot;
    bool isPressed = false;
    Vec2 grip, leaning;
    FingerWay way;
};
