#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// Lets stars come past while a game travels and there is nothing else to do. One that is caught flies to a friend who watches.
class PassingStars : public Component {
public:
    COMPONENT(PassingStars, Component, catcher, comeFromRight)
    Ref<Object> catcher;
    bool comeFromRight = false;  ///< else from above
    int caught = 0;              ///< so far

    void begin();
    /// Those that are still there leave, too.
    void end();

private:
    Routine send();
    bool isSending = false;
};

class PassingStar : public Component {
public:
    COMPONENT(PassingStar, Component, caught)
    AudioClip caught;
    Ref<PassingStars> sender;

    void pass(Vec2 way);
    void leave();
    void pressed() override;
};
