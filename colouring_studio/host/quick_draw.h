#pragma once
#include "colouring_studio/host/painting.h"
#include "engine/interface/tappable.h"

namespace colouring_studio {

/// Something small in a game that the child can colour in between. It has a `Model` with a `CharacterModel`, and a sign that
/// invites to draw. A tap on it makes it vanish, and the drawing opens.
class QuickDrawItem : public Component {
public:
    COMPONENT(QuickDrawItem, Component, drawIcon)
    OPERATIONS(QuickDrawItem, OnInteractionOccured)
    Ref<Object> drawIcon;

    Ref<CharacterSO> characterToDraw() const { return model()->who(); }
    /// What a tap on it calls.
    void OnInteractionOccured();
    void EnableItem();
    void DisableItem();
    void ApplyNewColor() { model()->wearPaint(); }
    void PlayReappearEffect();

    void created() override;

private:
    Ref<CharacterModel> model() const { return object().getBelow<CharacterModel>(true); }
    bool isInteractable = false;
    Vec2 size{1, 1};
};

/// Lets a tap on its object colour it. What can also be carried calls `OnInteractionOccured` itself.
class QuickDrawTap : public Tappable {
public:
    COMPONENT(QuickDrawTap, Tappable)

protected:
    void tapped() override { get<QuickDrawItem>()->OnInteractionOccured(); }
};

/// Knows all that can still be coloured in the running game. Everybody is coloured once in a game, and all that look the same
/// then change together.
class GameplayManager : public Manager {
public:
    MANAGER(GameplayManager, Manager)
    OPERATIONS(GameplayManager, DisableAllItemInteractions, EnableAllItemInteractions)

    void RegisterQuickDrawItem(Ref<QuickDrawItem> item);
    void RequestQuickDraw(Ref<QuickDrawItem> item);
    void DisableAllItemInteractions();
    void EnableAllItemInteractions();

    void created() override;

private:
    void OnItemInteracted(Ref<QuickDrawItem>);
    void CacheCompletedItem(Ref<CharacterSO> character);
    void OnGameplayResumed();
    void ReleaseAllGameplayData();
    std::vector<Ref<QuickDrawItem>> of(const CharacterSO& character) const;

    Ref<QuickDrawItem> tapped;
    std::vector<Ref<QuickDrawItem>> items;  ///< that can still be coloured
    std::vector<Ref<QuickDrawItem>> lastCompletedItems;
};

}  // namespace colouring_studio
