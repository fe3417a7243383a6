#pragma once
#include <memory>

#include "engine/pose_motion.h"

/// What is done to one property of an object below an animator, or of the animator's own.
struct ObjectTrack {
    enum Part { atX, atY, turn, scaleX, scaleY, fade, red, green, blue, fill, shown, order, picture, count };
    std::string object;  ///< its path; empty for the animator's own
    Part part;
    Curve curve;
};
using ObjectTracks = std::vector<ObjectTrack>;

/// All states that an animator can play: those of its own text come first, then those that its figure brings along.
class Repertoire {
public:
    /// From texts of the built content, without their ending: `cast/dara`. They are read once; one that is not there says
    /// nothing.
    static const Repertoire& of(const std::vector<std::string>& texts);

    struct State {
        Movement movement;
        ObjectTracks objects;
        std::vector<std::string> pictures;  ///< that `objects` show, by their number
        const PoseMotion& poses(const Skeleton& skeleton) const;
        /// What a story is made of: other states, and when they begin.
        std::vector<std::pair<float, const State*>> story;

    private:
        mutable std::unique_ptr<PoseMotion> made;
    };
    const State* find(std::string_view name) const;
    /// The first one that is played because of its flag.
    const State* flagged(const std::vector<std::string>& flags) const;
    /// Reads all of them, and tells what is wrong with any.
    std::vector<std::string> names() const;

private:
    explicit Repertoire(std::vector<const MovementList*> from);
    /// Adds a state, from a movement and those that it is another name for.
    const State* make(const std::vector<const Movement*>& chain) const;
    /// Adds a state that is another one in a posture; none if the name begins with no posture.
    const State* inPosture(std::string_view name) const;

    std::vector<const MovementList*> lists;
    mutable std::map<std::string, State, std::less<>> states;  ///< those that were asked for: each figure plays only a few
    std::vector<Movement> postures;                            ///< named `sit_`
    std::vector<const State*> withFlag;
};
