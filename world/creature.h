#pragma once
#include "engine/figure.h"
#include "world/spot.h"

/// A figure that lives in a world: it is carried like a thing, and breathes, looks, eats, laughs and talks. It needs a figure.
class Creature : public Movable {
public:
    COMPONENT(Creature, Movable, voice, bones)
    /// Whose voice it has, `dara`, or the one sound that it makes: `woof`. Without it that of its figure.
    std::string voice;
    FigureName bones;  ///< what an x-ray shows of it; without it that of everybody

    /// Plays an action in the posture that it is in: `does("happy")`. What its figure does not know it leaves out. Who laughs in
    /// bed sleeps on after that: in each place one goes on with what one does there.
    void does(const std::string& action);
    /// Whether anybody knows it.
    static bool isAction(const std::string& name);
    /// One of the moods of all voices: hello, happy, laugh, yum, no, sad, surprised.
    void say(const std::string& mood) const;
    /// Giggles, and is heard.
    void laugh();
    /// Shows a joy or a sorrow for a moment.
    void feel(const std::string& action);
    virtual void eat(Movable& food);
    bool isEating() const { return meal.isRunning(); }
    /// Does something that joy over a gift or a new place would break into.
    virtual bool isBusy() const { return isEating(); }
    /// What its movements begin with, as it sits, stands, holds or carries; it follows from where it is.
    virtual std::string posture() const { return ""; }

    void created() override;
    std::string mistakeInScene() const override;

protected:
    /// After the last bite, also of somebody who was carried off meanwhile.
    virtual void fed(bool /*isWished*/) {}
    void landed(Ground&) override;
    void arrived(Spot&) override;
    void loadChanged() override;
    void moved() override;

private:
    void reachEyes();
    void takePosture();
    /// With what one does in this place, once that is over.
    void goOn();
    void react(std::vector<const char*> actions);
    Routine chew(std::optional<bool> isWished);
    RoutineHandle meal;
    bool wearsGlasses = false;
    std::string taken;  ///< the posture that its figure is in
    std::string felt;   ///< the state in which it shows what it feels, as long as it does nothing else
    Call feeling;
};

/// Somebody on two legs, who sits on chairs and holds things in a hand.
class Person : public Creature {
public:
    COMPONENT(Person, Creature)
    std::string posture() const override;
};

class Animal : public Creature {
public:
    COMPONENT(Animal, Creature)
};
