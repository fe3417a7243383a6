#pragma once
#include "core/mini_game/pop/balloon.h"
#include "engine/picture.h"

/// Something in a pop game that answers a tap, as long as its collider is switched on.
class PopGameTap : public Component {
public:
    COMPONENT(PopGameTap, Component, boing)
    AudioClip boing;

    void pressed() override;
    void letTap(bool can);

protected:
    virtual void tapped() = 0;
};

/// What brings the balloons. Tapped, it sets out at once.
class PopVehicle : public PopGameTap {
public:
    COMPONENT(PopVehicle, PopGameTap)

protected:
    void tapped() override;
};

/// What the pop games have in common: something comes along, the child taps it, and on its way out it lets go of fifteen
/// balloons.
class PopGame : public Manager {
public:
    MANAGER(PopGame, Manager, music)
    AudioClip music;
    static inline Event<> onRelease;  ///< the first balloon leaves

    void created() override;
    /// The vehicle leaves the picture and lets go of the balloons on its way.
    virtual void setOut() {}

protected:
    /// How the balloons leave.
    struct Release {
        Ref<Object> balloon;            ///< the template
        Ref<Object> from;               ///< they leave where this is just then
        float interval = 0.1f;          ///< seconds
        std::vector<Picture> pictures;  ///< each shows one of them, on its first child if it has one
        Vec2 size{1, 1};                ///< they grow to a size between these two; with 0 they are as large as the template
        float lowest = -0.5f;           ///< how far below `from` they can start
        float spread = 2;               ///< how far aside they can drift on their way up
    };
    Routine release(Release how, float delay);

    /// A vehicle grows out of nothing, can soon be tapped, goes its way, and sets out.
    void appear(Ref<PopVehicle> vehicle, Vec2 place, Ref<Object> effect, std::vector<Vec2> way);
    /// From a first place, where it may be already, to a last one.
    Tween leave(Ref<Object> vehicle, Vec2 first, Vec2 last, float seconds);
};

std::vector<Vec2> placesOf(const std::vector<Ref<Object>>& things);
