#pragma once
#include "engine/interface/button.h"
#include "engine/text.h"

/// Keeps children out of what is for grown-ups: asks for a sum, and does what the caller wants only after the right answer.
class GrownUpPopup : public Manager {
public:
    MANAGER(GrownUpPopup, Manager, inputText, viewEquation, panel)
    OPERATIONS(GrownUpPopup, typeDigit, closeButtonClick)
    Ref<Text> inputText, viewEquation;
    Ref<Object> panel;

    /// Asks, and then does this.
    void askThen(std::function<void()> onPassed);
    void typeDigit(int index);
    void closeButtonClick();
    void created() override;

private:
    std::string generateSumEquation();
    void clear();
    void refuse();

    std::function<void()> onPassed;
    int sumOfEquation = 0;
    bool isShaking = false;
};

/// The ten keys of the gate, which are copies of one. A real keyboard types, too.
class NumberPad : public Component {
public:
    COMPONENT(NumberPad, Component, key)
    Ref<Button> key;

    void created() override;
    void enabled() override;
    void disabled() override;
};
