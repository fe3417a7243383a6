#include <gtest/gtest.h>

#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/game_packs.h"
#include "engine/device/screen.h"
#include "engine/film/test_film.h"
#include "engine/log.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/test_device.h"
#include "engine/test_server.h"
#include "games/music/tales/film_menu.h"
#include "games/music/tales/film_player.h"

namespace tales {

namespace {

const std::string onServer = "/wp-content/uploads/NibbletonGames/VideoFolder/";

std::string entry(const std::string& name, const std::string& picture, const std::string& film) {
    return "{\"videoName\":\"" + name + "\",\"thumbnail_Link\":\"" + picture + "\",\"video_Link\":\"" + film + "\"}";
}

/// A content server with three short films, and a child who comes again and again.
struct Tales : testing::Test {
    void SetUp() override {
        std::string items;
        for (std::string name : {"Tuvo", "Vuv", "Zaz"}) {
            items += (items.empty() ? "" : ",") + entry(name, name + ".png", name + ".webm");
            writeFile(serverFile("thumbnailseason1/" + name + ".png"), Texture(64, 36, {200, 100, 50, 255}).png());
        }
        writeFile(serverFile("videojsondataseason1.txt"), "{\"items\":[" + items + "]}");
        makeTestFilm(serverFile("videoseason1/Tuvo.webm"), 3);
        for (auto name : {"Vuv", "Zaz"})
            std::filesystem::copy(serverFile("videoseason1/Tuvo.webm"),
                                  serverFile("videoseason1/" + std::string(name) + ".webm"));
        keepScreenAwake = [this](bool is) { isAwake = is; };
        setLogListener([](auto) {});
    }
    void TearDown() override {
        leave();
        keepScreenAwake = formerScreen;
        setLogListener({});
    }
    std::filesystem::path serverFile(const std::string& name) { return folder / ("server" + onServer + name); }

    void visit() {
        leave();
        play = std::make_unique<Play>("Tales", [this] {
            device.open();
            std::string address = server / "";
            settings.set("CONTENTSERVER", address);
        });
    }
    void leave() {
        if (!play) return;
        device.close();
        play = nullptr;
    }

    /// The network needs real time.
    bool waitFor(const std::function<bool()>& isTrue) {
        for (int tries = 0; tries < 3000 && !isTrue(); tries++) {
            poll(nullptr, 0, 2);
            play->wait(1 / 60.f);
        }
        return isTrue();
    }
    bool waitForMenu() {
        return waitFor([] { return !cinema().loader->isShown(); });
    }
    static FilmMenu& cinema() { return *FilmMenu::instance; }
    static Ref<FilmCard> film(Ref<Object> row, const std::string& name) {
        auto object = row->child(name);
        return object ? object->get<FilmCard>() : nullptr;
    }
    static Ref<FilmCard> film(const std::string& name) { return film(cinema().allRow, name); }
    static bool isMenu() { return cinema().menu->isShown() && !cinema().player->isShown(); }
    static bool isOfflineShown() { return GamePacks::instance->noInternetPopup->isShown(); }
    static std::vector<std::string> names(Ref<Object> row) {
        std::vector<std::string> all;
        for (auto& one : row->children())
            if (!one->isLeaving()) all.push_back(one->name);
        return all;
    }

    using Names = std::vector<std::string>;
    TestFolder folder;
    TestDevice device;
    TestServer server{folder / "server"};
    std::unique_ptr<Play> play;
    bool isAwake = false;
    std::function<void(bool)> formerScreen = keepScreenAwake;
};

TEST_F(Tales, AFilmIsWatchedLikedAndKeptForADayWithoutNetwork) {
    visit();
    ASSERT_TRUE(waitForMenu());
    EXPECT_TRUE(isAwake);
    EXPECT_EQ(names(cinema().allRow), (Names{"Tuvo", "Vuv", "Zaz"}));
    play->wait(1);
    play->tap(film("Tuvo")->image->object().parent());
    ASSERT_TRUE(waitFor([] { return cinema().film->position() > 0.5f; }));
    EXPECT_FALSE(isMenu());
    for (int i = 0; i < 5; i++) {
        cinema().leaveFilm();
        play->wait(0.2f);
    }
    EXPECT_TRUE(isMenu()) << "however often the way back is tapped";
    EXPECT_EQ(names(cinema().recentRow), Names{"Tuvo"});

    play->tap(film("Tuvo")->notLiked);
    play->tap(film("Tuvo")->keepButton);
    ASSERT_TRUE(waitFor([] { return film("Tuvo")->isKept; }));
    for (auto& row : {cinema().recentRow, cinema().likedRow}) EXPECT_TRUE(film(row, "Tuvo")->isKept) << "all copies know";

    server.network.isThere = false;
    visit();
    ASSERT_TRUE(waitForMenu());
    EXPECT_EQ(names(cinema().allRow), (Names{"Tuvo", "Vuv", "Zaz"}));
    EXPECT_EQ(names(cinema().likedRow), Names{"Tuvo"});
    EXPECT_TRUE(film("Tuvo")->isKept && !film("Vuv")->isKept);
    play->wait(1);
    film("Vuv")->watch();
    EXPECT_TRUE(isMenu() && isOfflineShown());
    GamePacks::instance->noInternetPopup->hide();
    film("Tuvo")->watch();
    play->wait(2.5f);
    EXPECT_GT(cinema().film->position(), 1);
    play->wait(2.5f);
    EXPECT_EQ(cinema().current, 0) << "the next one that can be played";
    EXPECT_LT(cinema().film->position(), 2);
    for (int i = 0; i < 3; i++) onBackKey();
    play->wait(1);
    EXPECT_TRUE(isMenu()) << "however often the key is pressed";
    onBackKey();
    play->waitFor("newsubmenuandroid");
    EXPECT_FALSE(isAwake);
}

TEST_F(Tales, TheRowsShowEachTitleOnce) {
    visit();
    ASSERT_TRUE(waitForMenu());
    auto watch = [&](const std::string& name) {
        film(name)->watch();
        play->wait(0.6f);
        cinema().leaveFilm();
        play->wait(0.6f);
    };
    cinema().recent = {"Old 1", "Old 2", "Old 3"};
    for (auto name : {"Tuvo", "Vuv", "Zaz", "Tuvo"}) watch(name);
    EXPECT_EQ(names(cinema().recentRow), (Names{"Tuvo", "Zaz", "Vuv"}));
    cinema().recent = {"Old 1", "Old 2", "Old 3"};
    watch("Vuv");
    EXPECT_EQ(names(cinema().recentRow), (Names{"Vuv", "Tuvo", "Zaz"}));
    EXPECT_EQ(cinema().recent.size(), 3u);
    film("Zaz")->like();
    film("Tuvo")->like();
    film("Zaz")->unlike();
    play->wait(0.1f);
    EXPECT_EQ(names(cinema().likedRow), Names{"Tuvo"});
}

TEST_F(Tales, ACardThatComesWhileAFilmRunsKnowsThatItsOwnIsKept) {
    visit();
    ASSERT_TRUE(waitForMenu());
    film("Tuvo")->watch();
    play->wait(0.6f);
    Video video{"Night / Day", "Night.png", "Night.webm"};
    writeFile(currentSeason.filmFile(video), "film");
    cinema().addFilm(Texture(64, 36), video);
    auto card = cinema().cards.back();
    EXPECT_TRUE(card->isKept);
    card->like();
    card->unlike();
    play->wait(0.1f);
    EXPECT_EQ(names(cinema().likedRow), Names{}) << "whatever its title is";
}

TEST_F(Tales, TheMakersChannelIsForGrownUps) {
    visit();
    ASSERT_TRUE(waitForMenu());
    cinema().openChannel();
    EXPECT_TRUE(GrownUpPopup::instance->panel->isShown());
}

TEST_F(Tales, WhenTheServerFailsTheKeptListServes) {
    server.network.isThere = false;
    visit();
    EXPECT_TRUE(isOfflineShown());
    server.network.isThere = true;
    server.on(onServer + "videojsondataseason1.txt", [](auto&) { return TestServer::Answer{.status = 500}; });
    visit();
    ASSERT_TRUE(waitForMenu());
    EXPECT_TRUE(isOfflineShown());
    server.on(onServer + "videojsondataseason1.txt", [this](auto& request) { return server.file(request.path); });
    visit();
    ASSERT_TRUE(waitForMenu());
    for (std::string page : {"<html>Please sign in</html>", "{\"items\":5}", "[]"}) {
        server.on(onServer + "videojsondataseason1.txt", [page](auto&) { return TestServer::Answer{.body = page}; });
        visit();
        ASSERT_TRUE(waitForMenu());
        EXPECT_EQ(cinema().cards.size(), 3u) << page;
    }
    leave();
    device.files["videojsondataseason1.txt"] = "{";
    visit();
    EXPECT_TRUE(waitForMenu() && isOfflineShown()) << "nobody waits for ever";
}

TEST_F(Tales, ADownloadThatBreaksOffLeavesNothing) {
    visit();
    ASSERT_TRUE(waitForMenu());
    std::string whole = readFile(serverFile("videoseason1/Tuvo.webm")).value();
    struct Case {
        const char* what;
        TestServer::Answer answer;
    };
    for (auto& [what, answer] :
         {Case{"hangs up", {.body = whole, .cutAt = whole.size() / 2}}, Case{"has half a film", {.body = whole.substr(0, 9000)}},
          Case{"has a page", {.body = "<html>"}}, Case{"has none", {.status = 404}}}) {
        server.on(onServer + "videoseason1/Tuvo.webm", [answer = answer](auto&) { return answer; });
        film("Tuvo")->keep();
        EXPECT_FALSE(film("Tuvo")->keepButton->isShown());
        ASSERT_TRUE(waitFor([] { return film("Tuvo")->keepButton->isShown(); })) << what;
        EXPECT_FALSE(film("Tuvo")->keeping->object().isShown());
        EXPECT_FALSE(film("Tuvo")->isKept);
        EXPECT_TRUE(std::filesystem::is_empty(dataFolder() / "Videoseason1")) << what;
    }
}

TEST_F(Tales, PicturesOnCardsTakeLittleMemory) {
    std::string large = Texture(2000, 1125, {200, 0, 0, 255}).png(), huge = Texture(4200, 4200).png();
    writeFile(serverFile("thumbnailseason1/Tuvo.png"), large);
    writeFile(serverFile("thumbnailseason1/Vuv.png"), huge);
    device.files["ThumbNailImageseason1/Vuv.png"] = device.files["ThumbNailImageseason1/Zaz.png"] = huge;
    visit();
    ASSERT_TRUE(waitForMenu());
    EXPECT_EQ(names(cinema().allRow), (Names{"Tuvo", "Zaz"}));
    EXPECT_LT(film("Tuvo")->image->picture.texture().width(), 700);
    EXPECT_FALSE(std::filesystem::exists(dataFolder() / "ThumbNailImageseason1/Vuv.png")) << "nor looked at again";
}

TEST_F(Tales, AFilmThatCannotBeHadIsPassedOver) {
    std::filesystem::remove(serverFile("videoseason1/Vuv.webm"));
    visit();
    ASSERT_TRUE(waitForMenu());
    film("Vuv")->watch();
    ASSERT_TRUE(waitFor([] { return cinema().film->position() > 0.5f; }));
    EXPECT_EQ(cinema().current, 2);
    cinema().leaveFilm();
    cinema().film->onFailed();
    play->wait(1.5f);
    EXPECT_TRUE(isMenu()) << "no other film opens for a child that has left";
    for (auto name : {"Tuvo", "Zaz"}) std::filesystem::remove(serverFile("videoseason1/" + std::string(name) + ".webm"));
    ASSERT_TRUE(waitFor([] { return isMenu() && !cinema().isChanging(); }));
    film("Tuvo")->watch();
    play->wait(0.5f);
    EXPECT_FALSE(isMenu());
    EXPECT_TRUE(waitFor([] { return isMenu(); }));
}

TEST_F(Tales, NamesFromTheServerLeadNowhereElse) {
    auto videos =
        readVideos("{\"items\":[" + entry("A", "../settings.json", "a.webm") + "," + entry("B", "b.png", "/etc/passwd") + "," +
                   entry("C", "c.png", "..") + "," + entry("D", "d.png", "d.webm") + "," + entry("D", "e.png", "e.webm") + "]}");
    ASSERT_EQ(videos.size(), 1u);
    EXPECT_EQ(videos[0].film, "d.webm");
    std::string deep(1'000'000, '[');
    EXPECT_THROW(readVideos("{\"items\":[],\"more\":" + deep + std::string(deep.size(), ']') + "}"), std::runtime_error);
}

TEST_F(Tales, TheButtonsOfThePlayerComeAndGo) {
    visit();
    ASSERT_TRUE(waitForMenu());
    film("Tuvo")->watch();
    ASSERT_TRUE(waitFor([] { return cinema().film->isOpen(); }));
    auto player = play->first<FilmPlayer>();
    ASSERT_TRUE(waitFor([&] { return player->whole->text == "00:03"; }));
    auto seen = [&] { return std::pair(player->buttons->isActive(), player->lock->isActive()); };
    using Seen = std::pair<bool, bool>;
    player->toggleReplay();  // the film goes round, so that the test has time
    play->wait(2.1f);
    EXPECT_EQ(seen(), Seen(false, false));
    Vec2 picture{0, 0.5f};
    play->tap(picture);
    EXPECT_EQ(seen(), Seen(true, true));
    player->playPause();
    float held = cinema().film->position();
    play->wait(5);
    EXPECT_EQ(seen(), Seen(true, true)) << "while it is paused";
    EXPECT_NEAR(cinema().film->position(), held, 0.05f);
    play->drag(Ref<Object>(&player->slider->object()), Vec2{2, player->slider->position().y});
    EXPECT_TRUE(player->isPaused) << "a drag leaves it as it was";
    EXPECT_NEAR(cinema().film->position(), 3 * (0.5f + 2 / player->slider->length), 0.1f);
    play->wait(3.1f);  // the slider comes back
    play->press(Ref<Object>(&player->slider->object()));
    play->wait(3);
    EXPECT_EQ(seen(), Seen(true, true)) << "nothing vanishes under a finger";
    play->lift();
    EXPECT_TRUE(player->isPaused);
    player->playPause();
    player->toggleLock();
    EXPECT_EQ(seen(), Seen(false, true));
    play->wait(2.1f);
    EXPECT_EQ(seen(), Seen(false, false));
    play->tap(picture);
    EXPECT_EQ(seen(), Seen(false, true));
}

}  // namespace

}  // namespace tales
