#include "engine/kept.h"

#include <chrono>

#include "engine/touch.h"
#include "engine/tree.h"

namespace {

/// Those of templates and hidden things, too.
std::vector<Kept*>& all() {
    static auto* list = new std::vector<Kept*>;  // outlives every component
    return *list;
}

template <class Choice>
void keepThose(const Choice& isChosen) {
    for (Kept* one : all())
        if (auto& component = dynamic_cast<Component&>(*one); component.isWorking() && isChosen(component.object().scene()))
            guarded(&component, [&] { one->keep(); });
}

/// Passes with the frames, and no slower than a clock where a device cannot follow.
struct Moment {
    uint64_t frame = frameCount();
    std::chrono::steady_clock::time_point time = std::chrono::steady_clock::now();
    float secondsSince(const Moment& other) const {
        return std::max(static_cast<float>(frame - other.frame) * frameLength,
                        std::chrono::duration<float>(time - other.time).count());
    }
};
std::optional<Moment> keptAt, touchedAt;

/// While fingers are still, if they give it the time, and until what they have set going has come to its end.
const bool isInFrame = [] {
    game::at(game::Phase::end, [] {
        constexpr float soonest = 5, latest = 8, workGoesOn = 20;
        Moment now;
        bool isTouched = !fingers().empty();
        if (isTouched) touchedAt = now;
        if (!touchedAt || now.secondsSince(*touchedAt) > workGoesOn) return;
        if (keptAt && now.secondsSince(*keptAt) < (isTouched ? latest : soonest)) return;
        keptAt = now;
        kept::keepAll();
    });
    return true;
}();

}  // namespace

Kept::Kept() { all().push_back(this); }
Kept::~Kept() { std::erase(all(), this); }

void kept::keepAll() {
    keepThose([](auto&) { return true; });
}
void kept::keepAllOf(const Scene& scene) {
    keepThose([&](auto& one) { return &one == &scene; });
}
