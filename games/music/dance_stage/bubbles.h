#pragma once
#include "core/character/wardrobe.h"

namespace dance_stage {

/// Bursts at a touch and gives what is in it.
class Bubble : public Component {
public:
    COMPONENT(Bubble, Component, burst)
    Ref<Object> burst;

    void pressed() override;

protected:
    virtual void give() = 0;
};

/// Something to wear.
class GarmentBubble : public Bubble {
public:
    COMPONENT(GarmentBubble, Bubble, part, garments)
    std::string part;               ///< of the fox, that wears it
    std::vector<Garment> garments;  ///< the first one is shown and given

    void created() override;

protected:
    void give() override;
};

/// A whole new look. A small fox in the bubble wears it.
class CostumeBubble : public Bubble {
public:
    COMPONENT(CostumeBubble, Bubble, costume)
    std::vector<Garment> costume;  ///< for each part of the fox, in their order

    void created() override { dress(object().allBelow<DressedPart>(), costume); }

protected:
    void give() override;
};

class DanceBubble : public Bubble {
public:
    COMPONENT(DanceBubble, Bubble, dance)
    std::string dance;

protected:
    void give() override;
};

/// Calls the frog.
class FrogBubble : public Bubble {
public:
    COMPONENT(FrogBubble, Bubble, isFromLeft)
    bool isFromLeft = false;

protected:
    void give() override;
};

/// Changes the music.
class MusicBox : public Component {
public:
    COMPONENT(MusicBox, Component)
    void pressed() override;
};

}  // namespace dance_stage
