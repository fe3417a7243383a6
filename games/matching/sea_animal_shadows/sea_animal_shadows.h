#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace sea_animal_shadows {

/// A sea animal that looks for its shadow. Until that is there it is only ticklish.
class SeaAnimal : public ThingWithPlace {
public:
    COMPONENT(SeaAnimal, ThingWithPlace)
    Ref<Animator> figure;
    Ref<Drop> shadow;

    void created() override;
    void pressed() override;
    void released() override;
    Ref<Object> ownPlace() const override;

private:
    void moveOut();
};

/// The bag of food, which swings when it is touched.
class FoodBag : public SceneTap {
public:
    COMPONENT(FoodBag, SceneTap, rustle)
    AudioClip rustle;

protected:
    void answer() override;
};

/// Dara brings food to five animals, and each finds its shadow; then she swims on to the next reef.
class SeaAnimalShadowsGame : public MiniGameManager {
public:
    MANAGER(SeaAnimalShadowsGame, MiniGameManager, dara, shadowPictures, animalTemplates, shadows, rowPlaces, shoal, foodBag,
            hours, landmarks, landmarkPictures, bubbleSound, popSound, moveSound)
    Ref<Object> dara;
    std::vector<Picture> shadowPictures;
    std::vector<Ref<Object>> animalTemplates;  ///< the animals, in the order of their shadows
    std::vector<Ref<SeaAnimal>> animals;
    std::vector<Ref<Drop>> shadows;
    std::vector<Vec2> rowPlaces;  ///< the places of the row, from left to right
    Ref<Object> shoal, foodBag;
    std::vector<Ref<Object>> hours;         ///< the water of the second and third round
    std::vector<Ref<Sprite>> landmarks;     ///< here, and at the next reef
    std::vector<Picture> landmarkPictures;  ///< one for each round
    AudioClip bubbleSound, popSound, moveSound;

    void started() override;
    void shadowFound(Ref<SeaAnimal> last);

private:
    Routine begin(float coming);
    Routine swimOn();
    Routine leave();
    void deal();
    Ref<SeaAnimal> create(int kind);
    std::vector<Vec2> row() const;
    void showShadows();
    Routine strewFood(float untilGoing);
};

}  // namespace sea_animal_shadows
