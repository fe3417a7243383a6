#include "colouring_studio/host/quick_draw.h"

#include "colouring_studio/host/paint_store.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace colouring_studio {

// ---- The thing

void QuickDrawItem::created() {
    size = model()->object().localScale();
    open();
    if (QuickDrawManager::instance) QuickDrawManager::instance->know(this);
}

void QuickDrawItem::open() {
    canBeDrawn = true;
    if (drawIcon) drawIcon->show();
}

void QuickDrawItem::close() {
    canBeDrawn = false;
    if (drawIcon) drawIcon->hide();
}

void QuickDrawItem::answerTap() {
    if (!canBeDrawn || !QuickDrawManager::instance) return;
    play("pop");
    StudioEvents::onQuickDrawItemInteracted(this);
    scaleTo(model(), 0, 0.5f).ease(Ease::backIn).then([this] { QuickDrawManager::instance->request(this); });
}

void QuickDrawItem::comeBack() {
    model()->object().setLocalScale(0);
    scaleTo(model(), size, 0.5f).ease(Ease::backOut);
}

// ---- All of them

void QuickDrawManager::created() {
    StudioEvents::onQuickDrawItemInteracted.listen(this, &QuickDrawManager::onItemInteracted);
    StudioEvents::onQuickDrawCompleted.listen(this, &QuickDrawManager::noteCompleted);
    StudioEvents::onResumeGameplayRequested.listen(this, &QuickDrawManager::onGameplayResumed);
    StudioEvents::onMiniGameQuit.listen(this, &QuickDrawManager::forget);
}

std::vector<Ref<QuickDrawItem>> QuickDrawManager::of(const StudioCharacter& character) const {
    std::vector<Ref<QuickDrawItem>> found;
    for (auto& item : items)
        if (item && item->characterToDraw() == &character) found.push_back(item);
    return found;
}

void QuickDrawManager::know(Ref<QuickDrawItem> item) { items.push_back(item); }

void QuickDrawManager::endGame() {
    isGameEnding = true;
    closeAll();
}

void QuickDrawManager::closeAll() {
    for (auto& item : items)
        if (item) item->close();
}

void QuickDrawManager::openAll() {
    for (auto& item : items)
        if (item) item->open();
}

/// No second one opens meanwhile.
void QuickDrawManager::onItemInteracted(Ref<QuickDrawItem> item) {
    tapped = item;
    completed.clear();
    closeAll();
}

void QuickDrawManager::request(Ref<QuickDrawItem> item) {
    if (of(*item->characterToDraw()).empty()) return log("It has been coloured already");
    StudioEvents::onQuickDrawRequested(item->characterToDraw());
}

void QuickDrawManager::noteCompleted(Ref<StudioCharacter> character) {
    completed = of(*character);
    for (auto& item : completed) {
        item->close();
        std::erase(items, item);
    }
}

void QuickDrawManager::onGameplayResumed() {
    bool isColoured = std::ranges::count(completed, tapped) > 0;
    if (tapped && !isColoured) tapped->comeBack();
    for (auto& item : completed) {
        if (!item) continue;
        item->applyNewColour();
        item->comeBack();
    }
    if (!isGameEnding) openAll();
}

void QuickDrawManager::forget() {
    isGameEnding = false;
    items.clear();
    completed.clear();
    PaintStore::instance().clear();
}

}  // namespace colouring_studio
