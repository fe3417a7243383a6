#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

/// The pictures that each text names: scenes, templates and movements as far as they have been read, and `Picture("tree 2")` in
/// code after `readCode`. The files' names begin with their folder: `games/kitchen/Kitchen.xml`.
std::map<std::string, std::set<std::string>>& picturesNamed();

/// Looks through the code of a folder of the project. A name that is put together while the app runs cannot be found there:
/// that belongs into a field.
void readCode(const std::string& folder);

/// All lines that name a picture: `games/kitchen/Kitchen.xml:12`.
std::vector<std::string> placesNaming(const std::string& picture);
