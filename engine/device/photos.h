#pragma once
#include <functional>
#include <memory>

#include "engine/texture.h"

/// Lets the grown-up choose one of the device's pictures; none if it cannot be used, such as one that is far too large. Where
/// nothing is chosen nothing is called. False if the device has no way to do that. A desktop opens its dialog for files.
extern std::function<bool(std::function<void(Texture)> chosen)> choosePhoto;

/// Looks at the one who holds the device.
class PhotoCamera {
public:
    virtual ~PhotoCamera() = default;
    /// False if it cannot be used.
    virtual bool open() = 0;
    /// What it sees; none until the first picture has come.
    virtual Texture see() = 0;
    virtual void close() = 0;
};
/// None if the device has no camera that the app knows how to use, such as a desktop.
extern std::unique_ptr<PhotoCamera> photoCamera;
