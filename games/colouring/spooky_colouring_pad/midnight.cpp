#include "games/colouring/spooky_colouring_pad/midnight.h"

#include "core/scene_components/taps.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace spooky_colouring_pad {

namespace {
constexpr Vec2 onWall{0, 2.1f}, below{0, -10};
constexpr float hanging = 0.52f, inHall = 2.6f;
constexpr float inTheDark = 0.3f;  // of the paint behind them only a glow is left
constexpr Colour night{0.6f, 0.45f, 0.78f};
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
    if (auto land = page->object().child("Ground")) land->get<Sprite>()->colour = night;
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
        one->get<PaperPuppet>()->onAnswer.listen(this, [this, one] { answer(one); });
        one->get<PaperPuppet>()->reach = inHall;
        Vec2 foot{view.min.x + edge + (static_cast<float>(i) + 0.5f) * wide, i % 2 ? front : back};
        run(climbOut(one, foot, {std::min(3.2f, wide * 1.6f), 3.3f}));
        co_await seconds(apart);
    }
    co_await seconds(1.5f);
    areAllOut = true;
    co_await move(dracula, host, 1).ease(Ease::sineOut);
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

/// To a place of its own, as large as there is room.
Routine Midnight::climbOut(Ref<Object> one, Vec2 foot, Vec2 room) {
    constexpr float climbing = 0.9f;
    guests.push_back({one, one->parent(), one->localPosition(), one->localScale(), one->localTurn(), one->index()});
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
    fright.stop();
    fright = run(frighten());
    ways.push_back(run(haunt(static_cast<size_t>(guest - guests.begin()))));
}

/// Its trick, or a ride on the finger; then it belongs into the picture again.
Routine Midnight::haunt(size_t guest) {
    auto one = guests[guest].who;
    co_await seconds(0.1f);
    co_await until([one] { return !motion::isAnyRunning(one) && !one->get<PaperPuppet>()->isHeld(); });
    co_await goBack(guest);
    auto count = std::ranges::count_if(guests, &Guest::isBack);
    brighten(static_cast<float>(count) / static_cast<float>(guests.size()));
    if (static_cast<size_t>(count) == guests.size()) ball = run(dance());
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
    constexpr float growing = 0.9f, apart = 0.16f, pause = 1.4f, forHost = 5.2f, whole = 20.4f, largest = 0.8f;
    constexpr Vec2 inMiddle{-0.6f, 0.2f};
    isBall = true;
    fright.stop();
    ::play(AudioClip("cheer"));
    auto sheet = stage->child("Sheet");
    sheet->child("Sky")->get<Sprite>()->picture = Picture("sheet");
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    dracula->get<Animator>()->play("dance");
    dracula->get<PlayfulFigure>()->animClip = "dance";
    float size = std::clamp((mainCamera()->view().size().x - forHost) / whole, hanging, largest);
    if (size > hanging) move(sheet, inMiddle, growing).ease(Ease::backOut);
    co_await scaleTo(sheet, size, growing).ease(Ease::backOut);
    while (true) {
        for (auto& guest : guests) {
            guest.who->get<PaperPuppet>()->perform();
            co_await seconds(apart);
        }
        co_await seconds(2 * pause);
    }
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
    fright.stop();
    for (auto& way : std::exchange(ways, {})) way.stop();
    dracula->get<Animator>()->play("idle");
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
