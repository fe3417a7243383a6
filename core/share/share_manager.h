#pragma once
#include "engine/object.h"

/// Hands the child's pictures, or a recommendation of the app, to other apps of the device.
class ShareManager : public Manager {
public:
    MANAGER(ShareManager, Manager)
    OPERATIONS(ShareManager, ShareApp)

    /// Without a picture it is the recommendation alone.
    void ShareImage(const std::string& imagePath);
    void ShareApp() { ShareImage(""); }
    void created() override;

private:
    Routine shareAfterSound(std::string imagePath);
};
