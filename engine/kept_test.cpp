/*
 * Counts how often a component is asked to keep its state while the game is stepped, touched,
 * paused and reset. Sixty steps make a second, and pagesIn() starts its count anew, so each number
 * covers just the seconds it let pass.
 */
#include "engine/kept.h"

#include <gtest/gtest.h>

#include "engine/game.h"
#include "engine/test_folder.h"
#include "engine/touch.h"

namespace kept_test {

class Diary : public Component, public Kept {
public:
    COMPONENT(Diary, Component)
    static inline int pages = 0;
    void keep() override { pages++; }
};

/// Lets so many seconds pass, and returns how often was kept what the scene has.
int pagesIn(int seconds) {
    Diary::pages = 0;
    for (int i = 0; i < seconds * 60; i++) game::step();
    return Diary::pages;
}

TEST(Kept, IsAskedWhileAChildPlaysAndWhenItMayBeTheLastChance) {
    TestFolder folder;
    game::reset();
    createObject("Desk")->add<Diary>();
    pagesIn(60);
    EXPECT_EQ(pagesIn(60), 0) << "nobody plays";

    input::fingerDown(0, {500, 500});
    EXPECT_GT(pagesIn(9), 0) << "in the middle of a gesture, too";
    input::fingerUp(0);
    EXPECT_GT(pagesIn(9), 0);
    EXPECT_GT(pagesIn(15), 0) << "what it has begun goes on by itself";
    EXPECT_EQ(pagesIn(60), 0);

    // Pausing asks at once, without a step; the count was 0 after the quiet minute before.
    game::pause(true);
    EXPECT_EQ(Diary::pages, 1);
    game::pause(false);
    Diary::pages = 0;
    game::reset();
    EXPECT_EQ(Diary::pages, 1) << "the end of its scene";
    // The desk went with its scene, so nothing is left to ask.
    EXPECT_EQ(pagesIn(60), 0);
}

}  // namespace kept_test
