#include "engine/repertoire.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/animator.h"
#include "engine/content.h"
#include "engine/sprite.h"
#include "engine/test_folder.h"

namespace {

TEST(Repertoire, WhatAKeySwitchesStaysAsTheSceneHasItUntilThen) {
    TestFolder content;
    std::filesystem::create_directories(content / "scenes/nest");
    std::ofstream(content / "scenes/nest/nest.movements.txt") << "hatch 1 stay\n    0.5  Chick.shown=yes Egg.picture=shell\n";
    std::ofstream(content / "scenes/nest/Nest.xml")
        << R"(<scene><object name="Nest"><Animator movements="nest"/><object name="Chick" shown="no"/>
              <object name="Egg"><Sprite/></object></object></scene>)";
    setContentFolder(content.path);
    openScene("Nest");
    game::step();
    auto nest = findObject("Nest"), chick = nest->child(0), egg = nest->child(1);
    nest->get<Animator>()->play("hatch");
    auto isHatched = [&] { return std::pair(chick->isShown(), egg->get<Sprite>()->picture == Picture("shell")); };
    for (int i = 0; i < 25; i++) game::step();
    EXPECT_EQ(isHatched(), std::pair(false, false));
    for (int i = 0; i < 10; i++) game::step();
    EXPECT_EQ(isHatched(), std::pair(true, true));
    game::reset();
    setContentFolder({});
}

}  // namespace
