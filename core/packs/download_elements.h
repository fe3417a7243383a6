#pragma once
#include "engine/object.h"

/// Lies over a game's icon while the game's pack is missing. A tap fetches the pack, and then it goes away.
class DownloadCover : public Component {
public:
    COMPONENT(DownloadCover, Component)
    void enabled() override;
    void disabled() override;
    void pressed() override;
    void released() override;

    Vec2 startPos;  ///< of the press, on the screen

protected:
    virtual const std::string& pack() const = 0;
    void check(std::string loaded);
    void appear();

private:
    static bool canTap();
    void fetch();
    bool isPressed = false;
};

class DownloadElements : public DownloadCover {
public:
    COMPONENT(DownloadElements, DownloadCover, asseteBundleName)
    std::string asseteBundleName;
    void started() override;

protected:
    const std::string& pack() const override { return asseteBundleName; }
};

class DownloadElementBundle : public DownloadCover {
public:
    COMPONENT(DownloadElementBundle, DownloadCover, bundleName, isUI_item)
    std::string bundleName;
    bool isUI_item = false;  ///< it is shown and hidden by others
    void started() override;

protected:
    const std::string& pack() const override { return bundleName; }
};

/// Marks an icon that belongs to a pack.
class AssetBundleName : public Component {
public:
    COMPONENT(AssetBundleName, Component)
};
