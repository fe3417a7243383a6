#pragma once
#include "petcare/dress/dress_maker.h"

namespace dress_decoration {

/// The child makes any dress it likes. The pet peeps round its screen meanwhile, and then comes out in it.
class DressDecorationGame : public DressMaker {
public:
    MANAGER(DressDecorationGame, DressMaker, nextButton, previousButton, gamesButton, shoe, podium)
    OPERATIONS(DressDecorationGame, playNext, playPrevious, keepDress)
    Ref<Object> nextButton, previousButton;
    Ref<Object> gamesButton;  ///< in the corner, until the last step has its own
    Ref<Hanger> shoe;         ///< the chosen shoes
    Ref<Object> podium;       ///< where they stand

    void dressSelect(int index) override;
    void colourSelect(int index) override;
    void selectShoe(int index) override;
    void playNext();
    void playPrevious();
    /// The pet keeps the dress on.
    void keepDress();
    void started() override;

protected:
    void cutOut() override;

private:
    void goTo(DressStep next);
    bool canGoOn() const;
    bool isTried() const;
    HelpingHand::Move nextMove() const;
    Routine comeOut();
    Routine goBack();
    void walk(Vec2 place, float size);
    RoutineHandle walking;
    int colours = 0;  ///< that were tried
    bool canClick = true;
    Vec2 home;
    float homeSize = 1;
};

}  // namespace dress_decoration
