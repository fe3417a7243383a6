/*
 * Writes a player's record as a stream of numbered records and takes such a stream apart again.
 * `toSavedForm` goes through `GameData::fields` once for each column of the class description,
 * then for the values, and puts rows and lists behind the object as things referred to by number.
 * `Message` first reads everything up to the end record into `things`, compares the checksum if
 * there is one, and only then lets `give` look members up by name. The checksum lies where the
 * library's number belongs, so it is filled in last. Whatever step notices damage throws.
 */
#include "core/player/saved_form.h"

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <stdexcept>
#include <type_traits>
#include <variant>

#include "core/player/game_data_json.h"

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

namespace {

/// How the published format numbers its records and types; those that a player's record needs.
enum class Record : uint8_t {
    header = 0,
    classAgain = 1,  ///< an object of a class described before
    systemClass = 4,
    ownClass = 5,
    text = 6,
    reference = 9,
    none = 10,
    end = 11,
    library = 12,
    row = 15,
};
enum class Kind : uint8_t { plain = 0, text = 1, systemClass = 3, plainRow = 7 };
enum class Plain : uint8_t { boolean = 1, number = 8 };

constexpr int32_t rootId = 1;
/// Records written without a checksum have this one. Any number will do for those who read the format, so ours is the
/// checksum of all other bytes, which always has the mark.
constexpr int32_t plainLibraryId = 2, checksumMark = 1 << 30;
// One byte for the header record, four numbers of four bytes and the byte that opens the library
// record: 1 + 16 + 1 = 18.
constexpr size_t libraryIdPlace = 18;  ///< behind the header
constexpr std::string_view rootName = "GameData", listName = "List`1[[Boolean]]";

// `BoolList` is a type of its own, neither row nor plain, so it is written as a list object around
// a row.
template <class T>
constexpr bool isRow = std::is_same_v<T, std::vector<int>> || std::is_same_v<T, std::vector<bool>>;
template <class T>
constexpr bool isPlain = std::is_same_v<T, int> || std::is_same_v<T, bool>;
template <class T>
constexpr Plain plainOf = std::is_same_v<T, int> ? Plain::number : Plain::boolean;

/// Where the library's number stands must hold 0.
int32_t checksum(std::string_view bytes) {
    // This is 32-bit FNV-1a; the unsigned type lets the multiplication wrap.
    uint32_t sum = 2166136261;
    for (char byte : bytes) sum = (sum ^ static_cast<uint8_t>(byte)) * 16777619;
    // Shifting by 2 leaves 30 bits and the mark is the bit above them, so the result is never
    // negative and never equals the plain 2.
    return static_cast<int32_t>(sum >> 2) | checksumMark;
}

class Writer {
public:
    std::string bytes;

    // The argument's type decides how many bytes are written: one for the enums here and for
    // `bool`, four for `int32_t`. Hence the casts and the `int32_t{0}` of the callers.
    template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) void put(T value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void put(std::string_view text) {
        size_t length = text.size();
        // Seven bits a byte, lowest first, with the high bit set while more follow: 300 becomes ac
        // 02.
        for (; length > 127; length >>= 7) put(static_cast<uint8_t>(length | 128));
        put(static_cast<uint8_t>(length));
        bytes += text;
    }
    template <class... Values>
    void all(Values... values) {
        (put(values), ...);
    }
};

template <class T>
void putRow(Writer& to, int32_t id, const std::vector<T>& row) {
    to.all(Record::row, id, static_cast<int32_t>(row.size()), plainOf<T>);
    for (T value : row) to.put(value);
}

/// The description of the bool lists' class, and the one object of it.
void putList(Writer& to, int32_t id, int32_t rowId, const BoolList& list) {
    auto size = static_cast<int32_t>(list.size());
    to.all(Record::systemClass, id, listName, int32_t{3});
    for (std::string_view member : {"_items", "_size", "_version"}) to.put(member);
    to.all(Kind::plainRow, Kind::plain, Kind::plain, Plain::boolean, Plain::number, Plain::number);
    // The row has no spare places, so `_size` is its whole length. The same number serves as
    // `_version`, which `list` does not look at.
    to.all(Record::reference, rowId, size, size);
}

class Reader {
public:
    explicit Reader(std::string_view bytes) : all(bytes), rest(bytes) {}

    size_t place() const { return all.size() - rest.size(); }
    std::string_view soFar() const { return all.substr(0, place()); }

    template <class T>
    T get() {
        T value;
        std::memcpy(&value, take(sizeof value).data(), sizeof value);
        return value;
    }
    std::string_view text() {
        size_t length = 0;
        for (int shift = 0;; shift += 7) {
            auto byte = get<uint8_t>();
            length |= static_cast<size_t>(byte & 127) << shift;
            if (!(byte & 128)) return take(length);
            // The fifth byte, at shift 28, has to be the last, or a damaged length could go on
            // shifting beyond its width.
            if (shift == 28) throw std::runtime_error("endless length");
        }
    }
    /// How many things follow that take at least one byte each.
    size_t count() {
        auto count = get<int32_t>();
        // Checked before anything is allocated, so a damaged count cannot ask for more entries
        // than there are bytes left.
        if (count < 0 || static_cast<size_t>(count) > rest.size()) throw std::runtime_error("more announced than there is");
        return static_cast<size_t>(count);
    }

private:
    std::string_view take(size_t length) {
        if (length > rest.size()) throw std::runtime_error("too short");
        std::string_view taken = rest.substr(0, length);
        rest.remove_prefix(length);
        return taken;
    }

    std::string_view all, rest;
};

struct Value {
    // `none` is a null in the stream. For a reference, `value` is a key of `things`, for a boolean
    // it is 0 or 1.
    enum Form { none, number, boolean, reference } form = none;
    int32_t value = 0;

    int32_t as(Form expected) const {
        if (form != expected) throw std::runtime_error("another kind of value");
        return value;
    }
};
using SavedObject = std::map<std::string, Value, std::less<>>;
/// What has a number of its own and can be referred to.
using Thing = std::variant<std::string, std::vector<int>, std::vector<bool>, SavedObject>;

struct Member {
    std::string name;
    Kind kind;
    Plain plain = Plain::number;
};

/// Takes a whole message apart; only then are references followed.
class Message {
public:
    explicit Message(std::string_view bytes) : from(bytes) {
        if (from.get<Record>() != Record::header) throw std::runtime_error("no saved record");
        root = from.get<int32_t>();
        for (int i = 0; i < 3; i++) from.get<int32_t>();  // the header's id and version
        while (readRecord()) {
        }
        // `soFar` ends with the end record, so leftovers of a longer file behind it do not count.
        // Without the mark the number is a plain one and there is nothing to compare.
        if (library & checksumMark) verify(std::string(from.soFar()));
    }
    bool hasChecksum() const { return library & checksumMark; }

    template <class T>
    void give(std::string_view name, T& to) const {
        auto& player = thing<SavedObject>(root);
        auto member = player.find(name);
        // Missing or null, the field keeps what a new record has.
        if (member == player.end() || member->second.form == Value::none) return;
        if constexpr (isPlain<T>)
            to = member->second.as(std::is_same_v<T, int> ? Value::number : Value::boolean);
        else if constexpr (std::is_same_v<T, BoolList>)
            to = list(member->second.as(Value::reference));
        else
            to = thing<T>(member->second.as(Value::reference));
    }

private:
    void verify(std::string bytes) const {
        // The writer took the sum while both places held 0, so they are emptied again in this
        // copy.
        for (size_t place : libraryPlaces) bytes.replace(place, sizeof library, sizeof library, '\0');
        if (checksum(bytes) != library) throw std::runtime_error("another checksum");
    }

    void readLibraryId() {
        libraryPlaces.push_back(from.place());
        auto id = from.get<int32_t>();
        // The number stands in the library record and again in the player's class. Both must agree
        // here, since `verify` blanks them and the sum would not show a difference.
        if (libraryPlaces.size() > 1 && id != library) throw std::runtime_error("another library");
        library = id;
    }

    bool readRecord() {
        switch (from.get<Record>()) {
            case Record::end:
                return false;
            case Record::library:
                readLibraryId();
                from.text();
                return true;
            case Record::systemClass:
            case Record::ownClass:
                return readClass(), true;
            case Record::classAgain: {
                // Read in a statement of its own, because the object's number comes before that of
                // its class and arguments have no fixed order of evaluation.
                auto id = from.get<int32_t>();
                return readObject(id, classes.at(from.get<int32_t>())), true;
            }
            case Record::row:
                return readRow(), true;
            default:
                throw std::runtime_error("unknown record");
        }
    }

    void readClass() {
        auto id = from.get<int32_t>();
        bool isPlayer = from.text() == rootName;
        // The root object must be the player, and no other object may be.
        if (isPlayer != (id == root)) throw std::runtime_error("another class");
        std::vector<Member> members(from.count());
        for (auto& member : members) member.name = from.text();
        // The description comes in columns: all names, then all kinds, then a detail for those
        // kinds that have one, which texts do not.
        for (auto& member : members) member.kind = from.get<Kind>();
        for (auto& member : members) {
            switch (member.kind) {
                case Kind::plain:
                case Kind::plainRow:
                    member.plain = from.get<Plain>();
                    break;
                case Kind::systemClass:
                    from.text();
                    break;
                case Kind::text:
                    break;
                default:
                    throw std::runtime_error("unknown kind of member");
            }
        }
        if (isPlayer) readLibraryId();
        // Kept under the number of its first object, by which `classAgain` finds it; that object's
        // values follow at once.
        readObject(id, classes[id] = std::move(members));
    }

    void readObject(int32_t id, const std::vector<Member>& members) {
        SavedObject object;
        // A plain member has its bare value here, the others a record of their own. Of a name that
        // comes twice the first value stays, though both are read.
        for (auto& member : members)
            object.emplace(member.name, member.kind == Kind::plain ? readPlain(member.plain) : readNested());
        things[id] = std::move(object);
    }

    Value readPlain(Plain plain) {
        switch (plain) {
            case Plain::number:
                return {Value::number, from.get<int32_t>()};
            case Plain::boolean:
                return {Value::boolean, from.get<uint8_t>() != 0};
            default:
                throw std::runtime_error("unknown kind of value");
        }
    }

    Value readNested() {
        switch (from.get<Record>()) {
            case Record::none:
                return {};
            case Record::reference:
                return {Value::reference, from.get<int32_t>()};
            case Record::text: {
                auto id = from.get<int32_t>();
                // A text is stored where it first occurs and is a reference from then on, so a
                // later member can share it by number.
                things[id] = std::string(from.text());
                return {Value::reference, id};
            }
            default:
                throw std::runtime_error("unknown value");
        }
    }

    void readRow() {
        auto id = from.get<int32_t>();
        size_t count = from.count();
        switch (from.get<Plain>()) {
            case Plain::number:
                things[id] = row<int32_t, int>(count);
                break;
            case Plain::boolean:
                things[id] = row<uint8_t, bool>(count);
                break;
            default:
                throw std::runtime_error("unknown kind of row");
        }
    }
    template <class Saved, class T>
    std::vector<T> row(size_t count) {
        std::vector<T> row;
        for (size_t i = 0; i < count; i++) row.push_back(static_cast<T>(from.get<Saved>()));
        return row;
    }

    template <class T>
    const T& thing(int32_t id) const {
        // An unknown number throws from `at`, a thing of another type from `std::get`.
        return std::get<T>(things.at(id));
    }
    BoolList list(int32_t id) const {
        auto& object = thing<SavedObject>(id);
        auto& row = thing<std::vector<bool>>(object.at("_items").as(Value::reference));
        // A negative size becomes huge in the cast and fails the comparison below.
        auto size = static_cast<size_t>(object.at("_size").as(Value::number));
        if (size > row.size()) throw std::runtime_error("a list longer than its row");
        // A list may have spare places: of a row of four with `_size` 2, only the first two are
        // taken.
        return BoolList(row.begin(), row.begin() + static_cast<ptrdiff_t>(size));
    }

    Reader from;
    int32_t root, library = 0;
    std::vector<size_t> libraryPlaces;
    std::map<int32_t, std::vector<Member>> classes;
    std::map<int32_t, Thing> things;
};

}  // namespace

std::string toSavedForm(const GameData& data) {
    Writer to;
    to.all(Record::header, rootId, int32_t{-1}, int32_t{1}, int32_t{0});
    to.all(Record::library, int32_t{0}, std::string_view("App, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null"));

    int32_t count = 0;
    GameData::fields(data, [&](auto&&...) { count++; });
    to.all(Record::ownClass, rootId, rootName, count);
    GameData::fields(data, [&](std::string_view name, auto&) { to.put(name); });
    GameData::fields(data, [&]<class T>(auto, const T&) {
        to.put(isPlain<T>                       ? Kind::plain
               : std::is_same_v<T, std::string> ? Kind::text
               : isRow<T>                       ? Kind::plainRow
                                                : Kind::systemClass);
    });
    GameData::fields(data, [&]<class T>(auto, const T&) {
        if constexpr (isPlain<T>)
            to.put(plainOf<T>);
        else if constexpr (isRow<T>)
            to.put(plainOf<typename T::value_type>);
        else if constexpr (std::is_same_v<T, BoolList>)
            to.put(listName);
    });
    // The checksum goes into the library record and in here, behind the class description. Both
    // hold 0 until the sum is taken.
    std::array libraryPlaces{libraryIdPlace, to.bytes.size()};
    to.put(int32_t{0});

    int32_t lastId = plainLibraryId;
    std::vector<std::function<void()>> referred;
    GameData::fields(data, [&]<class T>(auto, const T& value) {
        if constexpr (isPlain<T>) {
            to.put(value);
        } else if (value.empty()) {
            // An empty text, row or list takes no number; when read, it leaves the field as a new
            // record has it.
            to.put(Record::none);
        } else if constexpr (std::is_same_v<T, std::string>) {
            to.all(Record::text, ++lastId, std::string_view(value));
        } else {
            to.all(Record::reference, ++lastId);
            // `id` is copied, as `lastId` may have moved on by the time this runs. The content has
            // to wait until the player's own values are complete.
            referred.push_back([&, id = lastId] {
                if constexpr (isRow<T>) {
                    putRow(to, id, value);
                } else {
                    // Numbered only now, after everything the player refers to: lists 6 and 7
                    // would get the rows 8 and 9.
                    int32_t rowId = ++lastId;
                    putList(to, id, rowId, value);
                    putRow<bool>(to, rowId, value);
                }
            });
        }
    });
    for (auto& put : referred) put();
    to.put(Record::end);
    int32_t library = checksum(to.bytes);
    for (size_t place : libraryPlaces) std::memcpy(&to.bytes[place], &library, sizeof library);
    return std::move(to.bytes);
}

GameData fromSavedForm(std::string_view bytes) {
    Message message(bytes);
    GameData data;
    GameData::fields(data, [&](std::string_view name, auto& value) { message.give(name, value); });
    // Without a checksum only the form has been tested so far, so the values themselves are
    // checked too.
    if (!message.hasChecksum()) checkRecord(data);
    return data;
}
