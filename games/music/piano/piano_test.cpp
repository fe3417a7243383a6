#include "games/music/piano/piano.h"

#include <gtest/gtest.h>

#include "core/character/rising_note.h"
#include "engine/figure.h"
#include "engine/play.h"
#include "engine/recording.h"
#include "tools/workshop/sounds/loudness.h"
#include "tools/workshop/sounds/measure.h"

namespace piano {

struct Piano : testing::Test {
    Play game{"Piano"};
    PianoGame& scene = *PianoGame::instance;
    std::vector<std::string> heard;

    Piano() {
        mixer.setListener([this](auto& clip) { heard.push_back(clip.name()); });
    }
    ~Piano() override { mixer.setListener({}); }
    /// What the keys sound like, from the lowest to the highest.
    std::string tuneOf(const std::string& keys) {
        heard.clear();
        for (char key : keys) game.tap(findObject("Keys")->child(std::string(1, key)));
        std::string all;
        for (auto& name : heard) all += name + " ";
        return all;
    }
    int notes() const { return static_cast<int>(game.all<RisingNote>().size()); }
};

TEST_F(Piano, AnimalsSingInTurnAndBorrowTheInstrument) {
    while (scene.current != 5) scene.callNext();
    EXPECT_EQ(tuneOf("Cc"), "bird-sings-1 bird-sings-8 ");
    game.tap(findObject("Tune"));
    EXPECT_EQ(tuneOf("CE"), "piano-60 piano-64 ");
    game.tap(findObject("Tune"));
    EXPECT_EQ(tuneOf("C"), "bird-sings-1 ");
    game.tap(findObject("Tune"));
    game.tap(findObject("NextAnimal"));
    EXPECT_EQ(scene.current, 0) << "after the last comes the first";
    EXPECT_EQ(tuneOf("C"), "cat-sings-1 ") << "and has not borrowed anything yet";
    game.tap(findObject("NextAnimal"));
    EXPECT_EQ(scene.listeners[0]->state(), "idle") << "nobody dances without music";
    EXPECT_EQ(findObject("Animal")->get<Sprite>()->picture, scene.singers[2]->head) << "the button shows who comes next";
}

TEST_F(Piano, TheAnimalPerformsUntilTheChildHasStopped) {
    for (int i = 0; i < 3; i++) {
        game.tap(findObject("Keys")->child("G"));
        EXPECT_EQ(notes(), i ? 2 : 1);
        game.wait(1);
        EXPECT_EQ(scene.singer()->get<Animator>()->state(), "default");
    }
    game.wait(0.6f);
    EXPECT_EQ(scene.singer()->get<Animator>()->state(), "idle");
    game.wait(0.4f);
    EXPECT_EQ(notes(), 0);
}

TEST_F(Piano, TheEyesFollowTheKeysHoweverLongTheChildPlays) {
    auto figure = scene.singer()->get<Figure>();
    for (int i = 0; i < 16; i++) {
        bool isHigh = i % 2;
        game.tap(scene.keys.at(isHigh ? 7 : 0));
        game.wait(0.6f);
        EXPECT_EQ(figure->point("pupil_l").x > figure->point("eye_l").x, isHigh) << "key " << i;
    }
}

TEST(PianoScene, AnyChildCanPlayIt) { childPlays("Piano", 600); }

// ---- The voices

/// In Hz, by the distance after which the wave repeats itself; 0 where it does not.
double pitchOf(const Signal& sound, size_t start) {
    constexpr size_t window = 1500, longest = 441;
    std::vector<double> unlike(longest + 2, 1);
    double sum = 0;
    for (size_t shift = 1; shift < unlike.size(); shift++) {
        double difference = 0;
        for (size_t i = start; i < start + window; i++) difference += std::pow(sound[i] - sound[i + shift], 2);
        sum += difference;
        unlike[shift] = difference * static_cast<double>(shift) / (sum + 1e-12);
    }
    for (size_t i = 15; i <= longest; i++)
        if (unlike[i] < 0.15 && unlike[i] <= unlike[i + 1]) {
            double left = unlike[i - 1], right = unlike[i + 1];
            return sampleRate / (static_cast<double>(i) + (left - right) / 2 / (left - 2 * unlike[i] + right));
        }
    return 0;
}

TEST(AnimalVoices, AreInTuneEquallyLoudAndDoNotClick) {
    const std::tuple<const char*, int> animals[] = {{"cat", 72},  {"dog", 60},   {"cow", 60},
                                                    {"frog", 60}, {"sheep", 60}, {"bird", 84}};
    constexpr int scale[] = {0, 2, 4, 5, 7, 9, 11, 12};
    for (auto& [animal, lowest] : animals)
        for (int key = 0; key < 8; key++) {
            std::string name = std::string(animal) + "-sings-" + std::to_string(key + 1);
            auto recording = Recording::fromContent("sounds/effects/" + name + ".ogg");
            ASSERT_TRUE(recording) << name;
            auto samples = recording->samples();
            samples->waitForAll();
            Signal sound(samples->values.begin(), samples->values.end());
            for (double& value : sound) value /= 32768;

            double cents = 0, count = 0;
            for (size_t at = sampleRate / 20; at < sampleRate / 2; at += 1000, count++)
                cents += 1200 * std::log2(pitchOf(sound, at) / 440) - 100 * (lowest + scale[key] - 69);
            EXPECT_LT(std::abs(cents / count), 8) << name << " is out of tune";

            Signal start(sound.begin(), sound.begin() + sampleRate / 10);
            EXPECT_NEAR(burstLoudness(start), -18, 3) << name << " does not answer at once, or as loudly as the others";
            EXPECT_LT(jumpAtEnds(sound, false), 1) << name << " clicks";
        }
}

}  // namespace piano
