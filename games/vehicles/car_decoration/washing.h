#pragma once
#include "core/hint_hand/bare_spot.h"
#include "core/paint/dust_area.h"
#include "engine/particles.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// A tool of the car wash. It works while the child holds it and glides back to its place.
class WashTool : public Component {
public:
    COMPONENT(WashTool, Component, sound, effect)
    AudioClip sound;
    Ref<Object> effect;  ///< shown while it works
    Vec2 startPlace;
    bool isHeld = false;

    void created() override { startPlace = position(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void disabled() override;
    bool isToBeHeld() const override { return true; }

protected:
    /// Each frame that it is held.
    virtual void work() {}
    virtual void letGo() {}

private:
    Vec2 offset;
};

/// Rubs the dust off the car.
class Duster : public WashTool {
public:
    COMPONENT(Duster, WashTool)
    void pressed() override;

protected:
    void letGo() override;
};

/// Leaves foam wherever the car has none yet. Where there is no room any more, the bubbles come to lie closer together.
class SoapSponge : public WashTool {
public:
    COMPONENT(SoapSponge, WashTool)

protected:
    void work() override;

private:
    float room = 0;  ///< around the next bubble
};

/// Rinses the foam off. The water rises as long as it runs, until the car floats.
class Shower : public WashTool {
public:
    COMPONENT(Shower, WashTool, water, waterSound)
    Ref<Object> water;
    AudioClip waterSound;

    /// From then on it hangs there, whatever else the child takes.
    void comeDown();
    void pressed() override;
    void frame() override;
    void disabled() override;

protected:
    void work() override;

private:
    /// Whether the water is so high that nobody goes on.
    void block(bool isHigh);
    bool isBlocking = false;
    float fill = 0;  ///< from 0 to 1
    float time = 0;
};

class Dryer : public WashTool {
public:
    COMPONENT(Dryer, WashTool)
    float driedFor = 0;

    void pressed() override;

protected:
    void work() override;
};

class PolishingCloth : public WashTool {
public:
    COMPONENT(PolishingCloth, WashTool, wipes)
    std::vector<Picture> wipes;  ///< its looks, one after another while it rubs

    void enabled() override;

protected:
    void work() override;
    void letGo() override;

private:
    void setSize(float size);
    float rubbed = 0;  ///< in seconds
};

/// Dust, soap, shower, dryer, cloth: each step opens the next one.
class WashStation : public Station {
public:
    MANAGER(WashStation, Station, washTools, toolButtons, shower, dust, soapBubble, drops, appearSound, shineSound)
    OPERATIONS(WashStation, takeTool, pullTool)
    std::vector<Ref<WashTool>> washTools;
    std::vector<Ref<Object>> toolButtons;  ///< in the same order
    Ref<Shower> shower;
    Picture dust;            ///< a tile of it
    Ref<Object> soapBubble;  ///< a template
    Ref<Particles> drops;    ///< run down the wet car
    AudioClip appearSound, shineSound;
    int step = 0;
    Ref<WashTool> currentTool;  ///< taken from its tray
    Vec2 carPlace;              ///< while it does not float

    /// Dust settles on the car.
    void soil(Ref<DecoratedCar> on);
    void takeTool(int id);
    /// Out of its tray: the finger goes on with the tool itself.
    void pullTool(int id);
    void putToolAway();
    void unlockNextTool();
    void soaped();
    void rinsed();
    void polished();
    Ref<Object> foam;  ///< all bubbles on the car
    Ref<DustArea> dustArea;
    bool isSoapDone = false, isRinsed = false, isComplete = false;
    HelpingHand::Move nextMove() override;

protected:
    void arrived() override;
    void departing() override;

private:
    static void lock(Ref<Object> button, bool isLocked);
    /// The one of this step.
    Ref<WashTool> wantedTool() const;
    void clean();
    BareSpot spot;
};

}  // namespace car_decoration
