#pragma once
#include <nlohmann/json.hpp>

#include "core/scene_state/saveable.h"
#include "world/card_row.h"
#include "world/spot.h"

/// Somebody's place on a card in the list. A tap drops them into the middle of the view; an empty card goes.
class FigureCell : public Spot {
public:
    COMPONENT(FigureCell, Spot)
    FigureCell();
    bool tapped(Movable& who) override;
    bool keepsMade() const override { return false; }  ///< the list does; only what they hold belongs to the world

protected:
    void left(Movable&) override;
};

/// Takes people back who are let go over it, and gives them a card.
class FigureTray : public Spot {
public:
    COMPONENT(FigureTray, Spot, cell, content)
    Ref<Object> cell;     ///< a template of a card
    Ref<Object> content;  ///< the row of the cards
    FigureTray();
    /// Seats somebody on a card of their own, at that place in the row.
    void seat(Movable& who, int index);
    int count() const;
    /// All who are on cards, also while the scene closes.
    std::vector<Ref<Movable>> people() const;

protected:
    void came(Movable& who) override;
};

/// The people that the child has made come out of a list that slides in from above, and go back into it. A button opens it,
/// another one the character maker, behind which this world waits.
class FigureList : public Component, public Saveable {
public:
    COMPONENT(FigureList, Component, tray, person, newCard, isOpenAt)
    OPERATIONS(FigureList, toggle, makeNew)
    Ref<FigureTray> tray;
    Ref<Object> person;   ///< a made person, as a template
    Ref<Object> newCard;  ///< the button to the character maker
    Vec2 isOpenAt;        ///< from where the scene has put it

    void toggle();
    void makeNew();
    std::string stateName() const override { return "FigureList"; }
    /// The ready-made ones who are left; the others have files of their own.
    Json captureState() const override;
    void restoreState(const Json& state) override { readyMadeBefore = state; }
    void started() override;

private:
    void fill();
    void fitWidth();
    void addNew();
    /// Drops a made person into the middle of the view.
    void bring(int characterId);
    Ref<Movable> make() const;
    Vec2 shutAt;
    bool isOpen = false, isFilled = false;
    std::vector<int> known;  ///< numbers of those who have been in the list, or live in the world
    Json readyMadeBefore;    ///< at the last visit
};
