#pragma once
#include <string>

#include "tools/workshop/pictures/svg.h"

namespace figures {

/// What the app needs to know of a figure: its proportions and, joint by joint, its pictures. Joints that look the same,
/// in other poses or on other figures, have the same picture.
std::string prepare(const std::string& name);

/// The picture of a joint that a prepared figure names: `part:0123456789abcdef`.
const pictures::Svg* partNamed(std::string_view name);

}  // namespace figures
