#pragma once
#include "core/people/made_character.h"
#include "core/selection_wheel/selection_wheel.h"
#include "engine/audio.h"

namespace character_maker {

/// What a tap on a thing does: the person wears it, and what can be coloured gets its first colour. True if it got one just now.
bool putOn(CharacterMakerCharacter& person, ChaterSpriteType type, int index);

enum class ColorWheelType { ShirtColorWheel, PantColorWheel, EyeColorWheel };

/// The rainbow that colours white clothes and eyes. A colour is turned to the top, or tapped. It has set while there is nothing
/// to colour.
class RotateColorWheel : public RotateUICircle {
public:
    COMPONENT(RotateColorWheel, RotateUICircle, wheeltype, sector, pointer, whheel_sound)
    ColorWheelType wheeltype{};
    Ref<Sprite> sector;   ///< white, copied for each colour
    Ref<Object> pointer;  ///< to the colour on top
    AudioClip whheel_sound;

    void show(const CharacterMakerCharacter& person);
    void wheelMOve();
    void wheelReset();
    void created() override;
    void dragged() override;
    void released() override;

protected:
    void chosen(int index) override;

private:
    Vec2 parked() const { return defPos - Vec2{0, 3.2f}; }
    Vec2 defPos;
};

/// One thing of a panel. The child's own person shows how it looks.
class ChracterMakerItem : public Component {
public:
    COMPONENT(ChracterMakerItem, Component, view, select_board)
    OPERATIONS(ChracterMakerItem, OnBtnClick)
    Ref<Object> view;          ///< holds the person
    Ref<Object> select_board;  ///< around the thing that is worn
    ChaterSpriteType kind{};
    int imgindex = 0;

    void dress(const CharacterMakerCharacter& like);
    void OnBtnClick();

private:
    Ref<CharacterMakerCharacter> person;
};

/// A panel with all things of one kind.
class CharacterMakerContentLoader : public Component {
public:
    COMPONENT(CharacterMakerContentLoader, Component, kind, item, content, lookAt, zoom, wheel)
    ChaterSpriteType kind{};
    Ref<ChracterMakerItem> item;
    Ref<Object> content;
    Vec2 lookAt{0, 2.3f};  ///< what of the person is seen in the buttons, from its feet
    float zoom = 1;
    Ref<RotateColorWheel> wheel;  ///< for things that can be coloured
    std::vector<Ref<ChracterMakerItem>> allItem;

    void enabled() override;
    /// All persons in it look like the one on the stage.
    void dressAll();
    void markChosen();
};

/// Opens a panel.
class MenuIitemClick : public Component {
public:
    COMPONENT(MenuIitemClick, Component, panel, select_board)
    OPERATIONS(MenuIitemClick, OnbtnCLick)
    Ref<Object> panel, select_board;
    void OnbtnCLick();
    void frame() override { select_board->setShown(panel->isShown()); }
};

}  // namespace character_maker
