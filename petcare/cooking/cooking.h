#pragma once
#include "core/drag/tool.h"
#include "core/hint_hand/helping_hand.h"
#include "petcare/pet_room.h"

/// Something on a panel that the child carries to where it is wanted: a bib to the pet, what is needed to a work table. There is
/// always another one on the panel.
class Offer : public Drag {
public:
    COMPONENT(Offer, Drag, colour)
    Colour colour;  ///< of what it becomes
    void created() override;
    void enabled() override;
    void released() override;

private:
    Vec2 place;  ///< on its panel
};

/// A row of offers, or several below each other.
class OfferRow : public Component {
public:
    COMPONENT(OfferRow, Component, pictures, colours, columns, pace, size)
    std::vector<Picture> pictures;  ///< drawn as large as they become on the table
    std::vector<Colour> colours;
    int columns = 5;
    Vec2 pace{1.95f, 1.75f};
    float size = 1.65f;  ///< of the largest side on the panel
    void created() override;
};

/// What is ready on a work table and has to be carried on there.
class Portion : public Drag {
public:
    COMPONENT(Portion, Drag)
    void released() override;
};

/// Carried to the mouth, it loses a bite each time, if the pet wants it.
class HeldMeal : public Tool {
public:
    COMPONENT(HeldMeal, Tool, dish, bites, tip)
    Ref<Object> dish;                ///< its button on the menu
    std::vector<Ref<Object>> bites;  ///< holes in its picture
    Vec2 tip;                        ///< where it is bitten, as seen from where it is held
    size_t bitesTaken = 0;
    bool canEat = true;  ///< in this press
    int refusals = 0;    ///< how often it was refused

    void enabled() override;
    void pressed() override;

protected:
    void work() override;
    void rest() override;

private:
    void meetMouth();
    void bite();
    bool wasRefused = false;
};

/// Something is made here, step by step.
class WorkTable : public Component {
public:
    struct Step {
        /// What is tapped. With an animator of its own it acts, and leaves when it is done.
        Ref<Object> thing;
        Ref<Object> panel;                  ///< where it has to be chosen from before that
        std::vector<Ref<Sprite>> pictured;  ///< look like what was chosen
        std::vector<Ref<Visual>> tinted;    ///< have its colour as soon as it is used
        Ref<Visual> below;                  ///< looks like the first of them did before, under it
        std::string state;                  ///< what the thing shows then, or the table; without one all is ready
        AudioClip sound;
        float soundAfter = 0;  ///< so many seconds, when it is seen
        bool lasts = false;    ///< the sound goes on as long as it takes
        float seconds = 1;
        Ref<Object> goal;         ///< the thing is carried there instead of tapped
        bool isAtOnce = false;    ///< begins with the drop, without a tap
        bool isFinal = false;     ///< once it is done, nobody goes back behind it
        bool isRepeated = false;  ///< can be done again until the next thing is tapped
        Ref<Object> adds;         ///< is there when it is done
        int mark = -1;            ///< of the room's bar
        RECORD(Step, thing, panel, pictured, tinted, below, state, sound, soundAfter, lasts, seconds, goal, isAtOnce, isFinal,
               isRepeated, adds, mark)
    };
    COMPONENT(WorkTable, Component, steps, result, nextButton, previousButton)
    OPERATIONS(WorkTable, tapped, goOn, goBack)
    std::vector<Step> steps;
    Ref<Object> result;
    /// With them the child goes on by itself, and can choose anew before that.
    Ref<Object> nextButton, previousButton;

    void open();
    /// It is from the panel of this step, and not from one that is just leaving.
    bool awaits(const Offer& offer) const;
    void put(const Offer& offer);
    void tapped();
    /// The thing was let go here. False if it does not belong there.
    bool carried(Vec2 place);
    /// Enough was done with what is on the panel and is not an offer.
    void chosen();
    void goOn();
    void goBack();
    const Step& step() const { return steps.at(current); }
    /// What it waits for; `target` is where things go from its panels, by default where they will stand.
    HelpingHand::Move nextMove(Ref<Object> target = nullptr) const;
    bool isBusy = false;

private:
    void begin(size_t next);
    void act();
    void done();
    Tween sliding;
    Vec2 home;
    void showArrows();
    void leave();
    size_t current = 0;
    Colour chosenColour;
    std::vector<bool> isSelected;
    std::vector<Vec2> places;  ///< of the things of the steps
};

/// A room where something is made and eaten.
class CookingRoom : public PetRoom {
public:
    MANAGER(CookingRoom, PetRoom, help)
    Ref<HelpingHand> help;

    /// The child lets something go. False if it does not belong there.
    virtual bool take(const Offer& offer) = 0;
    /// The work table has to be given something from this panel, or no more.
    virtual void choose(Ref<Object> panel, bool isFirst) = 0;
    /// A work table is ready; `result` is what came of it.
    virtual void made(Ref<Object> result) = 0;
    virtual bool wants(const Ref<Object>&) const { return true; }
    virtual void bitten(const HeldMeal&) {}
    /// The pet was given what it does not want.
    virtual void refused() {}
    virtual void eaten() = 0;
    bool isAtMouth(Vec2 place) const;  ///< anywhere on the face
    void backToRest() { baby->play("idle"); }
};
