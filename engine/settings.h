#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/files.h"

/// Small values that the app finds again at its next start, in one file of the data folder.
class Settings {
public:
    explicit Settings(std::string fileName, Keeping keeping = {}) : fileName(std::move(fileName)), keeping(keeping) {}

    /// A value that is missing or of another kind reads as the one given.
    int get(std::string_view key, int otherwise) { return read(key, otherwise); }
    float get(std::string_view key, float otherwise) { return read(key, otherwise); }
    std::string get(std::string_view key, std::string_view otherwise) { return read(key, std::string(otherwise)); }
    bool has(std::string_view key) { return all().contains(key); }

    void set(std::string_view key, int value) { write(key, value); }
    void set(std::string_view key, float value) { write(key, value); }
    void set(std::string_view key, std::string_view value) { write(key, std::string(value)); }
    void remove(std::string_view key);

    /// Writes what has changed. The frame does so at its end, and when the app is paused.
    void save();

private:
    using Value = std::variant<int, float, std::string>;

    /// Reads the file when it is first asked for, and again when the data folder has changed.
    std::map<std::string, Value, std::less<>>& all();
    void load(const std::string& text);
    void write(std::string_view key, Value value);
    template <class T>
    T read(std::string_view key, T otherwise) {
        auto found = all().find(key);
        const T* value = found == all().end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }

    std::string fileName;
    Keeping keeping;
    std::map<std::string, Value, std::less<>> values;
    std::filesystem::path folder;  ///< that the values come from
    bool isChanged = false;
};

extern Settings settings;
