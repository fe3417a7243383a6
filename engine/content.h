#pragma once
#include <filesystem>
#include <istream>
#include <memory>
#include <optional>
#include <string>
#include <vector>

/// Where the built content lies: beside the program, unless told otherwise.
const std::filesystem::path& contentFolder();
void setContentFolder(std::filesystem::path folder);

/// Files that are found as if they lay in the content folder, such as those of an open pack. They go by their paths there:
/// `scenes/games/search/pop_it/PopIt.xml`. All but `names` may be called from any thread.
class ContentSource {
public:
    virtual ~ContentSource() = default;
    virtual std::vector<std::string> names() const = 0;
    virtual bool has(std::string_view name) const = 0;
    virtual std::string read(std::string_view name) const = 0;
};
/// It stays until there is another content folder. What the folder has itself comes first.
void addContent(std::shared_ptr<const ContentSource> source);
/// Another number means that names may stand for other files than before.
uint32_t contentEdition();

// ---- One file, by its path in the content. From any thread.

bool contentExists(const std::string& path);
/// None if there is no such file.
std::unique_ptr<std::istream> openContent(const std::string& path);
std::optional<std::string> readContent(const std::string& path);
/// All files in a folder and below it.
std::vector<std::string> contentBelow(const std::string& folder);

// ---- Scenes

/// The file of a scene, by the scene's name; empty if there is none.
std::string sceneFile(const std::string& name);
std::vector<std::string> allSceneNames();
std::vector<std::string> allTemplateNames();
/// The file of a template, by its path without ending, such as `core/effects/pop`; empty if there is none.
std::string templateFile(const std::string& path);
