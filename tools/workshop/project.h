#pragma once
#include <filesystem>
#include <span>
#include <string>

/// The folders of the project that hold content, most of it beside the code that uses it.
constexpr const char* sourceFolders[] = {"cast",    "content",          "core",    "world", "home", "games",
                                         "rewards", "colouring_studio", "petcare", "town",  "farm"};
/// Those with scenes.
constexpr std::span<const char* const> sceneFolders = std::span(sourceFolders).subspan(2);

/// The folder that holds the sources of all content, found upwards from here or from the program.
const std::filesystem::path& projectFolder();

/// A whole file; one that cannot be read throws a ContentError.
std::string readText(const std::filesystem::path& file);
