#include "games/colouring/spooky_colouring_pad/midnight.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "games/colouring/alive.h"

namespace spooky_colouring_pad {

namespace {
constexpr Vec2 onWall{0, 2.1f}, below{0, -10};
constexpr float hanging = 0.52f;
constexpr float inTheDark = 0.3f;  // of the paint behind them only a glow is left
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
    areAllOut = isBall = false;
    ballroom->get<Visual>()->colour.a = 0;
    co_await makePage(sheet);
    if (auto paint = page->object().child("Paint")) paint->get<Sprite>()->colour.a = inTheDark;
    if (auto land = page->object().child("Ground")) land->get<Sprite>()->colour = Colour::bytes(150, 110, 190);
    ::play(AudioClip("whoosh"));
    co_await move(room, {}, entering).ease(Ease::sineOut);
    move(sheet, onWall, entering).ease(Ease::backOut);
    co_await scaleTo(sheet, hanging, entering).ease(Ease::sineInOut);
    ::play(AudioClip("ghosts-come"));
    constexpr float forHost = 4, edge = 0.9f, apart = 0.14f, back = -3.1f, front = -4.6f;
    Rect view = mainCamera()->view();
    auto all = chooseGuests();
    float wide = (view.size().x - forHost - edge) / static_cast<float>(all.size());
    for (size_t i = 0; i < all.size(); i++) {
        auto one = all[i];
        one->get<Alive>()->onAnswer.listen(this, [this, one] {
            if (isBall) return;
            grow(one);
            fright.stop();
            fright = run(frighten());
        });
        Vec2 foot{view.min.x + edge + (static_cast<float>(i) + 0.5f) * wide, i % 2 ? front : back};
        run(climbOut(one, foot, {std::min(3.2f, wide * 1.6f), 3.3f}));
        co_await seconds(apart);
    }
    co_await seconds(1.5f);
    areAllOut = true;
    co_await move(dracula, host, 1).ease(Ease::sineOut);
    while (true) {
        co_await until([this] { return !isBall; });
        randomOf(page->things())->get<Alive>()->greet();
        fright.stop();
        fright = run(frighten());
        co_await seconds(2 * pause);
    }
}

/// From the left to the right. Who is not seen in the picture stays there.
std::vector<Ref<Object>> Midnight::chooseGuests() const {
    constexpr size_t most = 10;
    Rect view = mainCamera()->view();
    std::vector<Ref<Object>> all;
    for (auto& one : page->things())
        if (Vec2 onPage = (boundsOf(*one).middle() - onWall) / hanging; std::abs(onPage.x) < view.max.x - 2 && all.size() < most)
            all.push_back(one);
    std::ranges::sort(all, {}, [](auto& one) { return one->position().x; });
    return all;
}

/// To a place of its own, as large as there is room.
Routine Midnight::climbOut(Ref<Object> one, Vec2 foot, Vec2 room) {
    constexpr float climbing = 0.9f;
    guests.push_back({one, one->parent(), one->localPosition(), one->localScale(), {}, one->localTurn()});
    one->setParent(stage);
    one->setLocalDepth(0.01f * foot.y);  // who stands further back lies behind the others
    Rect box = boundsOf(*one);
    float share = std::min(room.x / box.size().x, room.y / box.size().y);
    guests.back().usual = one->localScale() * share;
    Vec2 stands = Vec2{box.middle().x, box.min.y} - one->position();
    ::play(AudioClip("pop"), {.overlaps = true});
    scaleTo(one, guests.back().usual, climbing).ease(Ease::backOut);
    co_await motion::jump(one, foot - stands * share, 0.8f, 1, climbing);
}

void Midnight::brighten(float share) { fade(ballroom->get<Visual>(), share, 0.6f); }

/// As tall as the hall allows, and soon small again.
void Midnight::grow(Ref<Object> one) {
    constexpr float ceiling = 4.8f, least = 1.15f, most = 1.7f, growing = 0.45f, proud = 1.5f;
    auto guest = std::ranges::find(guests, one, &Guest::who);
    if (guest == guests.end()) return;
    Vec2 usual = guest->usual;
    Rect box = boundsOf(*one);
    float height = box.size().y * usual.y / one->localScale().y;
    ::play(AudioClip("balloon"), {.overlaps = true});
    scaleTo(one, usual * std::clamp((ceiling - box.min.y) / height, least, most), growing)
        .ease(Ease::backOut)
        .then([this, one, usual] { scaleTo(one, usual, growing).after(proud); });
    guest->hasScared = true;
    brighten(static_cast<float>(std::ranges::count_if(guests, &Guest::hasScared)) / static_cast<float>(guests.size()));
    if (areAllOut && std::ranges::all_of(guests, &Guest::hasScared)) ball = run(dance());
}

/// The lights go on in the picture, and everybody leaps and turns.
Routine Midnight::dance() {
    constexpr float bright = 0.8f, leaping = 0.7f, apart = 0.1f;
    constexpr int rounds = 3;
    isBall = true;
    co_await seconds(1);
    fright.stop();
    ::play(AudioClip("cheer"));
    stage->child("Sheet")->child("Sky")->get<Sprite>()->picture = Picture("sheet");
    if (auto paint = page->object().child("Paint")) fade(paint->get<Sprite>(), 1, bright);
    if (auto land = page->object().child("Ground")) tint(land->get<Sprite>(), {1, 1, 1}, bright);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    dracula->get<Animator>()->play("dance");
    for (int round = 0; round < rounds; round++) {
        for (auto& guest : guests) {
            scaleTo(guest.who, guest.usual, leaping);
            motion::jump(guest.who, guest.who->position(), 1.6f, 1, leaping);
            if (round == 1) turnBy(guest.who, 360, leaping);
            ::play(AudioClip("pop"), {.overlaps = true});
            co_await seconds(apart);
        }
        co_await seconds(leaping);
    }
    for (auto& guest : guests) guest.hasScared = false;
    isBall = false;
}

Routine Midnight::frighten() {
    auto animator = dracula->get<Animator>();
    animator->play("scared");
    ::play(AudioClip("dracula-scared"));
    co_await motion::jump(dracula, host, 0.9f, 1, 0.4f);
    co_await seconds(1);
    animator->play("giggle");
    ::play(AudioClip("dracula-laugh"));
}

Routine Midnight::leave() {
    constexpr float time = 0.5f;
    ball.stop();
    auto sheet = stage->child("Sheet");
    for (auto& guest : guests) {
        motion::stopAll(guest.who);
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
