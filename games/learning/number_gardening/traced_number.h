#pragma once
#include <deque>

#include "core/hint_hand/line_hand.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/figure.h"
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
    Ref<LineDrawing> rim;

    void created() override;
    std::vector<Vec2> inWorld() const;
};

/// Works its way along the strokes: a sheep, a bag of seeds, a watering can.
class Instrument : public Component {
public:
    COMPONENT(Instrument, Component, stateName, rests, instrument, audio, effect, turnsAround, swells)
    std::string stateName, rests;  ///< its movements at work and at rest
    Ref<Animator> instrument;
    AudioClip audio;
    Ref<Particles> effect;
    bool turnsAround = false;  ///< looks where it goes
    float swells = 0;          ///< by so much at each place, as who eats does

    void enableInstrument(Vec2 place);
    /// On to the next place, after those before.
    void goTo(Vec2 place) { way.push_back(place); }
    /// Off it goes, and is gone in the end.
    Routine leave(Vec2 to);
    void frame() override;

private:
    void playInstrumentAnimation();
    void stopInstrumentAnimation();
    void face(float direction);
    std::deque<Vec2> way;
    bool isAtWork = false;
};

/// A number in the garden. Its strokes are traced three times: grass is eaten, seeds are sown and watered. Who knows how it goes
/// leads all three instruments along them at once. When all has grown it turns into something to ride on.
class TracedNumber : public Component {
public:
    COMPONENT(TracedNumber, Component, value, sproutPos, itemFirstPos, itemLastPos, grass, fertilize, next, ride, tone, stands,
              seat, pose, voice)
    static constexpr float MAX_DISTANCE = 0.5f;  ///< how near the finger must come
    enum Pass { none, mud, seed, water, parade };

    int value = 1;
    std::vector<Ref<Object>> sproutPos;
    Ref<Object> itemFirstPos, itemLastPos;  ///< where each instrument comes from and goes to
    std::vector<Ref<Object>> grass;
    Ref<Object> fertilize;  ///< a seed in its bed
    Ref<Object> next;       ///< glows at the next place
    Ref<Object> ride;       ///< what makes a swan of a two,
    std::string tone;       ///< its colour,
    float stands = 0;       ///< how far it comes towards the guest,
    Vec2 seat;              ///< and where the guest sits on it,
    std::string pose;       ///< in its own way
    AudioClip voice;

    Pass pass = none;
    int count = 0;  ///< the stroke
    int index = 0;  ///< the next place on it
    Event<> tracingStart;
    Event<int> traceComplete;  ///< the finger left this stroke unfinished
    Event<Pass> onPassDone;    ///< and its instrument has left

    void enabled() override;
    /// Out of its bed comes a rocket, a swan, a butterfly, a boat or a dragon.
    void wake();
    Routine carry(Ref<Figure> guest);
    /// Off it goes, each in its own way.
    void setOff();
    /// Without its guest.
    void comeBack();
    void begin(Pass pass, std::vector<Ref<Instrument>> instruments);
    std::vector<Ref<Stroke>> strokes() const { return object().allBelow<Stroke>(); }
    /// What is left of the stroke that the child stands on.
    std::vector<Vec2> wayAhead() const;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void follow(Vec2 from, Vec2 to);
    void reach();
    void waitAtNext();
    Routine passDone();
    void work(size_t instrument, size_t place);

    std::vector<Ref<Instrument>> team;
    Pass leader = mud;                          ///< what the first of them does; the others follow in their order
    std::vector<Vec2> passed;                   ///< places in this pass, of all strokes
    std::vector<Ref<Object>> highGrass, seeds;  ///< at each of them
    Ref<Figure> rider;
    Vec2 finger;
    bool hasEndedPass = false;  ///< this press has ended a pass: the next one takes a new press
};

}  // namespace number_gardening
