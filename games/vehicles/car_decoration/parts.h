#pragma once
#include "games/vehicles/car_decoration/station.h"

namespace car_decoration {

/// Something that has another look for the cars of each garage.
class GarageSkin : public Component {
public:
    COMPONENT(GarageSkin, Component, looks)
    std::vector<Picture> looks;
    void enabled() override;
};

class WheelActivityControllerCarDecoration : public Station {
public:
    MANAGER(WheelActivityControllerCarDecoration, Station, allWheelButtons)
    OPERATIONS(WheelActivityControllerCarDecoration, SelectWheel)
    std::vector<Ref<Object>> allWheelButtons;
    void SelectWheel(int id);

protected:
    void arrived() override { showTik(); }

private:
    void showTik();
};

class PropsActivityControllerCarDecoration : public Station {
public:
    MANAGER(PropsActivityControllerCarDecoration, Station)
    OPERATIONS(PropsActivityControllerCarDecoration, AttachProps)
    /// 0 takes off what is there.
    void AttachProps(int id);
};

class StickerActivityControllerCarDecoration : public Station {
public:
    MANAGER(StickerActivityControllerCarDecoration, Station, row)
    OPERATIONS(StickerActivityControllerCarDecoration, SelectSticker)
    Ref<Object> row;  ///< of cards; those with the tag of a garage are only for its cars
    void SelectSticker(int id);
    /// Above all others.
    int nextLayer() { return ++stickerLayer; }

protected:
    void arrived() override;
    void departing() override;

private:
    void letMove(Ref<CarSticker> sticker);
    int stickerLayer = 0;
};

/// A sticker that the child moves about. Let go beside the car, it falls off.
class MoveStickerCarDecoration : public Component {
public:
    COMPONENT(MoveStickerCarDecoration, Component)
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 offset, home;
    bool isHeld = false;
};

}  // namespace car_decoration
