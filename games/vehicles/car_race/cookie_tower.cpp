#include "games/vehicles/car_race/cookie_tower.h"

#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"

namespace car_race {

namespace {
constexpr float thick = 0.28f;  ///< a cookie
constexpr int highest = 9;
}  // namespace

void CookieTower::grow(int caught) {
    constexpr float steep = 1.4f;
    int height = std::min(highest, static_cast<int>(std::ceil(steep * std::sqrt(static_cast<float>(caught)))));
    while (static_cast<int>(pile.size()) < height) {
        auto one = copyAt(cookie, object().world()(top()), this);
        one->get<Sprite>()->layer = get<Sprite>()->layer;
        one->get<Sprite>()->order = get<Sprite>()->order + static_cast<int>(pile.size());
        pile.push_back(one);
    }
    if (!pile.empty()) punchScale(pile.back(), {0.2f, 0.3f}, 0.3f);
}

Vec2 CookieTower::top() const { return {0, thick * static_cast<float>(pile.size())}; }

/// Its foot goes with the car at once, its top follows late.
void CookieTower::frame() {
    constexpr float stiffness = 42, damping = 2.2f, most = 1.3f, strongest = 7, steep = 30;
    if (pile.empty()) return;
    float seconds = frameSeconds();
    Vec2 now = position(), faster = (now - before) / seconds - pace;
    pace += faster;
    before = now;
    swing += std::clamp(faster.y * 1.5f - faster.x * 2.2f, -strongest, strongest);
    swing -= (stiffness * lean + damping * swing) * seconds;
    lean = std::clamp(lean + swing * seconds, -most, most);
    for (size_t i = 0; i < pile.size(); i++) {
        float share = static_cast<float>(i) / highest;
        pile[i]->setLocalPosition({lean * std::pow(share, 1.6f), thick * static_cast<float>(i) - std::abs(lean) * share * 0.2f});
        pile[i]->setLocalTurn(-lean * share * steep);
    }
}

bool CookieTower::treat(Ref<Animator> who, const std::string& eats) {
    constexpr float flying = 0.7f, high = 1.8f, turns = 540;
    constexpr Vec2 mouth{0, 1.5f};
    if (pile.empty()) return false;
    auto one = pile.back();
    pile.pop_back();
    Vec2 from = one->position();
    motion::number(one, 0, 1, flying,
                   [one, who, from](float way) {
                       one->setPosition(mix(from, who->object().world()(mouth), way) + Vec2{0, high * 4 * way * (1 - way)});
                       one->setLocalTurn(turns * way);
                   })
        .ease(Ease::linear)
        .then([this, one, who, eats] {
            who->play(eats);
            play(AudioClip("munch"), {.overlaps = true});
            copyAt(crumbs, one->position());
            one->destroy();
        });
    return true;
}

}  // namespace car_race
