#pragma once

class Scene;

/// What outlives the app: a component that is `Kept`, too, is told to `keep` its state whenever that may be the last chance.
/// That is every few seconds while fingers play, when the app is put away or ends, also because its display is gone, and when the
/// scene ends, while all of it still stands. So whatever ends the app, the child finds all but the last ten seconds again.
class Kept {
public:
    Kept();
    Kept(const Kept&) = delete;
    virtual ~Kept();
    /// Collects the state, which must take no longer than a part of a frame, and leaves the rest to `writeFileSoon`. Fingers may
    /// hold things, and others fly: what is kept of them has to make sense at the next visit.
    virtual void keep() = 0;
};

namespace kept {
void keepAll();
void keepAllOf(const Scene& scene);
}  // namespace kept
