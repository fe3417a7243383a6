#pragma once
#include "core/motion/places.h"
#include "petcare/dress/dress_maker.h"

namespace dress_decoration {

/// The child makes any dress it likes. The pet stands behind it meanwhile, as if it wore it, and then shows it on a stage.
class SceneManagerDressDecoration : public DressMaker {
public:
    MANAGER(SceneManagerDressDecoration, DressMaker, nextButton, previousButton, gamesButton, buttonPanel, glow, shoe, podium,
            legs, fitting, catwalk, places, admirers)
    OPERATIONS(SceneManagerDressDecoration, nextButtonClick, previousButtonClick, babyButtonClick)
    Ref<Object> nextButton, previousButton;
    Ref<Object> gamesButton;  ///< in the corner, until the last step has its own
    Ref<Object> buttonPanel;  ///< of the last step
    Ref<Object> glow;
    Ref<Hanger> shoe;                ///< the chosen shoes
    Ref<Object> podium;              ///< where they stand
    Ref<Object> legs;                ///< below the dress in the making
    Ref<Object> fitting;             ///< where the pet tries them on, and how large it is there
    Ref<Object> catwalk;             ///< where it shows the finished dress
    Ref<Places> places;              ///< one for each step
    std::vector<Ref<Pet>> admirers;  ///< other pets, who want just the same one

    void dressSelect(int index) override;
    void colourSelect(int index) override;
    void selectShoe(int index) override;
    void took(Ref<DressOrnament> ornament) override;
    void nextButtonClick();
    void previousButtonClick();
    /// The pet keeps the dress on.
    void babyButtonClick();
    void started() override;

protected:
    void cutOut() override;

private:
    void goTo(DressStep next);
    bool canGoOn() const;
    HelpingHand::Move nextMove() const;
    Routine comeOut();
    void letPetGo(Vec2 place, float size);
    RoutineHandle walking;
    int colours = 0;  ///< that were tried
    bool canClick = true;
    Vec2 home;
    float homeSize = 1;
};

}  // namespace dress_decoration
