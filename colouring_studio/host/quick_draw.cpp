#include "colouring_studio/host/quick_draw.h"

#include "colouring_studio/host/paint_store.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace colouring_studio {

// ---- The thing

void QuickDrawItem::created() {
    size = model()->object().localScale();
    enableItem();
    if (QuickDrawManager::instance) QuickDrawManager::instance->registerQuickDrawItem(this);
}

void QuickDrawItem::enableItem() {
    isInteractable = true;
    if (drawIcon) drawIcon->show();
}

void QuickDrawItem::disableItem() {
    isInteractable = false;
    if (drawIcon) drawIcon->hide();
}

void QuickDrawItem::onInteractionOccurred() {
    if (!isInteractable || !QuickDrawManager::instance) return;
    play("pop");
    StudioEvents::onQuickDrawItemInteracted(this);
    scaleTo(model(), 0, 0.5f).ease(Ease::backIn).then([this] { QuickDrawManager::instance->requestQuickDraw(this); });
}

void QuickDrawItem::playReappearEffect() {
    model()->object().setLocalScale(0);
    scaleTo(model(), size, 0.5f).ease(Ease::backOut);
}

// ---- All of them

void QuickDrawManager::created() {
    StudioEvents::onQuickDrawItemInteracted.listen(this, &QuickDrawManager::onItemInteracted);
    StudioEvents::onQuickDrawCompleted.listen(this, &QuickDrawManager::cacheCompletedItem);
    StudioEvents::onResumeGameplayRequested.listen(this, &QuickDrawManager::onGameplayResumed);
    StudioEvents::onMiniGameQuit.listen(this, &QuickDrawManager::releaseAllGameplayData);
}

std::vector<Ref<QuickDrawItem>> QuickDrawManager::of(const StudioCharacter& character) const {
    std::vector<Ref<QuickDrawItem>> found;
    for (auto& item : items)
        if (item && item->characterToDraw() == &character) found.push_back(item);
    return found;
}

void QuickDrawManager::registerQuickDrawItem(Ref<QuickDrawItem> item) { items.push_back(item); }

void QuickDrawManager::disableAllItemInteractions() {
    for (auto& item : items)
        if (item) item->disableItem();
}

void QuickDrawManager::enableAllItemInteractions() {
    for (auto& item : items)
        if (item) item->enableItem();
}

/// No second one opens meanwhile.
void QuickDrawManager::onItemInteracted(Ref<QuickDrawItem> item) {
    tapped = item;
    lastCompletedItems.clear();
    disableAllItemInteractions();
}

void QuickDrawManager::requestQuickDraw(Ref<QuickDrawItem> item) {
    if (of(*item->characterToDraw()).empty()) return log("It has been coloured already");
    StudioEvents::onQuickDrawRequested(item->characterToDraw());
}

void QuickDrawManager::cacheCompletedItem(Ref<StudioCharacter> character) {
    lastCompletedItems = of(*character);
    for (auto& item : lastCompletedItems) {
        item->disableItem();
        std::erase(items, item);
    }
}

void QuickDrawManager::onGameplayResumed() {
    bool isColoured = std::ranges::count(lastCompletedItems, tapped) > 0;
    if (tapped && !isColoured) tapped->playReappearEffect();
    for (auto& item : lastCompletedItems) {
        if (!item) continue;
        item->applyNewColour();
        item->playReappearEffect();
    }
    enableAllItemInteractions();
}

void QuickDrawManager::releaseAllGameplayData() {
    items.clear();
    lastCompletedItems.clear();
    PaintStore::instance().clearCachedTextureLibrary();
}

}  // namespace colouring_studio
