#include "games/dressup/nail_salon/main_menu/main_menu.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/dressup/nail_salon/hand_item_selector.h"

namespace nail_salon {

TEST(NailSalonMenu, EachGuestHoldsOutAHandOfItsOwn) {
    for (int guest : {1, 2, 3, 4, 5, 6, 0}) {
        Play game("ZadEvezUraveMainMenu");
        auto& menu = *MainMenu::instance;
        game.wait(2);
        if (guest != SELECTEDCHARACTER) game.tap(menu.walkCharButtonList[guest]);
        game.wait(2.5f);
        game.tap(menu.paw);
        game.waitFor("ZadEvezUraveGamePlay");
        game.wait(1);
        EXPECT_EQ(HandItemSelector::instance->nails.size(), guest == 0 ? 5u : 4u);
        onBackKey();
        game.waitFor("ZadEvezUraveMainMenu");
    }
}

}  // namespace nail_salon
