#pragma once
#include <deque>

#include "core/hint_hand/line_hand.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/group.h"
#include "engine/line_drawing.h"
#include "engine/particles.h"
#include "engine/visual.h"

namespace number_gardening {

/// One stroke of a number, as the child draws it. Its few points make the bed, the way of the hint and the places of grass and
/// seeds.
class Stroke : public LineDrawing {
public:
    COMPONENT(Stroke, LineDrawing, isRound)
    bool isRound = false;      ///< bends softly through its points
    std::vector<Vec2> places;  ///< evenly spaced, as seen from the number

    void created() override;
    std::vector<Vec2> inWorld() const;
};

/// Works its way along the strokes: a mower, a bag of seeds, a watering can.
class Instrument : public Component {
public:
    COMPONENT(Instrument, Component, works, rests, instrument, audio, effect)
    std::string works, rests;  ///< its movements at work and at rest
    Ref<Animator> instrument;
    AudioClip audio;
    Ref<Particles> effect;

    void getReady(Vec2 place);
    /// It is seen as long as a finger traces, and when it leaves.
    void appear(bool byFinger);
    /// On to the next place, after those before. It works until the finger lifts, however slowly that goes on.
    void goTo(Vec2 place);
    bool isWaiting() const { return way.empty(); }
    /// Off it goes, and is gone in the end.
    Routine leave(Vec2 to);
    void frame() override;

private:
    void startWork();
    void stopWork();
    std::deque<Vec2> way;
    bool isHeld = false, isAtWork = false;
};

/// A number in the garden. Its strokes are traced three times: grass is cut, seeds are sown and watered.
class TracedNumber : public Component {
public:
    COMPONENT(TracedNumber, Component, value, sproutPlaces, from, to, grass, seedTemplate, next)
    static constexpr float reachable = 0.5f;  ///< how near the finger must come
    enum Pass { none, mud, seed, water };

    int value = 1;
    std::vector<Ref<Object>> sproutPlaces;
    Ref<Object> from, to;  ///< where each instrument comes from and goes to
    std::vector<Ref<Object>> grass;
    Ref<Object> seedTemplate;  ///< a seed in its bed
    Ref<Object> next;          ///< glows at the next place

    Pass pass = none;
    int count = 0;  ///< the stroke
    int index = 0;  ///< the next place on it
    Event<> onStart;
    Event<> onPause;         ///< the finger left a stroke unfinished
    Event<Pass> onPassDone;  ///< and its instrument has left

    void enabled() override;
    void begin(Pass pass, Ref<Instrument> instrument);
    void say();
    std::vector<Ref<Stroke>> strokes() const { return object().allBelow<Stroke>(); }
    /// What is left of the stroke that the child stands on; of its last bit, the end of the stroke.
    std::vector<Vec2> wayAhead() const;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void follow(Vec2 from, Vec2 to);
    void reach();
    void waitAtNext();
    void callFromNext();
    Routine passDone();
    Routine fadeBed();
    Ref<Object>& thingAt(std::vector<std::vector<Ref<Object>>>& things) { return things.at(count).at(index); }

    Ref<Instrument> instrument;
    std::vector<std::vector<Ref<Object>>> highGrass, seeds;  ///< at each place of each stroke
    Vec2 finger;
    bool isEarly = false;       ///< this press came before the pass began
    bool hasEndedPass = false;  ///< and ended the one before: the next one takes a new press
};

}  // namespace number_gardening
