#pragma once
#include "colouring_studio/host/painting.h"
#include "engine/interface/tappable.h"

namespace colouring_studio {

/// Something small in a game that the child can colour in between. It has a `Model` with a `CharacterModel`, and a sign that
/// invites to draw. A tap on it makes it vanish, and the drawing opens.
class QuickDrawItem : public Component {
public:
    COMPONENT(QuickDrawItem, Component, drawIcon)
    Ref<Object> drawIcon;

    Ref<StudioCharacter> characterToDraw() const { return model()->who(); }
    /// What a tap on it calls.
    void answerTap();
    void open();
    void close();
    void applyNewColour() { model()->wearPaint(); }
    void comeBack();

    void created() override;

private:
    Ref<CharacterModel> model() const { return object().getBelow<CharacterModel>(true); }
    bool canBeDrawn = false;
    Vec2 size{1, 1};
};

/// Lets a tap on its object colour it. What can also be carried calls `answerTap` itself.
class QuickDrawTap : public Tappable {
public:
    COMPONENT(QuickDrawTap, Tappable)

protected:
    void tapped() override { get<QuickDrawItem>()->answerTap(); }
};

/// Knows all that can still be coloured in the running game. Everybody is coloured once in a game, and all that look the same
/// then change together.
class QuickDrawManager : public Manager {
public:
    MANAGER(QuickDrawManager, Manager)

    void know(Ref<QuickDrawItem> item);
    void request(Ref<QuickDrawItem> item);
    /// The game's last scene begins: from now on nothing can be coloured in it.
    void endGame();

    void created() override;

private:
    void closeAll();
    void openAll();
    void onItemInteracted(Ref<QuickDrawItem>);
    void noteCompleted(Ref<StudioCharacter> character);
    void onGameplayResumed();
    void forget();
    std::vector<Ref<QuickDrawItem>> of(const StudioCharacter& character) const;

    Ref<QuickDrawItem> tapped;
    std::vector<Ref<QuickDrawItem>> items;  ///< that can still be coloured
    std::vector<Ref<QuickDrawItem>> completed;
    bool isGameEnding = false;
};

}  // namespace colouring_studio
