#include "core/game_manager/game_manager.h"
#include "games/arcade/party/party_test.h"

TEST(PartyGames, TheCountDownTakesFourSeconds) {
    Play play("FireCrackerTwoPlayer");
    auto game = play.first<PartyManager>();
    play.tap(game->screens->selectionPanel->child("TwoPlayers"));
    game->getGoing();
    for (std::string number : {"3", "2", "1"}) {
        EXPECT_EQ(game->screens->countText->text, number);
        EXPECT_FALSE(game->screens->whistle->isActive());
        play.wait(1);
    }
    play.wait(0.1f);
    EXPECT_TRUE(game->screens->whistle->isActive());
    play.wait(1);
    EXPECT_FALSE(game->screens->timer->isActive());
}

/// After the child has chosen another picture in the settings.
PartyScreens& playAgain(Play& play) {
    auto before = play.first<PartyManager>();
    before->beginAgain();
    play.waitFor([&] { return !before && play.first<PartyManager>(); });
    play.wait(0.1f);
    return *play.first<PartyManager>()->screens;
}

TEST(PartyGames, ThePhotoOrElseTheChosenFriendPlaysAgainstAnother) {
    Play play("FireCrackerTwoPlayer");
    for (int id = 0; id < 8; id++) {
        GameManager::instance->gameData.playerChosenIconId = id;
        auto& screens = playAgain(play);
        EXPECT_EQ(screens.twoPlayerImage->picture, screens.avatars.at(id));
        EXPECT_NE(screens.twoPlayerImage->picture, screens.opponentFace->picture);
        EXPECT_TRUE(screens.avatars.at(id).name().starts_with(play.first<PartyManager>()->playerFriends[0]->figureName()));
    }
    Texture(40, 40, {200, 30, 0, 255}).writePng(dataFolder() / "ProfilePic.png");
    Texture photo = playAgain(play).onePlayerImage->picture.texture();
    EXPECT_EQ(photo.at(20, 20).r, 200);
    EXPECT_EQ(photo.at(1, 1).a, 0) << "it is cut out round";
}

TEST(PartyGames, ASecondQuickTapOnTheChoiceSkipsNoLesson) {
    Play play("BugSmasher_TwoPlayers");
    auto& screens = *play.first<PartyManager>()->screens;
    for (int taps = 0; taps < 2; taps++) {
        input::fingerDown(1, mainCamera()->toScreen({-1, 0.4f}));
        play.wait(0.1f);
        input::fingerUp(1);
        play.wait(0.1f);
    }
    EXPECT_FALSE(screens.selectionPanel->isShown());
    EXPECT_TRUE(screens.startPanel->isShown());
}

TEST(PartyGames, WhoTriesTheLessonIsSoonShownTheButtonThatBeginsTheGame) {
    Play play("FeedingAnimal");
    auto& screens = *play.first<PartyManager>()->screens;
    play.tap(screens.selectionPanel->child("TwoPlayers"));
    play.wait(1);
    play.tap(Vec2{-2.6f, -1.6f});
    play.waitFor([&] { return screens.help->isShown(); }, 2.5f);
    play.tap(screens.help->tap->position());
    EXPECT_FALSE(screens.startPanel->isShown());
}

TEST(PartyGames, TheHandStaysWithWhatHasJustCome) {
    Play play("BugSmasher_TwoPlayers");
    auto& hand = beginParty(play, false)->screens->help->tap;
    int hands = 0;
    for (int time = 0; time < 400; time++) {
        Vec2 before = hand->position();
        play.wait(0.1f);
        hands += distance(before, hand->position()) > 0.5f;
    }
    EXPECT_LT(hands, 8) << "in 40 seconds";
}

struct PartyHint : testing::TestWithParam<const char*> {};

TEST_P(PartyHint, ShowsWhoeverHasPlayedLastWhatBringsAPoint) {
    for (int side : {0, 1}) {
        Play play(GetParam());
        auto game = beginParty(play, false);
        play.tap(Vec2{side == 0 ? -1.2f : 1.2f, 3.2f});
        float before = game->points[side];
        auto& hand = game->screens->help->tap;
        for (int tries = 0; tries < 5 && game->points[side] == before; tries++) {
            play.waitFor([&] { return hand->isShown(); }, 20);
            bool isHolding = hand->get<TappingHand>()->isHolding();
            play.press(hand->position());
            play.wait(isHolding ? 2 : 0.1f);
            play.lift();
            play.wait(2);
        }
        EXPECT_GT(game->points[side], before) << "side " << side;
    }
}
INSTANTIATE_TEST_SUITE_P(Games, PartyHint,
                         testing::Values("BugSmasher_TwoPlayers", "FeedingAnimal", "FireCrackerTwoPlayer", "FruitNinja_TwoPlayer",
                                         "HappyMrsChicken", "HippoGame"));
