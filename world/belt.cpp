#include "world/belt.h"

#include "engine/collider.h"

/// It never rides empty; what was put there at the last visit is back before that.
void Tray::started() {
    Spot::started();
    after(0.1f, [this] { grow(); });
}

float Belt::roundOf(size_t slot) const {
    float round = seconds + gap, share = static_cast<float>(slot) / static_cast<float>(slots.size());
    float at = std::fmod(time + round * share, round);
    return at < 0 ? at + round : at;
}

void Belt::started() {
    for (size_t i = 0; i < slots.size(); i++) slots[i]->object().setShown(roundOf(i) <= seconds);
}

void Belt::began(Spot& slot) {
    if (auto tray = slot.get<Tray>()) tray->grow();
}

void Belt::frame() {
    time += frameSeconds() * pace;
    for (size_t i = 0; i < slots.size(); i++) {
        auto& slot = *slots[i];
        float at = roundOf(i);
        bool isSeen = at <= seconds, wasSeen = slot.object().isShown();
        if (wasSeen && !isSeen) ended(slot);
        slot.setPosition(object().world()(mix(from, to, std::min(1.f, at / seconds))));
        slot.object().setShown(isSeen);
        if (!wasSeen && isSeen) began(slot);
    }
}
