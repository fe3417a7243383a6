#pragma once
#include "core/people/made_person.h"
#include "core/selection_wheel/selection_wheel.h"
#include "engine/audio.h"

namespace character_maker {

/// What a tap on a thing does: the person wears it, and what can be coloured gets its first colour. True if it got one just now.
bool putOn(MadePerson& person, PersonPart type, int index);

/// The rainbow that colours white clothes and eyes. A colour is turned to the top, or tapped. It has set while there is nothing
/// to colour.
class ColourWheel : public ChoiceWheel {
public:
    COMPONENT(ColourWheel, ChoiceWheel, sector, pointer, wheelSound)
    Ref<Sprite> sector;   ///< white, copied for each colour
    Ref<Object> pointer;  ///< to the colour on top
    AudioClip wheelSound;

    void show(const MadePerson& person, PersonPart what);
    void rise();
    void sink();
    void created() override;
    void dragged() override;

protected:
    void chosen(int index) override;

private:
    Vec2 parked() const { return startPlace - Vec2{0, 3.2f}; }
    Vec2 startPlace;
    PersonPart kind{};  ///< what it colours
};

/// One thing of a panel. The child's own person shows how it looks.
class Choice : public Component {
public:
    COMPONENT(Choice, Component, view, mark)
    OPERATIONS(Choice, choose)
    Ref<Object> view;  ///< holds the person
    Ref<Object> mark;  ///< around the thing that is worn
    PersonPart kind{};
    int index = 0;

    void dress(const MadePerson& like);
    /// While nobody looks, its person takes no memory.
    void sendAway();
    void choose();

private:
    Ref<MadePerson> person;
};

/// A panel with all things of one kind.
class ChoicePanel : public Component {
public:
    COMPONENT(ChoicePanel, Component, kind, item, content, lookAt, zoom, wheel)
    PersonPart kind{};
    Ref<Choice> item;
    Ref<Object> content;
    Vec2 lookAt{0, 2.3f};  ///< what of the person is seen in the buttons, from its feet
    float zoom = 1;
    Ref<ColourWheel> wheel;  ///< for things that can be coloured
    std::vector<Ref<Choice>> choices;

    void enabled() override;
    void disabled() override;
    /// All persons in it look like the one on the stage.
    void dressAll();
    void markChosen();
};

/// Opens a panel.
class PanelButton : public Component {
public:
    COMPONENT(PanelButton, Component, panel, mark)
    OPERATIONS(PanelButton, open)
    Ref<Object> panel, mark;
    void open();
    void frame() override { mark->setShown(panel->isShown()); }
};

/// Leads to what else a list has, and from its end back to the beginning.
class ListArrow : public Component {
public:
    COMPONENT(ListArrow, Component, list)
    OPERATIONS(ListArrow, goOn)
    Ref<ScrollView> list;
    void goOn();
};

/// Shows whom a question is about.
class Portrait : public Component {
public:
    COMPONENT(Portrait, Component)
    void enabled() override;

private:
    Ref<MadePerson> person;
};

}  // namespace character_maker
