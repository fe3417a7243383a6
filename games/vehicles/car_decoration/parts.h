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
    MANAGER(WheelStation, Station, wheelButtons)
    OPERATIONS(WheelStation, selectWheel)
    std::vector<Ref<Object>> wheelButtons;
    void selectWheel(int id);

protected:
    void arrived() override { showTick(); }

private:
    void showTick();
};

class PropStation : public Station {
public:
    MANAGER(PropStation, Station)
    OPERATIONS(PropStation, attachProps)
    /// 0 takes off what is there.
    void attachProps(int id);
};

class StickerStation : public Station {
public:
    MANAGER(StickerStation, Station, row)
    OPERATIONS(StickerStation, selectSticker)
    Ref<Object> row;  ///< of cards; those with the tag of a garage are only for its cars
    void selectSticker(int id);
    /// Above all others.
    int nextLayer() { return ++stickerLayer; }
    HelpingHand::Move nextMove() override;
    bool knowsDrag = false;  ///< the child has found out that stickers can be moved

protected:
    void arrived() override;
    void departing() override;

private:
    void letMove(Ref<CarSticker> sticker);
    Vec2 freePlace();
    int stickerLayer = 0;
    BareSpot free;
};

/// A sticker that the child moves about. Let go beside the car, it falls off.
class MovableSticker : public Component {
public:
    COMPONENT(MovableSticker, Component)
    void pressed() override;
    void dragged() override;
    void released() override;
    void fallOff();

private:
    Vec2 offset, home;
    bool isHeld = false;
};

}  // namespace car_decoration
