#include "core/motion/steered.h"

#include "core/motion/turn_about.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace {
constexpr float step = 0.1f;  // between two marks of the track
}

Routine Steered::catchAll(std::vector<Ref<Object>> things, std::function<void(Ref<Object>)> caught) {
    waiting = std::move(things);
    onCaught = std::move(caught);
    place = goal = position();
    standstill.end();
    track.clear();
    // Those who follow come from where they are.
    Vec2 last = place;
    track.push_back(last);
    for (auto& one : followers) {
        int marks = static_cast<int>(apart / step);
        for (int i = 1; i <= marks; i++)
            track.push_back(mix(last, one->position(), static_cast<float>(i) / static_cast<float>(marks)));
        last = one->position();
    }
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
    Vec2 before = place;
    place = towards(place, to, std::min(fastest, far * gentle) * frameSeconds());
    way += distance(before, place);
    if (turnsAbout && std::abs(to.x - place.x) > aside && (to.x < place.x) != (looksLeft != (object().flip().y != 0)))
        turnAbout(object());
    setPosition(place + Vec2{0, leap * std::abs(std::sin(way * 1.5f))});
    while (distance(track.front(), place) >= step) track.push_front(towards(track.front(), place, step));
}

void Steered::lead() {
    auto marks = static_cast<size_t>(apart / step);
    for (size_t i = 0; i < followers.size(); i++) {
        auto number = static_cast<float>(i + 1);
        Vec2 to = inRow ? place - Vec2{apart * number, 0} : track[std::min((i + 1) * marks, track.size() - 1)];
        followers[i]->setPosition(to + Vec2{0, leap * std::abs(std::sin(way * 1.5f - number))});
    }
    if (track.size() > (followers.size() + 1) * marks + 1) track.resize((followers.size() + 1) * marks + 1);
}
