/*
 * Turns a picture or a drawn line into sparks and moves them by a single clock, age. They fly out
 * from the middle, hang, and in the last 0.9 seconds before life is over they fall and fade, until
 * frame() destroys the object. A picture that grows by add() has its clock stopped, and rainDown()
 * starts it again. placeOf and draw work everything out from age, so no spark keeps a state of its
 * own.
 */
#include "games/arcade/party/fire_work/spark_picture.h"

#include "engine/canvas.h"
#include "engine/palette.h"

namespace fire_work {

namespace {
constexpr float flight = 0.45f;  // seconds until all are at their places
constexpr float fall = 0.9f;     // and for the way down
}  // namespace

// Samples the texture on a grid with as many columns as across, which must be set before. A
// texture 256 wide with across 32 is read every 8 pixels, from pixel 4 on. The part below from is
// left out and the rest centred: with height 100 and from 0.4, row 70 becomes the middle.
void SparkPicture::paint(const Picture& picture, float from) {
    Texture texture = picture.texture();
    float step = static_cast<float>(texture.width()) / static_cast<float>(across),
          scale = width / static_cast<float>(texture.width());
    float low = static_cast<float>(texture.height()) * from;
    Vec2 middle{static_cast<float>(texture.width()) / 2, (static_cast<float>(texture.height()) + low) / 2};
    sparks.clear();
    for (float y = low + step / 2; y < static_cast<float>(texture.height()); y += step)
        for (float x = step / 2; x < static_cast<float>(texture.width()); x += step) {
            constexpr int solid = 150, dark = 250;
            Pixel pixel = texture.at(static_cast<int>(x), static_cast<int>(y));
            // Clear and dark pixels give no spark, so the night shows through there.
            if (pixel.a < solid || pixel.r + pixel.g + pixel.b < dark) continue;
            Vec2 place = (Vec2{x, y} - middle) * scale;
            sparks.push_back({place, Colour::bytes(pixel.r, pixel.g, pixel.b), randomFloat(0, 0.5f)});
            reach = std::max(reach, place.length());
        }
    age = 0;
}

void SparkPicture::add(Vec2 place, Colour colour) {
    isGrowing = true;
    // With the flight already over, a new spark stands at once where the finger is, instead of
    // flying there from the middle.
    age = flight;
    sparks.push_back({place, colour, randomFloat(0, 0.5f)});
    reach = std::max(reach, place.length());
}

void SparkPicture::paint(const std::vector<Vec2>& line) {
    constexpr float thick = 0.12f;
    constexpr const char* rainbow[] = {"poppy-mid", "apricot-mid", "sun-mid", "leaf-mid", "lagoon-mid", "sea-mid", "berry-mid"};
    for (size_t i = 0; i < line.size(); i++) {
        // Whole-number division shares the line out evenly: of 70 points the first ten get colour
        // 0, and the last one gets 69 * 7 / 70 = 6, still inside the list.
        Colour light = ::colour(rainbow[i * std::size(rainbow) / line.size()]);
        for (int corner = 0; corner < 3; corner++) {
            // The further 47 degrees for each point keep the small triangles from lining up in a
            // visible pattern.
            Vec2 place = line[i] + turned({thick, 0}, 120 * static_cast<float>(corner) + 47 * static_cast<float>(i));
            sparks.push_back({place, light, randomFloat(0, 0.5f)});
            reach = std::max(reach, place.length());
        }
    }
}

void SparkPicture::rainDown() {
    isGrowing = false;
    // Skips the rest of the hanging time: with a life of 7, age jumps to 6.1. The maximum keeps a
    // picture that falls already from starting over.
    age = std::max(age, life - fall);
}

void SparkPicture::frame() {
    if (isGrowing) return;
    age += frameSeconds();
    if (age > life) destroy();
}

Vec2 SparkPicture::placeOf(const Spark& spark) const {
    constexpr float gravity = 3;
    // A spark with late 0.5 starts to fall 0.45 seconds after one with late 0, so the picture
    // crumbles bit by bit.
    float out = std::min(age / flight, 1.f), falling = std::max(0.f, age - (life - fall) - spark.late * fall);
    // The flight slows down towards its end: after half the time a spark has gone 1 - 0.5 * 0.5 *
    // 0.5 = 0.875 of its way.
    return spark.place * (1 - (1 - out) * (1 - out) * (1 - out)) - Vec2{0, gravity * falling * falling};
}

Rect SparkPicture::bounds() const {
    if (sparks.empty()) return {};
    // More than the deepest fall, which is 3 * 0.9 * 0.9 = 2.43, so falling sparks stay inside the
    // bounds.
    constexpr float rain = 3;
    return object().world().around(Rect::around({0, 0}, Vec2{1, 1} * (2 * (reach + rain))));
}

void SparkPicture::draw(Canvas& canvas) const {
    const Affine& world = object().world();
    float spacing = width / static_cast<float>(across), left = std::max(0.f, life - age);
    // All glows come first, so that none covers the white core of a neighbour.
    for (bool isCore : {false, true})
        for (auto& spark : sparks) {
            constexpr float wink = 9, white = 0.85f;
            float bright =
                std::min(1.f, left / (fall * (1 - spark.late))) * (0.86f + 0.14f * std::sin(age * wink + spark.late * 40));
            Colour light = isCore ? Colour{1, 1, 1, white} : spark.colour;
            light.a *= colour.a * bright;
            canvas.picture(isCore ? core : glow, world * Affine::of(placeOf(spark), 0, {spacing, spacing}), light);
        }
}

}  // namespace fire_work
