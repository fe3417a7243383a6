#pragma once
#include "home/home_screen/props.h"

/// Something on an island that leads to a scene. Where that is still missing, a tap only wakes the moon on its sign.
class IslandDoor : public HomeTap {
public:
    COMPONENT(IslandDoor, HomeTap, wiggles)
    Ref<Object> wiggles;  ///< what is seen of it; by default the object itself

    /// Opens it, or wakes the moon.
    void knock();
    virtual bool leadsSomewhere() const = 0;
    void pressed() override;
    void frame() override;

protected:
    void tapped() final;
    virtual void open() = 0;

private:
    bool isBehindSomethingBusy() const;
    /// What lies in front of it was touched last, and when.
    Vec2 toyPlace;
    double toyTime = -10;
    bool isPressMine = false, isForToy = false;
};

/// The sign that all doors carry. It invites to play as soon as the door leads somewhere; until then a moon sleeps on it.
class PlaySign : public Component {
public:
    COMPONENT(PlaySign, Component, invitation, moon)
    Ref<Object> invitation, moon;

    /// Also that of a sign on an island's name.
    Ref<IslandDoor> door() const;
    bool invites() const { return invitation->isShown(); }
    void startle();
    void frame() override;
};

/// When nobody touches anything for a while, a hand taps on a door of the island.
class DoorHint : public Component {
public:
    COMPONENT(DoorHint, Component, hand, patience, length)
    Ref<Object> hand;
    float patience = 12, length = 4;  ///< seconds
    void frame() override;

private:
    Ref<Object> whereToGoOn() const;
    float waited = 0;
};

/// Tapped, it opens the door of its island.
class IslandSign : public HomeTap {
public:
    COMPONENT(IslandSign, HomeTap)
    Ref<IslandDoor> door() const { return object().parent()->getBelow<IslandDoor>(); }

protected:
    void tapped() override { door()->knock(); }
};

/// Tapped, it swings, and all doors of its island show themselves.
class IslandName : public HomeTap {
public:
    COMPONENT(IslandName, HomeTap)

protected:
    void tapped() override;
};

/// To a scene of its own.
class SceneDoor : public IslandDoor {
public:
    COMPONENT(SceneDoor, IslandDoor, submenuName, games, pack, category)
    std::string submenuName;
    std::vector<std::string> games;  ///< of a menu that is empty without all of these
    std::string pack;                ///< that they come in
    int category = -1;               ///< of a game: where the menu of games stands when the child comes out
    bool leadsSomewhere() const override;

protected:
    void open() override;
};

/// To a category of the menu of games.
class CategoryDoor : public IslandDoor {
public:
    COMPONENT(CategoryDoor, IslandDoor, submenuID)
    int submenuID = 0;
    bool leadsSomewhere() const override { return true; }

protected:
    void open() override;
};

/// To one of the reward games. Their packs are fetched at the first tap, if they did not come with the app.
class RewardDoor : public IslandDoor {
public:
    COMPONENT(RewardDoor, IslandDoor, sceneName)
    std::string sceneName;
    bool leadsSomewhere() const override;

protected:
    void open() override;
};
