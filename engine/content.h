#pragma once
#include <filesystem>
#include <string>
#include <vector>

/// Where the built content lies: beside the program, unless told otherwise.
const std::filesystem::path& contentFolder();
void setContentFolder(std::filesystem::path folder);

/// The file of a scene, by the scene's name; empty if there is none.
std::filesystem::path sceneFile(const std::string& name);
std::vector<std::string> allSceneNames();
std::vector<std::string> allTemplateNames();
/// The file of a template, by its path without ending, such as `core/balloon`.
std::filesystem::path templateFile(const std::string& path);
