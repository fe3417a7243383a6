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

    Vec2 startPlace;  ///< of the press, on the screen

protected:
    virtual const std::string& pack() const = 0;
    void check(std::string loaded);
    void appear();

private:
    static bool canTap();
    void fetch();
    bool isPressed = false;
};

class PackCover : public DownloadCover {
public:
    COMPONENT(PackCover, DownloadCover, asseteBundleName)
    std::string asseteBundleName;
    void started() override;

protected:
    const std::string& pack() const override { return asseteBundleName; }
};

class ItemPackCover : public DownloadCover {
public:
    COMPONENT(ItemPackCover, DownloadCover, bundleName, isUIItem)
    std::string bundleName;
    bool isUIItem = false;  ///< it is shown and hidden by others
    void started() override;

protected:
    const std::string& pack() const override { return bundleName; }
};

/// Marks an icon that belongs to a pack.
class PackIcon : public Component {
public:
    COMPONENT(PackIcon, Component)
};
