#include "core/grown_ups/grown_up_popup.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/keyboard.h"
#include "engine/palette.h"

void GrownUpPopup::created() {
    if (instance.get() != this) destroy();
}

void GrownUpPopup::askThen(std::function<void()> action) {
    panel->show();
    onPassed = std::move(action);
    clear();
    viewEquation->text = generateSumEquation();
}

std::string GrownUpPopup::generateSumEquation() {
    int a = randomInt(1, 10), b = randomInt(1, 10);
    sumOfEquation = a + b;
    return std::to_string(a) + " + " + std::to_string(b) + " = ?";
}

void GrownUpPopup::clear() {
    inputText->text = "";
    isShaking = false;
}

void GrownUpPopup::typeDigit(int index) {
    if (isShaking) return;
    playClick();
    std::string typed = inputText->text += std::to_string(index), expected = std::to_string(sumOfEquation);
    if (typed.size() < expected.size()) return;
    if (typed != expected) return refuse();
    playClick();
    panel->hide();
    if (onPassed) onPassed();
}

void GrownUpPopup::refuse() {
    isShaking = true;
    punch(inputText, {0.3f, 0}, 0.2f).then([this] { clear(); });
    if (auto field = inputText->object().getAbove<Sprite>()) {
        motion::finishAll(&field->object());
        field->colour = colour("poppy-light");
        tint(field, Colour(), 0.4f).after(0.4f);
    }
}

void GrownUpPopup::closeButtonClick() {
    playClick();
    panel->hide();
}

// ---- Its keys

void NumberPad::created() {
    for (int digit : {1, 2, 3, 4, 5, 6, 7, 8, 9, 0}) {
        auto one = copy(key, this);
        one->object().getBelow<Text>()->text = std::to_string(digit);
        one->onTap.add(this, [digit] { GrownUpPopup::instance->typeDigit(digit); });
    }
    key->hide();
}

void NumberPad::enabled() {
    if (keyboard::isOnScreen()) return;  // it would cover the question
    keyboard::onTyped.listen(this, [](const std::string& letters) {
        for (char letter : letters)
            if (letter >= '0' && letter <= '9') GrownUpPopup::instance->typeDigit(letter - '0');
    });
    keyboard::open(GrownUpPopup::instance->inputText->bounds());
}

void NumberPad::disabled() {
    if (keyboard::isOnScreen()) return;
    keyboard::onTyped.forget(this);
    keyboard::close();
}
