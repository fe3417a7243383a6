#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/game.h"

/// A scene or a template as it is written.
struct SceneText {
    std::string file;  ///< as shown in messages; its folders say in which namespaces the scene's components are
    std::string text;
};

/// Everything that is wrong in scenes goes here; by default a line in the log. The build counts them as errors.
extern std::function<void(const std::string& mistake)> onSceneMistake;

/// Hears of them instead, as long as it is there.
class SceneMistakes {
public:
    explicit SceneMistakes(std::function<void(const std::string&)> hear)
        : former(std::exchange(onSceneMistake, std::move(hear))) {}
    ~SceneMistakes() { onSceneMistake = std::move(former); }
    SceneMistakes(const SceneMistakes&) = delete;

private:
    std::function<void(const std::string&)> former;
};

/// Puts the objects of a scene into `scene`; its templates go below `templates`. Mistakes are told with file and line; the rest
/// is built all the same.
bool readScene(const SceneText& text, Scene& scene, Object& templates);
/// The one object of a template file, as a child of `templates`; none if it cannot be read.
Object* readTemplate(const SceneText& text, Object& templates);
