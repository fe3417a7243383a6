#pragma once
#include <string>
#include <string_view>

/// One string names any picture, in the words of a place's line: `tree leaf=sun`, `noto:cow 3`, `panel 10x6`,
/// `dara:wave flip`, `text say="3 + 4"`. The same words in another order name the same picture: this is the name that
/// all of them have in common. A name that cannot be read throws a ContentError.
std::string canonicalName(std::string_view name);

/// The file that holds a picture, in the folder of all pictures.
std::string pictureFile(std::string_view name);
