#pragma once
#include "engine/interface/scroll_view.h"
#include "engine/text.h"

/// A long text in sections. A button for each brings it to the top, and the one that is read has the colour of its button.
class OurStoryPanel : public Component {
public:
    COMPONENT(OurStoryPanel, Component, scroll, buttonTexts, colours, textHeights, invitation, friends)
    OPERATIONS(OurStoryPanel, read)
    Ref<ScrollView> scroll;
    std::vector<Ref<Text>> buttonTexts;   ///< the captions of the buttons
    std::vector<Colour> colours;          ///< of captions: closed, open
    std::vector<float> textHeights;       ///< how far the text is moved up for each section
    std::vector<Ref<Object>> invitation;  ///< to write to the maker: the last section and its button
    Ref<Object> friends;                  ///< at the end
    std::optional<int> selected;

    void read(int section);
    void created() override;
    void enabled() override;
    void disabled() override;
    void frame() override;

private:
    void highlight(std::optional<int> section);
    float startPlace = 0;
    Tween moving;
};
