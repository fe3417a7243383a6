#pragma once
#include "core/scene_state/saveable.h"
#include "engine/picture.h"
#include "world/grower.h"

namespace play_world {

/// All that the drawer is full of.
class Catalogue : public Component {
public:
    struct Entry {
        Ref<Object> thing;
        Picture icon;
        RECORD(Entry, thing, icon)
    };
    COMPONENT(Catalogue, Component, furniture, festive, friends)
    std::vector<Entry> furniture, festive, friends;
};

/// Slides in from the side, with a list of things behind each of its tabs. It never runs empty, and shuts as soon as the child
/// touches a thing in the house or has taken one out.
class Drawer : public Component {
public:
    COMPONENT(Drawer, Component, tray, arrow, tabs, lists, card, opensBy)
    OPERATIONS(Drawer, toggle, showList)
    Ref<Object> tray, arrow;
    std::vector<Ref<Object>> tabs, lists;  ///< one for each list of the catalogue; a list is what its cards come under
    Ref<Object> card;                      ///< a template with a `Giver`, and an `Icon` below it
    Vec2 opensBy;

    void toggle();
    void shut();
    void showList(int index);
    void started() override;
    void frame() override;
    bool isOpen() const { return opened; }

private:
    void fill(int index);
    Vec2 shutAt;
    bool opened = false;
    std::vector<bool> isFilled;
};

/// One thing that the drawer has.
class DrawerCard : public Giver {
public:
    COMPONENT(DrawerCard, Giver)
    void released() override;

protected:
    void gave(Movable&) override { drawer().shut(); }

private:
    Drawer& drawer() const { return *object().getAbove<Drawer>(); }
};

/// Comes down while something is carried. What is held over it gets small, and is gone when it is let go there; whoever sat on it
/// gets away.
class Dustbin : public Spot, public Saveable {
public:
    COMPONENT(Dustbin, Spot, body, lid, hangsAt)
    Ref<Object> body, lid;
    Vec2 hangsAt;  ///< from where the scene has put it
    Dustbin();
    bool wants(const Movable& thing) const override;
    bool keepsMade() const override { return false; }
    void started() override;
    void frame() override;

    std::string stateName() const override { return "ThrownAway"; }
    Json captureState() const override;
    void restoreState(const Json& state) override;

protected:
    void came(Movable& thing) override;

private:
    Routine swallow(Ref<Movable> thing);
    void show(bool isShown);
    void open(bool isOpen);
    void forget(Movable& thing);
    Ref<Movable> carried;
    Vec2 homePlace;
    bool isDown = false, isOver = false, isEating = false;
    std::vector<int> thrownAway;  ///< things of the scene that the drawer has, too; all others are there again at the next visit
    std::vector<int> missing;
};

}  // namespace play_world
