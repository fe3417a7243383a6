#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/audio_source.h"

namespace bubble_vehicles {

/// A soap bubble that a tap pops. Those that belong to a vehicle make it a third more visible each, until it comes to life.
class BubbleTouch : public Component {
public:
    COMPONENT(BubbleTouch, Component, vehicleIndex, blastPrefab, otherPrefab, vehicleUnlockedBlastPrefab)
    int vehicleIndex = -1;  ///< below 0 for one without a vehicle
    Ref<Object> blastPrefab;
    Ref<Object> otherPrefab;  ///< who was in it
    Ref<Object> vehicleUnlockedBlastPrefab;
    Ref<Object> correspondingVehicle;
    std::vector<Ref<AudioSource>> bubbleAudio;

    void started() override;
    void pressed() override;
    void released() override;

private:
    void bubbleBlast();
    void removeBubble();
    void showVehicle();
    void wakeVehicle();
};

/// Who has just left its bubble. It watches the street from then on, as long as there is room for it.
class FreedAnimal : public Component {
public:
    COMPONENT(FreedAnimal, Component, who, spectator)
    OPERATIONS(FreedAnimal, joinOthers)
    Ref<Object> who, spectator;
    void joinOthers();
};

/// Where vehicles and animals wait one after another, each in its bubbles. When one has gone, the next one is there.
class BubbleStop : public Component {
public:
    COMPONENT(BubbleStop, Component, next)
    OPERATIONS(BubbleStop, bringNext)
    std::vector<Ref<Object>> next;

    void started() override;
    void bringNext();

private:
    Ref<Object> waiting;
    size_t turn = 0;
};

/// Bubbles and vehicles without end.
class BubbleStreet : public MiniGameManager {
public:
    MANAGER(BubbleStreet, MiniGameManager, kerb)
    Ref<Object> kerb;  ///< places for those who watch
    void started() override;
    /// The day gets on.
    void vehicleWoke();

private:
    float awake = 0;  ///< vehicles so far
};

}  // namespace bubble_vehicles
