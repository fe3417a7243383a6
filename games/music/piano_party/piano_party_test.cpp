#include "games/music/piano_party/piano_party.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/play.h"

namespace piano_party {

struct PianoParty : testing::Test {
    Play game{"PianoParty"};
    PianoPartyGame& scene = *PianoPartyGame::instance;
    std::string heard;

    PianoParty() {
        mixer.setListener([this](auto& clip) {
            if (clip.name() != "click" && clip.name() != "piece-up") heard += clip.name() + " ";
        });
    }
    ~PianoParty() override { mixer.setListener({}); }

    Ref<BandMember> who(const std::string& name) { return findObject(name)->get<BandMember>(); }
    void settle() {
        game.wait(0.1f);
        game.waitFor([this] { return !scene.isAnybodyOnTheWay(); });
    }
    void tap(const std::string& name) {
        game.tap(who(name));
        settle();
    }
    /// What everybody does, from left to right.
    std::string band() {
        auto members = scene.members;
        std::ranges::sort(members, {}, [](auto& one) { return one->position().x; });
        std::string all;
        for (auto& one : members) all += one->name() + ":" + one->animator->state() + " ";
        return all;
    }
};

TEST_F(PianoParty, PlaysWhatTheChildWakes) {
    tap("Dovar");
    tap("Dara");
    tap("Zaz");
    tap("Devire");
    EXPECT_EQ(heard, "party-drums party-pipes zaz-sings-along party-bottles ");
    EXPECT_EQ(band(), "Dovar:drums Dara:pipes Zaz:singing Devire:bottles ");
    game.wait(2);
    tap("Zaz");
    EXPECT_FALSE(scene.band->isPlaying("zaz-sings-along"));
    game.tap(findObject("Theme"));
    EXPECT_TRUE(scene.night->isShown());
    game.wait(2);

    // Both take what they do along.
    heard.clear();
    game.drag(who("Dovar"), who("Zaz"));
    game.wait(0.3f);
    settle();
    EXPECT_TRUE(heard.starts_with("right dovar-sings-along ")) << heard;
    EXPECT_EQ(band(), "Zaz:drums_idle Dara:pipes Dovar:singing Devire:bottles ");
    EXPECT_FALSE(scene.band->isPlaying("party-drums"));
    game.wait(1.5f);
}

TEST_F(PianoParty, WhoWasLetGoInTheAirRestsUntilTheNextTap) {
    tap("Dara");
    for (auto name : {"Dara", "Dovar"}) {
        game.drag(who(name), Vec2{-0.5f, 2.8f});
        settle();
    }
    EXPECT_EQ(band(), "Dovar:drums_idle Dara:pipes_idle Zaz:singing_idle Devire:bottles_idle ");
    tap("Dovar");
    tap("Dara");
    EXPECT_EQ(band(), "Dovar:drums Dara:pipes Zaz:singing_idle Devire:bottles_idle ");
}

TEST_F(PianoParty, WhoIsCarriedByTheFeetGoesWhereTheFingerPoints) {
    game.press(Vec2{-5, -1.3f});
    game.moveTo(Vec2{1, 1.5f});
    game.lift();
    settle();
    EXPECT_EQ(band(), "Zaz:drums_idle Dara:pipes_idle Dovar:singing_idle Devire:bottles_idle ");
}

TEST_F(PianoParty, EverybodyFindsASpotHoweverHastyTheChildIs) {
    tap("Dovar");
    tap("Devire");
    for (int i = 0; i < 12; i++) {
        if (i % 3 == 0 && !scene.isAnybodyOnTheWay()) game.drag(who("Zaz"), Vec2{3, 2.5f});
        game.tap(findObject("Shuffle"));
        game.wait(0.07f * static_cast<float>(i));
    }
    game.wait(1);
    std::vector<int> places;
    int playing = 0;
    for (auto& member : scene.members) {
        places.push_back(static_cast<int>(member->position().x));
        playing += !member->animator->state().ends_with("_idle");
    }
    std::ranges::sort(places);
    EXPECT_EQ(places, (std::vector{-5, -2, 1, 5}));
    EXPECT_EQ(playing, 2);
}

TEST_F(PianoParty, KeysSoundLikeAPianoOrAFluteAndHeedTheGrownUps) {
    auto key = findObject("Keys")->child("E");
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        game.tap(key);
    }
    game.tap(findObject("Instrument"));
    game.tap(key);
    EXPECT_EQ(heard, "piano-76 flute-76 ");
    EXPECT_EQ(key->get<Sprite>()->colour, scene.restingColours[1]);
    SoundManager::instance->toggleSound();
    game.tap(key);
    tap("Dovar");
    EXPECT_EQ(heard, "piano-76 flute-76 ");
    EXPECT_EQ(who("Dovar")->animator->state(), "drums");
}

TEST(PianoPartyScene, AnyChildCanPlayIt) { childPlays("PianoParty", 600); }

}  // namespace piano_party
