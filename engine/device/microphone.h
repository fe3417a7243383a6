#pragma once
#include <memory>
#include <vector>

class Microphone {
public:
    static constexpr int rate = 44100;

    virtual ~Microphone() = default;
    /// False if there is none, or if it cannot be used.
    virtual bool start() = 0;
    /// All that was heard since then, from -1 to 1.
    virtual std::vector<float> stop() = 0;
};
/// The device's own. Tests put another one in its place.
extern std::unique_ptr<Microphone> microphone;
