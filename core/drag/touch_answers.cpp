/*
 * Keeps one clip for `frame`, where a later take-up or button tap replaces an earlier one; a
 * tickled face is answered straight from its event.
 */
#include "core/drag/touch_answers.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sparing.h"
#include "engine/figure.h"
#include "engine/interface/button.h"

void TouchAnswers::created() {
    Drag::onHeld.listen(this, [this](Ref<Object>) { answer = takenUp; });
    Figure::onTickled.listen(this, [this](Ref<Object>) { playUnlessAnswered(tickled); });
    Button::onAnyTap.listen(this, [this] { answer = tapped; });
}

void TouchAnswers::frame() {
    if (answer) playUnlessAnswered(std::exchange(answer, {}));
}
