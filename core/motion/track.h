#pragma once
#include <deque>

#include "engine/geometry.h"

/// Where a leader has been, for all who run behind it: `track.goTo(position())` in each frame, and `track.behind(2)` is the place
/// of whoever follows two units later.
class Track {
public:
    /// The leader stands there, and its way is forgotten.
    void begin(Vec2 place);
    /// Before all that the track knows, the way came straight from there and was that long.
    void cameFrom(Vec2 place, float length);
    void goTo(Vec2 place);
    /// Where the track begins, if it is not that long.
    Vec2 behind(float way) const;
    /// All that the leader has gone since it began.
    float length() const { return gone; }

private:
    std::deque<Vec2> marks{{}};  ///< the newest first, evenly spaced
    Vec2 leader;
    float gone = 0;
};
