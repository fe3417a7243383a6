/*
 * Runs the pack managers against a test content server and a test device, from the first tap to
 * the next start of the app. The fixture builds small packs with `make`, puts them on the server
 * or the device, and copies the template with the managers into the app in `open`. Files and
 * settings have to be in place before that, because the managers look for packs while they are
 * created. After it, time passes by `game::step`, mostly inside `waitFor`, until the state that a
 * test expects is reached.
 */
#include <gtest/gtest.h>

#include "core/packs/game_packs.h"
#include "core/packs/pack_cover.h"
#include "core/packs/reward_packs.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/test_disk.h"
#include "engine/test_server.h"
#include "engine/touch.h"

namespace {

// The versions here are what the tests build against: cars 2, spooky 3, world 1. The reward packs
// get none here, so the 12 in their tests has to match what their own class asks for.
constexpr const char* managers = R"(<template name="Downloads">
  <GamePacks noInternetPopup="NoInternet" progressTemplate="Progress">
    <bundlePaths><pack name="cars" version="2"/><pack name="spooky" version="3"/><pack name="world" version="1"/></bundlePaths>
  </GamePacks>
  <RewardPacks noInternetPopup="NoInternet" progressTemplate="Progress"/>
  <object name="NoInternet" shown="no"/>
  <template name="Progress">
    <LocksWorld/><DownloadProgressPopup progressBar="Bar" progressText="Words"/>
    <object name="Bar"><Sprite/></object>
    <object name="Words" text="-"/>
  </template>
</template>)";

/// The app with two kinds of downloads, and a content server on this machine.
struct Downloads : testing::Test {
    Downloads() {
        setLogListener([this](std::string_view line) { lines.append(line) += '\n'; });
        app.writeText("scenes/downloads.template.xml", managers);
        app.writeText("scenes/core/packs/device_full.template.xml", R"(<template name="DeviceFull"/>)");
        // The digits are words to be looked up as well; 5 and 0 are enough for the 50% and 0% that
        // a test reads.
        app.writeText(
            "localization/english.json",
            R"({"items":[{"key":"Downloading","value":"Downloading "},{"key":"5","value":"5"},{"key":"0","value":"0"}]})");
        // Has to be set before `open`, since `GamePacks` works out its address once, when it is
        // created.
        settings.set("CONTENTSERVER", server / "");
    }
    /// A pack with a scene of the same name.
    void make(const PackVersion& bundle, const std::filesystem::path& file) {
        // The version is part of the scene's name, so `sceneExists` also tells which version is
        // open: version 3 of spooky brings `spooky3`.
        std::string scene = "scenes/" + bundle.name + "/" + bundle.name + std::to_string(bundle.version) + ".xml";
        writeFile(folder / "scene", "<scene/>");
        writePack(file, bundle, {{scene, folder / "scene"}});
    }
    // Joined as text, because `at` starts with a slash, and a path joined with an absolute one
    // would lose the folder before it. The file has no ending, as `fetch` asks for the bare name.
    void onServer(const PackVersion& bundle, const char* at = GamePacks::folder) {
        make(bundle, folder / ("server" + std::string(at) + bundle.name));
    }
    // Leaves what a finished download leaves: the file and its entry in the list. Tests take away
    // one or the other.
    void onDevice(const PackVersion& bundle) {
        make(bundle, dataFolder() / "packs" / (bundle.name + ".pack"));
        noteDownloadedPack(bundle);
    }
    void open() {
        setContentFolder(app.folder / "content");
        copy(objectTemplate("downloads"));
    }
    void restart() {
        app.restart();
        open();
    }
    // Steps the game between looks, as routines like `fetch` would not get on otherwise. It
    // returns nothing because `ASSERT_TRUE` needs that; a failure leaves this function but not the
    // test.
    static void waitFor(const std::function<bool()>& condition) {
        ASSERT_TRUE(waitForWeb([&] {
            game::step();
            return condition();
        }));
    }
    // The symbol has to be there before the first step, since `PackCover::started` reaches for the
    // sprite of its first child. The camera is what `tap` aims with. The result turns empty once
    // the cover is destroyed.
    Ref<Object> cover() {
        auto icon = createObject("Icon");
        auto cover = createObject("Cover", icon), symbol = createObject("Symbol", cover);
        for (auto& object : {cover, symbol}) object->add<Sprite>();
        cover->add<Box>();
        cover->add<PackCover>()->pack = "spooky";
        createObject("Camera")->add<Camera>();
        game::step();
        return cover;
    }
    // The steps between let the app see the finger come down, move and leave one after the other.
    // With a large `move` it is no longer a tap.
    static void tap(float move = 0) {
        Vec2 at = mainCamera()->toScreen({0, 0});
        input::fingerDown(0, at);
        game::step();
        input::fingerMoved(0, at + Vec2{move, 0});
        game::step();
        input::fingerUp(0);
        game::step();
    }

    TestApp app;
    TestFolder folder{};
    // Serves from `folder`, so it has to be declared after it.
    TestServer server{folder / "server"};
    std::string lines;
    // Looked up at each call, so it also holds after `restart`.
    GamePacks& packs() { return *GamePacks::instance; }
    GameManager& game_() { return *GameManager::instance; }
};

}  // namespace

// Of the four packs only world comes through: gone is not in `bundlePaths`, cars lies there as 1
// while 2 is wanted, and the file of spooky is removed. With the list in the settings gone too,
// the files alone decide.
TEST_F(Downloads, EveryPackOnTheDeviceOpensAgain) {
    onDevice({"gone", 1});    // this app does not know it any more
    onDevice({"cars", 1});    // this app wants a newer one
    onDevice({"spooky", 3});  // lost
    std::filesystem::remove(dataFolder() / "packs/spooky.pack");
    onDevice({"world", 1});
    settings.remove("ASSET_BUNDLE");  // lost, too
    open();
    // Still closed, because `begin` waits two seconds before it opens anything.
    EXPECT_FALSE(sceneExists("world1"));
    EXPECT_FALSE(packs().isUpToDate("spooky")) << "its games can be fetched again at once";
    InputLock::Hold byAScene(game_().worldLock);
    waitFor([&] { return game_().gameData.dontDownloadScene; });
    EXPECT_TRUE(sceneExists("world1"));
    EXPECT_FALSE(sceneExists("cars1"));
    EXPECT_FALSE(GamePacks::instance->isDownloading);
    EXPECT_TRUE(game_().worldLock) << "only its own pop-up may clear it";
}

// Without a content server `findPack` also looks in the content folder, so these packs count as
// installed from the start.
TEST_F(Downloads, WithoutServerPacksComeWithTheApp) {
    settings.set("CONTENTSERVER", "");
    make({"spooky", 3}, app.folder / "content/packs/spooky.pack");
    for (auto name : {"reward_data_and_prefabs", "nibbleton_reward_scenes"})
        make({name, 12}, app.folder / "content/packs" / (std::string(name) + ".pack"));
    open();
    auto covered = cover();
    game::step();
    // The cover goes before the scene is open: it asks `isUpToDate`, which is true as soon as the
    // file was found.
    EXPECT_FALSE(covered);
    waitFor([&] { return RewardPacks::instance->gifts && sceneExists("spooky3"); });
    EXPECT_TRUE(game_().gameData.isRewardAssetsDownloaded);
    // `complete` notes a pack only if it was not up to date, and these were.
    EXPECT_TRUE(downloadedPacks().empty());
}

// One cover lives through a drag, a lost network, a damaged pack, a full disk and at last a good
// download. It has to stay until the last of these.
TEST_F(Downloads, ATapOnACoverFetchesThePack) {
    onServer({"spooky", 3});
    std::string path = GamePacks::folder + std::string("spooky");
    bool isDamaged = true;
    server.on(path, [&](auto&) {
        auto answer = server.file(path);
        // The mark and the scene take 8 bytes each, so byte 20 lies in the index and turns `files`
        // into `fimes`. The pack is refused when it is opened, before its hash is compared.
        if (isDamaged) answer.body[20]++;
        // One byte more than half, as an odd length would fall short: of 125 bytes, 62 are 49.6%
        // and 63 are 50.4%.
        return answer.holdAt = answer.body.size() / 2 + 1, answer;
    });
    open();
    game_().setLanguageFile();
    auto covered = cover();
    // The opening at the start ends by closing the pop-up, so it has to be over before pop-ups are
    // checked.
    waitFor([&] { return game_().gameData.dontDownloadScene; });

    tap(60);
    EXPECT_FALSE(packs().downloadProgressPopUp) << "the finger has moved on";
    server.network.isThere = false;
    tap();
    EXPECT_TRUE(packs().noInternetPopup->isShown());
    EXPECT_FALSE(packs().downloadProgressPopUp);
    server.network.isThere = true;
    packs().noInternetPopup->hide();

    tap();
    ASSERT_TRUE(packs().downloadProgressPopUp);
    EXPECT_TRUE(game_().worldLock);
    waitFor([&] { return packs().downloadProgressPopUp->progressText->text == "Downloading 50%"; });
    // No step lies between this and the check, so `fetch` cannot write its 50% over it.
    packs().downloadProgressPopUp->show(0);
    EXPECT_EQ(packs().downloadProgressPopUp->progressText->text, "Downloading 0%");
    server.release();
    waitFor([&] { return !GamePacks::instance->isDownloading; });
    game::step();
    EXPECT_FALSE(packs().downloadProgressPopUp) << "nobody waits for what will not come";
    EXPECT_TRUE(packs().noInternetPopup->isShown());
    EXPECT_FALSE(sceneExists("spooky3"));
    EXPECT_FALSE(game_().worldLock);
    packs().noInternetPopup->hide();

    isDamaged = false;
    {
        // Limits the disk for this block only; the tap after it needs the room.
        FullDisk disk(100);
        tap();
        waitFor([&] { return !GamePacks::instance->isDownloading; });
        game::step();
    }
    ASSERT_TRUE(findObject("DeviceFull"));
    EXPECT_FALSE(packs().noInternetPopup->isShown());
    findObject("DeviceFull")->hide();

    tap();
    waitFor([&] { return !GamePacks::instance->isDownloading; });
    game::step();
    EXPECT_TRUE(sceneExists("spooky3"));
    EXPECT_FALSE(covered);
    EXPECT_FALSE(packs().downloadProgressPopUp);
    EXPECT_FALSE(game_().worldLock);
    // The failed tries do not count, since only `complete` raises this.
    EXPECT_EQ(game_().gameData.phaseDownloadCount, 1);

    // From here the server has nothing to give, so the scene can come only from the stored file.
    server.on(path, [](auto&) { return TestServer::Answer{.status = 500}; });
    restart();
    EXPECT_FALSE(sceneExists("spooky3"));
    waitFor([&] { return sceneExists("spooky3"); });  // from the device
}

TEST_F(Downloads, RewardPacksOpenInOrderAndAgain) {
    // Only the first of the two is there, so the download stops half way.
    onServer({"reward_data_and_prefabs", 12}, RewardPacks::folder);
    open();
    game::step();
    auto& rewards = *RewardPacks::instance;
    rewards.startRewardAssetsDownload();
    EXPECT_TRUE(rewards.downloadProgressPopUp);
    for (bool isThere : {false, true}) {  // the child taps on while the network comes and goes
        server.network.isThere = isThere;
        rewards.startRewardAssetsDownload();
    }
    waitFor([&] { return !RewardPacks::instance->isDownloading; });
    EXPECT_FALSE(game_().gameData.isRewardAssetsDownloaded) << "the second one is missing";
    // The first pack stays open and counted although the second failed.
    EXPECT_EQ(rewards.phaseDownloadCounter, 1);

    onServer({"nibbleton_reward_scenes", 12}, RewardPacks::folder);
    for (int time = 0; time < 2; time++) {  // once more does no harm
        rewards.startRewardAssetsDownload();
        waitFor([&] { return !RewardPacks::instance->isDownloading; });
        game::step();
        EXPECT_TRUE(game_().gameData.isRewardAssetsDownloaded);
        EXPECT_FALSE(rewards.downloadProgressPopUp);
    }
    EXPECT_EQ(RewardPacks::instance->gifts->bundle().name, "reward_data_and_prefabs");

    restart();
    waitFor([&] { return RewardPacks::instance->gifts && sceneExists("nibbleton_reward_scenes12"); });

    // `findPack` compares name and version, so an 11 in the place of the 12 counts as missing.
    make({"nibbleton_reward_scenes", 11}, dataFolder() / "packs/nibbleton_reward_scenes.pack");  // as if this app were newer
    restart();
    game::step();
    EXPECT_TRUE(RewardPacks::canBeFetched());
}

TEST_F(Downloads, OnAFullDeviceTheChildHearsOfItOnceUntilTheAppIsPutAway) {
    open();
    // Tries to save on a full disk and tells whether the page came up. The text grows with each
    // call, so no write repeats the one before. The page is hidden again, so that one found by the
    // next call is new.
    auto isTold = [painting = std::string()]() mutable {
        FullDisk disk(0);
        writeFileSoon(dataFolder() / "painting", painting += "blue", {.byChild = true});
        finishWriting();
        game::step();
        auto page = findObject("DeviceFull");
        if (page) page->hide();
        return bool(page);
    };
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(isTold());
    game::pause(true);
    game::pause(false);
    EXPECT_TRUE(isTold());
}

TEST(PackSigns, LieBehindMessages) {
    // Nothing has to answer at this address, as only the order of drawing is looked at.
    Play play("newsubmenuandroid", [] { settings.set("CONTENTSERVER", "http://127.0.0.1:1/"); });
    play.tap(findObject("Chest"));
    play.wait(1);
    auto& message = *GamePacks::instance->noInternetPopup;
    message.show();
    auto covers = play.all<RewardDownloadButton>();
    // Without a cover there would be nothing to compare, and `covers[0]` would not exist.
    ASSERT_FALSE(covers.empty());
    for (auto& sign : covers[0]->object().allBelow<Sprite>())
        for (auto& part : message.allBelow<Sprite>()) EXPECT_LT(drawPlace(*sign), drawPlace(*part)) << sign->picture.name();
}
