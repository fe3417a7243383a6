#include "core/game_frame/meal.h"

#include <algorithm>

#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"

Routine Meal::share(std::vector<Ref<Object>> foods, std::vector<Ref<Object>> guests) {
    constexpr float touched = 1.9f, lastBite = 0.8f;
    table.clear();
    for (auto& guest : guests) table.push_back({guest});
    left = std::move(foods);
    waited = 0;
    for (auto& food : left) {
        if (!food->get<Collider>()) food->add<Box>()->size = Vec2{touched, touched} / std::abs(food->scale().y);
        food->get<Collider>()->setOn(true);
        food->add<Helping>()->meal = this;
    }
    co_await until([this] { return left.empty() && beingEaten == 0; });
    co_await seconds(lastBite);
    for (auto& guest : table) guest.who->getBelow<Figure>()->lookAround();
}

Routine Meal::serve(Ref<Object> food, int count, Vec2 from, Vec2 middle, std::vector<Ref<Object>> guests) {
    constexpr float apart = 1.05f;
    std::vector<Ref<Object>> foods;
    for (int i = 0; i < count; i++) {
        Vec2 place = middle + Vec2{apart * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0};
        foods.push_back(copyAt(food, from));
        jump(foods.back(), place, 2, 1, 0.6f);
        co_await seconds(0.1f);
    }
    co_await seconds(0.6f);
    auto eating = run(share(foods, guests));
    co_await eating;
}

void Meal::frame() {
    constexpr float betweenBites = 0.6f;
    if (left.empty()) return;
    waited = isFingerAtWork() ? 0 : waited + frameSeconds();
    if (waited < patience) return;
    waited = patience - betweenBites;
    give(left.front());
}

void Meal::give(Ref<Object> food) {
    if (std::erase(left, food) == 0) return;
    playUnlessAnswered(AudioClip("pop"));
    auto place = food->position();
    auto hungrier = [&](const Guest& a, const Guest& b) {
        return a.helpings != b.helpings ? a.helpings < b.helpings
                                        : distance(a.who->position(), place) < distance(b.who->position(), place);
    };
    auto& guest = *std::ranges::min_element(table, hungrier);
    guest.helpings++;
    beingEaten++;
    food->get<Collider>()->setOn(false);
    motion::stopAll(food);
    auto figure = guest.who->getBelow<Figure>();
    figure->lookAt(food);
    scaleTo(food, food->localScale() * 0.4f, 0.45f).ease(Ease::quadIn);
    jump(food, figure->point("mouth"), 1, 1, 0.45f).then([this, food, eater = guest.who] {
        food->hide();
        eater->getBelow<Figure>()->get<Animator>()->play("eat");
        play(bite, {.overlaps = true});
        beingEaten--;
    });
}
