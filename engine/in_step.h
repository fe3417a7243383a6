#pragma once

/// Seconds that have been played since the program began.
double playedTime();

/// Loops that begin while it lives are always where they would be if they had begun at that moment of `playedTime()`, also after
/// they were paused or had to wait for their data. So loops of any length stay in step. With a `bar`, in seconds, each is played
/// so much faster or slower that it lasts whole ones: what was cut a little too short or too long does not drift away.
class InStep {
public:
    explicit InStep(double since, double bar = 0);
    ~InStep();
    InStep(const InStep&) = delete;
};
