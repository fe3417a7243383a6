#pragma once

/// Seconds that have been played since the program began.
double playedTime();

/// Loops that begin while it lives are always where they would be if they had begun at that moment of `playedTime()`, also after
/// they were paused or had to wait for their data. So loops of any length stay in step.
class InStep {
public:
    explicit InStep(double since);
    ~InStep();
    InStep(const InStep&) = delete;
};
