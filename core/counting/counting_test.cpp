#include "core/counting/counting.h"

#include <gtest/gtest.h>

#include "core/player/saved_game.h"
#include "engine/audio.h"
#include "engine/collider.h"
#include "engine/play.h"
#include "engine/text.h"

namespace counting {

class PairCloud : public NumberCloud {
public:
    COMPONENT(PairCloud, NumberCloud)
    bool isRight() const override { return count() == 2; }
    int timesChosen = 0, timesRefused = 0;

protected:
    void chosen() override { timesChosen++; }
    void refused() override { timesRefused++; }
};

TEST(Counting, ANumberIsSeenUntilTheNextOneComesThere) {
    Play game("AppleBaskets", [] { SavedGame::save({.isSoundOn = true}); });
    std::vector<std::string> heard;
    mixer.setListener([&](auto& clip) { heard.push_back(clip.name()); });
    auto seen = [&] {
        std::string numbers;
        for (auto& one : game.all<CountedNumber>())
            if (boundsOf(one->object()).size().x > 0.1f) numbers += one->object().getBelow<Text>()->text;
        return numbers;
    };
    countAloud(1, {0, 0});
    game.wait(0.5f);
    EXPECT_EQ(seen(), "1");
    EXPECT_EQ(heard, std::vector<std::string>{"words/1"});
    countAloud(2, {0.5f, 0});
    countAloud(3, {3, 0});
    game.wait(0.3f);
    EXPECT_EQ(seen(), "23");
    game.wait(1.5f);
    EXPECT_TRUE(game.all<CountedNumber>().empty());
    mixer.setListener({});
}

TEST(Counting, ACloudThatShookCanBeTouchedAgainUntilItIsTheRightOne) {
    Play game("AppleBaskets");
    Picture apple("noto:red-apple 1");
    auto cloud = createObject("Cloud")->add<Sprite>()->object().add<Box>()->object().add<PairCloud>();
    cloud->fill(3, apple);
    cloud->pressed();
    game.wait(0.3f);
    EXPECT_TRUE(cloud->get<Box>()->isOn());
    cloud->pressed();
    cloud->clear();
    game.wait(1 / 60.f);
    cloud->fill(2, apple);  // while it still shakes
    cloud->pressed();
    game.wait(0.3f);
    EXPECT_FALSE(cloud->get<Box>()->isOn());
    EXPECT_EQ(cloud->timesRefused, 2);
    EXPECT_EQ(cloud->timesChosen, 1);
}

}  // namespace counting
