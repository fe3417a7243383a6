#pragma once
#include <optional>

#include "engine/skeleton.h"

/// What makes a figure alive on top of its movement: it breathes, blinks, looks around and talks, and ears, tails and hats
/// follow late.
class Liveliness {
public:
    Liveliness();

    /// One frame. `target` is what it looks at, seen from its head; when it has none and is at rest, it looks where it likes.
    void add(const Skeleton& skeleton, std::vector<Bend>& bends, Face& face, std::optional<Vec2> target, bool isAtRest,
             bool isTalking);
    /// It laughs for a moment, whatever it does.
    void tickle();
    bool isTickled() const { return tickled > 0; }
    /// Tells where the joints have come to in the world, for what swings on them in the next frame.
    void follow(const Skeleton& skeleton, const std::vector<Affine>& joints, const Affine& world);

private:
    /// Goes softly to where it should be.
    struct Soft {
        float at = 0, speed = 0;
        float step(float to, float seconds);
    };
    /// Something that hangs on a joint and swings by its weight.
    struct Swing {
        int joint;
        Vec2 place, pace;
        float turn = 0, offset = 0, speed = 0, sense = 1;
        bool isKnown = false;
    };
    void find(const Skeleton& skeleton);
    void breathe(std::vector<Bend>& bends, bool isAsleep, bool isAtRest);
    void look(std::vector<Bend>& bends, std::optional<Vec2> target, bool isAtRest);
    void laugh(std::vector<Bend>& bends, Face& face);
    void showFace(std::vector<Bend>& bends, Face& face, bool isTalking);
    float random(float from, float to);

    const Skeleton* known = nullptr;
    int hips = -1, chest = -1, neck = -1, head = -1, jaw = -1;
    std::array<int, 2> pupils{-1, -1}, eyes{-1, -1}, arms{-1, -1};
    std::vector<Swing> swings;

    uint32_t seed;
    float breath, sway;  ///< in rounds
    int untilBlink, blinking = 0;
    int untilGlance = 0, tickled = 0;
    Vec2 glance;
    Soft facing, gazeX, gazeY;
    float interest = 0;  ///< how much its look follows what it looks at, and not the movement
    std::string eyesBefore, mouthBefore;
    int sinceEyes = 9, sinceMouth = 9;
    float talk = 0;
};
