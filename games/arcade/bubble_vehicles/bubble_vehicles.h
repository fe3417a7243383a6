#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/audio_source.h"

namespace bubble_vehicles {

/// A soap bubble that a tap pops. Those that belong to a vehicle make it a third more visible each, until it comes to life.
class ToyBubble : public Component {
public:
    COMPONENT(ToyBubble, Component, burst, freed, awake)
    Ref<Object> burst;
    Ref<Object> freed;  ///< who was in it
    Ref<Object> awake;
    Ref<Object> vehicle;  ///< if it belongs to one

    void started() override;
    void pressed() override;
    void released() override;

private:
    void burstOpen();
    void letGo();
    void showVehicle();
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
class BubbleVehiclesGame : public MiniGameManager {
public:
    MANAGER(BubbleVehiclesGame, MiniGameManager)
    void started() override;
};

}  // namespace bubble_vehicles
