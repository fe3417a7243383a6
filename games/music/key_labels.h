#pragma once
#include "engine/sprite.h"

/// The names of the keys: do, re and mi, or letters. A button changes between both.
class KeyLabels : public Component {
public:
    COMPONENT(KeyLabels, Component, cde, doReMi, button, buttonPictures)
    OPERATIONS(KeyLabels, changeNames)
    std::vector<Ref<Object>> cde, doReMi;  ///< in the order of the keys
    Ref<Sprite> button;
    std::vector<Picture> buttonPictures;  ///< 0 while do, re and mi are shown
    bool showsDoReMi = true, canChange = true;

    void changeNames();
    /// One after another.
    Routine showNames(std::vector<Ref<Object>> texts);
    static void hideNames(const std::vector<Ref<Object>>& texts);
};
