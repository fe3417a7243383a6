#include "core/sound_manager/ensemble.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "engine/in_step.h"

namespace {

/// Knocks at the start of each half second.
AudioClip beat(int knocks, float loudness) {
    std::vector<float> samples(static_cast<size_t>(knocks) * 22050);
    for (size_t i = 0; i < samples.size(); i++) samples[i] = i % 22050 < 400 ? loudness : 0;
    return AudioClip::fromSamples(samples);
}

}  // namespace

TEST(Ensembles, WhoJoinsIsInStepWithTheOthers) {
    TestApp app;
    auto band = createObject("Band")->add<Ensemble>();
    AudioClip drum = beat(3, 0.1f), flute = beat(8, 0.2f), bell = beat(5, 0.4f);
    mixer.advance(0.4321f);
    band->join(drum);
    mixer.advance(1.234f);
    band->join(flute);
    band->join(flute);
    mixer.advance(2.71f);
    band->join(bell);
    band->leave(drum);
    mixer.advance(3.3f);
    band->join(drum);
    mixer.advance(0.1f);
    double before = playedTime();
    auto heard = mixer.advance(4);

    int knocks = 0;
    for (size_t i = 1; i < heard.size(); i++) {
        if (heard[i] < 0.05f || heard[i - 1] >= 0.05f) continue;
        knocks++;
        double late = std::remainder(before + static_cast<double>(i) / 44100 - 0.4321, 0.5);
        EXPECT_LT(std::abs(late), 0.005) << "knock " << knocks;
        EXPECT_NEAR(heard[i + 100], 0.7f, 0.02f) << "all three knock as one";
    }
    EXPECT_EQ(knocks, 8);
    band->leave(drum);
    band->leave(flute);
    EXPECT_GT(band->time(), 0);
    band->leave(bell);
    EXPECT_EQ(band->time(), 0);
}

TEST(Ensembles, ALoopThatWasCutTooShortStaysInStep) {
    TestApp app;
    auto band = createObject("Band")->add<Ensemble>();
    band->bar = 0.5f;
    std::vector<float> samples(4 * 22050 - 64);
    for (size_t i = 0; i < 400; i++) samples[i] = 0.5f;
    band->join(AudioClip::fromSamples(samples));
    double begun = playedTime();
    mixer.advance(119);
    double before = playedTime();
    auto heard = mixer.advance(2);
    size_t knock = 1;
    while (knock < heard.size() && !(heard[knock] >= 0.05f && heard[knock - 1] < 0.05f)) knock++;
    ASSERT_LT(knock, heard.size());
    double late = std::remainder(before + static_cast<double>(knock) / 44100 - begun, 2);
    EXPECT_LT(std::abs(late), 0.005) << "after sixty rounds";
}

TEST(Ensembles, WhoPlaysStaysInTheBeatThoughFramesGetLost) {
    TestApp app;
    app.writeText("parts/things.movements.txt", "swing 2 loop\n    0 .turn=-5\n    1 .turn=5\ntap 1\n    0 .turn=0\n");
    auto band = createObject("Band")->add<Ensemble>();
    auto drummer = createObject("Drummer")->add<Animator>();
    band->join(beat(4, 0.1f));
    band->lead(drummer, "swing");
    for (int picture = 0; picture < 200; picture++) {
        for (int frame = 0; frame < 3; frame++) game::step();
        mixer.advance(1 / 60.f);  // one that the device had no time for
    }
    float late = band->time() - drummer->progress() * drummer->length();
    EXPECT_LT(std::abs(std::remainder(late, drummer->length())), 0.1f);
    drummer->play("tap");
    game::step();
    EXPECT_EQ(drummer->speed, 1);
}
