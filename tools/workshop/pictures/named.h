#pragma once
#include <map>
#include <string>

/// The pictures that each text names, and where: of scenes, templates and movements as far as they have been read, and of
/// `Picture("tree 2")` in code after `readCode`. The files' names begin with their folder: `games/kitchen/Kitchen.xml`.
std::map<std::string, std::map<std::string, std::string>>& picturesNamed();

/// Looks through the code of a folder of the project. A name that is put together while the app runs cannot be found there:
/// that belongs into a field.
void readCode(const std::string& folder);

/// Where a picture is named first.
std::string placeNaming(const std::string& picture);
