/*
 * Turns the flat pages that a child has painted into pictures that a figure can wear. Painting
 * finds the pages of a character and where each joint lies on them; unpack then prepares the
 * sheets and must run before on, which reads paint through an affine way and shades it like the
 * white picture. CharacterModel builds the body, has this work done at once or on another thread,
 * and puts the result on in dress. Models of one character share a look as long as the store's
 * version stays the same.
 */
#include "colouring_studio/host/painting.h"

#include <array>

#include "colouring_studio/host/paint_store.h"
#include "core/helpers/centred.h"
#include "engine/background.h"
#include "engine/figure_parts.h"
#include "engine/lines.h"
#include "engine/picture_pixels.h"

namespace colouring_studio {

namespace {

/// Who is painted in the dark is white where it has no paint, as all others are.
void whiten(Texture& paint, Pixel emptyPaper) {
    // Only the exact colour of the paper counts. Alpha is kept, since spread still needs to know
    // where the paper ends.
    for (Pixel& pixel : paint.paint())
        if (pixel.r == emptyPaper.r && pixel.g == emptyPaper.g && pixel.b == emptyPaper.b) pixel = {255, 255, 255, pixel.a};
}

/// Gives what lies beside the paint the colour next to it: other poses show a little more than that in which it was painted.
void spread(Texture& paint) {
    int width = paint.width(), height = paint.height();
    auto pixels = paint.paint();
    std::vector<uint16_t> away(pixels.size());
    // Steps to the nearest paint: 0 on the paper itself, 60000 where none has been reached. Adding
    // one still fits into 16 bits.
    for (size_t i = 0; i < pixels.size(); i++) away[i] = pixels[i].a > 200 ? 0 : 60000;
    auto take = [&](size_t to, size_t from) {
        // Takes a neighbour's colour only where that shortens the way: 0 beside 60000 makes 1,
        // while 4 beside 5 changes nothing. On a sheet without paint 60001 is not less than 60000,
        // so all stays as it is.
        if (away[from] + 1 >= away[to]) return;
        away[to] = uint16_t(away[from] + 1);
        pixels[to] = pixels[from];
    };
    // This pass carries colours on from the left and from the row before, the next one brings them
    // back from the other two sides. One pass alone would leave pixels before the first paint
    // untouched.
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            size_t at = size_t(y) * width + x;
            if (x > 0) take(at, at - 1);
            if (y > 0) take(at, at - width);
        }
    for (int y = height - 1; y >= 0; y--)
        for (int x = width - 1; x >= 0; x--) {
            size_t at = size_t(y) * width + x;
            if (x + 1 < width) take(at, at + 1);
            if (y + 1 < height) take(at, at + width);
        }
}

/// Paint with the light and shade of a white picture. Pale paint takes them as they are. On a strong colour they are deeper, else
/// arms and belly of one colour would melt into each other. What is yellow or pink by itself, such as horns, does not stain it.
Pixel lit(Pixel paint, Pixel own) {
    constexpr float white = 255, hardlyTinted = 40, tinted = 80, ownTone = 0.95f;
    constexpr Pixel middle{238, 245, 251, 255};  // between light and shade
    float brightest = std::max({own.r, own.g, own.b});
    // None up to a difference of 40 between the picture's channels, full from 80 on; 60 gives one
    // half.
    float tint = std::clamp((brightest - std::min({own.r, own.g, own.b}) - hardlyTinted) / (tinted - hardlyTinted), 0.f, 1.f);
    float strength = std::max({paint.r, paint.g, paint.b}) - std::min({paint.r, paint.g, paint.b});
    auto channel = [&](float colour, float light, float usual) {
        // A tinted spot is treated as evenly lit. Pink of 255, 150, 150 has full tint, so its
        // channels count as about 226, 233 and 238, and the paint keeps its hue.
        light = mix(light, std::min(brightest, usual) * ownTone, tint);
        float share = light / usual;
        // With a red light of 119 the share is one half: white paint gives 119, pure red 255 ×
        // 0.25, about 63. Light above the usual would pass 255 on strong paint, hence the limit.
        return uint8_t(std::min(white, colour * mix(light / white, share * share, strength / white)));
    };
    return {channel(paint.r, own.r, middle.r), channel(paint.g, own.g, middle.g), channel(paint.b, own.b, middle.b), own.a};
}

/// A darker rim, by which arms, belly and legs are told apart in any colours.
void darkenRim(Texture& picture) {
    constexpr int wide = 5;
    constexpr float darkest = 0.62f;
    int width = picture.width(), height = picture.height();
    auto pixels = picture.paint();
    std::vector<uint8_t> inside(pixels.size());  // pixels to the nearest edge
    // What lies outside the picture counts as empty, so a figure cut off by the picture's border
    // gets its rim there too.
    auto at = [&](int x, int y) { return x < 0 || y < 0 || x >= width || y >= height ? 0 : inside[size_t(y) * width + x]; };
    auto grow = [&](int x, int y, int by) {
        size_t here = size_t(y) * width + x;
        int next = std::min(at(x - by, y), at(x, y - by)) + 1;
        // The first pass counts from the left and from the row before, up to 5. The second comes
        // from the other sides and can only lower the number, which leaves the shorter way.
        inside[here] = uint8_t(pixels[here].a < 128 ? 0 : std::min<int>(by > 0 ? wide : inside[here], next));
    };
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) grow(x, y, 1);
    for (int y = height - 1; y >= 0; y--)
        for (int x = width - 1; x >= 0; x--) grow(x, y, -1);
    for (size_t i = 0; i < pixels.size(); i++) {
        if (inside[i] >= wide) continue;
        // The first two pixels from the edge get 0.62 of their light, the third about 0.75, the
        // fourth about 0.87, and from the fifth on nothing changes.
        float light = mix(darkest, 1.f, std::max(0.f, float(inside[i]) - 2) / (wide - 2));
        auto& pixel = pixels[i];
        pixel = {uint8_t(pixel.r * light), uint8_t(pixel.g * light), uint8_t(pixel.b * light), pixel.a};
    }
}

// A page can cover several parts, joined by a plus: "head+body" includes "head". A joint that
// belongs to no part gets no paint, not even from "all".
bool isPartOf(std::string_view part, std::string_view parts) {
    return !part.empty() && (parts == "all" || std::ranges::count(split(parts, '+'), part) > 0);
}

}  // namespace

Painting::Painting(const StudioCharacter& character) : emptyPaper(character.emptyPaper()) {
    for (auto& part : character.parts) {
        auto page = PaintStore::instance().page(character.key(part));
        // Parts without a page get no sheet, so a character that nobody has painted ends up with
        // an empty Painting.
        if (!page) continue;
        sheets[part.name] = {page->png, page->painted, part.paper.box(), {}};
        if (!character.figure.puppet) places[part.name] = {part.name, {}};
    }
    if (!character.figure.puppet || sheets.empty()) return;
    auto& skeleton = character.figure.puppet->skeleton();
    // The joints are placed as in the pose at rest, which tells for each of them where on the
    // paper its picture lies.
    auto rest = skeleton.pose({});
    std::vector<Affine> joints;
    character.figure.puppet->proportions().place(rest.bends, joints);
    for (size_t i = 0; i < joints.size(); i++) {
        auto& joint = skeleton.joints()[i];
        // A leading minus in the picture's name marks it as turned, so its way onto the sheet is
        // mirrored too.
        bool isTurned = rest.arrangement.pictures[i].starts_with('-');
        for (auto& [part, sheet] : sheets)
            if (isPartOf(partOf(skeleton, joint.name), part))
                places[joint.name] = {part, isTurned ? joints[i] * Affine{-1, 0, 0, 1} : joints[i]};
    }
}

void Painting::unpack() {
    constexpr float detail = DrawablePart::detail;
    for (auto& [name, sheet] : sheets) {
        // Paint from this visit is there as a texture, paint from a file only as PNG. The texture
        // is copied because the steps below change it, and the store's page must stay as it was
        // painted.
        sheet.paint = sheet.paint ? sheet.paint.copy() : Texture::decode(sheet.png);
        // A PNG that cannot be decoded leaves the sheet empty, and on then returns no picture for
        // its joints.
        if (!sheet.paint) continue;
        whiten(sheet.paint, emptyPaper);
        spread(sheet.paint);
        Vec2 size = sheet.box.size(), low = sheet.box.min;
        Vec2 density{float(sheet.paint.width()) / size.x, float(sheet.paint.height()) / size.y};
        // Leads from the figure's measure to pixels of the sheet. With a box from -1 to 1 and 200
        // pixels across, the density is 100 and the shift 100, so the middle falls on column 100.
        sheet.pixels = Affine{density.x, 0, 0, density.y, -low.x * density.x, -low.y * density.y} * Affine{detail, 0, 0, detail};
    }
}

Texture Painting::on(const std::string& where, const std::string& picture, const Rect& box) const {
    auto place = places.find(where);
    // An empty texture tells the caller that there is no paint for this joint.
    if (place == places.end()) return {};
    auto& sheet = sheets.at(place->second.part);
    if (!sheet.paint) return {};
    Texture made = pixelsOf(picture);
    int width = made.width(), height = made.height();
    Vec2 step{box.size().x / float(width), box.size().y / float(height)};
    // Read from right to left: from the centre of a pixel to its place in the picture's box, by
    // the joint's way onto the figure at rest, and from there to the sheet.
    Affine way = sheet.pixels * place->second.way * Affine{step.x, 0, 0, step.y, box.min.x + step.x / 2, box.min.y + step.y / 2};
    int right = sheet.paint.width() - 1, top = sheet.paint.height() - 1;
    auto paint = std::as_const(sheet.paint).pixels();
    // The paper is finer than the picture: each pixel takes the mean of four places on it, so strokes keep their smooth rims.
    Vec2 across{way.a, way.b}, up{way.c, way.d};
    const std::array corners{(across + up) / 4, (across - up) / 4, (up - across) / 4, (across + up) / -4};
    auto paintAt = [&](Vec2 at) {
        // Starting at 2 rounds the mean: a sum of 43 becomes 45 / 4 = 11, where 43 / 4 would be
        // cut to 10.
        int r = 2, g = 2, b = 2;
        for (Vec2 corner : corners) {
            Vec2 place = at + corner;
            // Where the picture reaches beyond the paper, the pixel at its border is used.
            int column = std::clamp(int(place.x), 0, right), row = std::clamp(int(place.y), 0, top);
            Pixel one = paint[size_t(row) * (right + 1) + column];
            r += one.r, g += one.g, b += one.b;
        }
        return Pixel{uint8_t(r / 4), uint8_t(g / 4), uint8_t(b / 4), 255};
    };
    auto pixels = made.paint();
    for (int y = 0; y < height; y++) {
        // The way is worked out once for each row; along the row a step across is enough.
        Vec2 at = way({0, float(y)});
        for (int x = 0; x < width; x++, at += across) {
            Pixel& pixel = pixels[size_t(y) * width + x];
            if (pixel.a > 0) pixel = lit(paintAt(at), pixel);
        }
    }
    // Comes last, because it darkens the finished colours.
    darkenRim(made);
    return made;
}

// ---- On the stage

bool isOfFace(const std::string& joint) { return joint.starts_with("eye") || joint == "jaw"; }

// Lays a soft white seam around the lines of a face, so that they can be seen on any paint. The
// picture grows by four pixels on each side and its box in proportion, so the lines keep their
// place and size.
Picture withRim(const Picture& own) {
    constexpr int rim = 4;
    constexpr float strength = 0.85f;
    Texture inner = pixelsOf(own.name());
    int width = inner.width(), height = inner.height(), wide = width + 2 * rim;
    auto lines = std::as_const(inner).pixels();
    auto isSolid = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < width && y < height && lines[size_t(y) * width + x].a == 255;
    };
    // Only what lies at an edge leaves something around it.
    std::vector<float> around(size_t(wide) * (height + 2 * rim));
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            float alpha = lines[size_t(y) * width + x].a;
            bool isInside = isSolid(x - 1, y) && isSolid(x + 1, y) && isSolid(x, y - 1) && isSolid(x, y + 1);
            if (alpha == 0 || isInside) continue;
            for (int up = -rim; up <= rim; up++)
                for (int right = -rim; right <= rim; right++) {
                    // Full up to a distance of 3 pixels and gone at 4; three across and two up, a
                    // distance of about 3.6, give 0.39.
                    float share = std::clamp(rim - Vec2{float(right), float(up)}.length(), 0.f, 1.f);
                    float& there = around[size_t(y + rim + up) * wide + x + rim + right];
                    // The strongest of all neighbours counts, not their sum, so the alpha stays at
                    // 216 or less and fits into a byte.
                    there = std::max(there, share * strength * alpha);
                }
        }
    Texture made(wide, height + 2 * rim, {255, 255, 255, 0});
    auto pixels = made.paint();
    for (size_t i = 0; i < around.size(); i++) pixels[i].a = uint8_t(around[i]);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            Pixel line = lines[size_t(y) * width + x], &to = pixels[size_t(y + rim) * wide + x + rim];
            // The line lies over the white seam. Black of alpha 128 over a seam of 216 leaves
            // about 108 of it, which makes an alpha of 235 and a grey of 116. A solid line hides
            // the seam.
            float below = to.a * float(255 - line.a) / 255, alpha = below + line.a;
            if (line.a == 0) continue;
            auto channel = [&](uint8_t own) { return uint8_t((own * line.a + 255 * below) / alpha); };
            to = {channel(line.r), channel(line.g), channel(line.b), uint8_t(alpha)};
        }
    Rect box = own.box();
    // On a picture 100 pixels wide with a box of 2, four pixels are 0.08 on each side.
    Vec2 more{rim * box.size().x / float(width), rim * box.size().y / float(height)};
    return Picture::from(made, {box.min - more, box.max + more});
}

Ref<Object> copyFigure(Ref<StudioCharacter> of, Ref<Object> parent) {
    auto& puppet = *of->figure.puppet;
    // The puppet's movements decide on the template: those that hold parts/body need the figure,
    // the others the swimmer. The caller has to make sure that there is a puppet.
    bool isUpright = std::ranges::count(puppet.movementTexts(), "parts/body") > 0;
    auto made = copy(objectTemplate(isUpright ? "colouring_studio/host/figure" : "colouring_studio/host/swimmer"), parent);
    made->get<Figure>()->become(puppet.name());
    return made;
}

Ref<StudioCharacter> CharacterModel::who() const {
    // somebody goes before a name, and where both are missing it is whoever was chosen last.
    if (somebody) return somebody;
    return character.empty() ? ChosenCharacter::value : StudioCharacter::named(character);
}

/// A car, or a small thing of a game, in white.
static Ref<Object> copyThing(Ref<StudioCharacter> of, Ref<Object> parent) {
    bool hasTemplate = !of->thing.empty();
    auto made = hasTemplate ? copy(objectTemplate(of->thing), parent) : createObject("Thing", parent);
    for (auto& part : of->parts) {
        if (!hasTemplate) createObject(part.name, made)->add<Sprite>();
        // A template must have a child with a sprite for each part, under the part's name; without
        // a template they have just been made.
        made->child(part.name)->get<Sprite>()->picture = part.blank;
    }
    made->add<Animator>();
    return made;
}

void CharacterModel::created() {
    auto shown = who();
    made = shown->figure.puppet ? copyFigure(shown, &object()) : copyThing(shown, &object());
    if (layer != Layer()) moveToLayer(made, layer);
    made->setIndex(0);
    made->setLocalScale(shown->size);
    // Needs the finished body, since dress may change its pictures at once.
    if (!isWhite) wearPaint();
    play(state);
}

void CharacterModel::fill(Vec2 room) { fitInto(room, &object(), object().parent()->position()); }

void CharacterModel::play(std::string to) {
    state = to;
    // Before created there is no body yet; the state is kept, and created plays it.
    if (!made) return;
    auto play = [](Ref<Object> who, const std::string& wanted) {
        // A state that the animator does not know is passed over, and the one before goes on.
        if (auto animator = who->get<Animator>(); animator->knows(wanted)) animator->play(wanted);
    };
    play(made, state);
    if (auto driver = made->child("Driver")) play(driver, "drive_" + state);
}

/// All pictures that it begins with. Others, such as palms, are painted when they are first seen.
std::vector<std::pair<std::string, Picture>> CharacterModel::seen() const {
    std::vector<std::pair<std::string, Picture>> all;
    auto shown = who();
    if (auto puppet = shown->figure.puppet) {
        auto rest = puppet->skeleton().pose({});
        for (auto& part : puppet->parts(rest.face, rest.arrangement))
            all.emplace_back(puppet->skeleton().joints()[part.joint].name, part.picture);
    } else
        for (auto& part : shown->parts) all.emplace_back(part.name, part.blank);
    return all;
}

/// Somebody's pictures in the child's colours.
struct CharacterModel::Look {
    Painting painting;
    int version;                                                      ///< of all that was painted
    std::map<std::pair<std::string, std::string>, Texture> pictures;  ///< by joint and picture
};

// By the character's name, and held weakly: a look lasts as long as somebody wears it, and is
// painted anew after that.
std::map<std::string, std::weak_ptr<const CharacterModel::Look>> CharacterModel::worn;

void CharacterModel::wearPaint() {
    dressing = {};  // an older look must not come later
    int version = PaintStore::instance().version();
    // Any change in the store raises the version, even paint on somebody else, so a twin's look
    // serves only if nothing was painted since.
    if (auto twins = worn[who()->characterName()].lock(); twins && twins->version == version) return dress(twins);
    auto fresh = std::make_shared<Look>(Look{Painting(*who()), version, {}});
    // Who has no paint stays white.
    if (fresh->painting.isEmpty()) return;
    struct One {
        std::string where, picture;
        Rect box;
    };
    std::vector<One> all;
    // Gathered here, so that the work below, which may run on another thread, needs only its own
    // copies and not the model.
    for (auto& [where, picture] : seen()) all.push_back({where, picture.name(), picture.box()});
    auto paint = [fresh, all]() -> std::shared_ptr<const Look> {
        fresh->painting.unpack();
        for (auto& one : all)
            if (auto painted = fresh->painting.on(one.where, one.picture, one.box))
                fresh->pictures[{one.where, one.picture}] = painted;
        return fresh;
    };
    waited = 0;
    if (isPatient)
        dressing = inBackground(paint);
    else
        dress(paint());
}

/// Where the clock runs faster than the other thread, it waits in the end.
void CharacterModel::frame() {
    constexpr int patience = 30;  // frames
    if (!dressing.valid()) return;
    // get waits if the thread is not done by the 31st frame. It also empties the future, so the
    // frames after that have nothing to do.
    if (++waited > patience || dressing.wait_for(std::chrono::seconds(0)) == std::future_status::ready) dress(dressing.get());
}

void CharacterModel::dress(std::shared_ptr<const Look> look) {
    // The model's own pointer keeps the look alive; the entry in worn lets twins find it.
    worn[who()->characterName()] = wearing = look;
    auto painted = [look](const std::string& where, const Picture& own) {
        if (isOfFace(where)) return withRim(own);
        auto ready = look->pictures.find({where, own.name()});
        // A picture that was not among the first ones is painted now, at the moment it is needed.
        // It is not added to the look, which others may share.
        Texture pixels = ready == look->pictures.end() ? look->painting.on(where, own.name(), own.box()) : ready->second;
        return pixels ? Picture::from(pixels, own.box()) : Picture();
    };
    if (auto figure = made->get<Figure>()) return figure->repaint(painted);
    // Parts of a thing that have no paint give an empty picture and keep their blank one.
    for (auto& part : who()->parts)
        if (auto picture = painted(part.name, part.blank)) made->child(part.name)->get<Sprite>()->picture = picture;
}

// ---- A first painting

void scribbleOn(Ref<StudioCharacter> character) {
    std::vector colours{Colour::bytes(238, 69, 64), Colour::bytes(255, 201, 40), Colour::bytes(255, 152, 61),
                        Colour::bytes(255, 143, 186), Colour::bytes(201, 169, 245)};
    for (auto& part : character->parts) {
        Texture paint = part.paper.texture();
        // Shuffled for each part; ground and line are the first two, so they always differ.
        shuffle(colours);
        Pixel ground = Pixel::of(colours[0]), line = Pixel::of(colours[1]);
        for (int y = 0; y < paint.height(); y++)
            for (int x = 0; x < paint.width(); x++) {
                // Wavy stripes, 22 of every 60 pixels wide. In row 0 column 0 gives 1000 mod 60 =
                // 40, which is ground, and columns 20 to 41 are line. The 1000 keeps the value
                // positive where the sine is negative.
                bool isLine = std::fmod(x + 12 * std::sin(y / 15.f) + 1000, 60) < 22;
                Pixel pixel = isLine ? line : ground;
                pixel.a = paint.at(x, y).a;
                paint.set(x, y, pixel);
            }
        // Held for this visit only, so a scribble never gets into the child's files.
        PaintStore::instance().saveTexture(character->key(part), paint, true);
    }
}

}  // namespace colouring_studio
