#pragma once
#include "colouring_studio/host/callbacks.h"
#include "engine/audio.h"
#include "engine/figure.h"

namespace colouring_studio {

/// A piece of a character that is coloured by itself. Of figures its name says what it is, `head` or `arms+legs`; of other things
/// it is the name of their sprite.
struct DrawablePart {
    std::string name;
    Picture blank;         ///< of a sprite: as it is seen before it is coloured
    Picture paper, lines;  ///< to paint on, and what lies above; `detail` times as large as they are shown

    static constexpr float detail = 2;
};

/// For what shines in the dark. Black paint can be seen on it.
constexpr Pixel darkPaper{66, 51, 99, 255};

/// Somebody or something that the child colours. Those of the menu stand in `characters.template.xml`. The small things of a game
/// stand in a template beside it, `things.template.xml`, and are called `colouring_studio/studio_fish/things/Snail`.
class StudioCharacter : public Component {
public:
    COMPONENT(StudioCharacter, Component, figure, thing, size, parts, playerCharacter, category, isGlowable, characterSound)
    FigureName figure;  ///< in white: `cow blank`
    std::string thing;  ///< or a template with sprites; without either, the picture of its only part
    float size = 1;     ///< makes it about as large as all others, where the child meets it
    std::vector<DrawablePart> parts;
    /// Who the child plays with after colouring it. Small things of the games name the one that they look like, which then does
    /// not meet itself.
    std::string playerCharacter;
    GameCategory category = GameCategory::animal;
    bool isGlowable = false;  ///< shines in the dark
    AudioClip characterSound;

    const std::string& characterName() const { return name(); }
    /// What the child has painted on a part is kept under this.
    std::string key(const DrawablePart& part) const { return name() + "_" + part.name; }
    /// What a part looks like where there is no paint on it.
    Pixel emptyPaper() const { return isGlowable ? darkPaper : Pixel{255, 255, 255, 255}; }
    /// At least one part has colours.
    bool isColoured() const;

    static Ref<StudioCharacter> named(std::string_view name);
    static std::vector<Ref<StudioCharacter>> all();
};

/// Whom the child has chosen in the menu, and the small thing of a game that it colours in between.
struct ChosenCharacter {
    static inline Ref<StudioCharacter> value, small;
};

}  // namespace colouring_studio

template <>
struct FieldType<colouring_studio::DrawablePart> {
    static void read(const FieldReader& from, colouring_studio::DrawablePart& to);
};
