#pragma once
#include "core/pictures/picture_folder.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/event.h"
#include "engine/sprite.h"

/// Photographs what the child has made and asks whether it is to be kept. If so, a friend comes to admire it:
/// `<object from="core/pictures/save_panel"><SavePanel screenshotCamera="PageCamera"/></object>`.
class SavePanel : public Component {
public:
    COMPONENT(SavePanel, Component, screenshotCamera, seen, galleryFileName, panel, saveImage, board, shutter, complete, praise,
              confetti, guest)
    OPERATIONS(SavePanel, takePhoto, saveImageYes, doNotSaveImage)
    Ref<Camera> screenshotCamera;  ///< sees nothing but what is to be kept
    Vec2 seen;                     ///< so much of it, in units; by default as much as the screen shows
    std::string galleryFileName = galleryFolder;
    Ref<Object> panel;
    Ref<Sprite> saveImage, board;  ///< the picture, and what frames it
    AudioClip shutter, complete, praise;
    Ref<Object> confetti;
    Ref<Object> guest;

    std::string suffix;  ///< of the picture's name
    Event<> onClose;     ///< kept or not

    void takePhoto();
    void saveImageYes();
    void doNotSaveImage() { panel->hide(); }
    bool isOpen() const { return panel->isShown(); }
    Texture photographNow() const;

    void frame() override;

private:
    Routine storeImage();
    Routine admire();
    Texture snapshot;
    bool isSaving = false, wasOpen = false;
};
