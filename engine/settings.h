#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/keeping.h"

/// Small values that the app finds again at its next start, in one file of the data folder.
class Settings {
public:
    /// `builtIn` is a file of the content with what the app comes with: it counts for all that the device does not say.
    explicit Settings(std::string fileName, Keeping keeping = {}, std::string builtIn = "")
        : fileName(std::move(fileName)), keeping(keeping), builtIn(std::move(builtIn)) {}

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

    using Values = std::map<std::string, Value, std::less<>>;

    /// Reads the files when they are first asked for, and again when the data folder has changed.
    Values& all();
    void load(const std::string& text);
    static Values valuesFrom(const std::string& text);
    void write(std::string_view key, Value value);
    template <class T>
    T read(std::string_view key, T otherwise) {
        for (Values* from : {&all(), &defaults})
            if (auto found = from->find(key); found != from->end())
                if (const T* value = std::get_if<T>(&found->second)) return *value;
        return otherwise;
    }

    std::string fileName;
    Keeping keeping;
    std::string builtIn;
    Values values, defaults;
    std::string folder;  ///< that the values come from
    bool isChanged = false;
};

extern Settings settings;
