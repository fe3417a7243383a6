#pragma once
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <optional>
#include <pugixml.hpp>
#include <string>

#include "tools/workshop/built_folder.h"
#include "tools/workshop/pictures/place.h"

/// For those who write templates for the app.
namespace templates {

using Attributes = std::initializer_list<std::pair<const char*, std::string>>;

pugi::xml_node add(pugi::xml_node parent, const char* kind, Attributes attributes);
std::string number(float value);
std::string place(float x, float y);

/// What is written stays, what was there before and is no longer wanted goes.
class Writer {
public:
    explicit Writer(std::filesystem::path folder) : folder(std::move(folder)) {}
    void write(const std::string& path, const pugi::xml_document& text);
    /// In the folders that are its own.
    void clear(const std::function<bool(const std::string& folder)>& isOwn) const;

private:
    BuiltFolder folder;
};

/// A figure as a place shows it: its name with its colours, and the state that comes nearest to its pose.
struct Live {
    std::string figure, state;
};
std::optional<Live> liveFigure(const pictures::PlaceItem& item);

}  // namespace templates
