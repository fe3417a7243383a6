#include "games/colouring/spooky_colouring_pad/midnight.h"

#include <numbers>

#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "games/colouring/pads/tricks.h"

namespace spooky_colouring_pad {

namespace {
constexpr Vec2 onWall{0, 2.1f}, below{0, -10};
constexpr float hanging = 0.52f, inHall = 2.6f;
constexpr float inTheDark = 0.3f;  // of the paint behind them only a glow is left
constexpr Colour night{0.6f, 0.45f, 0.78f};
constexpr Vec2 stagePlace{0, -4.5f};  // of the host, until the ball
constexpr float hostSize = 1.3f;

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
    Vec2 feet{room * wave(done), stagePlace.y + 3.6f * std::sqrt(arc(done))};
    float lean = 16 * std::cos(2 * std::numbers::pi_v<float> * done) * arc(done);
    return {feet + Vec2{0, hands + height / 2}, feet, height, -lean, 2 * lean, small};
}

/// He runs on its back, to one side and to the other.
Scene rolled(float share, float room) {
    constexpr float height = 3, small = 0.72f, degrees = 180 / std::numbers::pi_v<float>;
    float way = room * wave(eased(Ease::sineInOut, share));
    Vec2 middle{way, stagePlace.y + height / 2};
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
    return {{-1.2f, stagePlace.y + height / 2},
            stagePlace + Vec2{aside * grown, 1.3f * std::abs(wave(share * 2)) * grown},
            height,
            5 * wave(share * 4) * grown,
            6 * wave(share * 6)};
}

/// They hop over each other and turn.
Scene danced(float share, float) {
    constexpr float height = 3.2f, apart = 1.9f;
    float side = std::cos(2 * std::numbers::pi_v<float> * share), up = std::abs(wave(share));
    return {{-apart * side, stagePlace.y + height / 2 + 2.6f * up},
            stagePlace + Vec2{apart * side, 0},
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
    constexpr float entering = 0.6f, pause = 2.2f;
    if (host == Vec2{}) host = dracula->position();
    dracula->setPosition(host + Vec2{4, 0});
    room->setPosition(below);
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    auto frame = createObject("Frame", sheet)->add<Sprite>();
    frame->picture = Picture("panel 4x4 honey=berry");
    frame->stretch = Vec2{20.4f, 9} - Vec2{4, 4};
    createObject("Sky", sheet)->add<Sprite>()->picture = Picture("night-sheet");
    guests.clear();
    areAllOut = isOnStage = isBall = false;
    ballroom->get<Visual>()->colour.a = 0;
    co_await makePage(sheet);
    if (auto paint = page->object().child("Paint")) paint->get<Sprite>()->colour.a = inTheDark;
    if (auto land = page->object().child("Ground")) land->get<Sprite>()->colour = night;
    ::play(AudioClip("whoosh"));
    co_await move(room, {}, entering).ease(Ease::sineOut);
    move(sheet, onWall, entering).ease(Ease::backOut);
    co_await scaleTo(sheet, hanging, entering).ease(Ease::sineInOut);
    ::play(AudioClip("ghosts-come"));
    constexpr float forHost = 3.4f, edge = 0.4f, apart = 0.14f, back = -2.9f, front = -4.6f;
    Rect view = mainCamera()->view();
    auto all = chooseGuests();
    size_t onTheLeft = (all.size() + 1) / 2;
    float wide = (view.size().x - forHost - 2 * edge) / 2 / static_cast<float>(onTheLeft);
    for (size_t i = 0; i < all.size(); i++) {
        auto one = all[i];
        one->get<PaperPuppet>()->onAnswer.listen(this, [this, one] { answer(one); });
        one->get<PaperPuppet>()->reach = inHall;
        float x = view.min.x + edge + (static_cast<float>(i) + 0.5f) * wide;
        if (i >= onTheLeft) x = view.max.x - edge - (static_cast<float>(all.size() - i) - 0.5f) * wide;
        run(climbOut(one, {x, i % 2 ? front : back}, {std::min(3.f, wide * 1.5f), 3}));
        co_await seconds(apart);
    }
    co_await seconds(1.5f);
    areAllOut = true;
    co_await move(dracula, stagePlace, 1).ease(Ease::sineOut);
    while (!isBall) {
        co_await seconds(2 * pause);
        for (auto& guest : guests)  // somebody can hardly wait
            if (!guest.isGoing) {
                guest.who->get<PaperPuppet>()->cheer();
                break;
            }
    }
}

/// The largest ones, from the left to the right. All others stay in the picture, and so does who is not seen there.
std::vector<Ref<Object>> Midnight::chooseGuests() const {
    constexpr size_t most = 7;
    Rect view = mainCamera()->view();
    std::vector<Ref<Object>> all;
    for (auto& one : page->things())
        if (Vec2 onPage = (boundsOf(*one).middle() - onWall) / hanging; std::abs(onPage.x) < view.max.x - 2) all.push_back(one);
    std::ranges::stable_sort(all, std::greater(), [](auto& one) { return boundsOf(*one).size().y; });
    all.resize(std::min(all.size(), most));
    std::ranges::sort(all, {}, [](auto& one) { return one->position().x; });
    return all;
}

/// Its shadow stays in the picture until it is back.
Ref<Object> Midnight::leaveGap(Ref<Object> one) {
    constexpr Colour shade{0.1f, 0.05f, 0.25f, 0.45f};
    auto gap = createObject("Gap", one->parent());
    gap->setLocalPosition(one->localPosition());
    gap->setLocalTurn(one->localTurn());
    gap->setLocalScale(one->localScale());
    auto looks = copyLooks(one, gap);
    looks->setLocalScale(1);  // it grows with the picture
    for (auto& part : looks->allBelow<Sprite>()) part->colour = shade;
    gap->setIndex(one->index());
    return gap;
}

/// To a place of its own, as large as there is room.
Routine Midnight::climbOut(Ref<Object> one, Vec2 foot, Vec2 room) {
    constexpr float climbing = 0.9f;
    guests.push_back({one, one->parent(), one->localPosition(), one->localScale(), one->localTurn(), one->index()});
    guests.back().gap = leaveGap(one);
    one->setParent(stage);
    one->setLocalDepth(0.01f * foot.y);  // who stands further back lies behind the others
    Rect box = boundsOf(*one);
    float share = std::min(room.x / box.size().x, room.y / box.size().y);
    Vec2 stands = Vec2{box.middle().x, box.min.y} - one->position();
    ::play(AudioClip("pop"), {.overlaps = true});
    scaleTo(one, one->localScale() * share, climbing).ease(Ease::backOut);
    co_await motion::jump(one, foot - stands * share, 0.8f, 1, climbing);
}

void Midnight::brighten(float share) {
    constexpr float time = 0.6f;
    fade(ballroom->get<Visual>(), share, time);
    if (auto paint = page->object().child("Paint")) fade(paint->get<Sprite>(), mix(inTheDark, 1, share), time);
    if (auto land = page->object().child("Ground")) tint(land->get<Sprite>(), mix(night, {1, 1, 1}, share), time);
}

void Midnight::answer(Ref<Object> one) {
    auto guest = std::ranges::find(guests, one, &Guest::who);
    if (isBall || !areAllOut || guest == guests.end() || std::exchange(guest->isGoing, true)) return;
    ways.push_back(run(haunt(static_cast<size_t>(guest - guests.begin()))));
}

/// Whoever comes while the stage is taken shows its trick where it stands. Then it belongs into the picture again.
Routine Midnight::haunt(size_t guest) {
    auto one = guests[guest].who;
    co_await until([one] { return !one->get<PaperPuppet>()->isHeld(); });
    if (isOnStage)
        co_await until([one] { return !motion::isAnyRunning(one); });
    else
        co_await act(guest);
    co_await goBack(guest);
    auto count = std::ranges::count_if(guests, &Guest::isBack);
    brighten(static_cast<float>(count) / static_cast<float>(guests.size()));
    if (static_cast<size_t>(count) == guests.size()) ball = run(dance());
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
    move(dracula, stagePlace, 0.3f);
    dracula->get<Animator>()->play("giggle");
    isOnStage = false;
}

Routine Midnight::goBack(size_t guest) {
    constexpr float leaping = 0.7f;
    auto& home = guests[guest];
    ::play(AudioClip("whoosh"), {.overlaps = true});
    home.who->get<Collider>()->setOn(false);  // no finger catches it on its way
    home.who->setParent(home.picture);
    home.who->setLocalTurn(home.turn);
    scaleTo(home.who, home.scale, leaping).ease(Ease::sineInOut);
    co_await motion::jump(home.who, home.picture->world()(home.place), 1.4f, 1, leaping);
    guests[guest].isBack = true;
    guests[guest].gap->destroy();
    guests[guest].who->get<Collider>()->setOn(true);
    guests[guest].who->setLocalDepth(0);
    guests[guest].who->get<PaperPuppet>()->reach = PaperPuppet::onPage;
    sortPicture();
    copyAt(objectTemplate("core/effects/success"), boundsOf(*guests[guest].who).middle(), stage);
    ::play(AudioClip("sparkle"), {.overlaps = true});
}

/// As it was drawn: who stood in front does so again.
void Midnight::sortPicture() {
    std::vector<const Guest*> back;
    for (auto& guest : guests)
        if (guest.isBack) back.push_back(&guest);
    std::ranges::sort(back, {}, [](auto guest) { return guest->index; });
    for (auto guest : back) guest->who->setIndex(guest->index);
}

/// The picture grows, and in it everybody shows once more what it can, again and again when it is touched.
Routine Midnight::dance() {
    constexpr float growing = 0.9f, apart = 1.1f, atBall = 0.45f, forHost = 5.2f, whole = 20.4f, largest = 0.8f;
    constexpr Vec2 inMiddle{-0.6f, 0.2f};
    isBall = true;
    ::play(AudioClip("cheer"));
    jump(dracula, host, 1.2f, 2, growing);
    auto sheet = stage->child("Sheet");
    sheet->child("Sky")->get<Sprite>()->picture = Picture("sheet");
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    dracula->get<Animator>()->play("dance");
    dracula->get<PlayfulFigure>()->animClip = "dance";
    float size = std::clamp((mainCamera()->view().size().x - forHost) / whole, hanging, largest);
    if (size > hanging) move(sheet, inMiddle, growing).ease(Ease::backOut);
    co_await scaleTo(sheet, size, growing).ease(Ease::backOut);
    for (auto& guest : guests) guest.who->get<PaperPuppet>()->reach = atBall;
    while (true) {
        for (auto& guest : guests) {
            guest.who->get<PaperPuppet>()->perform();
            co_await seconds(apart);  // nobody hides another one
        }
        co_await seconds(apart);
    }
}

Routine Midnight::leave() {
    constexpr float time = 0.5f;
    ball.stop();
    for (auto& way : std::exchange(ways, {})) way.stop();
    motion::stopAll(dracula);
    dracula->setLocalTurn(0);
    dracula->setLocalScale(hostSize);
    dracula->get<Animator>()->play("idle");
    auto sheet = stage->child("Sheet");
    for (auto& guest : guests) {
        motion::stopAll(guest.who);
        if (guest.gap) guest.gap->destroy();
        guest.who->setParent(guest.picture);
        guest.who->setLocalTurn(guest.turn);  // it may have been dancing
        moveLocal(guest.who, guest.place, time).ease(Ease::sineInOut);
        scaleTo(guest.who, guest.scale, time).ease(Ease::sineInOut);
    }
    co_await seconds(time);
    move(sheet, pagePlace, time).ease(Ease::sineInOut);
    scaleTo(sheet, 1, time).ease(Ease::sineInOut);
    move(dracula, host + Vec2{4, 0}, time);
    co_await move(room, below, time).ease(Ease::sineIn);
    dracula->setPosition(host);
}

}  // namespace spooky_colouring_pad
