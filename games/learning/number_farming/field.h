#pragma once
#include <array>

#include "engine/animator.h"
#include "engine/audio.h"
#include "games/learning/number_farming/crops.h"

namespace number_farming {

/// A field with a face. Each use of a tool brings it on, from weeds to ripe fruit.
class PlantingArea : public Component {
public:
    COMPONENT(PlantingArea, Component, field, digSprite, digCover, plant, plantAnimation, fertilizerSpores, foodSpawnPos)
    Ref<Sprite> field;               ///< the soil
    std::vector<Picture> digSprite;  ///< after each of the first uses
    Ref<Object> digCover;            ///< fresh earth around the plant's foot
    Ref<Object> plant;
    Ref<Animator> plantAnimation;
    Ref<Object> fertilizerSpores;  ///< its grains lie below it
    std::vector<Ref<GrowingPlace>> foodSpawnPos;
    int rand = 0;             ///< the kind of fruit
    int farmToolEntered = 0;  ///< uses so far

    void started() override;
    void pressed() override;
    /// One use of a tool.
    void farming();
    /// What its face does while a tool is at work.
    void feel(const std::string& state);

private:
    Routine fertilise();
    Routine growFruit();
    Vec2 plantSize;
};

/// One of the five tools. It hangs above a field and goes there with the finger. Some work as long as they are held above it.
/// With the others the child rubs over the field, or lets them go there, and they do it by themselves. The other field joins in.
class FarmTool : public Component {
public:
    COMPONENT(FarmTool, Component, needHold, particleEffect, objAudio, countHit, duration, minY, maxY, secPos, works, tickles)
    bool needHold = false;
    Ref<Object> particleEffect;  ///< seen while it works
    AudioClip objAudio;
    int countHit = 1;       ///< strokes on each field, all in one go
    float duration = 1.5f;  ///< seconds of each stroke
    float minY = -0.9f, maxY = 2.9f;
    float secPos = 0;     ///< above the second field, where every other tool hangs
    std::string works;    ///< its movement at work
    std::string tickles;  ///< and what the field feels
    float holdTime = 0;   ///< seconds held above a field

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void offer();
    bool isWaiting() const;
    Ref<PlantingArea> plotBelow() const;

private:
    void setTouchable(bool on);
    void work(bool isWorking);
    void rub();
    void stroke();
    Routine use();
    std::array<Ref<PlantingArea>, 2> plots() const;
    void goBack();
    void finish();
    Vec2 home, offset;
    Vec2 finger;       ///< a frame ago
    float rubbed = 0;  ///< its way over the field since the last stroke
    int strokes = 0;
    bool isHeld = false, isWorking = false;
};

}  // namespace number_farming
