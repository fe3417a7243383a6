/*
 * Plays the studio's scenes from start to end and checks what a child would notice: that paint
 * survives in files, that it lands on the right spot of a figure, that everybody knows the
 * movements asked of them, and that hasty taps lead back one scene only. Each test starts its own
 * Play and waits for the scene manager to come to rest before it looks at anything. The two tests
 * of colours go through withHead, which saves a page and asks Painting directly, with no model on
 * the stage.
 */
#include <gtest/gtest.h>

#include "colouring_studio/host/game_scene_manager.h"
#include "colouring_studio/host/paint_store.h"
#include "colouring_studio/host/quick_draw.h"
#include "colouring_studio/host/ui_manager.h"
#include "engine/camera.h"
#include "engine/figure_parts.h"
#include "engine/files.h"
#include "engine/play.h"
#include "engine/test_disk.h"

namespace fs = std::filesystem;

namespace colouring_studio {

namespace {

// The manager is asked for first, since a scene opened alone runs for a while before the host is
// there.
void waitForChange(Play& game) {
    game.waitFor([] { return GameSceneManager::instance && !GameSceneManager::instance->isChanging(); });
}

/// One colour above another, as large as the part's paper.
Texture inHalves(const DrawablePart& part, Pixel above, Pixel below) {
    Texture made = part.paper.texture();
    for (int y = 0; y < made.height(); y++)
        for (int x = 0; x < made.width(); x++) {
            // Rows count from the bottom, so the upper half is where y is large.
            Pixel pixel = y > made.height() / 2 ? above : below;
            // The alpha of the paper stays, so the painted page has the same outline as a blank
            // one.
            pixel.a = made.at(x, y).a;
            made.set(x, y, pixel);
        }
    return made;
}

struct Painted {
    std::string joint;
    Texture look;  ///< none where there is no paint
};

/// All that is seen of a figure at rest after its head was painted in two colours.
std::vector<Painted> withHead(Ref<StudioCharacter> character, Pixel above, Pixel below) {
    // The first part is taken for the head, so this serves only characters whose parts begin with
    // it.
    auto& head = character->parts.at(0);
    // Saved for this visit only, so no file is written. It must come before the Painting, whose
    // constructor looks up the pages.
    PaintStore::instance().saveTexture(character->key(head), inHalves(head, above, below), true);
    Painting painting(*character);
    painting.unpack();
    auto& puppet = *character->figure.puppet;
    auto rest = puppet.skeleton().pose({});
    std::vector<Painted> all;
    for (auto& part : puppet.parts(rest.face, rest.arrangement)) {
        auto& joint = puppet.skeleton().joints()[part.joint].name;
        // Joints without paint stay in the list with an empty texture, so a test can also check
        // that they are bare.
        all.push_back({joint, painting.on(joint, part.picture.name(), part.picture.box())});
    }
    return all;
}

constexpr Pixel red{255, 0, 0, 255}, blue{0, 0, 255, 255};

}  // namespace

TEST(ColouringStudio, KeepsPaintInFilesAndPassesOverDamagedOnes) {
    // The text breaks off inside the JSON, so parsing throws and fetch leaves this page out.
    Play game("ColouringStudio", [] { writeFile(dataFolder() / "data/TextureData/Torn_head", "{\"name\": \"Torn"); });
    waitForChange(game);
    auto& pages = PaintStore::instance();
    EXPECT_FALSE(pages.holds("Torn_head"));
    pages.saveTexture("Zoë_head", Texture(3, 2, red), false);
    pages.saveTexture("Snail_all", Texture(3, 2, red), true);
    // fetch empties the saved pages and reads them from the folder again, so the checks below see
    // what the file holds and not what was in memory.
    pages.fetch();
    ASSERT_TRUE(pages.hasFetched(true));
    ASSERT_TRUE(pages.holds("Zoë_head"));
    EXPECT_EQ(Texture::decode(pages.page("Zoë_head")->png).at(2, 1), red);
    auto file = readFile(dataFolder() / "data/TextureData/Zoë_head").value();
    // The ë is escaped and the picture's bytes are written as decimal numbers, so no byte of the
    // file reaches 128.
    EXPECT_TRUE(std::ranges::all_of(file, [](char one) { return static_cast<unsigned char>(one) < 128; }));
    EXPECT_FALSE(fs::exists(dataFolder() / "data/TextureData/Snail_all")) << "what is painted in a game is gone with it";

    // The ending .new marks a file that was not written to its end.
    fs::rename(dataFolder() / "data/TextureData/Zoë_head", dataFolder() / "data/TextureData/Zoë_head.new");
    pages.fetch();
    ASSERT_TRUE(pages.hasFetched(true));
    EXPECT_FALSE(pages.holds("Zoë_head")) << "what a sudden end has left half written is no picture";
}

TEST(ColouringStudio, OnAFullDeviceTheChildHearsOnceThatItsPaintIsNotKeptUntilThereIsRoom) {
    Play game("ColouringStudio");
    waitForChange(game);
    {
        FullDisk full(100);
        // Both saves fail, but only the first may show the notice. It is hidden after the first
        // round, so finding it in the second would mean that it came again.
        for (bool isNew : {true, false}) {
            PaintStore::instance().saveTexture("Cat_head", Texture(30, 30, red), false);
            finishWriting();
            game.wait(0.1f);
            ASSERT_EQ(bool(findObject("DeviceFull")), isNew);
            if (isNew) findObject("DeviceFull")->hide();
        }
        // No finished file exists yet, so the page can come back only through the names that fetch
        // gathers from the saved pages.
        PaintStore::instance().fetch();  // the child leaves the studio and comes back
        ASSERT_TRUE(PaintStore::instance().hasFetched(true));
        EXPECT_TRUE(PaintStore::instance().holds("Cat_head"));
    }
    // The full disk ended with the block above, so what was waiting can be written now.
    finishWriting();
    EXPECT_TRUE(fs::exists(dataFolder() / "data/TextureData/Cat_head"));
}

TEST(ColouringStudio, PaintStaysOnItsSpotOnTheFigure) {
    Play game("ColouringStudio");
    waitForChange(game);
    auto cat = StudioCharacter::named("Cat");
    int seen = 0;
    for (auto& [joint, painted] : withHead(cat, red, blue)) {
        EXPECT_EQ(bool(painted), partOf(cat->figure.puppet->skeleton(), joint) == "head") << joint;
        // Other joints may belong to the head as well and carry paint, but only the head itself
        // shows both colours at known heights.
        if (joint != "head") continue;
        int x = painted.width() / 2;
        // In a picture 100 rows high these are rows 80 and 16, well away from the border between
        // the colours at the middle.
        Pixel forehead = painted.at(x, painted.height() * 4 / 5), chin = painted.at(x, painted.height() / 6);
        EXPECT_GT(forehead.r, forehead.b + 100);
        EXPECT_GT(chin.b, chin.r + 100);
        seen++;
    }
    // Without this count the test would also pass if no joint were called head.
    EXPECT_EQ(seen, 1);
}

TEST(ColouringStudio, PaintIsNotStainedByWhatLiesBelow) {
    Play game("ColouringStudio");
    waitForChange(game);
    struct Case {
        const char* name;
        const char* joint;
        Pixel paint;
    };
    constexpr int white = 255;
    // White paint must hide the ear's own tint, and a page filled with the dark paper's colour
    // must count as unpainted and turn white.
    for (auto& [name, joint, paint] : {Case{"Cow", "ear_r", {white, white, white, 255}}, {"Boom", "head", darkPaper}})
        for (auto& [place, painted] : withHead(StudioCharacter::named(name), paint, paint)) {
            if (place != joint) continue;
            Pixel middle = painted.at(painted.width() / 2, painted.height() / 2);
            // The darkest channel may fall to 210, which leaves room for the picture's own shade.
            EXPECT_NEAR(std::min({middle.r, middle.g, middle.b}), white, 45) << name;
        }
}

TEST(ColouringStudio, EverybodyWakesUpAndDances) {
    // What each game asks of its figures. A new category needs an entry here, as the lookup below
    // throws without one.
    const std::map<GameCategory, std::vector<std::string>> inTheGame{
        {GameCategory::animal, {"open", "munch"}},
        {GameCategory::food, {"hop", "happy"}},
        {GameCategory::monster, {"ride", "happy"}},
        {GameCategory::underwater, {"swim", "eat", "no"}},
        {GameCategory::car, {}},
    };
    Play game("ColouringStudio");
    waitForChange(game);
    for (auto& character : StudioCharacter::all()) {
        auto place = createObject("Model");
        // Hidden until somebody is set, because the model builds its body from that character as
        // soon as it is created.
        place->hide();
        auto model = place->add<CharacterModel>();
        model->somebody = character;
        place->show();
        auto animator = model->body()->get<Animator>();
        std::vector<std::string> states{"dance", character->figure.puppet ? "wake" : "hop"};
        auto& played = inTheGame.at(character->category);
        states.insert(states.end(), played.begin(), played.end());
        // CharacterModel::play passes silently over a state that the animator does not know, so a
        // missing one would go unnoticed in the game.
        for (auto& state : states) EXPECT_TRUE(animator->knows(state)) << character->characterName() << " does not " << state;
    }
}

TEST(ColouringStudio, AnImpatientWayBackLeadsOneStepOnly) {
    Play game("StudioFeeding");
    auto arriveIn = [&](const std::string& scene) {
        game.waitFor(scene);
        waitForChange(game);
        // The change counts as over before the curtain opens, which takes another 0.3 seconds.
        game.wait(1);
    };
    auto drawSomething = [&] {
        game.first<QuickDrawItem>()->answerTap();
        arriveIn("DrawingScene");
    };
    auto tapOnAndOn = [&] {
        // The spot is worked out once, so all taps hit the same place on the screen even after the
        // scene below has changed.
        Vec2 wayBack = mainCamera()->toScreen(UIManager::instance->backButton->getBelow<StudioBackButton>()->position());
        // Eight taps take 1.6 seconds and the curtain closes in 0.3, so later ones fall into the
        // change or after it.
        for (int taps = 0; taps < 8; taps++) {
            input::fingerDown(0, wayBack);
            game.wait(0.1f);
            input::fingerUp(0);
            game.wait(0.1f);
        }
        game.wait(1);
    };
    arriveIn("StudioFeeding");
    drawSomething();
    tapOnAndOn();
    ASSERT_EQ(activeScene(), "StudioFeeding");
    drawSomething();
    for (int presses = 0; presses < 4; presses++) {
        onBackKey();
        game.wait(0.2f);
    }
    game.wait(1);
    ASSERT_EQ(activeScene(), "StudioFeeding") << "by the device's key";
    tapOnAndOn();
    EXPECT_EQ(activeScene(), "MainMenu");
    // Quick drawing only puts the game aside, but the way to the menu must close it.
    EXPECT_FALSE(isOpen("StudioFeeding"));
}

}  // namespace colouring_studio
