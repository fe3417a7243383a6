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

void CookieTower::push(float by) { swing += by; }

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

void CookieTower::pushOver(const std::vector<Ref<Animator>>& hungry) {
    if (hasFallen()) return;
    pushes++;
    play(AudioClip("boing-small"), {.overlaps = true});
    push(pushes % 2 ? 5 : -8);
    if (hasFallen()) fall(hungry);
}

/// A cookie into each mouth in turn, from the top down.
void CookieTower::fall(const std::vector<Ref<Animator>>& hungry) {
    constexpr float flying = 0.8f, apart = 0.09f;
    constexpr Vec2 mouth{0, 2};
    for (size_t i = 0; i < pile.size(); i++) {
        auto cookie = pile[pile.size() - 1 - i];
        auto who = hungry.at(i % hungry.size());
        float delay = apart * static_cast<float>(i);
        turnBy(cookie, i % 2 ? 540 : -540, flying + delay);
        scaleTo(cookie, 1.5f, flying).after(delay);
        jump(cookie, who->position() + mouth, 2.5f, 1, flying).after(delay).then([this, cookie, who] {
            who->play("eat");
            play(AudioClip("munch"), {.overlaps = true});
            copyAt(crumbs, cookie->position());
            cookie->destroy();
        });
    }
    pile.clear();
}

}  // namespace car_race
