/*
 * Turns the finished painting into fireworks. The paint is first sampled into coloured sparks,
 * centred and scaled to at most 1 high, and the page's lines are cut out and scaled with them; the
 * bursts draw on that picture or its colours, so play fills them before anything flies. Then
 * fingers take over: while rockets stand ready, a touch sends up the nearest, a giant comes once
 * none is left, and its finale sets out rockets anew. Flights run on their own, and leave stops
 * them by their handles.
 */
#include "games/colouring/glow_colouring/light_show.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "games/colouring/glow_colouring/glow_colouring.h"

namespace glow_colouring {

namespace {

constexpr Vec2 below{0, -10}, ground{0, -3.4f}, giantsPlace{0, -1.7f}, heaven{0, 1.3f};
constexpr uint8_t bright = 110;

Vec2 onPage(int x, int y) { return Vec2{static_cast<float>(x), static_cast<float>(y)} / 100 - ColouringPage::size / 2; }

/// The middle of a neon line is white, its colour is beside that.
Pixel strongestNear(const Texture& paint, int x, int y) {
    constexpr int away = 12;
    // How far the channels lie apart: white and grey give 0, a pixel of 255, 40, 200 gives 215,
    // and an unpainted one gives -1, so that even white paint wins over it.
    auto strength = [](Pixel one) { return one.a == 0 ? -1 : std::max({one.r, one.g, one.b}) - std::min({one.r, one.g, one.b}); };
    Pixel best = paint.at(x, y);
    for (auto [right, up] : {std::pair{away, 0}, {-away, 0}, {0, away}, {0, -away}}) {
        if (x + right < 0 || x + right >= paint.width() || y + up < 0 || y + up >= paint.height()) continue;
        Pixel one = paint.at(x + right, y + up);
        if (strength(one) > strength(best)) best = one;
    }
    return best;
}

void thinOut(Embers::Sparks& sparks, size_t most) {
    // Without the shuffle the cut would take away the last rows sampled, a whole strip of the
    // picture, instead of sparks from everywhere.
    shuffle(sparks);
    sparks.resize(std::min(sparks.size(), most));
}

}  // namespace

// ---- What sparks make

/// Places all over what was painted, in its colours, and along the lines there; 1 high, about its middle.
Embers::Sparks LightShow::sparksOf(const Texture& paint) {
    constexpr int apart = 14;
    constexpr size_t most = 420;
    constexpr float widest = 2.8f, rim = 0.7f;
    Embers::Sparks all;
    // Emptied before sampling, since a page without paint returns early and must leave neither
    // colours nor lines of an earlier one.
    colours.clear();
    lines = {};
    for (int y = apart / 2; y < paint.height(); y += apart)
        for (int x = apart / 2; x < paint.width(); x += apart) {
            if (paint.at(x, y).a < bright) continue;
            Pixel one = strongestNear(paint, x, y);
            all.push_back({onPage(x, y), Colour::bytes(one.r, one.g, one.b)});
        }
    if (all.empty()) return sphereOf(colours);  // a page of stickers
    Rect box{all[0].place, all[0].place};
    for (auto& one : all) box = box.with({one.place, one.place});
    thinOut(all, most);
    // Taken after the thinning and before the outline joins: a colour that covers more of the page
    // comes up more often in a random choice, and the colour of the lines is left out.
    for (auto& one : all) colours.push_back(one.colour);
    auto outline = outlineIn(box.shrunk(-rim));
    all.insert(all.end(), outline.begin(), outline.end());
    for (auto& one : outline) box = box.with({one.place, one.place});
    // The larger need decides: a box 5.6 wide and 1.5 high gives 5.6 / 2.8 = 2, so the picture
    // becomes 2.8 wide and 0.75 high. At least 1 keeps a tiny scribble from being blown up to full
    // height.
    float size = std::max({box.size().y, box.size().x / widest, 1.f});
    for (auto& one : all) one.place = (one.place - box.middle()) / size;
    // The lines keep a box of their own, so they need the same shift and scale as the sparks, or
    // the outline would lie beside them.
    if (lines) {
        Rect part = lines.box();
        lines = Picture::from(lines.texture(), {(part.min - box.middle()) / size, (part.max - box.middle()) / size});
    }
    return all;
}

/// Of the page's lines: without them nobody would know a butterfly again.
Embers::Sparks LightShow::outlineIn(const Rect& part) {
    constexpr int apart = 11;
    constexpr size_t most = 300;
    constexpr Colour moonlight{0.75f, 0.92f, 1};
    auto& page = PadController::instance->colouringImage->picture;
    if (!page) return {};
    Texture drawn = page.texture();
    Rect box = page.box();
    Vec2 step{box.size().x / static_cast<float>(drawn.width()), box.size().y / static_cast<float>(drawn.height())};
    Embers::Sparks all;
    for (int y = 0; y + apart <= drawn.height(); y += apart)
        for (int x = 0; x + apart <= drawn.width(); x += apart)
            for (int i = 0; i < apart * apart; i++) {
                int column = x + i % apart, row = y + i / apart;
                // The first bright pixel speaks for its whole square of 11 by 11; if that one lies
                // outside the part, the square gives no spark.
                if (drawn.at(column, row).a < bright) continue;
                Vec2 place = box.min + step * Vec2{static_cast<float>(column), static_cast<float>(row)};
                if (part.holds(place)) all.push_back({place, moonlight, 0.5f});
                break;
            }
    thinOut(all, most);
    Texture cut(drawn.width(), drawn.height());
    for (int y = 0; y < cut.height(); y++)
        for (int x = 0; x < cut.width(); x++)
            if (part.holds(box.min + step * Vec2{static_cast<float>(x), static_cast<float>(y)})) cut.set(x, y, drawn.at(x, y));
    lines = Picture::from(cut, box);
    return all;
}

Colour LightShow::randomColour() const { return colours.empty() ? Colour{} : randomOf(colours); }

// ---- The show

Ref<Object> LightShow::drawing(const Texture& paint) {
    auto& pad = *PadController::instance;
    auto made = createObject("Drawing", stage);
    made->setPosition(pagePlace);
    createObject("Paint", made)->add<Sprite>()->picture = Picture::from(paint, Rect::around({}, ColouringPage::size));
    createObject("Lines", made)->add<Sprite>()->picture = pad.colouringImage->picture;
    for (auto pane : GlowPad::instance->living->children()) {  // with dark faces
        auto wing = copy(pane->child("Wing"), made);
        wing->setLocalPosition(pane->localPosition());
        wing->setLocalScale(1);
        wing->setLocalTurn(0);
    }
    copyStickers(made);
    return made;
}

Routine LightShow::play() {
    constexpr float entering = 0.6f, pause = 6;
    Texture paint = PadController::instance->finishedPaint();
    picture = sparksOf(paint);
    surprises = 0;
    night->setPosition(below);
    auto page = drawing(paint);
    ::play(AudioClip("whoosh"));
    co_await move(night, {}, entering).ease(Ease::sineOut);
    // Not awaited, so that the page moves while it shrinks; both take the same time, and only the
    // shrinking holds up what follows.
    move(page, ground, entering).ease(Ease::sineIn);
    co_await scaleTo(page, 0.05f, entering).ease(Ease::sineIn);
    page->hide();
    co_await fly(stand(giant, giantsPlace), heaven);
    embers->burst(picture, heaven, 5.9f, 2.4f);
    showOutline(heaven, 5.9f, 2.4f);
    cheer();
    co_await seconds(1.4f);
    standReady();
    while (true) {
        co_await seconds(pause);
        // In a quiet moment the show goes on by itself, but a giant that stands ready waits for a
        // finger.
        if (!embers->isFlying() && !isGiantReady) letOff({randomFloat(-5, 5), randomFloat(0.5f, 2.5f)});
    }
}

/// Between the sparks, so that a face is one.
void LightShow::showOutline(Vec2 middle, float size, float shining) {
    constexpr float spreading = 0.6f, fading = 0.5f;
    if (!lines) return;
    auto made = createObject("Outline", stage);
    made->setPosition(middle);
    made->setLocalScale(size * 0.3f);
    auto sprite = made->add<Sprite>();
    sprite->picture = lines;
    sprite->colour = Colour{0.75f, 0.92f, 1}.faded(0);
    scaleTo(made, size, spreading).ease(Ease::cubicOut);
    fade(sprite, 0.9f, spreading);
    // Takes over at 0.9, where the fade above ends, so the light does not jump: with a shining of
    // 2.4 it begins after 3 seconds and is gone after 3.5.
    motion::number(made, 0, 1, fading, [sprite](float share) { sprite->colour.a = 0.9f * (1 - share); })
        .after(shining + spreading)
        .then([made] { made->destroy(); });
}

/// They hop out of the grass and can hardly wait.
void LightShow::standReady() {
    for (Vec2 place : places) ready.push_back(stand(rocket, place));
}

Ref<Object> LightShow::stand(Ref<Object> kind, Vec2 place) {
    auto one = copyAt(kind, place, stage);
    Vec2 size = one->localScale();
    one->setLocalScale(0);
    scaleTo(one, size, 0.4f).ease(Ease::backOut);
    ::play(AudioClip("pop"), {.overlaps = true});
    return one;
}

void LightShow::letOff(Vec2 to) {
    if (ready.empty()) {
        copyAt(objectTemplate("core/effects/pop"), to);
        return playUnlessAnswered("sparkle");
    }
    auto nearest = std::ranges::min_element(ready, {}, [&](auto& one) { return std::abs(one->position().x - to.x); });
    auto one = *nearest;
    // Taken off the list at once, so that a second touch cannot send up a rocket that already
    // flies; nearest is invalid from here on.
    ready.erase(nearest);
    constexpr float side = 3, low = 0.4f, high = 2.2f;
    // Not below 0, as std::clamp needs a lower bound that is not above the upper one: in a view
    // narrower than the margin, rockets burst in the middle.
    float reach = std::max(0.f, mainCamera()->view().max.x - side);
    Vec2 place{std::clamp(to.x, -reach, reach), std::clamp(to.y, low, high)};
    flights.push_back(std::exchange(isGiantReady, false) ? run(finale(one)) : run(surprise(one, place)));
}

Routine LightShow::fly(Ref<Object> one, Vec2 to) {
    constexpr float flying = 0.7f;
    Vec2 from = one->position();
    // An angle of 90 is straight up, and there the rocket keeps a turn of 0.
    one->setTurn((to - from).angle() - 90);
    if (auto flame = one->child("Flame")) flame->show();
    ::play(AudioClip("firework-launch"), {.overlaps = true});
    for (auto& friendly : friends) friendly->get<Figure>()->lookAt(one);
    co_await move(one, to, flying).ease(Ease::quadIn);
    one->destroy();
    ::play(AudioClip("firework-bang"), {.overlaps = true});
    auto bang = copyAt(objectTemplate("games/colouring/glow_colouring/bang"), to, stage);
    for (int i = 0; i < 4; i++) bang->get<Particles>()->tints.push_back(randomColour());
}

/// Each rocket has another one.
Routine LightShow::surprise(Ref<Object> one, Vec2 to) {
    constexpr float twin = 2.6f;
    co_await fly(one, to);
    // Counted on arrival, so the order is heart, twins, sphere and heart again, whichever rocket
    // gets there first.
    switch (surprises++ % 3) {
        case 0:
            embers->burst(heartOf(colours), to, 5.4f);
            break;
        case 1:
            for (float side : {-twin, twin}) embers->burst(picture, to + Vec2{side, 0}, 3.8f);
            break;
        default:
            embers->burst(sphereOf(colours), to, 6);
    }
    cheer();
    if (!ready.empty()) co_return;
    co_await seconds(1);
    ready.push_back(stand(giant, giantsPlace));
    isGiantReady = true;
}

/// All over the sky, and then what the child has drawn, as large as never before.
Routine LightShow::finale(Ref<Object> one) {
    constexpr int bangs = 6;
    constexpr float apart = 0.28f;
    co_await fly(one, heaven);
    float reach = mainCamera()->view().max.x - 2;
    for (int i = 0; i < bangs; i++) {
        co_await seconds(apart);
        cheer();
        ::play(AudioClip("firework-bang"), {.overlaps = true});
        // With a reach of 8 the bangs go to -2.4, 2.4, -4.8, 4.8, -7.2 and 7.2: i / 2 is a whole
        // number, so each pair shares a distance.
        float side = i % 2 ? 1.f : -1.f;
        embers->burst(sphereOf(colours), {side * reach * (0.3f + 0.3f * static_cast<float>(i / 2)), randomFloat(0, 1.8f)}, 3.4f,
                      0.6f);
    }
    co_await seconds(0.8f);
    ::play(AudioClip("cheer"));
    embers->burst(picture, heaven, 6.2f, 3.2f);
    showOutline(heaven, 6.2f, 3.2f);
    co_await seconds(3);
    standReady();
}

void LightShow::cheer() {
    for (auto& one : friends) one->get<Animator>()->play("happy");
    ::play(AudioClip("devire-happy"));
}

/// The night falls, and behind it is the page.
Routine LightShow::leave() {
    for (auto thing : stage->children()) thing->hide();
    // A flight that went on would set up rockets or a giant on the stage that is being left.
    for (auto& flight : flights) flight.stop();
    flights.clear();
    ready.clear();
    isGiantReady = false;
    embers->putOut();
    co_await move(night, below, 0.5f).ease(Ease::sineIn);
}

void FireworkSky::pressed() { show->letOff(touchingFinger().position()); }

}  // namespace glow_colouring
