#include "engine/texture.h"

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <csetjmp>
#include <cstdio>
#include <stdexcept>

#include "engine/files.h"
#include "engine/log.h"
#include "engine/picture_file.h"
#include "engine/texture_data.h"
#include "engine/texture_from_server.h"
#include "engine/upright.h"

namespace {

constexpr int largestSide = 8192;

/// What a file's head tells. A few kilobytes can hold pixels that fill the memory, so they are counted before they are unpacked.
bool isTooLarge(unsigned width, unsigned height, size_t mostPixels) {
    return width > largestSide || height > largestSide || size_t(width) * height > mostPixels;
}

uint8_t toByte(float share) { return static_cast<uint8_t>(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

Texture decodePng(std::string_view bytes, size_t mostPixels) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    image.format = PNG_FORMAT_RGBA;
    if (isTooLarge(image.width, image.height, mostPixels)) {
        png_image_free(&image);
        return {};
    }
    Texture texture(static_cast<int>(image.width), static_cast<int>(image.height));
    int upwards = -static_cast<int>(image.width) * 4;
    if (!png_image_finish_read(&image, nullptr, texture.paint().data(), upwards, nullptr)) return {};
    return texture;
}

struct JpegFailure : jpeg_error_mgr {
    std::jmp_buf back;
};

/// A picture that grows clearer while it comes does so in some ten steps. A small file can have thousands, and the library goes
/// through all pixels for each.
void endEndless(j_common_ptr image) {
    constexpr int mostScans = 50;
    if (reinterpret_cast<j_decompress_ptr>(image)->input_scan_number > mostScans) image->err->error_exit(image);
}

/// Only plain C objects live here, since a damaged file jumps out of the library.
bool decodeJpegRows(std::string_view bytes, size_t mostPixels, Texture& texture, std::vector<uint8_t>& row) {
    jpeg_decompress_struct image;
    JpegFailure failure;
    jpeg_progress_mgr progress{.progress_monitor = endEndless};
    image.err = jpeg_std_error(&failure);
    failure.error_exit = [](j_common_ptr info) { std::longjmp(static_cast<JpegFailure*>(info->err)->back, 1); };
    failure.output_message = [](j_common_ptr) {};
    if (setjmp(failure.back)) {
        jpeg_destroy_decompress(&image);
        return false;
    }
    jpeg_create_decompress(&image);
    image.progress = &progress;
    jpeg_mem_src(&image, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    jpeg_read_header(&image, TRUE);
    image.out_color_space = JCS_RGB;
    if (isTooLarge(image.image_width, image.image_height, mostPixels)) {
        jpeg_destroy_decompress(&image);
        return false;
    }
    jpeg_start_decompress(&image);
    int width = static_cast<int>(image.output_width), height = static_cast<int>(image.output_height);
    texture = Texture(width, height);
    row.resize(size_t(3) * width);
    auto pixels = texture.paint();
    for (int y = height - 1; y >= 0; y--) {
        uint8_t* start = row.data();
        jpeg_read_scanlines(&image, &start, 1);
        for (int x = 0; x < width; x++) pixels[size_t(y) * width + x] = {row[3 * x], row[3 * x + 1], row[3 * x + 2], 255};
    }
    jpeg_finish_decompress(&image);
    jpeg_destroy_decompress(&image);
    return true;
}

Texture decodeUpTo(std::string_view bytes, size_t mostPixels) {
    Texture texture;
    std::vector<uint8_t> row;
    if (bytes.starts_with("\xff\xd8")) {
        texture = decodeJpegRows(bytes, mostPixels, texture, row) ? upright(texture, bytes) : Texture();
    } else
        texture = decodePng(bytes, mostPixels);
    if (!texture) log("a picture could not be read");
    return texture;
}

}  // namespace

Pixel Pixel::of(const Colour& colour) { return {toByte(colour.r), toByte(colour.g), toByte(colour.b), toByte(colour.a)}; }

Texture::Texture(int width, int height, Pixel fill) : data(std::make_shared<Data>()) {
    if (width < 1 || height < 1 || width > largestSide || height > largestSide)
        throw std::invalid_argument("a texture cannot be " + std::to_string(width) + " x " + std::to_string(height));
    data->width = width;
    data->height = height;
    data->pixels.assign(size_t(width) * height, fill);
    changed();
}

Texture Texture::decode(std::string_view bytes) { return decodeUpTo(bytes, size_t(largestSide) * largestSide); }

Texture decodeFromServer(std::string_view bytes) {
    constexpr size_t photo = 4096 * 3072;
    return decodeUpTo(bytes, photo);
}

Texture decodeFromServer(std::string_view bytes, Vec2 room) {
    constexpr float density = 108;  // pixels for one unit, on a screen 1080 high
    Texture whole = decodeFromServer(bytes);
    if (!whole) return whole;
    float width = static_cast<float>(whole.width()), height = static_cast<float>(whole.height());
    float share = density * std::min(room.x / width, room.y / height);
    if (share >= 1) return whole;
    auto side = [&](float size) { return std::max(1, static_cast<int>(std::lround(size * share))); };
    return whole.scaled(side(width), side(height));
}

Texture Texture::read(const std::string& file) {
    auto bytes = readFile(file);
    return bytes ? decode(*bytes) : Texture();
}

Vec2 sizeOfPictureFile(const std::filesystem::path& file) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (png_image_begin_read_from_file(&image, file.c_str())) {
        Vec2 size{static_cast<float>(image.width), static_cast<float>(image.height)};
        png_image_free(&image);
        return size;
    }
    Texture whole = Texture::read(file);
    return {static_cast<float>(whole.width()), static_cast<float>(whole.height())};
}

Texture Texture::copy() const {
    Texture twin(width(), height());
    std::copy(pixels().begin(), pixels().end(), twin.paint().begin());
    return twin;
}

Texture Texture::scaled(int newWidth, int newHeight) const {
    Texture made(newWidth, newHeight);
    auto from = pixels();
    auto to = made.paint();
    // The mean of all pixels that a new one covers, colours weighted with alpha; where it covers less than one, between two.
    auto shares = [](int i, int newSize, int oldSize) {
        struct Range {
            double from, to;
        };
        double step = double(oldSize) / newSize, middle = (i + 0.5) * step, half = std::max(step, 1.0) / 2;
        return Range{std::clamp(middle - half, 0.0, double(oldSize)), std::clamp(middle + half, 0.0, double(oldSize))};
    };
    for (int y = 0; y < newHeight; y++) {
        auto rows = shares(y, newHeight, height());
        for (int x = 0; x < newWidth; x++) {
            auto columns = shares(x, newWidth, width());
            double r = 0, g = 0, b = 0, a = 0, area = 0;
            for (int row = int(rows.from); row < rows.to; row++)
                for (int column = int(columns.from); column < columns.to; column++) {
                    double share = (std::min(rows.to, row + 1.0) - std::max(rows.from, double(row))) *
                                   (std::min(columns.to, column + 1.0) - std::max(columns.from, double(column)));
                    const Pixel& one = from[size_t(row) * width() + column];
                    area += share;
                    a += share * one.a;
                    r += share * one.a * one.r;
                    g += share * one.a * one.g;
                    b += share * one.a * one.b;
                }
            if (a > 0)
                to[size_t(y) * newWidth + x] = {uint8_t(r / a + 0.5), uint8_t(g / a + 0.5), uint8_t(b / a + 0.5),
                                                uint8_t(a / area + 0.5)};
        }
    }
    return made;
}

int Texture::width() const { return data ? data->width : 0; }
int Texture::height() const { return data ? data->height : 0; }

Pixel Texture::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width() || y >= height()) throw std::out_of_range("there is no such pixel");
    return pixels()[size_t(y) * width() + x];
}
void Texture::set(int x, int y, Pixel pixel) {
    if (x < 0 || y < 0 || x >= width() || y >= height()) throw std::out_of_range("there is no such pixel");
    paint()[size_t(y) * width() + x] = pixel;
    changed(x, y, 1, 1);
}

std::span<const Pixel> Texture::pixels() const {
    if (data && data->isDrawnInto) data->readBack();
    return data ? std::span<const Pixel>(data->pixels) : std::span<const Pixel>();
}
std::span<Pixel> Texture::paint() {
    if (data && data->isDrawnInto) data->readBack();
    return data ? std::span<Pixel>(data->pixels) : std::span<Pixel>();
}

void Texture::changed(int x, int y, int width, int height) {
    if (!data) return;
    Data::Area area{std::max(x, 0), std::max(y, 0), std::min(x + width, data->width), std::min(y + height, data->height)};
    if (area.left < area.right && area.low < area.high) data->add(area);
}

std::string Texture::png() const {
    png_image image{.version = PNG_IMAGE_VERSION};
    image.width = width();
    image.height = height();
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, 0);
    int upwards = -width() * 4;
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels().data(), upwards, nullptr))
        throw std::runtime_error(std::string("a picture cannot be stored: ") + image.message);
    bytes.resize(size);
    return bytes;
}

bool Texture::writePng(const std::string& file) const { return writeFile(file, png()); }

// ---- On its way to the screen

Texture::Data::Area Texture::Data::Area::with(const Area& other) const {
    return {std::min(left, other.left), std::min(low, other.low), std::max(right, other.right), std::max(high, other.high)};
}

/// Two fingers far apart must not send all that lies between them, and a thousand single pixels should go in one piece.
void Texture::Data::add(Area area) {
    constexpr size_t most = 8;
    auto holdsIt = [&](const Area& one) { return one.with(area).size() == one.size(); };
    if (std::ranges::any_of(unsent, holdsIt)) return;
    auto isNear = [&](const Area& one) { return one.with(area).size() <= one.size() + area.size(); };
    for (auto near = unsent.begin(); (near = std::ranges::find_if(unsent, isNear)) != unsent.end(); unsent.erase(near))
        area = area.with(*near);
    unsent.push_back(area);
    if (unsent.size() <= most) return;
    for (auto& one : unsent) area = area.with(one);
    unsent = {area};
}

const gpu::Image& Texture::Data::image() {
    if (!surface.image) {
        surface.image = gpu::Image(width, height);
        unsent = {{0, 0, width, height}};
    }
    if (!isDrawnInto)
        for (auto& area : unsent) send(area);
    unsent.clear();
    return surface.image;
}

void Texture::Data::leaveScreen() {
    if (!surface.framebuffer) surface = {};
}

void Texture::Data::send(const Area& area) {
    std::vector<Pixel> sent(area.size());
    auto to = sent.begin();
    for (int y = area.low; y < area.high; y++)
        for (int x = area.left; x < area.right; x++, ++to) {
            Pixel one = pixels[size_t(y) * width + x];
            if (one.a == 255) {
                *to = one;
                continue;
            }
            auto times = [&](int channel) { return static_cast<uint8_t>((channel * one.a + 127) / 255); };
            *to = {times(one.r), times(one.g), times(one.b), one.a};
        }
    surface.image.write(area.left, area.low, area.right - area.left, area.high - area.low, &sent[0].r, area.right - area.left);
}

gpu::Surface& Texture::Data::target() {
    if (!surface.framebuffer) surface = gpu::Surface(width, height);
    surface.image.tellPainted({}, {float(width), float(height)});
    isDrawnInto = true;
    unsent.clear();
    pixels = {};  // many are only seen
    return surface;
}

void Texture::Data::readBack() {
    isDrawnInto = false;
    auto drawn = surface.read(0, 0, width, height);
    pixels.resize(size_t(width) * height);
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint8_t* one = &drawn[i * 4];
        auto apart = [&](int channel) {
            return static_cast<uint8_t>(one[3] ? std::min(255, (channel * 255 + one[3] / 2) / one[3]) : 0);
        };
        pixels[i] = {apart(one[0]), apart(one[1]), apart(one[2]), one[3]};
    }
}
