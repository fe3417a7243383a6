#pragma once
#include "core/scene_components/taps.h"

/// Comes flying, and sits there until it is touched. After a while it is back.
class BranchBird : public Offered {
public:
    COMPONENT(BranchBird, Offered, sitPlace, flyOutPlace)
    Ref<Object> sitPlace, flyOutPlace;
    void started() override { run(flyIntoScene(3)); }

protected:
    void tapped() override;

private:
    Routine flyIntoScene(float delay);
    Routine flyOut();
    bool sits = false;
};
