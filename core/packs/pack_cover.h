#pragma once
#include "engine/object.h"

/// Lies over a game's icon while the game's pack is missing. A tap fetches the pack, and then it goes away:
/// `<object from="core/packs/cover"><PackCover pack="world"/></object>`.
class PackCover : public Component {
public:
    COMPONENT(PackCover, Component, pack)
    std::string pack;
    void enabled() override;
    void disabled() override;
    void started() override;
    void released() override;

private:
    void check(std::string loaded);
    void fetch();
};
