#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/pictures/gallery.h"
#include "core/player/constant.h"
#include "engine/device/photos.h"
#include "engine/device/share.h"
#include "engine/files.h"
#include "engine/interface/button.h"
#include "engine/interface/scroll_view.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "games/dressup/nail_salon/free_design.h"
#include "games/dressup/nail_salon/main_menu/main_menu.h"
#include "games/dressup/nail_salon/rings.h"

namespace nail_salon {

namespace {

struct Salon {
    Play& game;
    FreeDesign& scene = *FreeDesign::instance;
    NailTools& tools = *NailTools::instance;

    void tap(const Ref<Object>& what) {
        game.tap(what);
        game.wait(0.6f);
    }
    void openTool(int tab) {
        auto button = tools.tabs.at(tab)->parent();
        auto row = findObject("Tools")->parent()->get<ScrollView>();
        row->setPlace(-button->localPosition().y);
        game.wait(1.5f);
        tap(button);
    }
    Ref<Object> choice(int index) { return tools.palettes.at(tools.shownPalette())->content->child(index); }
    void scribble() {
        Vec2 nail = scene.nail->position();
        game.press(nail + Vec2{-1.3f, 2.4f});
        for (int i = 1; i < 14; i++) game.moveTo(nail + Vec2{i % 2 ? 1.3f : -1.3f, 2.4f - i * 0.38f});
        game.lift();
        game.wait(0.3f);
    }
    int painted() const {
        auto pixels = scene.nail->surface->seenTexture.pixels();
        return static_cast<int>(std::ranges::count_if(pixels, [](auto& one) { return one.a > 0; }));
    }
};

/// Sees a hand-coloured wall, after a moment.
class WallCamera : public PhotoCamera {
public:
    bool open() override { return true; }
    Texture see() override { return framesToStart-- > 0 ? Texture() : Texture(64, 48, {240, 190, 150, 255}); }
    void close() override {}

private:
    int framesToStart = 90;
};

}  // namespace

TEST(NailDesign, PaintsThePhotographOfTheChildsOwnHand) {
    photoCamera = std::make_unique<WallCamera>();
    Play game("ZadEvezUraveGamePlay", [] { Constant::isCameraSelected = true; });
    Salon salon{game};
    game.wait(1);
    salon.tap(findObject("TakeSnapshot"));
    EXPECT_TRUE(findObject("TakeSnapshot")) << "it has seen nothing yet";
    game.wait(0.5f);
    salon.tap(findObject("OtherHand"));
    salon.tap(findObject("TakeSnapshot"));
    salon.tap(findObject("UseSnapshot"));
    game.wait(1);
    EXPECT_GT(salon.scene.nails.at(0)->position().x, salon.scene.nails.at(4)->position().x) << "its thumb is on the right";
    auto& nail = salon.scene.nails.at(1);
    Vec2 before = nail->position();
    game.drag(nail, before + Vec2{0.5f, -0.7f});
    EXPECT_NEAR(nail->position().y, before.y - 0.7f, 0.1f);
    salon.tap(nail);
    EXPECT_FALSE(salon.scene.nail) << "first the nails are laid";
    salon.tap(findObject("NailsLaid"));
    salon.tap(nail);
    game.wait(1);
    ASSERT_TRUE(salon.scene.nail);
    salon.scribble();
    salon.tap(findObject("WholeHand"));
    game.wait(1);
    salon.tap(findObject("PhotoButton"));
    game.waitFor([&] { return salon.scene.photoPanel->object().isShown(); });
    EXPECT_EQ(salon.scene.photoPanel->pages.size(), 1u);
    EXPECT_TRUE(salon.scene.photoPanel->palettes.at(1)->isShown()) << "it has its own background";
    photoCamera.reset();
}

TEST(NailDesign, MayBeLeftWhileTheCameraLooks) {
    photoCamera = std::make_unique<WallCamera>();
    {
        Play game("ZadEvezUraveGamePlay", [] { Constant::isCameraSelected = true; });
        game.wait(1);
        openScene("AppleBaskets");
        game.waitFor("AppleBaskets");
    }
    photoCamera.reset();
}

TEST(NailDesign, PlaysWithEveryTool) {
    Play game("ZadEvezUraveGamePlay");
    Salon salon{game};
    game.wait(1);
    salon.scene.chooseGround(5);
    for (int i = 0; i < 3; i++) salon.tap(salon.scene.tabs[i]->parent());
    EXPECT_EQ(salon.scene.ground->picture, salon.scene.grounds[0]) << "its tab goes back to the first wall";
    Vec2 place = salon.scene.nails[2]->position();
    salon.tap(salon.scene.skin);
    EXPECT_NE(salon.scene.nails[2]->position(), place) << "it is ticklish";
    game.wait(1);
    EXPECT_NEAR(distance(salon.scene.nails[2]->position(), place), 0, 0.01f);
    game.drag(place, place + Vec2{0, 1.5f});  // who strokes a nail wants to paint it, too
    game.wait(1);
    ASSERT_TRUE(salon.scene.nail);

    game.drag(salon.choice(3), salon.scene.nail);
    EXPECT_GT(salon.painted(), 0) << "a finger that dips into a paint takes it along";
    salon.scribble();
    int all = salon.painted();
    EXPECT_GT(all, 40000);
    game.drag(findObject("EraserTool"), salon.scene.nail);  // or tapped first
    EXPECT_LT(salon.painted(), all);
    for (int tab : {1, 2}) {
        salon.openTool(tab);
        salon.tap(salon.choice(1));
        salon.scribble();
    }
    for (int tab = 3; tab < 8; tab++) {
        salon.openTool(tab);
        salon.tap(salon.choice(0));
        game.drag(salon.choice(1), salon.scene.nail);  // a hand pulls it onto the nail
        game.wait(0.6f);
        auto kind = static_cast<DecorationType>(tab == 3 ? 0 : tab == 4 ? 3 : tab == 5 ? 2 : tab == 6 ? 1 : 4);
        auto things = salon.scene.nail->things(kind);
        ASSERT_EQ(things.size(), tab == 3 ? 1u : 2u) << tab;
        if (tab == 3) {
            things[0]->object().setLocalScale(1.5f);
            salon.tap(salon.choice(2));
            EXPECT_EQ(salon.scene.nail->things(kind).at(0)->object().localScale().x, 1.5f) << "another pattern, of the same size";
            salon.tools.take(33);
            game.wait(0.1f);
            EXPECT_TRUE(salon.scene.nail->things(kind).empty()) << "the last button takes it off";
            continue;
        }
        game.drag(things[1], things[1]->position() + Vec2{3, 0});
        game.wait(0.1f);
        EXPECT_EQ(salon.scene.nail->things(kind).size(), 1u) << "beside the nail it is gone";
    }
    // What costs smileys has to be bought first, once.
    salon.openTool(5);
    auto dear = salon.choice(14);
    salon.tools.palettes.at(5)->reveal(14);
    game.wait(1.2f);
    int smileys = GameManager::instance->gameData.TotalSmiley;
    salon.tap(dear);
    EXPECT_EQ(salon.scene.nail->things(DecorationType::sticker).size(), 1u);
    salon.tap(findObject("Buy"));
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys - 2);
    game.wait(1);
    salon.tap(dear);
    EXPECT_EQ(salon.scene.nail->things(DecorationType::sticker).size(), 3u);
    EXPECT_EQ(GameManager::instance->gameData.TotalSmiley, smileys - 2);

    salon.openTool(9);
    salon.tap(salon.choice(1));
    auto cover = findObject("Cover");
    auto star = cover->get<Sprite>()->picture;
    game.tap(salon.choice(1));
    EXPECT_EQ(cover->position(), salon.scene.nail->position()) << "it lies there already";
    game.tap(salon.choice(0));
    EXPECT_EQ(cover->get<Sprite>()->picture, star) << "first this one goes";
    game.wait(1);
    EXPECT_NE(cover->get<Sprite>()->picture, star);
    auto before = salon.scene.nail->surface->seenTexture.copy();
    salon.scribble();
    auto after = salon.scene.nail->surface->seenTexture;
    EXPECT_EQ(before.at(3, 3), after.at(3, 3)) << "paint only comes through the holes";
    EXPECT_NE(before.at(109, 270), after.at(109, 270));
    game.drag(findObject("Flap"), salon.scene.nail->position() + Vec2{0, 4.2f});  // or tapped
    game.wait(0.5f);
    EXPECT_FALSE(findObject("Cover")) << "it comes off by its flap";
    salon.tap(findObject("WholeHand"));
    game.wait(1);

    salon.tap(salon.scene.nails[0]);
    game.wait(1);
    salon.openTool(8);
    salon.tap(salon.choice(1));
    game.tap(findObject("Sheet"));
    game.wait(1);
    EXPECT_EQ(salon.painted(), 218 * 383);
    for (int i = 0; i < 2; i++, game.wait(0.2f)) onBackKey();
    game.wait(1);
    ASSERT_TRUE(isOpen("ZadEvezUraveGamePlay")) << "a second quick press does not throw the hand away";

    salon.tap(findObject("PhotoButton"));
    game.waitFor([&] { return salon.scene.photoPanel->object().isShown(); });
    for (int i : {1, 2}) {
        salon.scene.photoPanel->openPalette(i);
        game.wait(0.5f);
        salon.tap(salon.scene.photoPanel->palettes[i]->getBelow<Button>());
    }
    auto& panel = *salon.scene.photoPanel;
    game.drag(Ref<Object>(panel.stickerChoices->object().children()[1]), Vec2{-1.8f, 1});
    EXPECT_EQ(panel.pages[0]->child("Stickers")->children().size(), 2u) << "a hand pulls it onto the photograph";
    Ref<Object> sticker = panel.pages[0]->child("Stickers")->children().back();
    game.drag(sticker, Vec2{-3.4f, -1});
    EXPECT_NEAR(sticker->position().x, -3.4f, 0.8f) << "and moves it about there";
    auto ticked = [&] {
        std::vector<bool> all;
        for (auto& one : panel.palettes[0]->allBelow<Button>(true)) all.push_back(one->object().child("Chosen")->isShown());
        return std::ranges::find(all, true) - all.begin();
    };
    auto first = ticked();
    panel.chooseGround(6);
    game.tap(findObject("PageOn"));
    EXPECT_FALSE(findObject("KeepPhoto")->get<Collider>()->isWorking()) << "not before the page was seen";
    game.wait(0.6f);
    EXPECT_EQ(ticked(), (first + 1) % 8) << "each page tells its own";
    game.drag(Vec2{-3, -2.5f}, Vec2{-0.5f, -2.4f});  // or by its button
    game.wait(0.6f);
    EXPECT_EQ(ticked(), 6);
    for (int i = 0; i < 3; i++) salon.tap(findObject("KeepPhoto"));
    EXPECT_EQ(savedPictures(nailGallery).size(), 1u) << "the same picture is kept once";
    game.wait(2);
    std::filesystem::path shared;
    auto sharer = std::exchange(share, [&](auto& what, auto) { shared = what.picture; });
    salon.tap(findObject("Share"));
    EXPECT_TRUE(shared.empty());
    auto& question = GrownUpPopup::instance->viewEquation->text;
    for (char digit : std::to_string(question.at(0) - '0' + question.at(4) - '0')) GrownUpPopup::instance->typeDigit(digit - '0');
    game.wait(2);
    share = sharer;
    EXPECT_TRUE(fileExists(shared));
    EXPECT_EQ(std::filesystem::status(shared.parent_path()).permissions(), std::filesystem::perms::owner_all)
        << "no other user of the computer reads it";
    removeFile(shared);
    for (int i = 0; i < 2; i++, game.wait(0.2f)) onBackKey();
    game.wait(1);
    ASSERT_TRUE(isOpen("ZadEvezUraveGamePlay")) << "a second quick press only closes the panel";
    onBackKey();
    game.waitFor("ZadEvezUraveMainMenu");
    game.wait(3);
    salon.tap(findObject("Album"));
    game.tap(PictureGallery::instance->pictures.at(0));
    PictureGallery::instance->deleteSelectedImage();
    EXPECT_TRUE(savedPictures(nailGallery).empty());
    for (int i = 0; i < 2; i++, game.wait(0.6f)) onBackKey();
    EXPECT_FALSE(MainMenu::instance->newestPicture->picture) << "it no longer hangs in the salon";
}

TEST(NailDesign, TheHandHelpsWithWhateverToolIsOpen) {
    constexpr int tools = 10;
    for (int tab = 0; tab <= tools; tab++) {
        SCOPED_TRACE(tab);
        Play game("ZadEvezUraveGamePlay");
        Salon salon{game};
        game.wait(1);
        salon.tap(salon.scene.nails[2]);
        game.wait(1);
        tab < tools ? salon.openTool(tab) : salon.tap(findObject("EraserTool"));
        Ref<Object> done = findObject("WholeHand");
        for (int touches = 0; touches < 3 && salon.scene.help->next().thing != done; touches++) {
            game.tap(salon.scene.help->next().thing->position());
            game.wait(1.5f);
        }
        EXPECT_TRUE(salon.scene.nail->isDecorated());
        EXPECT_EQ(salon.scene.help->next().thing, done);
    }
}

TEST(NailDesign, RingsGoFromFingerToFingerAndIntoTheBin) {
    Play game("ZadEvezUraveGamePlay");
    Salon salon{game};
    game.wait(1);
    salon.tap(salon.scene.tabs[3]->parent());
    auto choices = findObject("Rings")->child(0);
    for (int i : {0, 1}) salon.tap(choices->child(i));
    auto ring = salon.scene.places[1]->getBelow<Ring>();
    ASSERT_TRUE(ring) << "the second one goes to the next finger";
    game.drag(choices->child(2), salon.scene.nails[4]->position() - Vec2{0, 1.5f});
    EXPECT_TRUE(salon.scene.places[4]->getBelow<Ring>()) << "a hand pulls it onto its finger";
    salon.tap(ring);
    game.drag(findObject("RingSize"), findObject("RingSize")->position() + Vec2{0.9f, 0});
    EXPECT_GT(ring->size, 1.2f);
    game.drag(ring, salon.scene.nails[3]->position() - Vec2{0.5f, 1.5f});
    game.wait(0.5f);
    EXPECT_EQ(ring->object().parent(), salon.scene.places[3]);
    game.drag(ring, Vec2{-4.5f, 2.5f});
    game.wait(0.5f);
    ASSERT_TRUE(ring);
    EXPECT_EQ(ring->object().parent(), salon.scene.places[3]) << "beside the hand it goes back to its finger";
    EXPECT_FALSE(findObject("RingBin"));
    game.press(ring);
    game.moveTo(findObject("RingBin"));
    game.lift();
    game.wait(0.5f);
    EXPECT_FALSE(ring);
    EXPECT_FALSE(findObject("RingSize"));

    game.tap(salon.scene.nails[2]);
    game.tap(findFirst<Ring>()->position());
    game.wait(0.3f);
    EXPECT_LT(salon.scene.guestHand->position().y, -9) << "a touch on a ring does not hold the hand that leaves";
}

TEST(NailDesign, KeepsAPaintedHandAsALevelForThoseWhoMakeThem) {
    Play game("ZadEvezUraveGamePlay", [] { settings.set("ISGAMEDESIGNMODE", 1); });
    Salon salon{game};
    game.wait(1);
    salon.tap(salon.scene.nails[1]);
    game.wait(1);
    salon.openTool(2);
    salon.tap(salon.choice(1));
    salon.scribble();
    salon.openTool(4);
    salon.tap(salon.choice(2));
    auto sticker = salon.scene.nail->things(DecorationType::whiteSticker).at(0);
    salon.tools.colourSlider->value = 0.25f;
    salon.tools.colourThing();
    sticker->object().setLocalPosition({0.5f, -0.25f});
    salon.tap(findObject("WholeHand"));
    game.wait(1);
    salon.tap(findObject("KeepLevel"));

    std::string level;
    for (auto& file : std::filesystem::directory_iterator(dataFolder()))
        if (file.path().filename().string().starts_with("leveldata")) level = *readFile(file.path());
    EXPECT_TRUE(
        level.starts_with(R"({"characterNumber":0,"fdata":[{"nailNumber":1,"colorType":"","colorIndex":0,"data":[]},)"
                          R"({"nailNumber":2,"colorType":"gradent","colorIndex":13,"data":[{"indexNumber":2,)"
                          R"("itemType":"WHITESTICKER","colorIndex":84,"size":1.0,"position":{"x":0.5,"y":-0.25,"z":0}}]})"))
        << level;
}

}  // namespace nail_salon
