#pragma once
#include "engine/object.h"

/// Keeps touches away from what lies behind. One that covers the whole view belongs to a page or a question: quick taps are
/// passed over when it comes and when it goes.
class Blocker : public Component {
public:
    COMPONENT(Blocker, Component)
    void pressed() override {}
    void enabled() override;
    void disabled() override { enabled(); }
};
