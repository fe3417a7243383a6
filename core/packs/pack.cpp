/*
 * Reads and writes packs, single files that hold many contents. Opening one starts from the end,
 * where a tail of fixed size tells how long the index is; the index gives the lengths, and adding
 * them up gives the places. Only the index stays in memory, and `read` fetches a content when it
 * is asked for. Opening does not compare the hash: that takes a call of `check`, which reads the
 * whole file. `writePack` has to keep the order on which the constructor relies.
 */
#include "core/packs/pack.h"

#include <SDL.h>
#include <openssl/evp.h>

#include <array>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/helpers/foreign_json.h"
#include "engine/files.h"
#include "engine/game.h"

using nlohmann::json;

namespace {

constexpr std::string_view mark = "PACK0001";
constexpr size_t hashLength = 32, lengthLength = 8, endLength = lengthLength + hashLength;
constexpr uint64_t inTheApp = UINT64_MAX;  ///< in place of a length

// For one use: after `finish` nothing more can be added.
class Hash {
public:
    Hash() { EVP_DigestInit_ex(context.get(), EVP_sha256(), nullptr); }
    void add(std::string_view bytes) { EVP_DigestUpdate(context.get(), bytes.data(), bytes.size()); }
    std::string finish() {
        std::string hash(hashLength, '\0');
        EVP_DigestFinal_ex(context.get(), reinterpret_cast<unsigned char*>(hash.data()), nullptr);
        return hash;
    }

private:
    std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

}  // namespace

Pack::Pack(const std::filesystem::path& path) : file(SDL_RWFromFile(path.c_str(), "rb"), SDL_RWclose) {
    if (!file) throw std::runtime_error("no such pack");
    // SDL gives a negative size on failure; as 0 it ends in the error below.
    length = static_cast<uint64_t>(std::max<Sint64>(SDL_RWsize(file.get()), 0));
    // At least 48 bytes, 8 for the mark and 40 for the tail, so that the subtractions below cannot
    // wrap around.
    if (length < mark.size() + endLength) throw std::runtime_error("too short for a pack");
    char start[mark.size()], end[lengthLength];
    readAt(0, start, sizeof start);
    if (std::string_view(start, sizeof start) != mark) throw std::runtime_error("not a pack");
    readAt(length - endLength, end, sizeof end);
    uint64_t indexLength = 0, most = length - mark.size() - endLength;
    // The lowest byte comes first: 44, 1 and six zeros make 44 + 256 = 300. Without the cast to
    // `uint8_t`, a byte above 127 could turn negative and fill the upper bits.
    for (size_t i = 0; i < sizeof end; i++) indexLength |= static_cast<uint64_t>(static_cast<uint8_t>(end[i])) << 8 * i;
    constexpr uint64_t longestIndex = 10 << 20;  // a hundred times that of the largest pack
    // Checked before the text is made, so a false length cannot ask for huge memory.
    if (indexLength > std::min(most, longestIndex)) throw std::runtime_error("a pack without index");

    std::string text(indexLength, '\0');
    readAt(length - endLength - indexLength, text.data(), text.size());
    const auto index = parseForeign<json>(text);
    own = {index.at("name").get<std::string>(), index.at("version").get<uint32_t>()};
    uint64_t at = mark.size(), indexStart = length - endLength - indexLength;
    // JSON objects are sorted by name here as in `writePack`, so the contents follow in the same
    // order. Lengths of 5 and 7 give the starts 8 and 13.
    for (auto& [name, size] : index.at("files").get_ref<const json::object_t&>()) {
        if (size.is_null()) {
            places[name] = {at, inTheApp};
            continue;
        }
        // Throws if the length is negative, a fraction or no number.
        auto of = size.get_ref<const json::number_unsigned_t&>();
        // Compares with what is left, since `at + of` could overflow.
        if (of > indexStart - at) throw std::runtime_error("an index of more than there is");
        places[name] = {at, of};
        at += of;
    }
}

std::vector<std::string> Pack::names() const {
    std::vector<std::string> all;
    for (auto& [name, place] : places) all.push_back(name);
    return all;
}

// Names without a length throw here, although `has` and `names` know them.
std::string Pack::read(std::string_view name) const {
    auto place = places.find(name);
    if (place == places.end() || place->second.length == inTheApp)
        throw std::runtime_error("not in the pack: " + std::string(name));
    std::string content(place->second.length, '\0');
    readAt(place->second.start, content.data(), content.size());
    return content;
}

void Pack::check() const {
    Hash hash;
    std::string piece(1 << 16, '\0');
    uint64_t at = 0, end = length - hashLength;
    for (; at < end; at += piece.size()) {
        // Shortens the last piece so that the hash at the end stays out: 100000 bytes make pieces
        // of 65536 and 34464.
        piece.resize(std::min<uint64_t>(piece.size(), end - at));
        readAt(at, piece.data(), piece.size());
        hash.add(piece);
    }
    std::string expected(hashLength, '\0');
    readAt(end, expected.data(), expected.size());
    if (hash.finish() != expected) throw std::runtime_error("a damaged pack");
}

void Pack::readAt(uint64_t start, char* to, size_t count) const {
    // The file has one position, so moving it and reading from there must not be split between
    // threads.
    std::lock_guard guard(reading);
    if (SDL_RWseek(file.get(), static_cast<Sint64>(start), RW_SEEK_SET) < 0 || SDL_RWread(file.get(), to, 1, count) != count)
        throw std::runtime_error("a pack that cannot be read");
}

void writePack(const std::filesystem::path& file, const PackVersion& bundle,
               const std::map<std::string, std::filesystem::path>& contents) {
    NewFile to(file);
    Hash hash;
    auto write = [&](std::string_view bytes) {
        hash.add(bytes);
        if (!to.write(bytes)) throw std::runtime_error("cannot write " + file.string());
    };
    write(mark);
    // Made an object at once, so that a pack without contents gets `{}` and not `null`.
    json files = json::object();
    for (auto& [name, from] : contents) {
        if (from.empty()) {
            files[name] = nullptr;
            continue;
        }
        auto content = readFile(from);
        if (!content) throw std::runtime_error("cannot read " + from.string());
        write(*content);
        files[name] = content->size();
    }
    std::string index = json{{"name", bundle.name}, {"version", bundle.version}, {"files", files}}.dump();
    write(index);
    std::string length;
    for (size_t i = 0; i < lengthLength; i++) length += static_cast<char>(index.size() >> 8 * i);
    write(length);
    // The hash does not go through `write`, as it cannot cover itself.
    if (!to.write(hash.finish()) || !to.finish()) throw std::runtime_error("cannot write " + file.string());
}

Ref<Object> loadAsset(const Pack& pack, std::string_view name) {
    constexpr std::string_view folder = "scenes/", ending = ".template.xml";
    // The slash keeps `gift` from matching `biggift`. `scenes/a/gift.template.xml` is then asked
    // for as `a/gift`; of several matches, the first by name is taken.
    std::string file = "/" + std::string(name) + std::string(ending);
    for (auto& path : pack.names())
        if (path.starts_with(folder) && path.ends_with(file))
            return objectTemplate(path.substr(folder.size(), path.size() - folder.size() - ending.size()));
    throw std::runtime_error("the pack " + pack.bundle().name + " has no " + std::string(name));
}
