#pragma once
#include "core/motion/places.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "games/arcade/party/party_manager.h"

namespace pizza_snatching {

/// How the slices of a pizza go round: all together, upright as on a big wheel, in an eight, diving below the ice, or around the
/// face as planets do.
enum class Way { Together, BigWheel, Eight, Diving, Planets };

/// Its slices go round by themselves.
class RotatePizza : public Component {
public:
    COMPONENT(RotatePizza, Component, rotatingSpeed, way)
    float rotatingSpeed = 1.3f;
    Way way = Way::Together;
    void started() override;
    void frame() override;

private:
    struct Seat {
        Ref<Object> slice;
        float angle = 0, size = 1;
        int number = 0;
    };
    void carry(const Seat& seat) const;
    std::vector<Seat> seats;
    float angle = 0;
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

/// A pizza turns between two hands. Who has snatched more of its slices gets a star; the first side with five stars wins,
/// and then both pull at the largest pizza until it snaps. What each friend has eaten is seen in its belly.
class PizzaSnatchingGameManager : public PartyManager {
public:
    MANAGER(PizzaSnatchingGameManager, PartyManager, places, handSprite, hands, upArrows, downArrows, plates, cutlery, board,
            boards, ways, sways, pizzaContainer, cheese, pizzaSlices, giantSlices, recipes, face, rider, riders, taste, tastes,
            joke, jokes, breath, breaths, hats, hintArrowPrefab, hintArrowPos, maxTimeWithoutClick, pizzaGrabSound,
            pizzaPickedSound, appearingSound, munchSound, stretchSound, puffSound)
    Ref<Places> places;               ///< of all pizzas but the first, which is eaten in the kitchen
    std::vector<Picture> handSprite;  ///< the left side's hands, then the same ones for the right side
    std::vector<Ref<Sprite>> hands;
    std::vector<Ref<Button>> upArrows, downArrows;
    std::vector<Ref<Object>> plates;
    std::vector<Ref<Object>> cutlery;  ///< comes in from the edges of the table
    Ref<Sprite> board;
    std::vector<Picture> boards;  ///< below each pizza, as it fits the place
    std::vector<Way> ways;        ///< no two pizzas are snatched in the same way
    std::vector<Vec2> sways;      ///< how far each goes to and fro there: on waves, over the ice
    Ref<Object> pizzaContainer, pizzaSlices;
    Ref<Object> cheese;            ///< holds the halves of the last pizza together
    Ref<Object> giantSlices;       ///< of the later pizzas: three, and who gets two of them has won
    std::vector<Picture> recipes;  ///< three kinds of slices for each pizza, one pizza after the other
    Ref<PizzaFace> face;
    Ref<Object> rider;               ///< sits on a slice, and stays with the side that snatches it
    std::vector<FigureName> riders;  ///< one for each pizza
    Ref<Object> taste;               ///< rises from whoever has a mouthful,
    std::vector<Picture> tastes;     ///< and looks different after each pizza
    Ref<Object> joke;                ///< lies on one slice of each pizza,
    std::vector<Picture> jokes;      ///< a pepper, soap, ice,
    Ref<Object> breath;              ///< and whoever eats that has it come out of the mouth again
    std::vector<Picture> breaths;    ///< as fire, bubbles, snow
    std::vector<Picture> hats;       ///< that both friends wear at each pizza
    Ref<Object> hintArrowPrefab;
    std::vector<Ref<Object>> hintArrowPos;
    float maxTimeWithoutClick = 5;  ///< seconds until a hand shows where to touch
    AudioClip pizzaGrabSound, pizzaPickedSound, appearingSound, munchSound, stretchSound, puffSound;

    int handIndex[2] = {0, 0};
    int starCount[2] = {0, 0};  ///< slices of this pizza
    Ref<Object> funnySlice;     ///< the one with the joke

    void started() override;
    void frame() override;
    void changeHandSprite(bool isUpArrowClicked, int side);
    void pickPizza(int side);
    void pull(int side);
    bool isPulling = false;  ///< both hold on to the last pizza
    std::vector<Ref<Object>> slices() const;

protected:
    int goal() const override { return 5; }
    void playersChosen() override;
    void beginPlay() override;
    void endPlay() override;
    Routine feast() override;
    void scored(int side) override;
    std::string scoreText(int) const override { return ""; }

private:
    Ref<Object> sliceBefore(int side) const;
    Ref<Object> sliceBeside(Ref<Object> slice) const;
    void take(int side, Ref<Object> slice, float delay);
    Routine serve();
    Routine reach(int side);
    Routine eat(int side, Ref<Object> slice, float delay);
    void growBelly(int side);
    void snap();
    Routine createNewPizza();
    void putOnHats();
    void putRiderOn(Ref<Object> slice);
    void putJokeOn(Ref<Object> slice);
    void puffOut(int side);
    void joinFans(int side);
    void pizzaDetectionMethod(int side);
    void bake();
    void showHand(int side);
    void takeOtherHands();
    void sway();
    void startComputer() { every(0.8f, randomFloat(1, 3), &PizzaSnatchingGameManager::computerPicks); }
    void computerPicks() { pickPizza(1); }
    void spawnHint(int side);
    int kinds() const { return static_cast<int>(handSprite.size()) / 2; }

    bool canGrab[2] = {false, false};
    int snatched[2] = {0, 0}, eaten[2] = {0, 0};  ///< in the whole game
    Ref<Object> pizza;
    size_t baked = 0;
    float time = 0;         ///< in which this pizza has been in play
    Ref<Figure> passenger;  ///< of this pizza, as long as it rides
    std::vector<Ref<Figure>> fans[2];
    int pulls = 0;
    Vec2 unstretched;                ///< size of the last pizza
    bool shouldCreatePizza = false;  ///< a pizza is in play
    Ref<Object> hint[2];
    float currentTimeWithoutClick[2] = {0, 0};
};

}  // namespace pizza_snatching
