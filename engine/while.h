#pragma once
#include <utility>

/// A flag that is up as long as a routine is at something: `While opening(isBusy);`. It falls however the routine ends, so
/// that nothing stays deaf which was hidden, stopped, or failed halfway.
class While {
public:
    explicit While(bool& flag) : flag(&flag) { flag = true; }
    ~While() { end(); }
    While(const While&) = delete;
    While& operator=(const While&) = delete;
    /// For a routine that goes on with something else.
    void end() {
        if (flag) *std::exchange(flag, nullptr) = false;
    }

private:
    bool* flag;
};
