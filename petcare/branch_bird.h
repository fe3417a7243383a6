#pragma once
#include "engine/interface/tappable.h"

/// Comes flying, and sits there until it is touched. After a while it is back.
class BranchBird : public Tappable {
public:
    COMPONENT(BranchBird, Tappable, sitPlace, flyOutPlace)
    Ref<Object> sitPlace, flyOutPlace;
    void started() override { run(flyIntoScene(3)); }

protected:
    void tapped() override;

private:
    Routine flyIntoScene(float delay);
    Routine flyOut();
    bool sits = false;
};
