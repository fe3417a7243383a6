#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/learning/number_farming/crops.h"

namespace number_farming {

/// A field with a face. Each use of a tool brings it on, from weeds to ripe fruit.
class PlantingArea : public Component {
public:
    COMPONENT(PlantingArea, Component, field, digPictures, digCover, plant, plantAnimation, fertilizerSpores, foodSpawnPlaces)
    Ref<Sprite> field;                 ///< the soil
    std::vector<Picture> digPictures;  ///< after each of the first uses
    Ref<Object> digCover;              ///< fresh earth around the plant's foot
    Ref<Object> plant;
    Ref<Animator> plantAnimation;
    Ref<Object> fertilizerSpores;  ///< its grains lie below it
    std::vector<Ref<GrowingPlace>> foodSpawnPlaces;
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

/// One of the five tools. It hangs above a field and moves up and down with the finger: let go on the field it works there, or
/// it works as long as it is held above it. Then it goes on to the second field.
class FarmTool : public Component {
public:
    COMPONENT(FarmTool, Component, needHold, particleEffect, objAudio, countHit, duration, minY, maxY, secPos, works, tickles)
    bool needHold = false;
    Ref<Object> particleEffect;  ///< seen while it works
    AudioClip objAudio;
    int countHit = 1;       ///< uses that each field needs
    float duration = 1.5f;  ///< seconds of each use
    float minY = -0.9f, maxY = 2.9f;
    float secPos = 0;       ///< above the second field
    std::string works;      ///< its movement at work
    std::string tickles;    ///< and what the field feels
    int hitCount = 0;       ///< uses on this field
    float holdTime = 0;     ///< seconds held above this field
    bool onceDone = false;  ///< works on the second field

    void created() override;
    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void offer() { setTouchable(true); }
    bool isWaiting() const;
    Ref<PlantingArea> plotBelow() const;

private:
    void setTouchable(bool on);
    void work(bool isWorking);
    Routine use(Ref<PlantingArea> plot);
    void goBack();
    void used(Ref<PlantingArea> plot);
    Vec2 home;
    float offset = 0;
    bool isHeld = false, isWorking = false;
};

}  // namespace number_farming
