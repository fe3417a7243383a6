#pragma once
#include "engine/sprite.h"
#include "engine/text.h"

/// The names of the keys below this object, each of which has a text: do, re and mi, or letters. A button changes between both.
class KeyLabels : public Component {
public:
    COMPONENT(KeyLabels, Component, button, labelTemplate, spots)
    OPERATIONS(KeyLabels, change)
    Ref<Text> button;
    Ref<Object> labelTemplate;   ///< for keys that have no text of their own
    std::vector<Picture> spots;  ///< behind each of these labels

    void created() override;
    void started() override;
    void change();

private:
    Routine write();
    bool areSyllables = true;
    std::vector<Ref<Text>> labels;
    RoutineHandle writing;
};
