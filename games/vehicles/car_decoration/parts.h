#pragma once
#include "core/hint_hand/bare_spot.h"
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// Something that has another look for the cars of each garage.
class GarageSkin : public Component {
public:
    COMPONENT(GarageSkin, Component, looks)
    std::vector<Picture> looks;
    void enabled() override;
};

class WheelStation : public Station {
public:
    MANAGER(WheelStation, Station)
    void created() override;
    void carWasReset() override { showTick(); }

protected:
    void arrived() override { showTick(); }

private:
    void selectWheel(int id);
    void showTick();
};

class PropStation : public Station {
public:
    MANAGER(PropStation, Station)
    OPERATIONS(PropStation, attachProps)
    void created() override;
    /// 0 takes off what is there.
    void attachProps(int id);
};

class StickerStation : public Station {
public:
    MANAGER(StickerStation, Station, ownStickers)
    std::vector<int> ownStickers;  ///< of each garage: the first of three
    void created() override;
    /// Above all others.
    int nextLayer() { return ++stickerLayer; }
    /// On the car, and not lost behind one of its wheels.
    bool staysAt(Vec2 place) const;
    HelpingHand::Move nextMove() override;
    bool knowsDrag = false;  ///< the child has found out that stickers can be moved

protected:
    void arrived() override;
    void departing() override;

private:
    void selectSticker(int id);
    void letMove(Ref<CarSticker> sticker);
    Vec2 freePlace();
    int stickerLayer = 0;
    BareSpot free;
};

/// A sticker that the child moves about. Let go beside the car, it falls off.
class MovableSticker : public Component {
public:
    COMPONENT(MovableSticker, Component)
    bool isHeld = false;
    void pressed() override;
    void dragged() override;
    void released() override;
    void fallOff();

private:
    Vec2 offset, home;
};

}  // namespace car_decoration
