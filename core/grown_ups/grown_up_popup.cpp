#include "core/grown_ups/grown_up_popup.h"

#include "core/sound_manager/sound_manager.h"

void GrownUpPopup::created() {
    if (instance.get() != this) destroy();
}

void GrownUpPopup::AddOnParentAccessListener(std::function<void()> action) {
    onParentAccess = std::move(action);
    clear();
    viewEquation->text = GenerateSumEquation();
}

std::string GrownUpPopup::GenerateSumEquation() {
    int a = randomInt(1, 10), b = randomInt(1, 10);
    sumOfEquation = a + b;
    return std::to_string(a) + " + " + std::to_string(b) + " = ?";
}

void GrownUpPopup::clear() {
    inputText->text = "";
    isShaking = false;
}

void GrownUpPopup::OnNumberButtonClick(int index) {
    if (isShaking) return;
    SoundManager::instance->PlayButtonSound(0);
    std::string typed = inputText->text += std::to_string(index), expected = std::to_string(sumOfEquation);
    if (typed.size() < expected.size()) return;
    if (typed != expected) return refuse();
    SoundManager::instance->PlayButtonSound(0);
    myPanel->hide();
    if (onParentAccess) onParentAccess();
}

void GrownUpPopup::refuse() {
    isShaking = true;
    punch(inputText, {0.3f, 0}, 0.2f).then([this] { clear(); });
}

void GrownUpPopup::CloseButtonClick() {
    SoundManager::instance->PlayButtonSound(0);
    myPanel->hide();
}
