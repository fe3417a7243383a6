#pragma once
#include "colouring_studio/drawing_scene/draw_manager.h"
#include "colouring_studio/host/painting.h"
#include "core/hint_hand/line_hand.h"
#include "core/scene_components/taps.h"
#include "engine/kept.h"

namespace colouring_studio {

/// The hand is as large as in other games, however close the camera is, and draws in colour.
void showLines(LineHand& hand, std::vector<std::vector<Vec2>> lines);

/// Whether strokes have come near to every point of a part's outline.
class PathVerifier {
public:
    enum PointState { traversed, untouched };

    void setPath(std::vector<Vec2> path, PointState defaultState);
    /// Marks what lies near enough.
    void mark(Vec2 place, PointState state);
    bool isDone() const { return std::ranges::count(states, untouched) == 0; }
    std::vector<Vec2> remaining() const;
    /// Whether a stroke there would help.
    bool isMissing(Vec2 place) const;

private:
    std::vector<Vec2> points;
    std::vector<PointState> states;
};

/// One sheet of paper with its lines.
class PartSheet : public Component {
public:
    COMPONENT(PartSheet, Component)
    const DrawablePart* part = nullptr;
    Ref<Paper> paper;
    Ref<Sprite> lines;
    std::vector<Vec2> tracingPoints;
    std::vector<std::vector<Vec2>> outlines;  ///< the same way around each piece of paper, with all its bends, for a hand
    bool isColouringComplete = false;

    /// Lays the sheet out below its own object.
    void lay(const DrawablePart& part, Pixel ground, int order);
    void setActive(bool isActive);

private:
    int order = 0;
};

/// Leads the child from part to part of somebody, and wakes it up in its colours.
class DrawableCharacter : public Component, public Kept {
public:
    COMPONENT(DrawableCharacter, Component, hand, sheets, face, model, light, tapHand, wakingSound, tickled)
    static constexpr float finishedPause = 2;  ///< until a finished part gives way to the next
    Ref<LineHand> hand;
    Ref<Object> sheets;   ///< where the paper lies
    Ref<Object> model;    ///< where it stands in the end
    Ref<Object> light;    ///< falls on it then
    Ref<Object> tapHand;  ///< shows that it answers taps
    Ref<Object> face;     ///< looks at the child meanwhile
    AudioClip wakingSound, tickled;

    Event<Rect> onCloseUp;  ///< the camera is to show this
    Event<> onDrawingCompleted;
    Event<> onPartChanged;  ///< what the two buttons may do has changed
    bool canGoNext = false, canGoBack = false;
    int current = -1;

    void init(Ref<StudioCharacter> character, bool canSave);
    void nextPart();
    void previousPart();
    Ref<PartSheet> activePart() const { return current < 0 || isFinished ? nullptr : parts.at(current); }
    bool isDone() const { return isFinished; }
    /// The child has found something else to do with it.
    void stopHint();
    /// A tap on it, once it is awake: it dances for a while, and says who it is. Meanwhile it does not hear another one.
    void answerTap();
    /// Where strokes are still missing; for hands and for children in tests.
    std::vector<Vec2> missing() const { return pathVerifier.remaining(); }

    /// With who drives a car, once it has woken up.
    Rect wholeFigure() const;
    /// Of that, what has been opened so far.
    Rect openParts() const;

    void frame() override;
    void keep() override;
    void disabled() override;

private:
    void open(int index);
    /// Nothing is left to colour, but it has not begun to wake up.
    bool isAboutToWake() const;
    void keepColours() const;
    Rect withDriver(Rect part) const;
    std::vector<std::vector<Vec2>> missingLines() const;
    void recordStroke(Vec2 place);
    void eraseStroke(Vec2 place);
    void checkCompletion();
    void showWay();
    Routine complete();
    Routine fallBackAsleep();
    void showFace();
    void showThing();
    void beGlad(PartSheet& part);
    void laugh();

    Ref<StudioCharacter> character;
    bool canSave = true, isFinished = false;
    bool isTouched = false;    ///< since it woke up
    bool showsCrayon = false;  ///< what the hand does for who has an eraser
    std::vector<Ref<PartSheet>> parts;
    PathVerifier pathVerifier;
    Call autoProgress, dance;
    float resting = 0, seriousFor = 0;  ///< seconds since the last stroke, and the last laugh
};

class WakeTap : public SceneTap {
public:
    COMPONENT(WakeTap, SceneTap)

protected:
    void answer() override { get<DrawableCharacter>()->answerTap(); }
};

}  // namespace colouring_studio
