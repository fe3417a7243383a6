#include "games/colouring/spooky_colouring_pad/midnight.h"

#include <numbers>

#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "games/colouring/pads/tricks.h"

namespace spooky_colouring_pad {

namespace {
constexpr float inTheDark = 0.25f, inLight = 0.8f;  // so much is seen of the paint behind them
constexpr Colour night{0.6f, 0.45f, 0.78f}, asleep{0.55f, 0.47f, 0.95f}, awake{1, 1, 1};
constexpr float floorHeight = -4.6f;
constexpr float hostSize = 1.2f;

/// Two at a moment of their act: the middle of the guest, and the feet of the host.
struct Scene {
    Vec2 guest, host;
    float height = 3;  ///< of the guest
    float turn = 0, lean = 0;
    float hostShare = 1;  ///< of his size
};

float wave(float share) { return std::sin(2 * std::numbers::pi_v<float> * share); }
float arc(float share) { return 4 * share * (1 - share); }

/// He hangs on it, once round the hall.
Scene carried(float share, float room) {
    constexpr float height = 2.9f, small = 0.72f, hands = 2.2f;
    float done = eased(Ease::sineInOut, share);
    Vec2 feet{room * wave(done), floorHeight + 3.6f * std::sqrt(arc(done))};
    float lean = 16 * std::cos(2 * std::numbers::pi_v<float> * done) * arc(done);
    return {feet + Vec2{0, hands + height / 2}, feet, height, -lean, 2 * lean, small};
}

/// He runs on its back, to one side and to the other.
Scene rolled(float share, float room) {
    constexpr float height = 3, small = 0.72f, degrees = 180 / std::numbers::pi_v<float>;
    float way = room * wave(eased(Ease::sineInOut, share));
    Vec2 middle{way, floorHeight + height / 2};
    return {middle,
            middle + Vec2{0, height / 2 - 0.2f + 0.25f * std::abs(wave(share * 4))},
            height,
            -way / height * 2 * degrees,
            10 * wave(share * 3),
            small};
}

/// It grows up to the ceiling behind him.
Scene spooked(float share, float) {
    constexpr float least = 3, most = 7.4f, aside = 2.9f;
    float grown = std::min(1.f, 1.6f * std::sqrt(arc(share))), height = mix(least, most, grown);
    return {{-1.2f, floorHeight + height / 2},
            {aside * grown, floorHeight + 1.3f * std::abs(wave(share * 2)) * grown},
            height,
            5 * wave(share * 4) * grown,
            6 * wave(share * 6)};
}

/// They hop over each other and turn.
Scene danced(float share, float) {
    constexpr float height = 3.2f, apart = 1.9f;
    float side = std::cos(2 * std::numbers::pi_v<float> * share), up = std::abs(wave(share));
    return {{-apart * side, floorHeight + height / 2 + 2.6f * up},
            {apart * side, floorHeight},
            height,
            360 * eased(Ease::sineInOut, share),
            8 * wave(share * 4),
            0.85f};
}

Scene sceneAt(Trick trick, float share, float room) {
    switch (trick) {
        case Trick::fly:
        case Trick::launch:
            return carried(share, room);
        case Trick::roll:
            return rolled(share, room);
        case Trick::sway:
        case Trick::rain:
            return spooked(share, room);
        default:
            return danced(share, room);
    }
}
}  // namespace

Routine Midnight::play() {
    constexpr float growing = 0.9f, patience = 4.4f;
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    createObject("Sky", sheet)->add<Sprite>()->picture = Picture("night-sheet");
    for (Vec2 place : {Vec2{-5, 2.2f}, Vec2{0.5f, 2.5f}, Vec2{6, 2.2f}}) {
        auto stars = createObject("Stars", sheet);
        stars->setLocalPosition(place);
        stars->add<Sprite>()->picture = Picture("stars");
    }
    guests.clear();
    isOnStage = isBall = false;
    lights->get<Visual>()->colour.a = 0;
    dracula->setPosition({mainCamera()->view().max.x + 2, floorHeight});
    co_await makePage(sheet);
    spot = createObject("Spot", &page->object());
    spot->setIndex(page->object().child("Things")->index());
    spot->add<Sprite>()->picture = Picture("glow");
    spot->get<Sprite>()->colour.a = 0;
    brighten(0);
    Rect view = mainCamera()->view();
    for (auto& one : page->things()) {
        shine(one, asleep);
        if (view.holds((boundsOf(*one).middle() - pagePlace) * fullView))  // before a finger can move it
            guests.push_back({one, one->localPosition(), one->localScale(), one->localTurn()});
    }
    ::play(AudioClip("ghosts-come"));
    move(sheet, {}, growing).ease(Ease::sineInOut);
    co_await scaleTo(sheet, fullView, growing).ease(Ease::sineInOut);
    for (auto& guest : guests)
        guest.who->get<PaperPuppet>()->onAnswer.listen(this, [this, one = guest.who] { answer(one); });
    host = freePlace();
    co_await move(dracula, host, growing).ease(Ease::sineOut);
    while (true) {
        co_await seconds(patience);
        auto next = std::ranges::find(guests, false, &Guest::isAwake);  // can hardly wait
        if (next != guests.end()) next->who->get<PaperPuppet>()->cheer();
    }
}

/// Where the host hides least of the picture.
Vec2 Midnight::freePlace() const {
    constexpr float step = 0.5f, fromEdge = 2, farFromMiddle = 0.1f;
    constexpr Vec2 size{2.8f, 4};
    float best = std::numeric_limits<float>::max(), most = mainCamera()->view().max.x - fromEdge;
    Vec2 place{0, floorHeight};
    for (float x = -most; x <= most; x += step) {
        Vec2 from{x - size.x / 2, floorHeight}, to = from + size;
        float hidden = farFromMiddle * std::abs(x);
        for (auto& one : page->things()) {
            Rect box = boundsOf(*one);
            hidden += std::max(0.f, std::min(to.x, box.max.x) - std::max(from.x, box.min.x)) *
                      std::max(0.f, std::min(to.y, box.max.y) - std::max(from.y, box.min.y));
        }
        if (hidden < best) best = hidden, place.x = x;
    }
    return place;
}

void Midnight::brighten(float share) {
    constexpr float time = 0.6f;
    if (auto paint = page->object().child("Paint")) fade(paint->get<Sprite>(), mix(inTheDark, inLight, share), time);
    if (auto land = page->object().child("Ground")) tint(land->get<Sprite>(), mix(night, awake, share), time);
}

void Midnight::shine(Ref<Object> one, const Colour& light) {
    constexpr float time = 0.3f;
    for (auto& part : one->allBelow<Sprite>()) tint(part, light, time);
}

/// The light falls on whoever has been touched, in its own colour.
void Midnight::light(Ref<Object> one) {
    constexpr float wide = 3.4f, bright = 0.75f;
    spot->setPosition(boundsOf(*one).middle());
    spot->get<Sprite>()->colour = one->get<PaperPuppet>()->own;
    spot->get<Sprite>()->colour.a = bright;
    spot->setLocalScale(wide);
    punchScale(spot, {0.5f, 0.5f}, 0.5f);
}

void Midnight::answer(Ref<Object> one) {
    light(one);
    if (isBall) return lead(one);
    shine(one, awake);
    auto guest = std::ranges::find(guests, one, &Guest::who);
    if (std::exchange(guest->isAwake, true)) return;
    ways.push_back(run(haunt(static_cast<size_t>(guest - guests.begin()))));
}

/// Whoever comes while the host is busy shows its trick where it stands.
Routine Midnight::haunt(size_t guest) {
    auto one = guests[guest].who;
    co_await until([one] { return !one->get<PaperPuppet>()->isHeld(); });
    if (isOnStage)
        co_await until([one] { return !motion::isAnyRunning(one); });
    else
        co_await act(guest);
    co_await goHome(guest);
    guests[guest].isHome = true;
    auto count = std::ranges::count_if(guests, &Guest::isHome);
    brighten(static_cast<float>(count) / static_cast<float>(guests.size()));
    if (static_cast<size_t>(count) == guests.size()) beginBall();
}

/// From where both stand into the first moment of the act, and through it.
Routine Midnight::act(size_t guest) {
    constexpr float time = 2.4f, coming = 0.16f, fromEdge = 3;
    isOnStage = true;
    auto one = guests[guest].who;
    motion::finishAll(one);
    one->get<Collider>()->setOn(false);
    auto trick = trickOf(one->name);
    bool isSpook = trick == Trick::sway || trick == Trick::rain;
    dracula->get<Animator>()->play(isSpook ? "scared" : "happy");
    ::play(AudioClip(isSpook ? "dracula-scared" : "dracula-laugh"));
    Rect box = boundsOf(*one);
    Vec2 size = one->localScale(), middle = box.middle() - one->position(), from = box.middle(), feet = dracula->position();
    float height = box.size().y, room = std::min(4.5f, mainCamera()->view().max.x - fromEdge);
    std::function<void(float)> show = [=, this](float share) {
        Scene now = sceneAt(trick, std::max(0.f, (share - coming) / (1 - coming)), room);
        float here = eased(Ease::sineInOut, std::min(1.f, share / coming)), grown = mix(1, now.height / height, here);
        one->setLocalScale(size * grown);
        one->setLocalTurn(now.turn * here);
        one->setPosition(mix(from, now.guest, here) - turned(middle * grown, now.turn * here));
        dracula->setPosition(mix(feet, now.host, here));
        dracula->setLocalTurn(now.lean * here);
        dracula->setLocalScale(hostSize * mix(1, now.hostShare, here));
    };
    one->setLocalDepth(-1);
    auto showing = motion::number(one, 0, 1, time, show).ease(Ease::linear);
    co_await showing;
    dracula->setLocalTurn(0);
    scaleTo(dracula, hostSize, 0.3f);
    move(dracula, host, 0.3f);
    dracula->get<Animator>()->play("giggle");
    isOnStage = false;
}

/// Where it was drawn.
Routine Midnight::goHome(size_t guest) {
    constexpr float leaping = 0.5f;
    auto home = guests[guest];
    home.who->get<Collider>()->setOn(false);  // no finger catches it on its way
    home.who->setLocalTurn(home.turn);
    scaleTo(home.who, home.scale, leaping).ease(Ease::sineInOut);
    co_await motion::jump(home.who, home.who->parent()->world()(home.place), 1, 1, leaping);
    home.who->get<Collider>()->setOn(true);
    home.who->setLocalDepth(0);
    copyAt(objectTemplate("core/effects/success"), boundsOf(*home.who).middle(), stage);
    ::play(AudioClip("sparkle"), {.overlaps = true});
}

void Midnight::beginBall() {
    constexpr float atBall = 0.5f;  // so nobody leaves the picture
    isBall = true;
    ::play(AudioClip("cheer"));
    for (auto& one : page->things()) shine(one, awake);  // also who is hardly seen at the edge
    for (auto& guest : guests) guest.who->get<PaperPuppet>()->reach = atBall;
    fade(lights->get<Visual>(), 1, 0.6f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    dracula->get<Animator>()->play("dance");
    lead(guests.front().who);
}

/// All do what it does.
void Midnight::lead(Ref<Object> one) {
    for (auto& guest : guests) guest.who->get<PaperPuppet>()->perform(trickOf(one->name));
    if (!motion::isAnyRunning(dracula)) jump(dracula, host, 0.6f, 3, 1.2f);
}

Routine Midnight::leave() {
    constexpr float time = 0.5f;
    for (auto& way : std::exchange(ways, {})) way.stop();
    motion::stopAll(dracula);
    dracula->setLocalTurn(0);
    dracula->setLocalScale(hostSize);
    dracula->get<Animator>()->play("idle");
    move(dracula, {mainCamera()->view().max.x + 2, floorHeight}, time);
    fade(lights->get<Visual>(), 0, time);
    for (auto& guest : guests) {
        motion::stopAll(guest.who);
        guest.who->setLocalTurn(guest.turn);  // it may have been dancing
        moveLocal(guest.who, guest.place, time).ease(Ease::sineInOut);
        scaleTo(guest.who, guest.scale, time).ease(Ease::sineInOut);
    }
    auto sheet = stage->child("Sheet");
    move(sheet, pagePlace, time).ease(Ease::sineInOut);
    co_await scaleTo(sheet, 1, time).ease(Ease::sineInOut);
}

}  // namespace spooky_colouring_pad
