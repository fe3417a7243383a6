#pragma once
#include <string>

/// Says what stands on a sign, for all who cannot read it. The sound is called like the text's key: "Dress Up" is
/// `words/dress-up`.
void sayAloud(const std::string& sign);
