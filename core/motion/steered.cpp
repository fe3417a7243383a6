#include "core/motion/steered.h"

#include "core/motion/turn_about.h"
#include "engine/camera.h"
#include "engine/touch.h"

Routine Steered::catchAll(std::vector<Ref<Object>> things, std::function<void(Ref<Object>)> caught) {
    waiting = std::move(things);
    onCaught = std::move(caught);
    place = goal = position();
    standstill.end();
    track.begin(place);
    for (auto& one : followers) track.cameFrom(one->position(), apart);
    isSteering = true;
    co_await until([this] { return waiting.empty(); });
    isSteering = false;
}

void Steered::stop() {
    waiting.clear();
    isSteering = false;
}

Ref<Object> Steered::nearest() const {
    return *std::ranges::min_element(waiting, {}, [this](auto& one) { return distance(one->position(), place); });
}

HelpingHand::Move Steered::nextMove() const {
    if (!isSteering || waiting.empty()) return {};
    return {&object(), nearest()};
}

void Steered::frame() {
    constexpr float alone = 0.6f;  // of its speed
    if (!isSteering || waiting.empty()) return;
    bool isAlone = standstill.count() > patience;
    if (isFingerAtWork()) goal = pointer().position();
    if (isAlone) goal = nearest()->position();
    Rect view = mainCamera()->view();
    goal = Rect{view.min + low, view.max - high}.nearest(goal);
    go(goal, isAlone ? speed * alone : speed);
    lead();
    auto isMet = [this](auto& one) { return reaches(*one); };
    for (auto met = std::ranges::find_if(waiting, isMet); met != waiting.end(); met = std::ranges::find_if(waiting, isMet)) {
        auto one = *met;
        waiting.erase(met);
        onCaught(one);
    }
}

bool Steered::reaches(const Object& thing) const {
    auto isNear = [&](Vec2 from) {
        Vec2 away = thing.position() - from;
        return std::abs(away.x) < reach.x && std::abs(away.y) < reach.y;
    };
    return isNear(place) || (inRow && std::ranges::any_of(followers, isNear, [](auto& one) { return one->position(); }));
}

void Steered::go(Vec2 to, float fastest) {
    constexpr float gentle = 5, aside = 0.3f;
    float far = distance(place, to);
    place = towards(place, to, std::min(fastest, far * gentle) * frameSeconds());
    track.goTo(place);
    if (turnsAbout && std::abs(to.x - place.x) > aside && (to.x < place.x) != (looksLeft != (object().flip().y != 0)))
        turnAbout(object());
    setPosition(place + Vec2{0, leap * std::abs(std::sin(track.length() * 1.5f))});
}

void Steered::lead() {
    for (size_t i = 0; i < followers.size(); i++) {
        auto number = static_cast<float>(i + 1);
        Vec2 to = inRow ? place - Vec2{apart * number, 0} : track.behind(apart * number);
        followers[i]->setPosition(to + Vec2{0, leap * std::abs(std::sin(track.length() * 1.5f - number))});
    }
}
