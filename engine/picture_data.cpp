#include "engine/picture_data.h"

#include <stdlib.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zstd.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>
#include <string>

#include "engine/fingerprint.h"

namespace {

static_assert(std::endian::native == std::endian::little, "files hold numbers as the processor does");

struct Head {
    char kind[4] = {'P', 'I', 'X', '1'};
    uint32_t width = 0, height = 0;
    float density = 0, originX = 0, originY = 0;
    uint32_t isReadable = 0;
    uint32_t packedSize = 0;
    uint64_t source = 0;
    uint64_t check = 0;  ///< of all before it; the pixels bring their own

    PictureData picture() const {
        return {.width = int(width),
                .height = int(height),
                .density = density,
                .origin = {originX, originY},
                .isReadable = isReadable != 0};
    }
    uint64_t ownCheck() const { return fingerprint({reinterpret_cast<const char*>(this), offsetof(Head, check)}); }
};
constexpr uint32_t largestSide = 16384;
constexpr uint64_t mostPixels = 50'000'000;  ///< four times those of the largest drawing

bool readHead(std::istream& in, Head& head) {
    return in.read(reinterpret_cast<char*>(&head), sizeof head) && !std::memcmp(head.kind, Head{}.kind, 4) &&
           head.check == head.ownCheck() && head.width <= largestSide && head.height <= largestSide &&
           uint64_t(head.width) * head.height <= mostPixels && head.density > 0 && std::isfinite(head.density) &&
           std::isfinite(head.originX) && std::isfinite(head.originY);
}

bool writeAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count < 0) return false;
        bytes.remove_prefix(count);
    }
    return fsync(file) == 0;
}

/// Whoever reads the file meanwhile finds the old one, and so does who comes after a power cut. Several workshops may draw
/// the same picture at once, so each has a file of its own beside it.
bool replaceFile(const std::filesystem::path& file, std::string_view bytes) {
    std::string beside = file.string() + ".XXXXXX";
    int opened = mkstemp(beside.data());
    if (opened < 0) return false;
    constexpr mode_t forEverybody = 0644;  // else only who has built the app sees its pictures
    bool isWritten = fchmod(opened, forEverybody) == 0 && writeAll(opened, bytes);
    isWritten &= ::close(opened) == 0;
    std::error_code error;
    if (isWritten) std::filesystem::rename(beside, file, error);
    if (isWritten && !error) return true;
    std::filesystem::remove(beside, error);
    return false;
}

}  // namespace

Rect PictureData::box() const {
    Vec2 from = -origin / density;
    return {from, from + Vec2{float(width), float(height)} / density};
}

namespace {

/// Unpacks it and keeps what is wanted.
std::optional<PictureData> unpackPart(const PictureData& whole, const std::string& packed, const Rect& part) {
    Vec2 from = part.min * whole.density + whole.origin, to = part.max * whole.density + whole.origin;
    auto pixel = [](float place, int least, int most) {  // a place far away has no number of its own, or is none
        return place > static_cast<float>(least) ? static_cast<int>(std::min(place, static_cast<float>(most))) : least;
    };
    int left = pixel(from.x, 0, whole.width - 1), low = pixel(from.y, 0, whole.height - 1),
        right = pixel(std::ceil(to.x), left + 1, whole.width), high = pixel(std::ceil(to.y), low + 1, whole.height);
    PictureData picture = whole;
    picture.width = right - left;
    picture.height = high - low;
    picture.origin = whole.origin - Vec2{float(left), float(low)};
    size_t left4 = size_t(4) * left, width4 = size_t(4) * picture.width, above = whole.height - high;

    size_t wholeSize = size_t(4) * whole.width * whole.height, size = width4 * picture.height;
    picture.rgba.resize(size);

    // Who unpacks row by row keeps a window of what was last. What is no larger than that is quicker in one piece.
    constexpr size_t window = 4 << 20;
    if (wholeSize <= window || wholeSize == size) {
        PixelBytes rest(wholeSize == size ? 0 : wholeSize);
        PixelBytes& all = wholeSize == size ? picture.rgba : rest;
        if (ZSTD_decompress(all.data(), wholeSize, packed.data(), packed.size()) != wholeSize) return {};
        for (int y = 0; !rest.empty() && y < picture.height; y++)
            std::memcpy(&picture.rgba[width4 * y], &rest[size_t(4) * whole.width * (above + y) + left4], width4);
        return picture;
    }

    std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)> unpacker(ZSTD_createDCtx(), ZSTD_freeDCtx);
    ZSTD_inBuffer in{packed.data(), packed.size(), 0};
    PixelBytes row(size_t(4) * whole.width);
    size_t rest = 1;
    for (int y = 0; y < whole.height; y++) {
        ZSTD_outBuffer out{row.data(), row.size(), 0};
        while (out.pos < out.size) {
            size_t before = out.pos + in.pos;
            rest = ZSTD_decompressStream(unpacker.get(), &out, &in);
            if (ZSTD_isError(rest) || out.pos + in.pos == before) return {};
        }
        int kept = y - static_cast<int>(above);  // rows come from above, places count from below
        if (kept >= 0 && kept < picture.height) std::memcpy(&picture.rgba[width4 * kept], &row[left4], width4);
    }
    // The checksum of all pixels comes last.
    ZSTD_outBuffer none{row.data(), 0, 0};
    if (rest) rest = ZSTD_decompressStream(unpacker.get(), &none, &in);
    return rest == 0 ? std::optional(std::move(picture)) : std::nullopt;
}

}  // namespace

std::optional<PictureData> readPicture(std::istream&& in, const Rect& part) {
    Head head;
    if (!readHead(in, head)) return {};
    auto start = in.tellg();
    if (in.seekg(0, std::ios::end).tellg() - start != std::streamoff(head.packedSize)) return {};
    std::string packed(head.packedSize, 0);
    if (!in.seekg(start).read(packed.data(), std::streamsize(packed.size()))) return {};

    PictureData picture = head.picture();
    if (part != Rect{} && head.width && head.height) return unpackPart(picture, packed, part);
    picture.rgba.resize(size_t(4) * head.width * head.height);
    size_t size = ZSTD_decompress(picture.rgba.data(), picture.rgba.size(), packed.data(), packed.size());
    if (ZSTD_isError(size) || size != picture.rgba.size()) return {};
    return picture;
}

std::optional<PictureData> measurePicture(std::istream&& in) {
    Head head;
    if (!readHead(in, head)) return {};
    return head.picture();
}

std::optional<uint64_t> pictureSource(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    Head head;
    if (!readHead(in, head)) return {};
    return head.source;
}

bool writePicture(const std::filesystem::path& file, const PictureData& picture, uint64_t source) {
    Head head;
    head.width = picture.width;
    head.height = picture.height;
    head.density = picture.density;
    head.originX = picture.origin.x;
    head.originY = picture.origin.y;
    head.isReadable = picture.isReadable;
    head.source = source;

    std::string bytes(sizeof head + ZSTD_compressBound(picture.rgba.size()), 0);
    std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> packer(ZSTD_createCCtx(), ZSTD_freeCCtx);
    ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_compressionLevel, 9);
    ZSTD_CCtx_setParameter(packer.get(), ZSTD_c_checksumFlag, 1);
    size_t size = ZSTD_compress2(packer.get(), bytes.data() + sizeof head, bytes.size() - sizeof head, picture.rgba.data(),
                                 picture.rgba.size());
    if (ZSTD_isError(size)) return false;
    bytes.resize(sizeof head + size);
    head.packedSize = size;
    head.check = head.ownCheck();
    std::memcpy(bytes.data(), &head, sizeof head);
    return replaceFile(file, bytes);
}
