#include "games/colouring/pads/living_page.h"

#include <climits>

#include "engine/animator.h"
#include "engine/background.h"
#include "engine/picture_pixels.h"

namespace {

constexpr float density = 100;
constexpr float farAway = 0.72f;  // so solid is the paint of the land, before which the puppets stand out
constexpr Pixel pencil{74, 87, 119, 255};

Vec2 pixelOf(Vec2 place) { return (place + ColouringPage::size / 2) * density; }

/// The white picture with its lines, in the colours that lie there on the page.
Texture inColours(const std::string& picture, const Rect& box, const Affine& toPaint, const Texture& paint) {
    Texture made = pixelsOf(picture);
    int width = made.width(), height = made.height();
    Vec2 step{box.size().x / static_cast<float>(width), box.size().y / static_cast<float>(height)};
    auto colours = paint.pixels();
    auto pixels = made.paint();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            Pixel& pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
            if (pixel.a == 0) continue;
            Vec2 at = toPaint(box.min + Vec2{(static_cast<float>(x) + 0.5f) * step.x, (static_cast<float>(y) + 0.5f) * step.y});
            int column = std::clamp(static_cast<int>(at.x), 0, paint.width() - 1);
            int row = std::clamp(static_cast<int>(at.y), 0, paint.height() - 1);
            Pixel colour = colours[static_cast<size_t>(row) * static_cast<size_t>(paint.width()) + static_cast<size_t>(column)];
            float line = std::clamp(static_cast<float>(255 - pixel.r) / static_cast<float>(255 - pencil.r), 0.f, 1.f);
            auto channel = [&](uint8_t own, uint8_t drawn) {
                return static_cast<uint8_t>(mix(mix(255.f, own, static_cast<float>(colour.a) / 255), drawn, line));
            };
            pixel = {channel(colour.r, pencil.r), channel(colour.g, pencil.g), channel(colour.b, pencil.b), pixel.a};
        }
    return made;
}

/// A picture of colours that know how much they count.
class Colouring {
public:
    Colouring(int width, int height)
        : width(width), height(height), all(static_cast<size_t>(width) * static_cast<size_t>(height)) {}
    struct One {
        float r = 0, g = 0, b = 0, a = 0, weight = 0;
        void add(const One& other, float share) {
            r += other.r * share, g += other.g * share, b += other.b * share, a += other.a * share;
            weight += other.weight * share;
        }
    };
    One& at(int x, int y) {
        x = std::clamp(x, 0, width - 1), y = std::clamp(y, 0, height - 1);
        return all[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
    }

    /// What has no colour takes that of its neighbourhood, from near or far.
    void closeHoles() {
        if (width < 3 || height < 3) return;
        Colouring coarse((width + 1) / 2, (height + 1) / 2);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) coarse.at(x / 2, y / 2).add(at(x, y), 1);
        for (auto& one : coarse.all)
            if (one.weight > 0) {
                One sum = one;
                one = {};
                one.add(sum, 1 / sum.weight);
            }
        coarse.closeHoles();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                if (at(x, y).weight > 0) continue;
                int besideX = x / 2 + (x % 2 ? 1 : -1), besideY = y / 2 + (y % 2 ? 1 : -1);
                One mixed;
                mixed.add(coarse.at(x / 2, y / 2), 9 / 16.f);
                mixed.add(coarse.at(besideX, y / 2), 3 / 16.f);
                mixed.add(coarse.at(x / 2, besideY), 3 / 16.f);
                mixed.add(coarse.at(besideX, besideY), 1 / 16.f);
                at(x, y) = mixed;
            }
    }

    int width, height;
    std::vector<One> all;
};

/// Where puppets stand, on a grid that is coarser than the page.
struct Covered {
    static constexpr int coarser = 3;
    int width, height;
    std::vector<bool> all;

    explicit Covered(const Texture& page)
        : width(page.width() / coarser),
          height(page.height() / coarser),
          all(static_cast<size_t>(width) * static_cast<size_t>(height)) {}

    bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    size_t index(int x, int y) const { return static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x); }

    void add(const Texture& puppet, const Rect& box, const Affine& toPaint) {
        constexpr int solid = 30;
        Vec2 step{box.size().x / static_cast<float>(puppet.width()), box.size().y / static_cast<float>(puppet.height())};
        for (int y = 0; y < puppet.height(); y++)
            for (int x = 0; x < puppet.width(); x++) {
                if (puppet.at(x, y).a < solid) continue;
                Vec2 at = toPaint(box.min + Vec2{static_cast<float>(x) * step.x, static_cast<float>(y) * step.y}) / coarser;
                if (isInside(static_cast<int>(at.x), static_cast<int>(at.y)))
                    all[index(static_cast<int>(at.x), static_cast<int>(at.y))] = true;
            }
    }

    /// Small hands paint over the edge; what they left there belongs to the puppet.
    void grow(int by) {
        for (bool isLevel : {true, false}) {
            auto before = all;
            for (int y = 0; y < height; y++)
                for (int x = 0; x < width; x++) {
                    if (!before[index(x, y)]) continue;
                    for (int i = -by; i <= by; i++) {
                        int column = isLevel ? x + i : x, row = isLevel ? y : y + i;
                        if (isInside(column, row)) all[index(column, row)] = true;
                    }
                }
        }
    }
};

/// The paint of the land, which goes on behind the puppets.
Texture behind(const Texture& paint, const Covered& covered) {
    constexpr int coarser = Covered::coarser;
    Colouring land(covered.width, covered.height);
    for (int y = 0; y < land.height; y++)
        for (int x = 0; x < land.width; x++) {
            if (covered.all[covered.index(x, y)]) continue;
            Pixel one = paint.at(x * coarser + 1, y * coarser + 1);
            float a = static_cast<float>(one.a) / 255;
            land.at(x, y) = {static_cast<float>(one.r) * a, static_cast<float>(one.g) * a, static_cast<float>(one.b) * a, a, 1};
        }
    land.closeHoles();
    Texture made(land.width, land.height);
    auto pixels = made.paint();
    for (size_t i = 0; i < pixels.size(); i++) {
        auto& one = land.all[i];
        if (one.a <= 0) continue;
        auto channel = [&](float value) { return static_cast<uint8_t>(std::clamp(value / one.a, 0.f, 255.f)); };
        pixels[i] = {channel(one.r), channel(one.g), channel(one.b), static_cast<uint8_t>(std::min(1.f, one.a) * 255)};
    }
    return made;
}

/// The white rim that scissors leave around a puppet.
struct Rim {
    static constexpr int coarser = 3, wide = 3;

    static Texture around(const Texture& puppet) {
        int width = puppet.width() / coarser + 2 * wide + 1, height = puppet.height() / coarser + 2 * wide + 1;
        Texture made(width, height, {255, 255, 255, 0});
        auto pixels = made.paint();
        for (int y = 0; y < puppet.height(); y += coarser)
            for (int x = 0; x < puppet.width(); x += coarser) {
                if (puppet.at(x, y).a < 128) continue;
                for (int up = -wide; up <= wide; up++)
                    for (int right = -wide; right <= wide; right++) {
                        float share = std::clamp(
                            static_cast<float>(wide) - Vec2{static_cast<float>(right), static_cast<float>(up)}.length(), 0.f,
                            1.f);
                        int column = x / coarser + wide + right, row = y / coarser + wide + up;
                        auto& there =
                            pixels[static_cast<size_t>(row) * static_cast<size_t>(width) + static_cast<size_t>(column)].a;
                        there = std::max(there, static_cast<uint8_t>(share * 255));
                    }
            }
        return made;
    }

    static Rect box(const Texture& puppet, const Rect& own) {
        Vec2 step{own.size().x / static_cast<float>(puppet.width()) * coarser,
                  own.size().y / static_cast<float>(puppet.height()) * coarser};
        Vec2 min = own.min - step * wide;
        return {min, min + step * Vec2{static_cast<float>(puppet.width() / coarser + 2 * wide + 1),
                                       static_cast<float>(puppet.height() / coarser + 2 * wide + 1)}};
    }
};

/// Lines of a page that was fetched, drawn over the paint.
void drawOver(Texture& paint, const Picture& lines) {
    Texture drawn = lines.texture();
    Vec2 low = pixelOf(lines.box().min), size = lines.size() * density;
    auto pixels = paint.paint();
    for (int y = std::max(0, static_cast<int>(low.y)); y < std::min(paint.height(), static_cast<int>(low.y + size.y)); y++)
        for (int x = std::max(0, static_cast<int>(low.x)); x < std::min(paint.width(), static_cast<int>(low.x + size.x)); x++) {
            Pixel line =
                drawn.at(static_cast<int>((static_cast<float>(x) - low.x) / size.x * static_cast<float>(drawn.width())),
                         static_cast<int>((static_cast<float>(y) - low.y) / size.y * static_cast<float>(drawn.height())));
            constexpr int dark = 140;
            if (line.a > dark && line.r + line.g + line.b < 3 * dark)
                pixels[static_cast<size_t>(y) * static_cast<size_t>(paint.width()) + static_cast<size_t>(x)] = pencil;
        }
}

/// What hangs together in a drawing, with all that its lines enclose.
class Shapes {
public:
    static constexpr int coarser = 3;
    struct Shape {
        int size = 0, left = INT_MAX, right = 0, low = INT_MAX, high = 0;
    };
    std::vector<Shape> all{{}};

    explicit Shapes(const Texture& drawing)
        : width(drawing.width() / coarser),
          height(drawing.height() / coarser),
          cells(static_cast<size_t>(width) * static_cast<size_t>(height), inside) {
        std::vector<bool> isDrawn(cells.size());
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                for (int i = 0; i < coarser; i++)
                    if (drawing.at(x * coarser + i, y * coarser + i).a > 0) isDrawn[index(x, y)] = true;
        auto isFree = [&](size_t at) { return cells[at] == inside && !isDrawn[at]; };
        for (int x = 0; x < width; x++)
            for (int y : {0, height - 1}) spread(index(x, y), outside, isFree);
        for (int y = 0; y < height; y++)
            for (int x : {0, width - 1}) spread(index(x, y), outside, isFree);
        for (size_t at = 0; at < cells.size(); at++) {
            if (cells[at] != inside) continue;
            all.emplace_back();
            spread(at, static_cast<int>(all.size()) - 1, [&](size_t one) { return cells[one] == inside; });
        }
    }

    /// As a picture of its own.
    Texture cutOut(int shape, const Texture& drawing) const {
        auto& one = all[static_cast<size_t>(shape)];
        Texture made((one.right - one.left + 1) * coarser, (one.high - one.low + 1) * coarser);
        for (int y = 0; y < made.height(); y++)
            for (int x = 0; x < made.width(); x++) {
                int column = x + one.left * coarser, row = y + one.low * coarser;
                if (cells[index(column / coarser, row / coarser)] != shape) continue;
                Pixel pixel = drawing.at(column, row);
                made.set(x, y, pixel.a > 0 ? pixel : Pixel{255, 255, 255, 255});
            }
        return made;
    }

private:
    static constexpr int inside = -1, outside = 0;
    size_t index(int x, int y) const { return static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x); }

    template <class Belongs>
    void spread(size_t first, int shape, Belongs belongs) {
        if (!belongs(first)) return;
        std::vector<size_t> open{first};
        cells[first] = shape;
        while (!open.empty()) {
            int x = static_cast<int>(open.back() % static_cast<size_t>(width));
            int y = static_cast<int>(open.back() / static_cast<size_t>(width));
            open.pop_back();
            auto& one = all[static_cast<size_t>(shape)];
            one = {one.size + 1, std::min(one.left, x), std::max(one.right, x), std::min(one.low, y), std::max(one.high, y)};
            for (auto [right, up] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
                if (x + right < 0 || x + right >= width || y + up < 0 || y + up >= height) continue;
                size_t next = index(x + right, y + up);
                if (!belongs(next)) continue;
                cells[next] = shape;
                open.push_back(next);
            }
        }
    }

    int width, height;
    std::vector<int> cells;
};

/// How somebody or something on a page answers.
AudioClip voiceOf(const std::string& name) {
    static const std::vector<std::pair<std::string, AudioClip>> voices{{"air-balloon", "wind"},
                                                                       {"alien", "alien"},
                                                                       {"angelfish", "fish"},
                                                                       {"balloon", "balloon"},
                                                                       {"barn", "door"},
                                                                       {"bed", "snore"},
                                                                       {"bird", "chirp"},
                                                                       {"boat", "splash"},
                                                                       {"bubble", "bubble-burst"},
                                                                       {"butterfly", "sparkle"},
                                                                       {"car/", "horn"},
                                                                       {"cat", "meow"},
                                                                       {"cloud", "puff-down"},
                                                                       {"cow", "moo"},
                                                                       {"dinosaur", "roar"},
                                                                       {"dog", "woof"},
                                                                       {"drum", "drumming"},
                                                                       {"duck", "quack"},
                                                                       {"fish", "fish"},
                                                                       {"frog", "ribbit"},
                                                                       {"gong", "monster"},
                                                                       {"guitar", "strum-C"},
                                                                       {"haunted-house", "door"},
                                                                       {"hen", "cluck"},
                                                                       {"horse", "neigh"},
                                                                       {"house", "door"},
                                                                       {"noto:duck", "squeak"},
                                                                       {"noto:owl", "owl-hoots"},
                                                                       {"noto:star", "star-chime"},
                                                                       {"noto:sun", "sparkle"},
                                                                       {"octopus", "fish"},
                                                                       {"rocket", "rocket"},
                                                                       {"sheep", "baa"},
                                                                       {"toot", "monster"},
                                                                       {"train", "train"},
                                                                       {"tree", "leaves-rustle"},
                                                                       {"tub", "squeak"}};
    for (auto& [who, sound] : voices)
        if (name.starts_with(who)) return sound;
    AudioClip own(name.substr(0, name.find(':')) + "-happy");
    if (own.exists()) return own;
    return name.find(':') != name.npos && !name.starts_with("noto:") ? "giggle" : "boing-small";
}

}  // namespace

Ref<LivingPage> LivingPage::of(const ColouringPage& page, const Texture& paint, Ref<Object> parent) {
    std::string drawn = "pages/" + page.name;
    bool isDrawn = !page.name.empty() && page.lines && templateExists(drawn);
    auto made = isDrawn ? copy(objectTemplate(drawn), parent) : createObject("LivingPage", parent);
    auto living = made->add<LivingPage>();
    isDrawn ? living->cutOutDrawing(paint) : living->cutOutPaint(page.outline(), paint);
    return living;
}

void LivingPage::cutOutDrawing(const Texture& paint) {
    auto land = createObject("Paint", &object());
    ground = land->add<Sprite>();
    land->setIndex(object().child("Ground") ? 1 : 0);
    Affine toPage = object().world().inverse();
    Affine toPixels{density, 0, 0, density, pixelOf({}).x, pixelOf({}).y};
    Colours work;
    for (auto thing : object().child("Things")->children()) {
        for (auto& sprite : thing->allBelow<Sprite>())
            work.puppets.push_back(
                {sprite, sprite->picture.name(), sprite->picture.box(), toPixels * toPage * sprite->object().world(), {}});
        all.push_back(thing);
    }
    object().hide();
    coming = inBackground([work, paint = paint.copy()]() mutable {
        constexpr int overTheEdge = 16;
        Covered covered(paint);
        for (auto& puppet : work.puppets) {
            puppet.coloured = inColours(puppet.picture, puppet.box, puppet.toPaint, paint);
            puppet.rim = Rim::around(puppet.coloured);
            covered.add(puppet.coloured, puppet.box, puppet.toPaint);
        }
        covered.grow(overTheEdge);
        work.ground = behind(paint, covered);
        return work;
    });
}

void LivingPage::cutOutPaint(const Picture& lines, const Texture& paint) {
    constexpr int smallest = 60, most = 16;
    Texture drawing = paint.copy();
    if (lines) drawOver(drawing, lines);
    auto things = createObject("Things", &object());
    Shapes shapes(drawing);
    Colours work;
    for (int i = 1; i < static_cast<int>(shapes.all.size()) && static_cast<int>(all.size()) < most; i++) {
        auto& shape = shapes.all[static_cast<size_t>(i)];
        if (shape.size < smallest) continue;
        auto cut = [&](int x, int y) {
            return Vec2{static_cast<float>(x), static_cast<float>(y)} * Shapes::coarser / density - ColouringPage::size / 2;
        };
        Rect box{cut(shape.left, shape.low), cut(shape.right + 1, shape.high + 1)};
        Vec2 foot{box.middle().x, box.min.y};
        auto thing = createObject("paint", things);
        thing->setLocalPosition(foot);
        Texture coloured = shapes.cutOut(i, drawing);
        work.puppets.push_back({createObject("Shape", thing)->add<Sprite>(),
                                "",
                                {box.min - foot, box.max - foot},
                                {},
                                coloured,
                                Rim::around(coloured)});
        all.push_back(thing);
    }
    object().hide();
    std::promise<Colours> done;
    coming = done.get_future();
    done.set_value(work);
}

/// Where the clock runs faster than the other thread, it waits in the end.
bool LivingPage::isReady() {
    constexpr int patience = 30;  // frames
    if (!coming.valid()) return true;
    if (++waited < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    Colours colours = coming.get();
    for (auto& puppet : colours.puppets) {
        puppet.sprite->picture = Picture::from(puppet.coloured, puppet.box);
        Ref<Object> piece = puppet.sprite;
        auto rim = createObject("Rim", piece->parent());
        rim->setLocalPosition(piece->localPosition());
        rim->setLocalTurn(piece->localTurn());
        rim->setLocalScale(piece->localScale());
        rim->add<Sprite>()->picture = Picture::from(puppet.rim, Rim::box(puppet.coloured, puppet.box));
        rim->setIndex(0);
    }
    if (ground) {
        ground->picture = Picture::from(colours.ground, Rect::around({}, ColouringPage::size));
        ground->colour.a = farAway;
    }
    object().show();
    for (auto& thing : std::exchange(all, {})) enliven(thing, thing->name);
    return true;
}

/// What stands is glad on its feet, what is drawn up in the air floats, and what is large nods.
void LivingPage::enliven(Ref<Object> thing, const std::string& name) {
    constexpr float large = 16;
    Rect box = boundsOf(*thing);
    Vec2 size = box.size() / thing->scale().y;
    bool isInAir = (thing->parent()->world().inverse()(box.min)).y > -1.4f;
    auto animator = thing->add<Animator>();
    animator->play(isInAir ? "float" : size.x * size.y > large ? "swing" : "dance");
    thing->add<PaperPuppet>()->sound = voiceOf(name);
    all.push_back(thing);
}
