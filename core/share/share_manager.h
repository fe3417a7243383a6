#pragma once
#include "engine/object.h"

/// Hands the child's pictures, or a recommendation of the app, to other apps of the device.
class ShareManager : public Manager {
public:
    MANAGER(ShareManager, Manager)

    /// Without a picture it is the recommendation alone.
    void shareImage(const std::string& imagePath);
    void created() override;

private:
    Routine shareAfterSound(std::string imagePath);
};
