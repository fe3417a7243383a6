#pragma once
#include "core/pictures/take_photo_from_camera.h"
#include "engine/interface/slider.h"
#include "games/dressup/nail_salon/nail.h"

namespace nail_salon {

/// A photograph of the child's own hand takes the place of the drawn one. The child lays five nails on its fingers first.
class RealHand : public Manager {
public:
    MANAGER(RealHand, Manager, dialog, outline, ownHand, paper, closeUp, drawn, placing, done, sizeSlider, turnSlider)
    OPERATIONS(RealHand, flip, finishLaying, resizeNail, turnNail)
    Ref<TakePhotoFromCamera> dialog;
    Ref<Object> outline;  ///< over what the camera sees: the child lays its hand there
    Ref<Sprite> ownHand;
    Ref<Sprite> paper;               ///< around it
    Ref<Sprite> closeUp;             ///< the same, large, under the nail that is open
    std::vector<Ref<Object>> drawn;  ///< what is not needed then
    Ref<Object> placing, done;       ///< tools to lay the nails, and the button that ends it
    Ref<Slider> sizeSlider, turnSlider;
    bool isUsed = false, areNailsLaid = false;

    /// False without a camera. Whoever takes no photograph gets the drawn hand.
    bool open();
    /// For the other hand.
    void flip();
    bool isTakingPhoto() const { return dialog->object().isShown(); }
    /// The one whose nails are being laid now, if any.
    static RealHand* beingFitted();
    void choose(const Nail& nail, Vec2 finger);
    void follow(Vec2 finger);
    void resizeNail();
    void turnNail();
    void finishLaying();
    void comeClose(const Object& place);

private:
    void lay(const Texture& photo);
    Ref<Object> chosen;
    Vec2 offset;
    bool isFlipped = false;
};

}  // namespace nail_salon
