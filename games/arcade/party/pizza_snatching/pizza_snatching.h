#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "games/arcade/party/party_manager.h"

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
            filledStar, cutlery, pizzaContainer, pizzaSlices, recipes, face, arrowTemplate, hintArrowPlaces, maxTimeWithoutClick,
            pizzaGrabSound, pizzaPickedSound, appearingSound, munchSound)
    std::vector<Picture> handPictures;  ///< the left side's hands, then the same ones for the right side
    std::vector<Ref<Sprite>> hands;
    std::vector<Ref<Button>> upArrows, downArrows;
    std::vector<Ref<Object>> plates;  ///< which have the numbers of slices on them
    std::vector<Ref<Text>> sliceCounts;
    std::vector<Ref<Object>> progress;  ///< rows of stars
    Picture filledStar;
    std::vector<Ref<Object>> cutlery;  ///< comes in from the edges of the table
    Ref<Object> pizzaContainer, pizzaSlices;
    std::vector<Picture> recipes;  ///< three kinds of slices for each pizza, one pizza after the other
    Ref<PizzaFace> face;
    Ref<Object> arrowTemplate;
    std::vector<Ref<Object>> hintArrowPlaces;
    float maxTimeWithoutClick = 10;  ///< seconds until a hand shows where to touch
    AudioClip pizzaGrabSound, pizzaPickedSound, appearingSound, munchSound;

    int handIndex[2] = {0, 0};
    int starCount[2] = {0, 0};  ///< slices of this pizza

    void started() override;
    void frame() override;
    void changeHandSprite(bool isUpArrowClicked, int side);
    void pickPizza(int side);
    std::vector<Ref<Object>> slices() const;

protected:
    int goal() const override { return 5; }
    void playersChosen() override;
    void beginPlay() override;
    void endPlay() override;

private:
    Routine serve();
    Routine reach(int side);
    Routine eat(int side, Ref<Object> slice);
    Routine createNewPizza();
    void pizzaDetectionMethod(int side);
    void bake();
    void showHand(int side);
    void countSlices(int side, int count);
    void startComputer() { every(0.8f, randomFloat(1, 3), &PizzaSnatchingParty::computerPicks); }
    void computerPicks() { pickPizza(1); }
    void spawnHint(int side);
    int kinds() const { return static_cast<int>(handPictures.size()) / 2; }

    bool canGrab[2] = {false, false};
    Ref<Object> pizza;
    size_t baked = 0;
    bool shouldCreatePizza = false;  ///< a pizza is in play
    Ref<Object> hint[2];
    float currentTimeWithoutClick[2] = {0, 0};
};

}  // namespace pizza_snatching
