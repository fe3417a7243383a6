#pragma once
#include "core/scene_components/taps.h"
#include "rewards/ticket_playroom/toy_keeper.h"
#include "world/throwable.h"

namespace ticket_playroom {

/// A seat for one toy on a swing. It also catches what is thrown into it from the side.
class ToySeat : public OpenSpot {
public:
    COMPONENT(ToySeat, OpenSpot)
    ToySeat();

protected:
    void came(Movable& toy) override { standOnEdge(toy); }
};

/// A bar of the ladder: it rings under a toy, lets it through to the next one, and closes when nothing is in it.
class LadderStep : public SceneTap {
public:
    COMPONENT(LadderStep, SceneTap, xyloSound)
    AudioClip xyloSound;
    void contactBegan(Collider& other) override;
    void contactStays(Collider& other) override;

protected:
    void answer() override { ring(); }

private:
    void ring();
    Routine letThrough(Ref<Throwable> toy);
    bool isBusy = false;
};

/// Sounds when a toy comes, and at a tap.
class ToyChime : public SceneTap {
public:
    COMPONENT(ToyChime, SceneTap, clip)
    AudioClip clip;
    void contactBegan(Collider& other) override;

protected:
    void answer() override;
};

/// The beam of a see-saw: it carries whatever lies on it, and flings it up when something falls on its other end. A finger
/// presses it down.
class SeeSawBeam : public ToyChime {
public:
    COMPONENT(SeeSawBeam, ToyChime)
    void contactBegan(Collider& other) override;

protected:
    void answer() override;

private:
    void pressDown(float x, float strength);  ///< in degrees a second
};

/// One of several boards in a row, all below one object. The finger moves it along; those it passes change places with it, and
/// each sings where it comes to stand.
class SingingBoard : public Component {
public:
    COMPONENT(SingingBoard, Component, clip, spacing)
    AudioClip clip;
    float spacing = 1.5f;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    int place() const { return id; }

private:
    void goHome();
    std::vector<Ref<SingingBoard>> row() const;
    float placeAt(int place) const;
    int id = 0;
    float grip = 0;
};

}  // namespace ticket_playroom
