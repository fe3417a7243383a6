#pragma once
#include "core/hint_hand/bare_spot.h"
#include "engine/interface/rows.h"
#include "engine/text.h"
#include "games/dressup/nail_salon/free_design.h"
#include "games/dressup/nail_salon/match/closer_look.h"
#include "games/dressup/nail_salon/match/levels.h"

namespace nail_salon {

/// Where something belongs on the open nail: seen as its pale picture, as large as it has to be.
struct Goal {
    DecorationData item;
    Ref<Decoration> ghost;
    Ref<Decoration> partner;  ///< lies there now
};

/// The match: one hand of the guest is finished, and the other wants to look the same. Nail by nail first comes the paint, then
/// what lies on it, one kind after the other. A thing that comes near its place slips into it. Then the child slides it to its
/// size, and to its colour if it takes one. What belongs nowhere lies about until its kind is done. A nail that is left before it
/// is finished is blank again.
class HandMatch : public Manager {
public:
    MANAGER(HandMatch, Manager, goalPlace, goalFrame, nailGoal, matchPanel, handTabs, handTools, unneeded, slideGoal,
            nailQuestion, handQuestion, shop, stars, progress, toHand, rewardPanel, purse, smileys, purseSmiley, menuButton,
            cheer, fits, rewardSound)
    OPERATIONS(HandMatch, goToMainMenu, leaveHand, leaveNail)
    Ref<Object> goalPlace;                   ///< of the finished hand
    Ref<CloserLook> goalFrame, nailGoal;     ///< around it, and around its nail, beside the one that is open
    Ref<Object> matchPanel;                  ///< what is around the hand in a match alone
    Ref<Row> handTabs;                       ///< of the free design
    Ref<Object> handTools;                   ///< where they lie here
    std::vector<Ref<Object>> unneeded;       ///< of the free design, and what would stand behind the goal
    Ref<Object> slideGoal;                   ///< marks on a slider where its knob belongs
    Ref<Object> nailQuestion, handQuestion;  ///< whether to leave what is not finished
    Ref<Object> shop;
    Ref<Object> progress, toHand;    ///< panel below a finished nail, and its button
    std::vector<Ref<Object>> stars;  ///< on it: one lights up for each of them
    Ref<Object> rewardPanel;
    Ref<Text> purse;
    std::vector<Ref<Object>> smileys;  ///< fly to the `purseSmiley`
    Ref<Object> purseSmiley, menuButton;
    AudioClip cheer, fits, rewardSound;

    bool isNailDone = false;
    int finishedNails = 0;

    /// Asks first if some nails are done, but not all.
    void goToMainMenu();
    void leaveHand();
    void leaveNail();
    void created() override;
    void started() override;
    void frame() override;

private:
    enum Step { paint, things, size, colour, done };
    void layOutGoal();
    void lookOutBelowGoal();
    void copyNail(const Ref<Nail>& to, const NailData& from) const;
    Ref<Decoration> lay(const DecorationData& item, const Ref<Nail>& on) const;
    const NailData& wanted() const;
    Goal* nextGoal();
    void revealNext();
    std::vector<Ref<Decoration>> loose() const;
    void nailOpened();
    void nailClosed();
    bool asksBeforeLeaving();
    void lookedCloser();
    std::function<bool(int x, int y)> lacksPaint() const;
    void checkColour();
    void chooseStroke();
    void nextKind();
    bool took(int index);
    void layNew(int index);
    void layBeside(const Ref<Decoration>& piece);
    void moved(Ref<Decoration> which);
    void settle(Goal& goal, Ref<Decoration> piece);
    Slider& slider() const;
    void letSlide(Step what);
    void slid();
    void accept();
    Routine finishNail();
    Routine reward();
    HelpingHand::Move nextMove();

    bool isBelowGoal = false;  ///< where the guest looks out
    Ref<Object> goalHand;
    std::vector<Ref<Nail>> goalNails;
    std::vector<bool> isComplete;
    std::vector<Goal> goals;  ///< of the kind that is being laid
    Goal* open = nullptr;     ///< whose piece lies there, but does not look like it yet
    float knob = 0;           ///< where the slider was last
    Step step = paint;
    int kind = -1;  ///< into the order of kinds
    BareSpot strokeBegin, strokeEnd;
    HelpingHand::Move stroke;  ///< between them
};

}  // namespace nail_salon
