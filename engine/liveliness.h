#pragma once
#include <functional>

#include "engine/puppet.h"

/// What makes a figure alive on top of its movement: it breathes, blinks, looks around and talks, and what hangs on it
/// follows late.
class Liveliness {
public:
    Liveliness();

    std::optional<Vec2> target;      ///< what it looks at, in its own space
    bool isFree = true;              ///< may look where it likes
    std::function<bool()> isTalking;

    /// Adds to the bends and the face of one frame.
    void enliven(const Puppet& puppet, std::vector<Bend>& bends, Choice& face);
    /// Where the joints have come to in the world, for what swings on them.
    void follow(const Puppet& puppet, const std::vector<Affine>& joints, const Affine& world);

private:
    void look(const Skeleton& skeleton, std::vector<Bend>& bends, Vec2 head);
    float random(float from, float to);

    struct Swing {
        Vec2 place, speed;
        float turn = 0, offset = 0, pace = 0;
    };
    uint32_t seed;
    int frame = 0;
    int nextBlink, blinkEnds = 0, nextGlance;
    Vec2 glance, eyes, head;
    std::string eyesBefore, mouthBefore;
    int eyesChanged = -99, mouthChanged = -99;
    bool wasSeen = false;
    Vec2 headPlace;
    std::vector<Swing> swings;
};
