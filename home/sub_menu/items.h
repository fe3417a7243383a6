#pragma once
#include "core/scene_components/taps.h"

/// On the panel of a category, whose name is the category's.
class CategoryPanel : public Component {
public:
    COMPONENT(CategoryPanel, Component)
};

/// A game in a menu; its object has the name of the game's scene. A tap opens the game with its category, a finger that moves
/// is on its way to another one.
class GameItem : public StillTap {
public:
    COMPONENT(GameItem, StillTap, layerIncrement)
    int layerIncrement = 0;  ///< lifts it in the draw list

    void started() override;

protected:
    virtual void open() = 0;
    void tapped() override;
    void setDown(bool isDown) override;
};

/// Opens its game at once.
class PlainGameItem : public GameItem {
public:
    COMPONENT(PlainGameItem, GameItem)

protected:
    void open() override;
};

/// Lets the child choose a pet first.
class PetGameItem : public GameItem {
public:
    COMPONENT(PetGameItem, GameItem)
protected:
    void open() override;
};

/// Its game needs the camera.
class CameraGameItem : public GameItem {
public:
    COMPONENT(CameraGameItem, GameItem)
protected:
    void open() override;
};

/// One after the other, items right below its places come alive: their living templates take their place. The last one and half
/// of the others stay as they are, so that fewer pictures move than rest.
class LivingItems : public Component {
public:
    COMPONENT(LivingItems, Component, prefabPath)
    std::string prefabPath;
    void created() override;

private:
    Routine animate();
};

/// Brings what lies on its object only when that nears the screen, so that a long row opens at once.
class ComesWhenNear : public Component {
public:
    COMPONENT(ComesWhenNear, Component, prefabPath)
    std::string prefabPath;
    void frame() override;
};
