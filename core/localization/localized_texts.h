#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>

/// The languages of the app. They are stored by number, and their names are also those of their files.
enum class Language { english, spanish, deutsch, itilian, french, portuguese, japanese };
constexpr std::array<std::string_view, 7> languageNames{"english", "spanish",    "deutsch", "itilian",
                                                        "french",  "portuguese", "japanese"};
/// The number of the first of the device's languages that the app speaks.
int languageOfDevice();

/// The texts of the current language by their keys.
class LocalizedTexts {
public:
    /// Takes the texts of a language's file in place of the former ones. A missing or damaged file changes nothing. In one
    /// that has a key twice, the texts count that stand before the second.
    bool load(const std::string& file);
    /// Empty if there is no such key.
    const std::string& get(std::string_view key) const;

private:
    std::map<std::string, std::string, std::less<>> texts;
};
