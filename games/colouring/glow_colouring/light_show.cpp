#include "games/colouring/glow_colouring/light_show.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "games/colouring/pads/pad_controller.h"

namespace glow_colouring {

namespace {

constexpr float inSky = 0.76f;  // so large is the drawing there
constexpr Vec2 below{0, -10}, ground{0, -3.6f};

/// The middle of a neon line is white, its colour is beside that.
Pixel strongestNear(const Texture& paint, int x, int y) {
    constexpr int away = 12;
    auto strength = [](Pixel one) { return one.a == 0 ? -1 : std::max({one.r, one.g, one.b}) - std::min({one.r, one.g, one.b}); };
    Pixel best = paint.at(x, y);
    for (auto [right, up] : {std::pair{away, 0}, {-away, 0}, {0, away}, {0, -away}}) {
        if (x + right < 0 || x + right >= paint.width() || y + up < 0 || y + up >= paint.height()) continue;
        Pixel one = paint.at(x + right, y + up);
        if (strength(one) > strength(best)) best = one;
    }
    return best;
}

}  // namespace

/// Places all over what was painted, in its colours.
std::vector<LightShow::Spark> LightShow::sparksOf(const Texture& paint) const {
    constexpr int apart = 18, most = 230;
    constexpr uint8_t bright = 110;
    std::vector<Spark> all;
    for (int y = apart / 2; y < paint.height(); y += apart)
        for (int x = apart / 2; x < paint.width(); x += apart) {
            if (paint.at(x, y).a < bright) continue;
            Pixel one = strongestNear(paint, x, y);
            Vec2 at = Vec2{static_cast<float>(x), static_cast<float>(y)} / 100 - ColouringPage::size / 2;
            all.push_back({at * inSky + place, Colour::bytes(one.r, one.g, one.b)});
        }
    shuffle(all);
    all.resize(std::min<size_t>(all.size(), most));
    return all;
}

Ref<Object> LightShow::drawing(const Texture& paint) {
    auto& pad = *PadController::instance;
    auto made = createObject("Drawing", stage);
    made->setPosition(pagePlace);
    createObject("Paint", made)->add<Sprite>()->picture = Picture::from(paint, Rect::around({}, ColouringPage::size));
    createObject("Lines", made)->add<Sprite>()->picture = pad.colouringImage->picture;
    copyStickers(made);
    return made;
}

Routine LightShow::play() {
    constexpr float entering = 0.6f;
    Texture paint = PadController::instance->finishedPaint();
    sparks = sparksOf(paint);
    night->setPosition(below);
    auto page = drawing(paint);
    ::play(AudioClip("whoosh"));
    co_await move(night, {}, entering).ease(Ease::sineOut);
    move(page, ground, entering).ease(Ease::sineIn);
    co_await scaleTo(page, 0.05f, entering).ease(Ease::sineIn);
    page->hide();
    page->setPosition(place);
    page->setLocalScale(inSky);
    co_await fly(ground, place);
    co_await burstInto(page);
    isInSky = true;
    cheer();
    while (true) {
        co_await seconds(5);
        if (!lights) letOff({randomFloat(3.5f, 6) * (randomInt(0, 2) ? 1.f : -1.f), randomFloat(0.5f, 3)});
    }
}

Routine LightShow::fly(Vec2 from, Vec2 to) {
    constexpr float flying = 0.8f;
    auto one = copyAt(rocket, from, stage);
    one->setTurn((to - from).angle() - 90);
    ::play(AudioClip("firework-launch"), {.overlaps = true});
    for (auto& friendly : friends) friendly->get<Figure>()->lookAt(one);
    co_await move(one, to, flying).ease(Ease::sineOut);
    one->destroy();
    ::play(AudioClip("firework-bang"), {.overlaps = true});
    auto bang = copyAt(objectTemplate("games/colouring/glow_colouring/bang"), to, stage);
    for (int i = 0; i < 4 && !sparks.empty(); i++) bang->get<Particles>()->tints.push_back(randomOf(sparks).colour);
}

/// Each spark finds its place, and there the drawing begins to shine.
Routine LightShow::burstInto(Ref<Object> drawing) {
    constexpr float spreading = 0.9f, fading = 0.8f;
    auto all = createObject("Sparks", stage);
    for (auto& spark : sparks) {
        auto one = createObject("Spark", all);
        one->setPosition(place);
        auto sprite = one->add<Sprite>();
        sprite->picture = Picture("spark/dot 1.3 sun=milk");
        sprite->colour = spark.colour;
        move(one, spark.place, spreading * randomFloat(0.7f, 1.1f)).ease(Ease::cubicOut);
        motion::fade(sprite, 0, fading).after(spreading);
    }
    co_await seconds(spreading * 0.7f);
    drawing->show();
    for (auto& sprite : drawing->allBelow<Sprite>()) {
        sprite->colour.a = 0;
        motion::fade(sprite, 1, fading);
    }
    ::play(AudioClip("sparkle"));
    co_await seconds(fading + 0.4f);
    all->destroy();
    scaleTo(drawing, inSky * 1.04f, 1.6f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void LightShow::letOff(Vec2 to) { run(burstIntoOthers(to)); }

Routine LightShow::burstIntoOthers(Vec2 to) {
    constexpr float shining = 3.4f, spreading = 0.7f, radius = 2.6f, high = 6.5f, low = -7;
    constexpr int many = 5;
    co_await fly({to.x * 0.6f, ground.y}, to);
    auto drawing = stage->child("Drawing");
    if (!isInSky) co_return;  // not yet, or no longer
    if (lights) run(putOut(lights));
    for (auto& sprite : drawing->allBelow<Sprite>()) motion::fade(sprite, 0, 0.3f);
    lights = createObject("Lights", stage);
    auto mine = lights;
    mine->setPosition(to);
    move(mine, {0, 1}, spreading).ease(Ease::backOut);
    int kind = rockets++ % 3;
    if (kind == 0) likeness(mine, 1.2f);
    for (int i = 0; kind > 0 && i < many; i++) {
        auto one = likeness(mine, 0.34f);
        float step = static_cast<float>(i);
        if (kind == 1) moveLocal(one, turned({0, radius}, 360 / many * step), spreading).ease(Ease::backOut);
        if (kind == 2) {
            one->setLocalPosition({3.6f * (step - 2), high});
            moveLocal(one, {3.6f * (step - 2), low}, shining).after(0.2f * static_cast<float>(i * 2 % many)).ease(Ease::linear);
        }
    }
    if (kind == 1) motion::turnBy(mine, 300, shining + 1).ease(Ease::linear);
    co_await seconds(shining);
    if (!mine || mine != lights) co_return;  // the next ones are there, or the show is over
    run(putOut(mine));
    for (auto& sprite : drawing->allBelow<Sprite>()) motion::fade(sprite, 1, 0.5f);
}

Ref<Object> LightShow::likeness(Ref<Object> parent, float size) const {
    auto made = copyLooks(stage->child("Drawing"), parent);
    for (auto& sprite : made->allBelow<Sprite>()) sprite->colour.a = 1;
    made->setLocalScale(0);
    motion::scaleTo(made, size, 0.5f).ease(Ease::backOut);
    return made;
}

Routine LightShow::putOut(Ref<Object> old) {
    constexpr float fading = 0.5f;
    for (auto& sprite : old->allBelow<Sprite>()) motion::fade(sprite, 0, fading);
    co_await seconds(fading);
    if (old) old->destroy();
}

void LightShow::cheer() {
    for (auto& one : friends) one->get<Animator>()->play("happy");
    ::play(AudioClip("devire-happy"));
}

Routine LightShow::leave() {
    constexpr float time = 0.5f;
    auto page = stage->child("Drawing");
    for (auto thing : stage->children())
        if (Ref<Object>(thing) != page) thing->hide();
    lights = nullptr;
    isInSky = false;
    motion::stopAll(page);
    page->show();
    for (auto& sprite : page->allBelow<Sprite>()) sprite->colour.a = 1;
    move(page, pagePlace, time).ease(Ease::sineInOut);
    scaleTo(page, 1, time).ease(Ease::sineInOut);
    co_await move(night, below, time).ease(Ease::sineIn);
}

void FireworkSky::pressed() { show->letOff(touchingFinger().position()); }

}  // namespace glow_colouring
