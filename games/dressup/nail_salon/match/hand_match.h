#pragma once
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
/// what lies on it, one kind after the other. A thing that is laid near its place slips into it, also into its size and colour.
class HandMatch : public Manager {
public:
    MANAGER(HandMatch, Manager, goalPlace, goalFrame, nailRef, freePanel, matchPanel, toolRow, stars, coinPop, coinScore, smileys,
            coin, menuButton, cheer, fits, clap, coinPopSound)
    OPERATIONS(HandMatch, goToMainMenu)
    Ref<Object> goalPlace;               ///< of the finished hand
    Ref<CloserLook> goalFrame, nailRef;  ///< around it, and around its nail, beside the one that is open
    Ref<Object> freePanel, matchPanel;   ///< the choices of the free design, and what the match has instead
    Ref<Object> toolRow;
    std::vector<Ref<Object>> stars;  ///< one lights up for each finished nail
    Ref<Object> coinPop;
    Ref<Text> coinScore;
    std::vector<Ref<Object>> smileys;  ///< fly to the `coin`
    Ref<Object> coin, menuButton;
    AudioClip cheer, fits, clap, coinPopSound;

    bool isNailComplete = false;
    int nailMatchingProgress = 0;

    /// The palette with the paint that a nail asks for, and which one that is.
    static std::pair<NailPalette::Kind, int> paintIn(const NailData& nail);
    void goToMainMenu();
    void created() override;
    void started() override;

private:
    enum Step { paint, things, done };
    void layOutGoal();
    void copyNail(const Ref<Nail>& to, const NailData& from) const;
    const NailData& wanted() const;
    void revealNext();
    std::vector<Ref<Decoration>> loose(int index) const;
    Texture paintOf(const NailData& nail) const;
    void nailOpened();
    void nailClosed();
    void checkColour();
    void nextKind();
    bool isLaid(const DecorationData& item) const;
    bool took(int index);
    void letGo(Ref<Decoration> which);
    void settle(Goal& goal, Ref<Decoration> piece);
    Routine finishNail();
    Routine clapHands();
    Routine showOff();
    Routine reward();
    HelpingHand::Move nextMove();

    Ref<Object> goalHand;
    std::vector<Ref<Nail>> goalNails;
    std::vector<bool> isComplete;
    std::vector<Goal> goals;  ///< of the kind that is being laid
    Step step = paint;
    int kind = -1;  ///< into the order of kinds
};

}  // namespace nail_salon
