/*
 * Keeps the committed letters in `typed`, with a caret in bytes, and rebuilds the shown text from
 * them. One field at a time, held in the shared `typing`, listens to the keyboard: letters arrive
 * in `type`, keys in `press`, and letters still being chosen in `composed`, which is shown at the
 * caret but is not part of the value. A change of letters or caret has to be followed by
 * `showLetters`, since `draw` relies on the byte positions computed there.
 */
#include "engine/interface/text_field.h"

#include "engine/canvas.h"
#include "engine/interface/tappable.h"
#include "engine/panel.h"
#include "engine/touch.h"

namespace {

constexpr int blinkLength = 32;
constexpr std::string_view hiddenLetter = "•";

}  // namespace

void TextField::started() {
    // A value that was set before the start wins over the scene's text.
    if (typed.empty()) typed = text->text;
    caret = typed.size();
    showLetters();
}

void TextField::setValue(const std::string& to) {
    typed = to;
    caret = typed.size();
    composed.clear();
    showLetters();
}

void TextField::beginTyping() {
    if (isTyping() || !object().isActive()) return;  // who has closed it meanwhile gets no keyboard
    // The field that had the keyboard ends first, so its `onDone` runs before this one listens.
    if (typing) typing->endTyping();
    typing = this;
    keyboard::onTyped.listen(this, &TextField::type);
    keyboard::onKey.listen(this, &TextField::press);
    keyboard::onComposed.listen(this, [this](const std::string& letters) {
        composed = letters;
        showLetters();
    });
    openKeyboard();
    blink = 0;
}

void TextField::openKeyboard() {
    constexpr float keyboardTop = 1;  // in a panel, counted from its middle
    constexpr float edge = 0.4f;      // of the field below its letters
    Rect letters = text->object().world().around(Rect::around({}, {text->fit.x, text->size}));
    // With the letters' lower edge at -2 in the panel, `bottom` is -2.4 and `raise` becomes 3.4;
    // with the edge at 2 it is 0.
    if (auto panel = object().getAbove<Panel>(); panel && keyboard::isOnScreen()) {
        float bottom = panel->object().world().inverse()(letters.min).y - edge;
        panel->raise = std::max(0.f, keyboardTop - bottom);
        Vec2 up{0, panel->wayUp() * panel->object().scale().y};
        letters = {letters.min + up, letters.max + up};
    }
    keyboard::open(letters);
}

void TextField::endTyping() {
    if (!isTyping()) return;
    // Cleared before the callbacks: a handler that calls this again returns at once, and `onDone`
    // may begin typing anew.
    typing = nullptr;
    keyboard::onTyped.forget(this);
    keyboard::onKey.forget(this);
    keyboard::onComposed.forget(this);
    keyboard::close();
    if (auto panel = object().getAbove<Panel>()) panel->raise = 0;
    composed.clear();
    showLetters();
    onDone();
}

void TextField::frame() {
    blink++;
    bool isLeft = isPointerPressed() && !isUnderFinger(object());
    if (isTyping() && (isLeft || !keyboard::isOpen())) endTyping();
}

void TextField::released() {
    if (isTouchLost() || !isUnderFinger(object())) return;
    beginTyping();
    // The shown bytes include the letters being chosen, so they would not match those of `typed`.
    if (!composed.empty()) return;
    auto& letters = text->layout();
    size_t byte = letters.caretNear(text->object().world().inverse()(touchingFinger().position())).byte;
    auto all = stops();
    // Each dot takes three bytes in UTF-8: byte 6 leads to the third stop, which in "aéb" is byte
    // 3.
    caret = isSecret ? all.at(byte / hiddenLetter.size()) : std::min(byte, typed.size());
    showLetters();
}

std::vector<size_t> TextField::stops() const {
    std::vector<size_t> all;
    for (auto& one : layOut(typed, {}).carets) all.push_back(one.byte);
    return all;
}

void TextField::type(std::string letters) {
    // Unsigned, or the bytes of letters beyond ASCII could count as negative and be dropped with
    // the control characters.
    std::erase_if(letters, [](unsigned char letter) { return letter < ' '; });
    composed.clear();
    std::string before = typed;
    typed.insert(caret, letters);
    // All or nothing: there is one stop more than letters, so with 39 of 40 typed, two that arrive
    // together are both refused.
    if (static_cast<int>(stops().size()) - 1 <= most)
        caret += letters.size();
    else
        typed = before;
    showLetters();
    if (typed != before) onChanged();
}

void TextField::erase(size_t from, size_t to) {
    if (from == to) return;
    typed.erase(from, to - from);
    caret = from;
    showLetters();
    onChanged();
}

void TextField::press(keyboard::Key key) {
    if (!composed.empty()) return;  // the key belongs to the choice
    auto all = stops();
    // In "aéb" the stops are 0, 1, 3 and 4, so a caret at 3 has 1 before and 4 behind it, and a
    // letter is passed or erased whole.
    auto here = std::lower_bound(all.begin(), all.end(), caret);
    size_t before = here == all.begin() ? 0 : *std::prev(here);
    size_t behind = here == all.end() || std::next(here) == all.end() ? typed.size() : *std::next(here);
    switch (key) {
        case keyboard::Key::erase:
            return erase(before, caret);
        case keyboard::Key::eraseNext:
            return erase(caret, behind);
        case keyboard::Key::enter:
            endTyping();
            return onEnter();
        case keyboard::Key::left:
            caret = before;
            break;
        case keyboard::Key::right:
            caret = behind;
            break;
        case keyboard::Key::begin:
            caret = 0;
            break;
        case keyboard::Key::end:
            caret = typed.size();
            break;
    }
    showLetters();
}

void TextField::showLetters() {
    blink = 0;
    if (!text) return;
    std::string before = typed.substr(0, caret), behind = typed.substr(caret);
    if (isSecret) {
        auto all = stops();
        size_t letters = std::lower_bound(all.begin(), all.end(), caret) - all.begin();
        auto dots = [](size_t count) {
            std::string row;
            while (count--) row += hiddenLetter;
            return row;
        };
        before = dots(letters);
        behind = dots(all.size() - 1 - letters);
    }
    text->text = before + composed + behind;
    shownChoice = before.size();
    shownCaret = before.size() + composed.size();
}

Rect TextField::bounds() const { return text ? text->object().world().around(text->layout().box) : Rect{}; }

void TextField::draw(Canvas& canvas) const {
    if (!isTyping() || !text) return;
    auto& letters = text->layout();
    const Affine& world = text->object().world();
    auto bar = [&](Vec2 from, Vec2 to) {
        canvas.area({world(from), world({to.x, from.y}), world(to), world({from.x, to.y})}, text->colour);
    };
    float size = letters.size;
    Vec2 at = letters.caretAt(shownCaret).place, choice = letters.caretAt(shownChoice).place;
    if (!composed.empty()) bar(choice - Vec2{0, 0.2f} * size, at - Vec2{0, 0.15f} * size);
    // Shown for 32 frames, then hidden for 32; `showLetters` starts the count again, so the caret
    // is visible right after a change.
    if (blink / blinkLength % 2 == 0) bar(at - Vec2{0.03f, 0.2f} * size, at + Vec2{0.03f, 0.85f} * size);
}
