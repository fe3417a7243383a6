#include "home/settings/our_story_panel.h"

#include "core/links/links.h"
#include "core/sound_manager/sound_manager.h"

/// Nobody is invited to write where the app knows no way to do so.
void OurStoryPanel::created() {
    constexpr const char* ways[]{"CONTACTUS", "SUPPORTMAIL", "CHATSERVICE"};
    if (std::ranges::any_of(ways, [](auto way) { return !pageAddress(way).empty(); })) return;
    for (auto& part : invitation) part->hide();
    float last = textHeights.back();
    textHeights.pop_back();
    buttonTexts.pop_back();
    friends->setLocalPosition({0, last - textHeights.back()});
}

void OurStoryPanel::enabled() {
    startPlace = scroll->place();
    highlight(0);
}

void OurStoryPanel::disabled() {
    moving.stop();
    highlight({});
    scroll->stop();
    scroll->setPlace(startPlace);
}

void OurStoryPanel::highlight(std::optional<int> section) {
    if (selected) buttonTexts.at(*selected)->colour = colours.at(0);
    selected = section;
    if (selected) buttonTexts.at(*selected)->colour = colours.at(1);
}

void OurStoryPanel::read(int section) {
    playClick();
    if (selected == section) return;
    highlight(section);
    scroll->stop();
    moving.stop();
    moving = number(scroll->place(), startPlace + textHeights.at(section), 0.8f, [this](float place) {
                 scroll->setPlace(place);
             }).ease(Ease::linear);
}

/// Whoever pushes the text reads the section whose start is nearest.
void OurStoryPanel::frame() {
    if (scroll->isHeld()) moving.stop();
    if (moving.isRunning()) return;
    auto away = [&](float section) { return std::abs(scroll->place() - startPlace - section); };
    auto nearest = std::ranges::min_element(textHeights, {}, away);
    int section = static_cast<int>(nearest - textHeights.begin());
    if (section != selected) highlight(section);
}
