#pragma once
#include <array>
#include <optional>

#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/until_closed.h"
#include "games/arcade/party/party_manager.h"
#include "games/arcade/party/side_hint.h"

namespace pizza_snatching {

/// Turns by itself.
class RotatePizza : public Component {
public:
    COMPONENT(RotatePizza, Component, rotatingSpeed)
    float rotatingSpeed = 1.3f;
    void frame() override { object().setLocalTurn(object().localTurn() + 40 * rotatingSpeed * frameSeconds()); }
};

/// A side's whole half: a touch anywhere lets its hand snatch.
class GrabArea : public Component {
public:
    COMPONENT(GrabArea, Component, side)
    int side = 0;
    void pressed() override;
};

/// What lies in the middle of the pizza. It is ticklish, and looks after each slice that is taken.
class PizzaFace : public Component {
public:
    COMPONENT(PizzaFace, Component, face, rest, giggles, surprised)
    Ref<Sprite> face;
    Picture rest, giggles, surprised;
    void tickle();
    void lookAfter(int side);

private:
    void show(const Picture& mood, float towards);
    void calm();
};

/// A pizza turns between two hands. Who has snatched more of its slices gets a star; the first side with five stars wins.
class PizzaSnatchingParty : public PartyManager {
public:
    MANAGER(PizzaSnatchingParty, PartyManager, handPictures, hands, upArrows, downArrows, plates, sliceCounts, progress,
            filledStar, cutlery, holder, pizzaTemplate, recipes, face, hints, grabSound, pickSound, slideSound, munchSound)
    std::vector<Picture> handPictures;  ///< the left side's hands, then the same ones for the right side
    std::vector<Ref<Sprite>> hands;
    std::vector<Ref<Button>> upArrows, downArrows;
    std::vector<Ref<Object>> plates;  ///< for what each side has snatched
    std::vector<Ref<Text>> sliceCounts;
    std::vector<Ref<Object>> progress;  ///< rows of stars
    Picture filledStar;
    std::vector<Ref<Object>> cutlery;  ///< comes in from the edges of the table
    Ref<Object> holder, pizzaTemplate;
    std::vector<Picture> recipes;  ///< three kinds of slices for each pizza, one pizza after the other
    Ref<PizzaFace> face;
    std::vector<Ref<SideHint>> hints;
    AudioClip grabSound, pickSound, slideSound, munchSound;

    std::array<int, 2> chosenHands{};
    int sliceCount[2] = {0, 0};  ///< slices of this pizza

    void started() override;
    void frame() override;
    void beginAgain() override;
    void changeHand(int side, int steps);
    void snatch(int side);
    std::vector<Ref<Object>> slices() const;

protected:
    int goal() const override { return 5; }
    void playersChosen() override;
    void beginPlay() override;
    void endPlay() override;

private:
    Routine serve();
    Routine reach(int side);
    Routine keep(int side, Ref<Object> slice);
    /// Both friends have what lies before them.
    void eatUp();
    Routine nextPizza();
    void takeSlice(int side);
    void bake();
    void showHand(int side);
    void countSlices(int side, int count);
    void startComputer() { every(0.8f, randomFloat(1, 3), &PizzaSnatchingParty::computerSnatches); }
    void computerSnatches() { snatch(1); }
    int kinds() const { return static_cast<int>(handPictures.size()) / 2; }

    static inline UntilClosed<std::optional<std::array<int, 2>>> keptHands;  ///< for the same children, who play again
    bool canGrab[2] = {false, false};
    Ref<Object> pizza;
    size_t baked = 0;
    bool isPizzaThere = false;  ///< a pizza is in play
};

}  // namespace pizza_snatching
