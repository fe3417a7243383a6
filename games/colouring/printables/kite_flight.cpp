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

constexpr Vec2 below{0, -10}, atEase{1, 2};
constexpr float ground = -4.1f, onTailSize = 0.66f, loopHeight = 0.9f;

}  // namespace

Routine KiteFlight::play() {
    constexpr float entering = 0.7f;
    isFlying = isRidden = false;
    loopTime = -1;
    rainbow->hide();
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    co_await makePage(sheet);
    meadow->setPosition({});
    for (auto part : {"Ground", "GroundLines"})
        if (auto land = page->object().child(part)) land->hide();
    if (auto land = page->object().child("Paint")) fade(land->get<Sprite>(), 0, entering);
    makeStrings();
    makeKite();
    ::play(AudioClip("whoosh"));
    co_await move(kite, atEase, entering).ease(Ease::backOut);
    speed = {};
    isFlying = true;
}

Ref<Object> KiteFlight::findHero() const {
    for (auto& name : heroes)
        for (auto& thing : page->things())
            if (thing->name.starts_with(name)) return thing;
    return page->things().front();
}

/// Pieces of the page, as one that is held there.
Ref<Object> KiteFlight::cutOut(const std::vector<Ref<Object>>& pieces, Vec2 middle, const char* name) {
    auto made = createObject(name, stage);
    made->setPosition(middle);
    for (auto& piece : pieces) {
        piece->get<PaperPuppet>()->remove();  // the finger is the wind now
        piece->setParent(made);
    }
    return made;
}

/// Who sits in the hero's bus belongs to it. All others fly up to places of their own.
void KiteFlight::makeKite() {
    constexpr float high = 5, small = 2.5f, inside = 0.8f, rising = 0.9f;
    std::vector<Vec2> places{{-4.7f, 2.6f}, {5, 0.4f}, {4.8f, 3.2f}, {-5, -0.4f}, {-1.6f, 3.4f}};
    if (mainCamera()->view().max.x > 9)  // there is room for more, and for their faces beside the kite
        places = {{-5.2f, 2.4f}, {5.2f, 0}, {5.6f, 3.1f}, {-5, -0.8f}, {-2.6f, 3.4f}, {8.3f, 1.5f}, {-8.2f, 0.7f}};
    auto hero = findHero();
    Rect box = boundsOf(*hero);
    std::vector<Ref<Object>> pieces{hero};
    inSky.clear();
    for (auto& thing : page->things()) {
        if (thing == hero) continue;
        Vec2 middle = boundsOf(*thing).middle();
        if (Rect::around(box.middle(), box.size() * inside).holds(middle)) {
            pieces.push_back(thing);
        } else if (inSky.size() < places.size() && mainCamera()->view().holds(middle)) {
            auto one = cutOut({thing}, middle, "Cutting");
            Vec2 whole = boundsOf(*thing).size();
            scaleTo(one, small / std::max(whole.x, whole.y), rising);
            move(one, places[inSky.size()], rising).ease(Ease::backOut);
            inSky.push_back(one);
        } else {
            thing->hide();
        }
    }
    std::ranges::sort(pieces, {}, [](auto& piece) { return piece->index(); });
    kite = cutOut(pieces, box.middle(), "Kite");
    float scale = high / box.size().y;
    size = box.size() * scale;
    scaleTo(kite, scale, rising);
}

void KiteFlight::makeStrings() {
    tailLine = createObject("Tail", stage)->add<LineDrawing>();
    tailLine->colour = Colour::bytes(124, 82, 184);
    tailLine->width = 0.07f;
    line = createObject("String", stage)->add<LineDrawing>();
    line->width = 0.05f;
    line->colour = Colour::bytes(255, 255, 255);
    const std::vector colours{Picture("kite/bow 0.6"), Picture("kite/bow 0.6 coral=sun"), Picture("kite/bow 0.6 coral=sea")};
    onTail.clear();
    for (auto& bow : colours) {
        onTail.push_back(createObject("Bow", stage));
        onTail.back()->setPosition(below);
        onTail.back()->add<Sprite>()->picture = bow;
    }
    tail.assign(onTail.size() + 1, atEase);
}

void KiteFlight::frame() {
    if (!isFlying) return;
    time += frameLength;
    loopTime < 0 ? fly(wind()) : flyLoop();
    isRidden ? ride() : runAlong();
    takeAlong();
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
    return atEase + Vec2{1.4f * std::sin(time * 0.7f), 0.5f * std::sin(time * 1.3f)};
}

void KiteFlight::fly(Vec2 to) {
    constexpr float pull = 9, drag = 3.4f, lean = 1.7f;
    Rect view = mainCamera()->view();
    to.x = std::clamp(to.x, view.min.x + size.x / 2, view.max.x - size.x / 2);
    to.y = std::clamp(to.y, 0.3f, 2.6f);
    speed += ((to - kite->position()) * pull - speed * drag) * frameLength;
    kite->setPosition(kite->position() + speed * frameLength);
    kite->setTurn(std::clamp(-speed.x * lean, -24.f, 24.f) + 2 * std::sin(time * 3));
}

/// Below the kite, on its feet as long as the string is long enough.
void KiteFlight::runAlong() {
    constexpr float pace = 5, string = 4, near = 0.6f, before = 2.6f;
    auto animator = dinosaur->get<Animator>();
    Vec2 at = dinosaur->position(), hold = kite->position() - Vec2{0, size.y / 2};
    float way = hold.x - before - at.x;
    bool isBehind = std::abs(way) > near;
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

/// What the kite touches hangs on to its tail. With the last one there is a feast.
void KiteFlight::takeAlong() {
    Rect reach = Rect::around(kite->position(), size);
    auto caught = std::ranges::find_if(inSky, [&](auto& one) { return reach.holds(one->position()); });
    if (caught == inSky.end()) return;
    ::play(AudioClip("sparkle"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), (*caught)->position());
    motion::stopAll(*caught);
    scaleTo(*caught, (*caught)->localScale() * onTailSize, 0.3f);
    tail.push_back((*caught)->position());
    onTail.push_back(*caught);
    inSky.erase(caught);
    if (inSky.empty()) beginLoop();
}

/// With all of them it is strong enough to carry somebody.
void KiteFlight::beginLoop() {
    loopTime = 0;
    loopMiddle = kite->position() + Vec2{0, loopHeight};
    isRidden = true;
    line->points.clear();
    ::play(AudioClip("cheer"));
    ::play(AudioClip("giggle"));
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    rainbow->show();
    rainbow->setLocalScale(0.2f);
    scaleTo(rainbow, 1, 1.2f).ease(Ease::backOut);
    for (auto& cloud : clouds) cloud->get<Alive>()->greet();
}

/// Head over heels.
void KiteFlight::flyLoop() {
    constexpr float whole = 1.8f;
    loopTime += frameLength;
    float share = std::min(1.f, loopTime / whole), angle = 360 * (share - std::sin(share * 6.2832f) / 12);
    kite->setPosition(loopMiddle + turned({0, -loopHeight}, angle));
    kite->setTurn(angle);
    speed = {};
    if (share == 1) loopTime = -1;
}

void KiteFlight::ride() {
    constexpr float sinking = 0.25f, below = 0.72f;  // so that it does not cover the kite's face
    Vec2 seat = kite->position() + turned({0, -size.y * below}, kite->turn());
    dinosaur->setPosition(mix(dinosaur->position(), seat, sinking));
    dinosaur->setTurn(kite->turn());
    dinosaur->get<Animator>()->play("happy");
}

void KiteFlight::trailTail() {
    constexpr float bow = 0.55f, cutting = 1.3f, fall = 1, wind = 4;
    constexpr size_t bows = 3;
    tail[0] = kite->position() + Vec2{size.x * 0.2f, -size.y * 0.4f};
    for (size_t i = 1; i < tail.size(); i++) {
        Vec2 hanging = tail[i] + Vec2{wind, 0.9f * std::sin(time * 4 - static_cast<float>(i)) - fall} * frameLength;
        Vec2 way = hanging - tail[i - 1];
        tail[i] = tail[i - 1] + way.direction() * std::min(way.length(), i <= bows ? bow : cutting);
        tail[i].y = std::max(tail[i].y, ground);
        onTail[i - 1]->setPosition(tail[i]);
        if (i <= bows) onTail[i - 1]->setTurn((tail[i] - tail[i - 1]).angle() + 90);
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
    PadController::instance->layAside(false);
    dinosaur->get<Animator>()->play("idle");
    dinosaur->setTurn(0);
    move(stage, below, time).ease(Ease::sineIn);
    co_await move(meadow, below, time).ease(Ease::sineIn);
    stage->setPosition({});
    dinosaur->setPosition({dinosaur->position().x, below.y + ground});
}

}  // namespace printables
