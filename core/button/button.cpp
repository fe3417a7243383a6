#include "core/button/button.h"

#include "core/sound_manager/sound_manager.h"

namespace {

constexpr float sinks = 0.12f, shrinks = 0.95f;

/// The pictures that are drawn pressed and switched off, too.
bool isThick(const Picture& picture) {
    std::string kind = picture.name().substr(0, picture.name().find(' '));
    return kind == "button" || kind == "card" || kind == "key";
}

}  // namespace

void Button::created() {
    if (auto sprite = get<Sprite>(); sprite && isThick(sprite->picture)) picture = sprite->picture;
}

void Button::enabled() { showAs(""); }

void Button::disabled() {
    setDown(false);
    showAs("/off");
}

void Button::released() {
    setDown(false);
    Tappable::released();
}

void Button::setDown(bool to) {
    if (isDown == to) return;
    isDown = to;
    if (!picture) return object().setLocalScale(object().localScale() * (isDown ? shrinks : 1 / shrinks));
    showAs(isDown ? "/down" : "");
    for (Object* symbol : object().children())
        symbol->setLocalPosition(symbol->localPosition() + Vec2{0, isDown ? -sinks : sinks});
}

void Button::showAs(std::string_view state) {
    if (!picture) return;
    std::string name = picture.name();
    get<Sprite>()->picture = Picture(name.insert(std::min(name.find(' '), name.size()), state));
}

void ButtonTapAnimation::started() {
    if (auto button = get<Button>()) button->onTap.add(this, [this] { answer(); });
}

void ButtonTapAnimation::answer() {
    motion::finishAll(this);
    punchScale(this, {0.3f, 0.3f}, 0.2f);
}

void ButtonSound::answer() {
    ButtonTapAnimation::answer();
    if (soundType == SPECIFIC)
        SoundManager::instance->PlaySfxSound(audioClip);
    else
        SoundManager::instance->PlayButtonSound();
}

void ButtonEffect::started() {
    for (auto& button : object().allBelow<Button>(true))
        button->onTap.add(this, [this, button] { punchScale(button, {-0.2f, -0.2f}, 0.1f); });
}

void ToggleButtonGroup::ButtonClick(int btnID) {
    for (int i = 0; i < static_cast<int>(buttonGroup.size()); i++) {
        Ref<Object> button = buttonGroup[i];
        bool isChosen = i == btnID;
        button->setLocalScale(isChosen ? 1.16f : 1);
        if (auto sprite = button->get<Sprite>()) sprite->colour = Colour{}.faded(isChosen ? 1 : 0.85f);
        if (auto outline = button->child("Outline")) outline->setShown(isChosen);
    }
}
