#pragma once
#include "engine/keyboard.h"
#include "engine/text.h"

/// A line that can be typed into: a tap on it opens the keyboard, a tap elsewhere or the enter key closes it. Its panel makes
/// room for a keyboard on the screen. This component draws the caret.
class TextField : public Visual {
public:
    COMPONENT(TextField, Visual, text, most, isSecret, onChanged, onDone, onEnter)
    OPERATIONS(TextField, beginTyping)
    Ref<Text> text;         ///< shows the letters
    int most = 40;          ///< letters
    bool isSecret = false;  ///< shows dots instead
    Action onChanged, onDone;
    Action onEnter;  ///< after `onDone`: what a grown-up expects of the key

    const std::string& value() const { return typed; }
    void setValue(const std::string& to);
    bool isTyping() const { return typing == this; }
    void beginTyping();
    void endTyping();

    void started() override;
    void disabled() override { endTyping(); }
    void frame() override;
    void pressed() override {}
    void released() override;
    Rect bounds() const override;
    void draw(Canvas& canvas) const override;

private:
    void openKeyboard();
    /// Where the caret can stand, as bytes of the text.
    std::vector<size_t> stops() const;
    void type(std::string letters);
    void press(keyboard::Key key);
    void erase(size_t from, size_t to);
    void showLetters();

    static inline Ref<TextField> typing;  ///< the one that has the keyboard
    std::string typed, composed;
    size_t caret = 0;                        ///< in bytes of what was typed
    size_t shownCaret = 0, shownChoice = 0;  ///< in bytes of what is shown; the letters being chosen lie between them
    int blink = 0;
};
