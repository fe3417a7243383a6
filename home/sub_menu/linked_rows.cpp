#include "home/sub_menu/linked_rows.h"

#include "core/hint_hand/standstill.h"
#include "core/player/constant.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "home/spoken_sign.h"
#include "home/sub_menu/items.h"

namespace {

constexpr float slow = 0.5f;   ///< a glide ends here, in units a second
constexpr float drift = 0.5f;  ///< of the games' row, too
const Colour grey{2 / 3.f, 2 / 3.f, 2 / 3.f};

float viewWidth() { return screenWidth() / screenHeight * 10; }

void say(Ref<LocalizedText> where, const std::string& key) {
    where->key = where->get<Text>()->text = key;
    where->setLocalizeFont();
}

}  // namespace

// ---- Under the finger

void InfiniteRow::frame() {
    if (stopCall) return;
    if (scrollRect->isHeld())
        isScroll = true;
    else if (isScroll && std::abs(scrollRect->speed) < slow)
        stopScroll();
}

void InfiniteRow::stopScroll() {
    isScroll = false;
    scrollRect->stop();
    stopped();
}

/// Two more icons on a screen so wide that these, too, stand where a tap counts.
void CategoryRow::frame() {
    float slot = row->width(0) + row->spacing;
    scrollRect->window.x = slot * (viewWidth() > 21 ? 7.f : 5.f);
    InfiniteRow::frame();
}

void CategoryRow::stopped() { get<CategoryRowMovement>()->select(row->middle()); }

bool GamesRow::takesTouch() {
    if (touchingFinger().isNew) get<GamesRowMovement>()->interrupt();
    return false;
}

void GamesRow::frame() {
    InfiniteRow::frame();
    if (stopCall || isScroll || isFingerAtWork()) return;
    scrollRect->setPlace(scrollRect->place() - drift * frameSeconds());
    stopped();
}

void GamesRow::stopped() {
    int now = row->middle();
    bool isCategory = row->object().child(size_t(now))->get<CategoryPanel>() != nullptr;
    if (isCategory && now != Constant::submenuIndex) LinkedRows::onLowerElementStopped(now);
}

// ---- Moved to an element

void RowMovement::moveTo(float place, float seconds, Ease ease, std::function<void()> arrived) {
    restrictEvent = infiniteScroll->stopCall = infiniteScroll->scrollRect->isLocked = true;
    infiniteScroll->isScroll = false;
    infiniteScroll->scrollRect->stop();
    Ref<Object> content = infiniteScroll->row;
    moving = moveLocal(content, {place, content->localPosition().y}, seconds).ease(ease).then([this, arrived] {
        if (arrived) arrived();
        after(delayTime, &RowMovement::settle);
    });
}

void RowMovement::settle() { restrictEvent = infiniteScroll->stopCall = infiniteScroll->scrollRect->isLocked = false; }

void GamesRowMovement::started() { contentMovement(Constant::submenuIndex, 0); }

/// A panel that is wider than the screen shows its beginning.
void GamesRowMovement::contentMovement(int index, float time) {
    constexpr float edge = 0.6f;
    if (restrictEvent) return;
    auto& row = this->row();
    index %= row.count();
    float place = row.placeFor(index) + std::max(0.f, row.width(index) / 2 + edge - viewWidth() / 2);
    if (std::abs(place - infiniteScroll->scrollRect->place()) > 0.01f) moveTo(place, time, defaultEase);
}

void GamesRowMovement::interrupt() {
    if (!restrictEvent) return;
    moving.stop();
    stopCalls();
    settle();
}

void CategoryRowMovement::started() { contentMovement(Constant::submenuIndex, 0); }

void CategoryRowMovement::select(int index) {
    if (restrictEvent) return;
    contentMovement(index, movementTime);
    LinkedRows::onUpperElementStopped(index);
}

void CategoryRowMovement::contentMovement(int elementIndex, float time) {
    if (restrictEvent) return;
    auto& row = this->row();
    int index = Constant::submenuIndex = elementIndex % row.count();
    if (index == std::exchange(previousIndex, index)) return moveTo(row.placeFor(index), time, Ease::linear);
    showAllAlike();
    moveTo(row.placeFor(index), time, Ease::linear, [this, index] { showChosen(index); });
}

void CategoryRowMovement::settle() {
    RowMovement::settle();
    setTappable(true);
}

void CategoryRowMovement::showAllAlike() {
    title->hide();
    description->hide();
    for (auto& icon : icons()) {
        icon->object().setLocalScale(0.9f);
        icon->get<Sprite>()->colour.a = 0.5f;
    }
    setTappable(false);
}

void CategoryRowMovement::showChosen(int index) {
    for (auto& icon : icons()) {
        if (icon->index() != index) continue;
        scaleTo(icon, 1.1f, 0.1f);
        fade(icon->get<Sprite>(), 1, 0.1f);
        say(title, icon->title);
        say(description, icon->description);
    }
    title->show();
    description->show();
}

void CategoryRowMovement::setTappable(bool to) {
    for (auto& icon : icons()) icon->get<Collider>()->setOn(to);
}

std::vector<Ref<CategoryIcon>> CategoryRowMovement::icons() const { return row().object().allBelow<CategoryIcon>(); }

// ---- Icons

int CategoryIcon::index() const { return object().index() % object().getAbove<EndlessRow>()->count(); }

void CategoryIcon::pressed() {
    isPressed = !isPointerOverInterface();
    if (isPressed) tintTo(grey);
}

void CategoryIcon::released() {
    if (!std::exchange(isPressed, false)) return;
    tintTo({});
    float edge = viewWidth() <= 13.4f ? 0.15f : 0.2f, at = touchingFinger().screen.x / screenWidth();
    if (isTouchLost() || !touchingFinger().hasStayed || at <= edge || at >= 1 - edge) return;
    sayAloud(title);
    object().getAbove<CategoryRowMovement>()->select(index());
}

void CategoryIcon::tintTo(const Colour& tone) {
    auto picture = get<Sprite>();
    picture->colour = tone.faded(picture->colour.a);
}
