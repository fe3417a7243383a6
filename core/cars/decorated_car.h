#pragma once
#include <functional>

#include "core/cars/car_file.h"
#include "core/paint/paint_surface.h"
#include "core/toppings/topping.h"
#include "engine/sprite.h"

/// All that cars can be decorated with. Files of cars count in these lists: what is new comes last.
class CarDecorations : public Manager {
public:
    MANAGER(CarDecorations, Manager, stickerPictures, wheelPictures, props, propsPlaces)
    std::vector<Picture> stickerPictures, wheelPictures, props;
    std::vector<std::string> propsPlaces;  ///< where on a car each prop belongs

    std::string mistakeInScene() const override;
};

class CarSticker : public Sprite {
public:
    COMPONENT(CarSticker, Sprite, spriteId)
    int spriteId = 0;  ///< in the list of stickers
};

/// A car that can be decorated, and looks as the child has left it. It needs `core/cars/car_decorations` in the scene. Every car
/// of this folder has a `Body` between `Back` and `Front`, a `Driver`, `Wheel1` and `Wheel2`, which turn once their `Rolling` is
/// on, and `Tail`, `Hood` and `Pipe` as places for props.
class DecoratedCar : public Component {
public:
    COMPONENT(DecoratedCar, Component, carId, isNew)
    int carId = 0;       ///< names its file, and must never change
    bool isNew = false;  ///< comes out of the factory, whatever the child has saved
    int selectedPropsId = 0, selectedWheelId = 0;
    Ref<Sprite> colouringArea;  ///< its body
    Ref<Object> stickerParent;  ///< lies on the body and cuts off what hangs over
    Ref<Object> currentProps;

    void loadCarData();
    /// If anything has changed since it was built, loaded or saved.
    void saveCarData();
    /// Before the child decorates it for the first time: its look is kept, and never changes again.
    void saveDefaultCarData();
    /// As it was then.
    void resetData();
    void setWheel(int id);
    void setProps(int id);
    Ref<CarSticker> addSticker(int id, Vec2 localPosition);
    /// How much of a box around this place in the world lies on the painted body, from 0 to 1.
    float shareOnBody(Vec2 place, Vec2 size);
    bool isOnBody(Vec2 place, Vec2 size) { return shareOnBody(place, size) > 0; }
    /// How far it is to the rim of the nearest wheel; less than nothing behind it.
    float wayToWheel(Vec2 place) const;
    /// The whole body in one colour, or with a tile repeated from its lower left corner.
    void paintColour(Colour colour);
    void paintPattern(const Texture& tile);
    /// From now on fingers paint on it, while the collider of its body is on.
    Ref<PaintSurface> letPaint();
    /// From now on toppings stay on it, while the collider of what is returned is on.
    Ref<ToppingGround> letStick();

    void created() override;

private:
    void dress(const CarData& data);
    /// All but the paint.
    CarData parts() const;
    CarData withPaint(CarData car) const;
    void showBody(const Texture& pixels);
    /// Read when they are first needed: of a garage full of cars, one is worked on.
    const Texture& ownPixels();
    void paintAll(const std::function<Pixel(int x, int y)>& paint);
    void removeStickers();

    Picture ownBody;
    Texture known;  ///< see `ownPixels`
    int ownWheel = 0;
    CarData keptParts;  ///< as they are in its file
    bool hasFile = false;
    bool isBodyChanged = false;  ///< but for what fingers have painted
};
