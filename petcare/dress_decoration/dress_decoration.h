#pragma once
#include "core/motion/places.h"
#include "core/motion/steered.h"
#include "engine/line_drawing.h"
#include "petcare/dress/dress_maker.h"

namespace dress_decoration {

/// Another pet on the stage. It longs for a dress like the one that the child has made, and gets it.
class Admirer : public Component {
public:
    COMPONENT(Admirer, Component, dancer, pet, legs, feet, wish)
    Ref<Animator> dancer;
    Ref<Pet> pet;
    Ref<Object> legs;  ///< below the dress
    Ref<Figure> feet;
    Ref<Object> wish;  ///< what it thinks of

    /// It thinks of one with a colour, a pattern and ornaments of its own: those that come so far behind the chosen ones.
    void longFor(const Ref<Dress>& design, int howFar);
    void wear(const Garment& shoes);

private:
    Ref<Dress> own;
};

/// The child makes any dress it likes. The pet stands behind it meanwhile, as if it wore it, and then brings it to others on a
/// stage, until all dance in it.
class SceneManagerDressDecoration : public DressMaker {
public:
    MANAGER(SceneManagerDressDecoration, DressMaker, nextButton, previousButton, gamesButton, buttonPanel, glow, model, dancer,
            legs, feet, echo, echoes, patternEchoes, flash, spray, places, admirer, hats, chalk)
    OPERATIONS(SceneManagerDressDecoration, nextButtonClick, previousButtonClick, babyButtonClick)
    Ref<Object> nextButton, previousButton;
    Ref<Object> gamesButton;  ///< that all small games have; here the last step has its own
    Ref<Object> buttonPanel;  ///< of the last step
    Ref<Object> glow;
    Ref<Steered> model;                  ///< the pet and its dress, which go together
    Ref<Animator> dancer;                ///< lets it dance
    Ref<Object> legs;                    ///< below the dress
    Ref<Figure> feet;                    ///< wear the shoes
    Ref<Object> echo;                    ///< a template: what was chosen comes again, large
    Ref<Object> echoes;                  ///< the places around the pet where it does
    std::vector<Picture> patternEchoes;  ///< for each pattern
    Ref<Object> flash;                   ///< of a photographer
    Ref<Object> spray;                   ///< of what lies on the dress
    Ref<Places> places;                  ///< the dress calls them
    Ref<Admirer> admirer;                ///< a template
    std::vector<Picture> hats;           ///< for all who dance in the end
    Ref<LineDrawing> chalk;              ///< where the scissors go, as long as the child lets them

    void dressSelect(int index) override;
    void colourSelect(int index) override;
    void patternSelect(int index) override;
    void selectShoe(int index) override;
    void took(Ref<DressOrnament> ornament) override;
    void nextButtonClick();
    void previousButtonClick();
    /// The pet keeps the dress on.
    void babyButtonClick();
    void started() override;
    /// On the stage each finger takes a photograph.
    void frame() override;

protected:
    void cutOut() override;
    void guideScissors(const std::vector<Vec2>& way, Tween going) override;

private:
    void goTo(DressStep next);
    bool canGoOn() const;
    HelpingHand::Move nextMove() const;
    Routine comeOut();
    Vec2 placeInRow(size_t which) const;
    void bringDressTo(const Ref<Admirer>& who);
    void dance();
    void danceTogether();
    void putHatOn(Vec2 place);
    void endShow();
    /// The pet dances, and the place around it turns into that of what was chosen.
    void answer(int choice, const Picture& echo = {});
    void surroundWith(const Picture& picture);
    void letPetGo(Vec2 place, float size);
    void snip();
    Tween cutting;
    float momentum = 0, stood = 0;  ///< seconds that the scissors still go on, and that nobody has helped them
    RoutineHandle walking;
    bool isOnStage = false;
    std::vector<Ref<Admirer>> admirers;  ///< on the stage, from left to right
    size_t dressed = 0;                  ///< of them
    size_t dances = 0, hatsGiven = 0;
    int colours = 0;      ///< that were tried
    int calledPlace = 0;  ///< the one that belongs to the latest choice
    bool canClick = true;
    Vec2 home, placeOfPrevious;
    float homeSize = 1;
};

}  // namespace dress_decoration
