#include "petcare/mud_room/playing_corner/playing_corner.h"

#include "core/world/region_test.h"

namespace playing_corner {
namespace {

using mud_room::MudPet;

struct PlayingCorner : Region {
    PlayingCorner() : Region("MudRoom", "PlayingCorner") {}
    Ref<MudPet> pet = findFirst<MudPet>();
    void bring(float x) {
        pet->lieAt({middle + x, -2.5f});
        look(2);
    }
    std::vector<Ref<Photo>> photos() const { return findAll<Photo>(); }
};

}  // namespace

TEST_F(PlayingCorner, APetPlaysWithWhatItGets) {
    bring(-1.6);
    for (auto [name, state] : {std::pair{"Shelf/Place1/Ball", "ball"},
                               {"Shelf/Place2/Teddy", "teddy"},
                               {"Shelf/Place3/Stacker", "staking"},
                               {"Shelf/Place4/Racer", "car"}}) {
        auto toy = thing(name);
        game.drag(toy, pet);
        game.wait(0.7f);
        EXPECT_EQ(pet->reaction(), state);
        game.waitFor([&] { return pet->isFree(); }, 8);
        game.wait(2);
        EXPECT_FALSE(toy->get<Movable>()->isFalling()) << name;
        game.drag(toy, Vec2{middle + 4, -3.9f});
    }
}

TEST_F(PlayingCorner, TheMuddyPetHangsOnTheWall) {
    bring(-2);
    pet->getDirty();
    game.wait(0.5f);
    auto camera = thing("Camera")->position() + Vec2{0, 1.6f};
    for (int i = 0; i < 4; i++) {
        game.tap(camera);
        game.wait(0.4f);
        game.tap(camera);
        game.wait(4.5f);
    }
}

}  // namespace playing_corner
