#pragma once
#include "engine/interface/button.h"
#include "engine/text.h"

/// One of several words, of which a tap opens the list.
class DropDown : public Tappable {
public:
    COMPONENT(DropDown, Tappable, options, chosen, label, list, entry, onChanged)
    std::vector<std::string> options;
    int chosen = 0;
    Ref<Text> label;    ///< shows the chosen word
    Ref<Object> list;   ///< shown while it is open
    Ref<Button> entry;  ///< copied for each word, with a text below it and, if it likes, a `Mark` for the chosen one
    Action onChanged;   ///< by a tap

    void choose(int index);
    void started() override;
    void disabled() override { close(); }
    void frame() override;

protected:
    void tapped() override;

private:
    void pick(int index);
    void close();
    std::vector<Ref<Button>> entries;
};
