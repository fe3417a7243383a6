#pragma once
#include "engine/text.h"

/// The names of the keys below this object, each of which has a text: do, re and mi, or letters. A button changes between both.
class KeyLabels : public Component {
public:
    COMPONENT(KeyLabels, Component, button)
    OPERATIONS(KeyLabels, change)
    Ref<Text> button;

    void started() override;
    void change();

private:
    Routine write();
    bool areSyllables = true;
    std::vector<Ref<Text>> labels;
    RoutineHandle writing;
};
