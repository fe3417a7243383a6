#pragma once
#include "engine/game.h"
#include "engine/repertoire.h"

class Figure;

/// The text of an animator's own movements: `movements="oven"` means `oven.movements.txt` beside the scene.
struct MovementsName {
    std::string path;
};
template <>
struct FieldType<MovementsName> {
    static void read(const FieldReader& from, MovementsName& to);
};

/// The name of what an animator plays: `if (animator->state() == "sleep")`.
class StateName {
public:
    const std::string& operator()() const { return name; }

private:
    friend class Animator;
    friend struct FieldType<StateName>;
    std::string name;
};
template <>
struct FieldType<StateName> {
    static void read(const FieldReader& from, StateName& to);
};

/// Plays movements by the names of their states: those of the figure on its object, and those that a text tells of the
/// objects below it, see `movement.h`. It never moves its own object, only what is seen of it.
class Animator : public Component {
public:
    COMPONENT(Animator, Component, movements, state, rest, speed)
    OPERATIONS(Animator, play, playAnew, raise, lower, reset)

    MovementsName movements;
    StateName state;
    StateName rest;  ///< where one-shots of figures go back to: unless said otherwise the first state, or `idle`
    float speed = 1;

    /// Asking for the state that still runs changes nothing; one that has ended starts anew.
    void play(std::string name) { playFrom(name, 0); }
    /// From a moment of it on, in seconds.
    void playFrom(const std::string& name, float seconds) { start(name, seconds, seconds > 0); }
    /// Once more from its beginning, also while it still runs: so every stroke of a drum is seen.
    void playAnew(const std::string& name) { start(name, 0, true); }
    bool knows(const std::string& name) const { return repertoire().find(name) != nullptr; }
    const Repertoire& repertoire() const;  ///< all it can play
    /// In seconds, of the state that is played; 0 if there is none.
    float length() const;
    /// 1 at its end, and on from there: after two and a half rounds it is 2.5.
    float progress() const;
    /// Never, for one that goes round.
    bool hasEnded() const;

    /// Some states are played as long as a flag is up.
    void raise(std::string flag) { setFlag(flag, true); }
    void lower(std::string flag) { setFlag(flag, false); }
    void setFlag(const std::string& flag, bool isUp);

    /// All is as the scene had it, and the state it rests in begins.
    void reset();

    Animator();
    ~Animator() override;
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    friend struct FieldType<MovementsName>;
    friend struct FieldType<StateName>;
    struct Part;

    const Repertoire::State* resting() const;
    void start(const std::string& name, float seconds, bool isAnew);
    void begin(const Repertoire::State* next, double seconds, bool callsFromStart = false);
    void keepUp();
    void step();
    static void stepAll();
    static const bool isInFrame;
    void callBetween(double before, double now);
    void show();
    void moveFigure(Figure& figure, float keyTime, bool isFirst);
    void showObjects(float keyTime, bool isFirst);
    Part& partAt(const std::string& path);

    mutable const Repertoire* known = nullptr;
    mutable const void* knownFor = nullptr;  ///< its figure may become another one
    const Repertoire* playedFrom = nullptr;
    const Repertoire::State* playing = nullptr;
    const Repertoire::State* told = nullptr;  ///< the part of a story that the figure is in
    double time = 0;                          ///< since the state began
    double called = 0;                        ///< up to when keys have made their calls
    float blending = 1;                       ///< how much of the way from the state before has been gone
    bool isNew = false;
    std::vector<std::string> flags;
    std::vector<std::unique_ptr<Part>> parts;
};
