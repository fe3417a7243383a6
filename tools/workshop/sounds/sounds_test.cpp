/*
 * Writes small recipes into a throwaway project folder and checks what comes out, from the reading
 * of the files to samples and encoded bytes. Reading gives jobs, finishing a job gives samples,
 * and coding turns those into the bytes of a sound file; the tests on loudness and seams decode
 * these bytes again and measure what a listener gets. Tests on mistakes compare whole messages, so
 * a changed wording or line number shows here. Each test gets a fixture and thus a folder of its
 * own, but within one test files stay until they are overwritten or removed.
 */
#include <gtest/gtest.h>

#include "engine/lines.h"
#include "engine/recording.h"
#include "engine/test_folder.h"
#include "tools/workshop/project.h"
#include "tools/workshop/sounds/catalogue.h"
#include "tools/workshop/sounds/loudness.h"
#include "tools/workshop/sounds/measure.h"
#include "tools/workshop/sounds/recipe.h"
#include "tools/workshop/sounds/render.h"

namespace sounds_test {

namespace fs = std::filesystem;

/// The sounds of a project that has only the given files.
struct Sounds : testing::Test {
    TestFolder project;

    // Overwrites the recipe of an earlier call, so a test can go through many in one folder. Only
    // the first sound is returned, even where the text describes several.
    SoundJob only(const std::string& recipe) const {
        writeFile(project / "games/one.sound.txt", recipe);
        return allSounds(project.path).at(0);
    }
    /// As the app reads it from its file.
    Signal heard(const SoundJob& job) const {
        // Measuring after encoding and decoding includes what the codec changes, such as peaks and
        // the number of samples.
        writeFile(project / "sound.ogg", coded(job, finished(job)));
        auto samples = Recording::open(project / "sound.ogg")->samples();
        // The values may be read only once all of them have been decoded.
        samples->waitForAll();
        Signal signal(samples->values.begin(), samples->values.end());
        // From the range of 16 bits to that of a Signal: 16384 becomes 0.5.
        for (double& value : signal) value /= 32768;
        return signal;
    }
    // Only a ContentError counts as a mistake in the content; any other exception passes through
    // and fails the test.
    static std::string mistakeIn(const std::function<void()>& call) {
        try {
            call();
        } catch (const ContentError& error) {
            return error.what();
        }
        return "none";
    }
};

// Lines count from 1 and include empty ones: the third line of "pop", nothing, "soft 440>H5 1" is
// reported as 3. Reading and finishing both run inside the call, so it does not matter which of
// them notices the mistake.
TEST_F(Sounds, MistakesTellFileAndLine) {
    const std::pair<const char*, const char*> recipes[] = {
        {"  soft 440 1", "games/one.sound.txt:1: a layer stands below the sound it belongs to"},
        {"pop\n  soft 440 1\n  trumpet 440 1", "games/one.sound.txt:3: nothing sounds like trumpet"},
        {"pop\n  soft 440 1 lowd=3", "games/one.sound.txt:2: there is no option lowd"},
        {"pop\n\n  soft 440>H5 1", "games/one.sound.txt:3: \"H5\" is no number and no note"},
        {"pop\n  soft 440", "games/one.sound.txt:2: it has no length"},
        {"hi\n  mouth 300 0.3 say=hx", "games/one.sound.txt:2: no mouth here can say \"x\""},
        {"pop\n  soft 440 1 x=many", "games/one.sound.txt:2: \"many\" is no number and no note"},
        {"pop level=loud\n  soft 440 1", "games/one.sound.txt:1: \"loud\" is no number and no note"},
        {"pop boncy\n  soft 440 1", "games/one.sound.txt:1: there is no feel called boncy"},
        {"pop", "games/one.sound.txt:1: effects/pop: it is silent"},
    };
    for (auto& [recipe, mistake] : recipes) EXPECT_EQ(mistakeIn([&] { finished(only(recipe)); }), mistake);
    // The last recipe, a silent pop, would otherwise remain among the sounds of the cases below,
    // which finish only the first one.
    fs::remove(project / "games/one.sound.txt");

    writeFile(project / "content/sound/voices/moods.txt", "hello\n  mouth 1.1 0.5 say=halo");
    const struct {
        std::string file, text, mistake;
    } others[] = {
        {"content/sound/voices/figures.txt", "# pitch\ndara high 1 1 1", ":2: \"high\" is no number and no note"},
        {"content/sound/notes.txt", "piano 0 0.3 72 60", ":1: notes go from 0 to 127, the lowest first"},
        {"content/sound/words/deutsch.txt", "voice de speed=100\nred", ":2: words/deutsch/red: it is silent"},
        {"games/dance.music.abc", "X:1\nM:4/4\nL:1/4\nK:C\n", ":1: music/dance: the score has no notes"},
    };
    for (auto& [file, text, mistake] : others) {
        writeFile(project / file, text);
        EXPECT_EQ(mistakeIn([&] { finished(allSounds(project.path).at(0)); }), file + mistake);
        // Each case must fail by its own file, not by one left from the case before.
        fs::remove(project / file);
    }
}

TEST_F(Sounds, NoTwoHaveOneName) {
    writeFile(project / "content/sound/effects/all.txt", "# Shared\npop variants=2\n  soft 440 0.1\n");
    writeFile(project / "games/balloon/balloon.sound.txt", "bang\n  soft 440 0.1\n\npop-2\n  soft 220 0.1\n");
    EXPECT_EQ(mistakeIn([&] { allSounds(project.path); }),
              "games/balloon/balloon.sound.txt:4: there is already a sound called pop-2 in content/sound/effects/all.txt:2");
    writeFile(project / "games/balloon/balloon.sound.txt", "bang\n  soft 440 0.1\n\npop\n  soft 220 0.1\n");
    EXPECT_EQ(mistakeIn([&] { allSounds(project.path); }),
              "games/balloon/balloon.sound.txt:4: there is already a sound called pop in content/sound/effects/all.txt:2");
}

// Three runs share one cache: the first makes a deep pop, the second a higher one but fails at
// bang, and the third goes back to the first recipe. If the failed run wrote its pop without
// noting that it did, the third would take the file for up to date and leave the wrong sound.
TEST_F(Sounds, AMistakeInOneLeavesNoOtherOutdated) {
    // The cache lies inside the test folder, so that results of earlier runs cannot decide the
    // outcome.
    setenv("XDG_CACHE_HOME", (project / "cache").c_str(), 1);
    auto popAfter = [&](const std::string& recipes) {
        writeFile(project / "games/one.sound.txt", recipes);
        // The second run is meant to fail; its mistake is swallowed here, so that the pop it made
        // can still be read.
        mistakeIn([&] { renderSounds(project.path, project / "made"); });
        return readText(project / "made/effects/pop.ogg");
    };
    std::string deep = popAfter("pop\n  soft 440 0.1");
    EXPECT_FALSE(popAfter("pop\n  soft 880 0.1\nbang\n  soft H5 0.1") == deep);
    EXPECT_TRUE(popAfter("pop\n  soft 440 0.1") == deep) << "it still sounds as in the run that failed";
    unsetenv("XDG_CACHE_HOME");
}

TEST_F(Sounds, AreAllEquallyLoud) {
    for (auto recipe :
         {"deep\n  soft 200 0.5", "short\n  soft 900 0.05", "hiss\n  air 1500 1 out=0.1", "quiet level=-6\n  bell 700 1"}) {
        SoundJob job = only(recipe);
        Signal sound = heard(job);
        // The level of a recipe shifts the common target: "quiet" with -6 has to come out near
        // -26, the others near -20.
        EXPECT_NEAR(burstLoudness(sound), -20 + job.level, 0.7) << recipe;
        EXPECT_LT(truePeak(sound), -3) << recipe;
    }
}

TEST_F(Sounds, LoopsHaveNoSeam) {
    for (auto recipe :
         {"wind loop=2\n  air 500 wide=1\n  air 900~30 0.1~50 x=30 db=-6~80", "hum loop=1\n  buzz 147 bright=900 wobble=3:40",
          "ufo loop=1.5\n  sine 441 shake=2:0.5\n  room 0.4 db=-9"}) {
        SoundJob job = only(recipe);
        // The codec must give back the exact number of samples: a few more or fewer would be heard
        // at every turn of the loop.
        EXPECT_EQ(heard(job).size(), finished(job).size()) << recipe;
        EXPECT_LT(jumpAtEnds(heard(job), true), 1) << recipe;
    }
    // Proof that the measure notices a seam: at 441 Hz a wave takes 100 samples, so 30 fewer end
    // the loop in the middle of a wave.
    Signal broken = heard(only("hum loop=1\n  sine 441"));
    broken.resize(broken.size() - 30);
    EXPECT_GT(jumpAtEnds(broken, true), 5);
}

TEST_F(Sounds, EveryRunRendersTheSameBytes) {
    writeFile(project / "games/one.sound.txt", "pop\n  air 900~20 0.1 x=3 every=0.1~50\n  mouth 300 0.3 say=ha");
    writeFile(project / "content/sound/notes.txt", "piano 0 0.3 60 60");
    writeFile(project / "content/sound/words/en.txt", "voice slt pitch=215 speed=0.7 melody=2>5>1>-4\nred red");
    writeFile(project / "content/sound/words/de.txt", "voice de+Annie speed=100\nred rot");
    auto jobs = allSounds(project.path);
    // One effect, one note since the range goes from 60 to 60, and a word in each of two
    // languages. Without this check a kind that is not found would go untested.
    ASSERT_EQ(jobs.size(), 4u);
    for (auto& job : jobs) {
        std::string first = coded(job, finished(job));
        // Two empty results would also be equal, so the size is checked first.
        EXPECT_GT(first.size(), 3000u) << job.name;
        EXPECT_TRUE(first == coded(job, finished(job))) << job.name;
    }
}

TEST_F(Sounds, AnEndlessTuneGoesOnWhileItsLastNotesRing) {
    writeFile(project / "games/one/dance.music.abc", "X:1\nM:4/4\nL:1/4\nQ:1/4=120\nK:C\n%%MIDI program 14\nCEGc|cGEC|\n");
    SoundJob job = allSounds(project.path).at(0);
    EXPECT_EQ(job.name, "music/dance");
    Signal tune = heard(job);
    // Eight quarter notes at 120 a minute last 4 seconds. The ring of the last notes may not
    // lengthen the file, or the tune would lose its beat when it repeats.
    EXPECT_EQ(tune.size(), 4u * sampleRate);
    EXPECT_LT(jumpAtEnds(tune, true), 1);
    // These 9 milliseconds are too short for the first note alone to prove much; the ring carried
    // over from the end has to be in them.
    Signal start(tune.begin(), tune.begin() + 400);
    EXPECT_GT(highest(start), 0.01) << "the bell of the last bar is still heard";
}

}  // namespace sounds_test
