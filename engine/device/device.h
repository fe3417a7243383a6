#pragma once
#include <string>
#include <vector>

/// What the device says about itself.
namespace device {
/// Tells it from all others and says nothing else.
std::string id();
/// What kind it is, such as "x86_64".
std::string name();
/// "Linux", "Android".
std::string platform();
/// Where its user lives, in two letters; empty if the user has not said so.
std::string country();
/// Which languages its user reads, the dearest first: "de", "en".
std::vector<std::string> languages();
}  // namespace device
