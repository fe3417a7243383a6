#include "games/dressup/nail_salon/main_menu/main_menu.h"

#include <gtest/gtest.h>

#include <set>

#include "core/pictures/gallery.h"
#include "core/splash/splash_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/window.h"
#include "games/dressup/nail_salon/free_design.h"
#include "games/dressup/nail_salon/match_menu/match_menu.h"

namespace nail_salon {

TEST(NailSalonMenu, EachGuestHoldsOutAHandOfItsOwn) {
    for (int guest : {1, 2, 3, 4, 5, 6, 0}) {
        Play game("ZadEvezUraveMainMenu");
        auto& menu = *MainMenu::instance;
        game.wait(2);
        if (guest != chosenGuest) game.drag(menu.guestButtons[guest], Vec2{-0.7f, 0});  // or tapped
        game.wait(guest == 3 ? 0.7f : 2.5f);                                            // who still walks in answers, too
        guest == 3 ? game.tap(menu.guests[3]) : game.tap(menu.paw);
        game.waitFor("ZadEvezUraveGamePlay");
        game.wait(1);
        EXPECT_EQ(FreeDesign::instance->nails.size(), guest == 0 ? 5u : 4u);
        onBackKey();
        game.waitFor("ZadEvezUraveMainMenu");
    }
}

TEST(NailSalonMenu, PicturesHangOnALineAndLeanToBothSides) {
    Play game("ZadEvezUraveMatchMenu", [] {
        for (int i = 0; i < 3; i++) savePicture(Texture(540, 630, {255, 200, 200, 255}), nailGallery, PictureNames::dayFirst);
    });
    for (bool isByKey : {false, true}) {
        game.wait(1);
        game.tap(findObject("AlbumButton"));
        game.waitFor("ZadEvezUraveGallery");
        game.wait(0.1f);
        game.waitFor([] { return !PictureGallery::instance->loading->isShown(); });
        game.wait(0.5f);  // until the last one hangs still
        auto& cards = PictureGallery::instance->pictures;
        ASSERT_EQ(cards.size(), 3u);
        for (int i = 0; i < 3; i++) EXPECT_EQ(cards[i]->swing->state(), i % 2 ? "left" : "right");
        game.tap(cards[1]);
        EXPECT_TRUE(PictureGallery::instance->previewPanel->isShown());
        onBackKey();
        game.wait(0.5f);
        isByKey ? onBackKey() : game.tap(PictureGallery::instance->wall->child("Back"));
        game.waitFor("ZadEvezUraveMatchMenu");
    }
}

TEST(NailSalonMenu, ASliderTurnsThePagesOfHands) {
    Play game("ZadEvezUraveMatchMenu");
    game.wait(1);
    auto slider = game.first<PageSlider>();
    auto& list = *slider->list;
    auto last = static_cast<float>(slider->pages - 1);  // a phone has fewer
    game.drag(slider->knob->position(), slider->position() + Vec2{3, 0});
    game.wait(1);
    EXPECT_LT(list.place(), (0.5f - last) * list.step);
    game.drag(Vec2{-3, 0}, Vec2{3, 0});
    game.wait(1);
    EXPECT_NEAR(slider->value, (last - 1) / last, 0.1f) << "it has followed before the list lies still";
    game.wait(1);
    EXPECT_NEAR(list.place(), (1 - last) * list.step, 0.01f) << "it rests where a page begins";
}

TEST(NailSalonMenu, AFoldedPhoneStillShowsAllHands) {
    Play game("ZadEvezUraveMatchMenu", [] { setScreenWidth(2400); });
    for (float width : {1440.f, 2400.f}) {
        game.wait(1);
        setScreenWidth(width);
        game.wait(1);
        auto& list = *MatchMenu::instance->list;
        std::set<int> seen;
        for (int page = 0; page < game.first<PageSlider>()->pages; page++) {
            list.scrollTo(-list.step * static_cast<float>(page), 0.2f);
            game.wait(1);
            for (auto& card : game.all<LevelCard>()) {
                Rect box = card->get<Collider>()->bounds();
                if (mainCamera()->view().holds(box.min) && mainCamera()->view().holds(box.max)) seen.insert(card->level);
            }
        }
        EXPECT_EQ(seen.size(), levels().size()) << "on a screen " << width << " wide";
    }
}

TEST(NailSalonMenu, TheOpeningLeadsToTheGames) {
    Play game("NailSalonOpening");
    game.wait(1);
    EXPECT_EQ(findObject("Version")->get<Text>()->text, "V-" + appVersion());
    game.waitFor("newsubmenuandroid", 3);
}

TEST(NailSalonMenu, AnyChildFindsItsWay) {
    for (auto scene : {"ZadEvezUraveMainMenu", "ZadEvezUraveMatchGamePlay"}) childPlays(scene, 100);
}

}  // namespace nail_salon
