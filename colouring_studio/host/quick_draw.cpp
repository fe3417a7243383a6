#include "colouring_studio/host/quick_draw.h"

#include "colouring_studio/host/sprite_database.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace colouring_studio {

// ---- The thing

void QuickDrawItem::created() {
    size = model()->object().localScale();
    EnableItem();
    if (GameplayManager::instance) GameplayManager::instance->RegisterQuickDrawItem(this);
}

void QuickDrawItem::EnableItem() {
    isInteractable = true;
    if (drawIcon) drawIcon->show();
}

void QuickDrawItem::DisableItem() {
    isInteractable = false;
    if (drawIcon) drawIcon->hide();
}

void QuickDrawItem::OnInteractionOccured() {
    if (!isInteractable || !GameplayManager::instance) return;
    play("pop");
    CommonCallbacks::OnQuickDrawItemInteracted(this);
    scaleTo(model(), 0, 0.5f).ease(Ease::backIn).then([this] { GameplayManager::instance->RequestQuickDraw(this); });
}

void QuickDrawItem::PlayReappearEffect() {
    model()->object().setLocalScale(0);
    scaleTo(model(), size, 0.5f).ease(Ease::backOut);
}

// ---- All of them

void GameplayManager::created() {
    CommonCallbacks::OnQuickDrawItemInteracted.listen(this, &GameplayManager::OnItemInteracted);
    CommonCallbacks::OnQuickDrawCompleted.listen(this, &GameplayManager::CacheCompletedItem);
    CommonCallbacks::OnResumeGameplayRequested.listen(this, &GameplayManager::OnGameplayResumed);
    CommonCallbacks::OnMinigameQuitted.listen(this, &GameplayManager::ReleaseAllGameplayData);
}

std::vector<Ref<QuickDrawItem>> GameplayManager::of(const CharacterSO& character) const {
    std::vector<Ref<QuickDrawItem>> found;
    for (auto& item : items)
        if (item && item->characterToDraw() == &character) found.push_back(item);
    return found;
}

void GameplayManager::RegisterQuickDrawItem(Ref<QuickDrawItem> item) { items.push_back(item); }

void GameplayManager::DisableAllItemInteractions() {
    for (auto& item : items)
        if (item) item->DisableItem();
}

void GameplayManager::EnableAllItemInteractions() {
    for (auto& item : items)
        if (item) item->EnableItem();
}

/// No second one opens meanwhile.
void GameplayManager::OnItemInteracted(Ref<QuickDrawItem> item) {
    tapped = item;
    lastCompletedItems.clear();
    DisableAllItemInteractions();
}

void GameplayManager::RequestQuickDraw(Ref<QuickDrawItem> item) {
    if (of(*item->characterToDraw()).empty()) return log("It has been coloured already");
    CommonCallbacks::OnQuickDrawRequested(item->characterToDraw());
}

void GameplayManager::CacheCompletedItem(Ref<CharacterSO> character) {
    lastCompletedItems = of(*character);
    for (auto& item : lastCompletedItems) {
        item->DisableItem();
        std::erase(items, item);
    }
}

void GameplayManager::OnGameplayResumed() {
    bool isColoured = std::ranges::count(lastCompletedItems, tapped) > 0;
    if (tapped && !isColoured) tapped->PlayReappearEffect();
    for (auto& item : lastCompletedItems) {
        if (!item) continue;
        item->ApplyNewColor();
        item->PlayReappearEffect();
    }
    EnableAllItemInteractions();
}

void GameplayManager::ReleaseAllGameplayData() {
    items.clear();
    lastCompletedItems.clear();
    SpriteDatabase::Instance().ClearCachedTextureLibrary();
}

}  // namespace colouring_studio
