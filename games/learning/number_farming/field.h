#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/learning/number_farming/crops.h"

namespace number_farming {

/// A field with a face. Each use of a tool brings it on, from weeds to ripe fruit.
class PlantingArea : public Component {
public:
    COMPONENT(PlantingArea, Component, field, dug, cover, plant, growth, grains, fruitPlaces)
    Ref<Sprite> field;         ///< the soil
    std::vector<Picture> dug;  ///< after each of the first uses
    Ref<Object> cover;         ///< fresh earth around the plant's foot
    Ref<Object> plant;
    Ref<Animator> growth;
    Ref<Object> grains;  ///< its grains lie below it
    std::vector<Ref<GrowingPlace>> fruitPlaces;
    int kind = 0;  ///< of fruit
    int uses = 0;  ///< of tools, so far

    void started() override;
    void pressed() override;
    /// One use of a tool.
    void bringOn();
    /// What its face does while a tool is at work.
    void feel(const std::string& state);

private:
    Routine fertilise();
    Routine growFruit();
    Vec2 plantSize;
};

/// One of the five tools. It hangs above a field and moves up and down with the finger: let go on the field it works there, or
/// it works as long as it is held above it. Then it goes on to the second field.
class FarmTool : public Component {
public:
    COMPONENT(FarmTool, Component, worksWhileHeld, effect, sound, usesNeeded, duration, minY, maxY, secondX, works, tickles)
    bool worksWhileHeld = false;
    Ref<Object> effect;  ///< seen while it works
    AudioClip sound;
    int usesNeeded = 1;     ///< uses that each field needs
    float duration = 1.5f;  ///< seconds of each use
    float minY = -0.9f, maxY = 2.9f;
    float secondX = 0;        ///< above the second field
    std::string works;        ///< its movement at work
    std::string tickles;      ///< and what the field feels
    int usesHere = 0;         ///< uses on this field
    float holdTime = 0;       ///< seconds held above this field
    bool isOnSecond = false;  ///< works on the second field

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// It can be taken, and comes back to where it hangs now.
    void offer();
    bool isWaiting() const;
    Ref<PlantingArea> plotBelow() const;

private:
    void setTouchable(bool on);
    void work(bool isWorking);
    Routine use(Ref<PlantingArea> plot);
    Tween goBack();
    void used(Ref<PlantingArea> plot);
    Vec2 home;
    float offset = 0;
    bool isHeld = false, isWorking = false;
};

}  // namespace number_farming
