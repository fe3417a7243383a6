#pragma once
#include "engine/event.h"
#include "engine/interface/tappable.h"

/// Turns from off to on and back at every tap, and shows its mark while it is on. In a `ToggleGroup` exactly one is on.
class Toggle : public Tappable {
public:
    COMPONENT(Toggle, Tappable, isTicked, mark, onChanged)
    bool isTicked = false;
    Ref<Object> mark;
    Action onChanged;

    void setTicked(bool to);
    void enabled() override;

protected:
    void tapped() override;
};

/// Of all toggles below it one is on.
class ToggleGroup : public Component {
public:
    COMPONENT(ToggleGroup, Component)
    /// In the order of the tree, from 0; -1 while none is.
    int ticked() const;
};
