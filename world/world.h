#pragma once
#include <map>

#include "core/scene_components/taps.h"
#include "core/scene_state/saveable.h"
#include "engine/kept.h"
#include "world/movable.h"
#include "world/sounds.h"

/// What a free-play world is run by, one a scene, on its first object. It serves as it is; derive from it for what only your
/// world does.
class World : public Manager, public Kept, public WorldSounds {
public:
    MANAGER(World, Manager, from, to, carriedSize, touched, dropped, piled, music, savedAs, mostMade, leadsBackTo,
            takesEachFinger, pilesLast)
    Vec2 from, to;          ///< the corners of the world
    float carriedSize = 1;  ///< how much larger a thing is while it is carried
    AudioClip touched = "boing-small", dropped = "drop", piled = "click";
    AudioClip music;  ///< its own, which comes back after each tune
    /// The file in the data folder that keeps where everything is, also what was made in play, and the states of all that is
    /// `Saveable`; without it all begins anew.
    std::string savedAs;
    int mostMade = 80;             ///< toys and food made in play that it keeps; 0 for all
    std::string leadsBackTo;       ///< the menu that its back button opens
    bool takesEachFinger = false;  ///< brothers and sisters carry things at once
    bool pilesLast = false;        ///< things come to stand on each other only where no furniture takes them

    /// Silent, and nothing begins to work: while it sets itself up, for half a second, and while it loads.
    bool isQuiet() const { return quiet; }

    /// Sparks, puffs, splashes: in front of all that stands on the street.
    static void effectAt(const Ref<Object>& effect, Vec2 place);

    void keep() override;
    void load();

    /// In `dragged`: the finger only holds the device while another one plays. What lies under it does not come along when the
    /// view moves.
    static bool isRestingThumb();

    /// From corner to corner; without end where no world says them.
    static Rect area();
    /// In the draw list: whoever stands further down is nearer.
    static float depthAt(float y) { return (y + 14) / 23 - 2; }
    static float heightAt(float depth) { return (depth + 2) * 23 - 14; }
    /// The speed that a push of the spots gives.
    static Vec2 speedOf(Vec2 push) { return push * 0.35f; }
    /// -1 or 1: to which side something comes out there, so that it stays in view.
    static float openSide(Vec2 place);

    void created() override;
    void started() override;
    void frame() override;
    void disabled() override;
    std::string mistakeInScene() const override;

protected:
    /// For a file with a form of its own: changes all records before they are written, and back when they were read. What has a
    /// `localPosition` lies there in its spot.
    virtual void pack(Json&) const {}
    virtual void unpack(Json&) const {}
    static constexpr const char* recordName = "CityGame.CitySaveableObject";  ///< where a thing is, in the record of its id

private:
    friend class FigureList;  // whose people have been there all the time when it first opens
    struct Placement;
    using Placements = std::map<Movable*, Placement>;
    void restore(const std::string& key, const Json& entry, Placements& records);
    void putBack(const Placements& records);
    bool isKept(Movable& thing) const;
    Placement placementOf(const Movable& thing) const;
    Ref<Movable> makeAgain(Ref<Movable> now, int id, const std::string& original);
    void takeMusicBack();
    bool quiet = true, isReady = false;
    std::shared_ptr<Json> unknown;  ///< records of things that this version of the app does not have; a later one may
    bool wasTuneHeard = false;
};
