#include "tools/workshop/ear/soundtrack.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace soundtrack_test {

Signal tone(double seconds, double loudness) {
    Signal signal(static_cast<size_t>(seconds * sampleRate));
    for (size_t i = 0; i < signal.size(); i++) signal[i] = loudness * std::sin(static_cast<double>(i) / 7);
    return signal;
}

std::string judge(const Soundtrack& track) {
    std::string all;
    for (auto& fault : faults(track)) all += fault + "\n";
    return all;
}

TEST(Soundtrack, TellsWhatAChildWouldMind) {
    Soundtrack track{.play = "Apples", .words = tone(30, 0), .others = tone(30, 0.02)};
    std::ranges::copy(tone(1, 0.03), track.words.begin() + 2L * sampleRate);
    std::ranges::copy(tone(1, 0.06), track.words.begin() + 4L * sampleRate);
    track.notes = {{.at = 1, .what = "touch", .name = "Apples", .thing = "Apple"},
                   {.at = 1.1, .what = "effect", .name = "pop-1", .seconds = 0.1},
                   {.at = 1.3, .what = "move", .name = "Apples"},
                   {.at = 1.6, .what = "lift", .name = "Apples"},
                   {.at = 2, .what = "word", .name = "three", .seconds = 1},
                   {.at = 4, .what = "word", .name = "four", .seconds = 1}};
    EXPECT_NEAR(track.lead(track.notes[4]), 3.5, 0.1);
    std::string all = judge(track);
    EXPECT_NE(all.find("the word three at 2.0 s"), all.npos);
    EXPECT_EQ(all.find("the word four"), all.npos);
    EXPECT_EQ(all.find("Apple when touched"), all.npos);
    EXPECT_NE(all.find("Apple when let go, 1 of 1"), all.npos);
    EXPECT_EQ(all.find("LUFS"), all.npos);
    EXPECT_EQ(all.find("wait"), all.npos);

    for (double at = 5; at < 26; at++) track.notes.push_back({.at = at, .what = "effect", .name = "giggle", .seconds = 0.5});
    track.notes.push_back({.at = 9, .what = "touch", .name = "Apples", .thing = "Pear"});
    std::ranges::copy(tone(1, 0.5), track.others.begin() + 20L * sampleRate);
    all = judge(track);
    EXPECT_NE(all.find("giggle 21 times"), all.npos);
    EXPECT_NE(all.find("wait: 7 s from 2 s on"), all.npos);
    EXPECT_NE(all.find("LUFS loud at 20"), all.npos);
}

}  // namespace soundtrack_test
