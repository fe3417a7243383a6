#pragma once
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
    /// In the order of the tabs.
    static std::array<const std::vector<Entry>*, 3> lists();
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
    Routine waitOutside();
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

}  // namespace play_world
