#pragma once
#include <string>
#include <vector>

/// Samples as an Ogg Vorbis file. The same samples give the same bytes. `spread` tells the app by how many percent the
/// speed may differ each time.
std::string toOgg(const std::vector<float>& samples, float spread = 0);
