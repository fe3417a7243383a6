#include "games/colouring/printables/kite_flight.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/line_drawing.h"
#include "engine/touch.h"
#include "games/colouring/alive.h"
#include "games/colouring/pads/pad_controller.h"

namespace printables {

namespace {

constexpr Vec2 below{0, -10}, inSky{1, 1.7f};
constexpr Vec2 most{8.6f, 3.5f};  // of a kite
constexpr float ground = -4.1f;

}  // namespace

Ref<Object> KiteFlight::makeKite() {
    constexpr float rim = 0.3f, link = 0.55f;
    constexpr int bowsOnTail = 6;
    auto page = PadController::instance->savePanel->photographNow();
    auto picture = fittedInto(most, page);
    size = picture.size();
    auto made = createObject("Kite", stage);
    tailLine = createObject("Tail", stage)->add<LineDrawing>();
    tailLine->colour = Colour::bytes(124, 82, 184);
    tailLine->width = 0.07f;
    line = createObject("String", stage)->add<LineDrawing>();
    line->width = 0.05f;
    line->colour = Colour::bytes(255, 255, 255);
    const std::vector colours{Picture("kite/bow 0.6"), Picture("kite/bow 0.6 coral=sun"), Picture("kite/bow 0.6 coral=sea")};
    bows.clear();
    for (int i = 0; i < bowsOnTail; i++) {
        bows.push_back(createObject("Bow", stage));
        bows.back()->add<Sprite>()->picture = colours[static_cast<size_t>(i) % colours.size()];
    }
    auto paper = createObject("Paper", made);
    paper->add<Sprite>()->picture = Picture("panel 4x4 honey=poppy");
    paper->get<Sprite>()->stretch = size + Vec2{rim, rim} - Vec2{4, 4};
    createObject("Picture", made)->add<Sprite>()->picture = picture;
    made->setIndex(static_cast<int>(stage->children().size()) - 1);
    tail.assign(bowsOnTail + 1, pagePlace - Vec2{0, size.y / 2});
    for (size_t i = 0; i < tail.size(); i++) tail[i].y -= link * static_cast<float>(i);
    return made;
}

Routine KiteFlight::play() {
    constexpr float entering = 0.6f;
    isFlying = false;
    meadow->setPosition(below);
    kite = makeKite();
    kite->setPosition(pagePlace);
    Vec2 seen = PadController::instance->savePanel->seen;
    kite->setLocalScale(seen.x / size.x);
    showTail(false);
    ::play(AudioClip("whoosh"));
    co_await move(meadow, {}, entering).ease(Ease::sineOut);
    move(kite, inSky, entering).ease(Ease::backOut);
    co_await scaleTo(kite, 1, entering).ease(Ease::backOut);
    speed = {};
    isFlying = true;
    frame();
    showTail(true);
}

void KiteFlight::showTail(bool isShown) {
    for (auto& one : bows) one->setShown(isShown);
    tailLine->object().setShown(isShown);
    line->object().setShown(isShown);
}

void KiteFlight::frame() {
    if (!isFlying) return;
    time += frameLength;
    fly(wind());
    runAlong();
    trailTail();
    pushClouds();
}

/// The finger is the wind; without one it plays by itself.
Vec2 KiteFlight::wind() {
    auto fingers = playingFingers();
    if (!fingers.empty()) {
        if (fingers.front().isNew) ::play(AudioClip("whoosh"), {.overlaps = true});
        if (fingers.front().isGone) playUnlessAnswered("puff-down");
        return fingers.front().position();
    }
    return inSky + Vec2{2.2f * std::sin(time * 0.7f), 0.5f * std::sin(time * 1.3f)};
}

void KiteFlight::fly(Vec2 to) {
    constexpr float pull = 9, drag = 3.4f, lean = 1.7f;
    Rect view = mainCamera()->view();
    to.x = std::clamp(to.x, view.min.x + size.x / 3, view.max.x - size.x / 3);
    to.y = std::clamp(to.y, 0.f, 3.1f);
    speed += ((to - kite->position()) * pull - speed * drag) * frameLength;
    kite->setPosition(kite->position() + speed * frameLength);
    kite->setTurn(std::clamp(-speed.x * lean, -24.f, 24.f) + 2 * std::sin(time * 3));
}

/// Below the kite, on its feet as long as the string is long enough.
void KiteFlight::runAlong() {
    constexpr float pace = 5, string = 4.4f, atEase = 0.6f, before = 2.6f;
    auto animator = dinosaur->get<Animator>();
    Vec2 at = dinosaur->position(), hold = kite->position() - Vec2{0, size.y / 2};
    float way = hold.x - before - at.x;
    bool isBehind = std::abs(way) > atEase;
    if (isBehind) at.x += std::clamp(way, -1.f, 1.f) * pace * frameLength;
    float looks = isBehind ? way : hold.x - at.x;
    dinosaur->setLocalScale({std::copysign(dinosaur->localScale().y, looks), dinosaur->localScale().y});
    float foot = std::max(ground, hold.y - string);
    at.y = mix(at.y, foot, 0.12f);
    dinosaur->setPosition(at);
    bool isUp = at.y > ground + 0.35f;
    if (isUp && !std::exchange(isLifted, isUp)) ::play(AudioClip("giggle"));
    isLifted = isUp;
    animator->play(isUp ? "floating" : isBehind ? "run" : "idle");
    Vec2 mouth = dinosaur->get<Figure>()->point("mouth"), middle = (mouth + hold) / 2 - Vec2{0, 0.4f};
    line->points.clear();
    for (int i = 0; i <= 12; i++) {
        float share = static_cast<float>(i) / 12;
        line->points.push_back(mix(mix(mouth, middle, share), mix(middle, hold, share), share));
    }
}

void KiteFlight::trailTail() {
    constexpr float link = 0.55f, fall = 2.4f;
    tail[0] = kite->world()(Vec2{size.x * 0.3f, -size.y / 2});
    for (size_t i = 1; i < tail.size(); i++) {
        Vec2 hanging = tail[i] + Vec2{0.5f * std::sin(time * 4 - static_cast<float>(i)), -fall} * frameLength;
        tail[i] = tail[i - 1] + (hanging - tail[i - 1]).direction() * link;
        bows[i - 1]->setPosition(tail[i]);
        bows[i - 1]->setTurn((tail[i] - tail[i - 1]).angle() + 90);
    }
    tailLine->points = tail;
}

/// What the kite brushes is glad and gives way.
void KiteFlight::pushClouds() {
    Rect box = Rect::around(kite->position(), size);
    for (auto& cloud : clouds) {
        Vec2 at = cloud->position();
        cloud->setPosition({at.x + 0.15f * frameLength, at.y});
        if (box.holds(at) && speed.length() > 1.5f && cloud->get<Animator>()->hasEnded()) cloud->get<Alive>()->greet();
        if (at.x > mainCamera()->view().max.x + 2) cloud->setPosition({mainCamera()->view().min.x - 2, at.y});
    }
}

Routine KiteFlight::leave() {
    constexpr float time = 0.5f;
    isFlying = false;
    showTail(false);
    dinosaur->get<Animator>()->play("idle");
    motion::turnTo(kite, 0, time);
    move(kite, pagePlace, time).ease(Ease::sineInOut);
    scaleTo(kite, PadController::instance->savePanel->seen.x / size.x, time).ease(Ease::sineInOut);
    co_await move(meadow, below, time).ease(Ease::sineIn);
    dinosaur->setPosition({dinosaur->position().x, below.y + ground});
}

}  // namespace printables
