#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

/// A small film for tests. Each picture shows its number in binary, as eight dark or light bars with the lowest digit on the
/// left, 30 a second; each second begins with a beep of 0.1 s.
inline void makeTestFilm(const std::filesystem::path& file, int seconds) {
    std::filesystem::create_directories(file.parent_path());
    std::string length = std::to_string(seconds);
    std::string command = "ffmpeg -v error -nostdin -y -f lavfi -i \"color=s=128x72:r=30:d=" + length +
                          ",format=yuv420p,geq=lum='if(mod(floor(N/pow(2,floor(X/16))),2),235,16)':cb=128:cr=128\""
                          " -f lavfi -i \"aevalsrc='0.8*sin(2764*t)*lt(mod(t,1),0.1)':s=44100:d=" +
                          length + "\" -c:v libvpx-vp9 -g 60 -b:v 0 -crf 30 -deadline realtime -cpu-used 8 -c:a libvorbis \"" +
                          file.string() + "\"";
    ASSERT_EQ(std::system(command.c_str()), 0);
}
