#pragma once
#include "engine/picture.h"
#include "engine/visual.h"

/// Two numbers that a value lies between: `0.5 1`. One number stands for both.
using Range = Vec2;

/// Many small pictures that fly about: stars for a right move, bubbles, snow. Once they are on their way they go on in the
/// world, wherever the object moves.
class Particles : public Visual {
public:
    COMPONENT(Particles, Visual, pictures, tints, burst, rate, seconds, life, area, angle, speed, gravity, drag, size, growth,
              turn, spin, flutter, fadeIn, fadeOut, plays, isWarm, removes)
    std::vector<Picture> pictures;  ///< each particle is one of them,
    std::vector<Colour> tints;      ///< in one of these colours

    // ---- How many
    int burst = 0;      ///< so many at once when it begins
    float rate = 0;     ///< so many each second,
    float seconds = 0;  ///< for so long; 0 is for ever
    Range life{1, 1};   ///< in seconds

    // ---- How they move
    Vec2 area;            ///< they begin anywhere in an area of this size around the object
    Range angle{0, 360};  ///< in degrees, 90 is up
    Range speed{1, 1};
    float gravity = 0;  ///< how much faster they fall each second
    float drag = 0;     ///< the share of their speed that the air takes away each second

    // ---- How they look
    Range size{1, 1};
    float growth = 1;                  ///< how many times as large they are at the end
    Range turn;                        ///< at the beginning
    Range spin;                        ///< degrees each second
    float flutter = 0;                 ///< how often they turn over each second, like paper
    float fadeIn = 0, fadeOut = 0.3f;  ///< shares of their life

    bool plays = true;     ///< begins by itself when it is shown
    bool isWarm = false;   ///< begins as if it had been going on for long
    bool removes = false;  ///< its object goes away when all particles on it and below it have played

    void play();
    /// No new ones come; those that are there live on.
    void stop() { isEmitting = false; }
    bool isPlaying() const { return isEmitting || !flying.empty(); }
    size_t count() const { return flying.size(); }

    void started() override;
    void enabled() override;
    void frame() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    struct Particle {
        Vec2 place, speed;
        float age, life, size, turn, spin, flip;
        Colour tint;
        size_t picture;
    };
    void advance(float time);
    void emit(int count);

    std::vector<Particle> flying;
    bool isEmitting = false, wasPlayed = false;
    float emitted = 0, due = 0;  ///< how long, and what is left of one
};
