#pragma once
#include <filesystem>

#include "engine/picture.h"

/// A sheet to be coloured. Scenes name those that come with the app: `picnic` is drawn from `picnic.page.txt`, `picnic sky` with
/// lines in a light colour. Others are files from the content server, and one without a name or a file is blank.
struct ColouringPage {
    std::string name;  ///< the child's work on it is kept under this
    Picture card;      ///< as the menu shows it
    Picture lines;
    Picture calmLines;  ///< without those at its sides, whom a screen that is not long would cut in half
    std::filesystem::path file;

    /// What lies over the paint where so much of the page is seen; none on a blank page.
    Picture outline(float seenWidth) const;

    static constexpr Vec2 size{19.2f, 7.8f};    ///< on the widest screen
    static constexpr float calmWidth = 16;      ///< up to here nobody stands at the sides
    static constexpr Vec2 middle{9.2f, 7.8f};   ///< what every screen shows
    static constexpr Vec2 small{3.68f, 3.12f};  ///< the middle, on a card
};

template <>
struct FieldType<ColouringPage> {
    static void read(const FieldReader& from, ColouringPage& to);
};
