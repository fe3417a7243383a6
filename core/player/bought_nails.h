#pragma once
#include <string>
#include <vector>

/// What was bought in the nail salon. It lies among the settings, by names and numbers: "Pattern3".
namespace bought_nails {
enum Kind { patterns, whiteStickers, stickers, papers, gems };
std::string name(Kind kind, int number);
std::vector<std::string> all();
/// Passes over what has no such name.
void add(const std::string& name);
}  // namespace bought_nails
