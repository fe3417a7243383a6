/*
 * Checks the saved form against bytes written by hand, then against damage, and at last
 * `SavedGame`, which keeps that form in a file. `bytes` turns the written notation into a stream
 * and `header` opens the handmade records; their library number 2 lacks the checksum mark, so they
 * are read without one. `played` fills a record with awkward values for round trips. The tests of
 * `SavedGame` each work in a `TestFolder` of their own.
 */
#include "core/player/saved_form.h"

#include <gtest/gtest.h>

#include <fstream>

#include "core/player/saved_game.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/test_folder.h"
#include "engine/test_kill.h"
#include "engine/test_mutations.h"

namespace {

/// Bytes by hand: `0c 02000000` are hexadecimal, 'text' is its length and itself.
std::string bytes(std::string_view written) {
    std::string all;
    for (size_t i = 0; i < written.size();) {
        if (written[i] == '\'') {
            size_t end = written.find('\'', i + 1);
            // One byte of length, which is the whole of it for texts up to 127 bytes.
            all += static_cast<char>(end - i - 1);
            all += written.substr(i + 1, end - i - 1);
            i = end + 1;
        } else if (written[i] == ' ') {
            i++;
        } else {
            all += static_cast<char>(std::stoi(std::string(written.substr(i, 2)), nullptr, 16));
            i += 2;
        }
    }
    return all;
}

const std::string header =
    "00 01000000 ffffffff 01000000 00000000 0c 02000000 'App, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null'";

GameData played() {
    GameData data;
    data.timesPlayed = 300;
    data.isMusicOn = true;
    data.playerName = "Zoë";
    // -1 sets every bit and `1 << 30` a single one in the highest byte, so a wrong width or order
    // would show.
    data.numberOfStickerToShow = {1, -1, 1 << 30};
    data.isPresentInScene.assign(60, true);
    data.tShirtIsLocked = {false, true};
    data.shoeIsLocked = {true};
    data.shopData = std::string(20'000, 's');  // its length takes three bytes
    data.levelNumberDressMatchingForGirl = -2;
    return data;
}

}  // namespace

TEST(SavedForm, IsThePublishedOneByteForByte) {
    GameData data;
    // Two different bytes, so that their order shows: 02 01 00 00.
    data.timesPlayed = 0x0102;
    data.isRateUs = true;
    data.playerName = "Kim";
    data.numberOfStickerToShow = {7, -1};
    data.isPresentInScene = {true, false};
    data.hatIsLocked = {true, true, false};
    data.levelNumberDressMatchingForGirl = 5;

    // i and b are plain numbers and truths, t texts, I and B rows of them, L lists that grow.
    std::string_view kinds = "ibiibbbbbttibbbiittbiiiibIiiiiBIIibBiiiiiiiiibLLLtii";
    // In hexadecimal this is 34, the count that follows 'GameData' below.
    ASSERT_EQ(kinds.size(), 52u);
    std::string kindCodes, more;
    for (char kind : kinds) {
        kindCodes += kind == 't' ? "01" : kind == 'L' ? "03" : kind == 'I' || kind == 'B' ? "07" : "00";
        // Texts have no detail, lists name their class, and rows have the code of their elements.
        more += kind == 't' ? "" : kind == 'L' ? "'List`1[[Boolean]]'" : kind == 'i' || kind == 'I' ? "08" : "01";
    }
    // Things are numbered as they are met: 'Kim' is 3, the two rows are 4 and 5, the hat list is 6
    // and its row, numbered last, 7. Empty fields are 0a and use up no number.
    std::string expected =
        header +
        "05 01000000 'GameData' 34000000"
        "'timesPlayed' 'isRateUs' 'language' 'balloonSize' 'isPressHoldOff' 'isMusicOn' 'isSoundOn' 'isMute' 'isRateUsNever'"
        "'playerName' 'playerNameDateOfBirth' 'playerChosenIconId' 'loadingMainmenuNotForVeryFirstTime'"
        "'isSceneDownloadComplete' 'dontDownloadScene' 'phaseDownloadCount' 'inHouseAdNumber' 'inHouseFileId' 'inHouseAdURL'"
        "'isInHouseAdClicked' 'coloringPageNumber' 'currentImageIndex' 'currentLevelIndex' 'currentLevelId'"
        "'dataIsSavedForPhase4' 'numberOfStickerToShow' 'avalableToppinsCount' 'avalableTicketCount'"
        "'totalNumberOfActiveToy' 'totalNumberOfActiveToyInitial' 'isPresentInScene' 'selectedItemNo' 'avalableDressCount'"
        "'avalableObjectsCount' 'isRewardAssetsDownloaded' 'showRewardNotification' 'rewardCollectCount' 'bathroomProgress'"
        "'cupcakeroomProgress' 'bedroomProgress' 'dressroomProgress' 'toyroomProgress' 'kitchenroomProgress' 'henSize'"
        "'TotalSmiley' 'isDataUpdatedForPhase2' 'tShirtIsLocked' 'hatIsLocked' 'shoeIsLocked' 'shopData'"
        "'levelNumberDressMatchingForBoy' 'levelNumberDressMatchingForGirl'" +
        kindCodes + more +
        "02000000"
        "02010000 01 00000000 00000000 00 00 00 00 00"     // up to isRateUsNever
        "06 03000000 'Kim' 0a 00000000 00 00 00"           // up to dontDownloadScene
        "00000000 00000000 0a 0a 00"                       // up to isInHouseAdClicked
        "00000000 00000000 00000000 00000000 00"           // up to dataIsSavedForPhase4
        "09 04000000 00000000 00000000 00000000 00000000"  // up to totalNumberOfActiveToyInitial
        "09 05000000 0a 0a 00000000 00 0a"                 // up to showRewardNotification
        "00000000 00000000 00000000 00000000 00000000 00000000 00000000 00000000 00000000 00"
        "0a 09 06000000 0a 0a 00000000 05000000"
        "0f 04000000 02000000 08 07000000 ffffffff"
        "0f 05000000 02000000 01 01 00"
        "04 06000000 'List`1[[Boolean]]' 03000000 '_items' '_size' '_version' 07 00 00 01 08 08 09 07000000 03000000 03000000"
        "0f 07000000 03000000 01 01 01 00"
        "0b";
    // The checksum is taken from its first place, 18, and both copies of it become the plain 2.
    // The loop ends because a checksum has its mark set, which 2 has not.
    std::string saved = toSavedForm(data), checksum = saved.substr(18, 4);
    for (size_t at; (at = saved.find(checksum)) != saved.npos;) saved.replace(at, 4, bytes("02000000"));
    EXPECT_EQ(saved, bytes(expected));
    EXPECT_EQ(fromSavedForm(toSavedForm(data)), data);
}

TEST(SavedForm, IsReadByNameWhateverWroteIt) {
    // Fewer members in another order, one that is gone since, a text used twice, a list with room to grow, a second
    // list that does not describe its class again, and what an older, longer file left behind the end.
    GameData data = fromSavedForm(
        bytes(header + "05 01000000 'GameData' 07000000 'inHouseAdURL' 'gone' 'shopData' 'hatIsLocked' 'shoeIsLocked' "
                       "'selectedItemNo' 'language'"
                       "01 00 01 03 03 07 00 08 'L' 'L' 08 08 02000000"
                       "06 05000000 'same' 01000000 09 05000000 09 06000000 09 07000000 0a 03000000"
                       "04 06000000 'L' 03000000 '_items' '_size' '_version' 07 00 00 01 08 08 09 08000000 01000000 09000000"
                       "01 07000000 06000000 09 08000000 02000000 00000000"
                       "0f 08000000 04000000 01 01 00 00 00 0b 05 01000000"));
    GameData expected;
    expected.inHouseAdURL = expected.shopData = "same";
    // Both lists refer to row 8, whose four places are 1 0 0 0: `_size` 1 makes it {true}, `_size`
    // 2 {true, false}.
    expected.hatIsLocked = {true};
    expected.shoeIsLocked = {true, false};
    expected.language = 3;
    EXPECT_EQ(data, expected);
}

TEST(SavedForm, NoDamageIsTakenAsTheTruth) {
    GameData data = played();
    ASSERT_EQ(fromSavedForm(toSavedForm(data)), data);
    data.shopData = "{}";  // short, so that most damage hits the form
    std::string good = toSavedForm(data);
    forMutations(good, 5000, [&](const std::string& damaged) {
        // What comes behind the end belongs to nobody.
        if (damaged.starts_with(good)) return;
        EXPECT_ANY_THROW(fromSavedForm(damaged));
    });
    // The end record is the last byte, so every shorter piece lacks it and runs out while being
    // read.
    for (size_t length = 0; length < good.size(); length++) EXPECT_ANY_THROW(fromSavedForm(good.substr(0, length))) << length;
}

TEST(SavedForm, WithoutAChecksumHoldsOnlyWhatGamesCanLeave) {
    auto record = [](std::string_view member, std::string_view value) {
        return bytes(header + "05 01000000 'GameData' 01000000 '" + std::string(member) + "' 00 08 02000000" +
                     std::string(value) + "0b");
    };
    // With the lowest byte first, 39 is 57, ffffffff is -1 and 63 is 99. The last two are well
    // formed, so it is their value that gets them refused.
    EXPECT_EQ(fromSavedForm(record("TotalSmiley", "39000000")).TotalSmiley, 57);
    EXPECT_ANY_THROW(fromSavedForm(record("TotalSmiley", "ffffffff")));
    EXPECT_ANY_THROW(fromSavedForm(record("language", "63000000")));
}

TEST(SavedGame, FallsBackOnTheLastGoodRecord) {
    TestFolder folder;
    EXPECT_EQ(SavedGame::load(), GameData());
    GameData data = played();
    SavedGame::save(data);
    // This leaves the first record as the last copy, which is what is found once the file itself
    // is rubbish.
    data.timesPlayed++;
    SavedGame::save(data);
    EXPECT_EQ(SavedGame::load(), data);

    setLogListener([](auto) {});
    std::ofstream(folder / "savedGame.dat") << "rubbish";
    EXPECT_EQ(SavedGame::load(), played());
    setLogListener({});
}

TEST(SavedGame, RowsThatLostPlacesGetThemBack) {
    TestFolder folder;
    GameData data = played();
    // `load` refills rows only in records that have this set.
    data.dataIsSavedForPhase4 = true;
    data.numberOfStickerToShow = {7};
    data.showRewardNotification.clear();
    SavedGame::save(data);
    GameData found = SavedGame::load();
    // The 7 that was saved stays, and the two lost places get 1.
    EXPECT_EQ(found.numberOfStickerToShow, (std::vector{7, 1, 1}));
    EXPECT_EQ(found.showRewardNotification, std::vector<bool>(4));
}

TEST(SavedGame, AKilledAppFindsAWholeRecord) {
    TestFolder folder;
    int reached = 0;
    for (int kill = 0; kill < 100; kill++) {
        int saved = killAtRandomMoment([&](auto& report) {
            // Each round goes on from what the last one found, so the numbers only grow. A number
            // is reported once its file is written.
            for (int number = reached + 1;; number++) {
                GameData data = played();
                // The same number twice, so a record mixed from two saves would not agree with
                // itself.
                data.timesPlayed = data.TotalSmiley = number;
                // The length climbs from 0 to 18000 in steps of 3000 and falls back: number 6
                // gives 18000, number 7 gives 0. So files follow both shorter and longer ones.
                data.shopData.resize(static_cast<size_t>(number) % 7 * 3000, 's');
                SavedGame::save(data);
                finishWriting();
                report(number);
            }
        });
        GameData found = SavedGame::load();
        // One more than reported is right too, as the kill can fall between the written file and
        // its report.
        ASSERT_GE(found.timesPlayed, saved) << "after kill " << kill;
        ASSERT_LE(found.timesPlayed, saved + 1);
        ASSERT_EQ(found.TotalSmiley, found.timesPlayed);
        reached = found.timesPlayed;
    }
}
