/*
 * Pins down how two devices' records and rooms become one, mostly against `before`, a common
 * starting point with 20 smileys. Numbers add up what each side won or spent, locks and purchases
 * count when either side opened or bought them, and a choice goes to the side that changed it.
 * With `isOthers`, only what was added here since `before` passes into the other family's record.
 */
#include "core/player/joined.h"

#include <gtest/gtest.h>

namespace {

std::string shop(const std::string& bought, const std::string& shown) {
    std::string all;
    for (size_t i = 0; i < bought.size(); i++)
        all += std::string(i ? "," : "") + R"({"itemUniqueId":")" + std::to_string(i) + R"(","buyStatus":)" +
               (bought[i] == '1' ? "true" : "false") + R"(,"isActivated":)" + (shown[i] == '1' ? "true" : "false") + "}";
    return R"({"data":[)" + all + "]}";
}

const GameData before{
    .playerName = "Lotte", .TotalSmiley = 20, .shopData = shop("100", "100"), .hatIsLocked = {false, true, true}};

}  // namespace

TEST(JoinedRecords, HaveWhatWasWonOrBoughtOnEitherSide) {
    GameData ours = before, theirs = before;
    ours.TotalSmiley = 12;  // a hat was bought
    ours.avalableTicketCount = 3;
    ours.hatIsLocked = {false, false, true};
    ours.shopData = shop("110", "010");
    theirs.TotalSmiley = 30;
    theirs.hatIsLocked = {false, true, false, true};  // of a newer version
    theirs.shopData = shop("1010", "1000");
    theirs.playerName = "Lotta";

    GameData all = joined(before, ours, theirs);
    // 8 were spent here and 10 won there: 12 + 30 - 20 = 22.
    EXPECT_EQ(all.TotalSmiley, 22);
    EXPECT_EQ(all.avalableTicketCount, 3);
    EXPECT_EQ(all.hatIsLocked, (BoolList{false, false, false, true}));
    EXPECT_EQ(all.shopData, shop("1110", "0100")) << "what was chosen here stays in the room";
    EXPECT_EQ(all.playerName, "Lotta") << "nobody has changed it here";
    // With `theirs` as the new `before`, joining again adds nothing: 22 + 30 - 30 stays 22.
    EXPECT_EQ(joined(theirs, all, theirs), all) << "once more";
}

TEST(JoinedRecords, HaveNothingOfAnotherFamily) {
    GameData ours = before, theirs{.playerName = "Bob", .TotalSmiley = 5, .hatIsLocked = {false, true, true}};
    ours.hatIsLocked = {false, true, false};  // bought since this family has signed in
    ours.TotalSmiley += 3;
    ours.shopData = shop("100", "010");  // only chosen anew
    GameData all = joined(before, ours, theirs, true);
    // Only the 3 won since go over: 5 + 23 - 20 = 8.
    EXPECT_EQ(all.TotalSmiley, 8);
    EXPECT_EQ(all.hatIsLocked, (BoolList{false, true, false}));
    EXPECT_EQ(all.playerName, "Bob");
    EXPECT_EQ(all.shopData.find("true"), all.shopData.npos) << all.shopData;

    GameData rich = before;
    rich.shopData = shop("1100", "1000");
    ours.shopData = shop("1110", "0100");
    theirs.shopData = shop("1001", "0001");
    // Articles 0 and 1 were in `rich` already, so only 2 is new and joins their 0 and 3. Article
    // 1, shown here, is an old one, so their choice stays.
    EXPECT_EQ(joined(rich, ours, theirs, true).shopData, shop("1011", "0001")) << "the room shows what they have";
    ours.shopData = shop("1110", "0010");
    EXPECT_EQ(joined(rich, ours, theirs, true).shopData, shop("1011", "0010")) << "or what was bought since";
}

TEST(JoinedRooms, HaveTheThingsOfBothAndNoneThatWasThrownAway) {
    const std::string head = "Name,ScaleX,PosX,PosY,sortingOrder", bed = "\nbed,1,0,0,1", lamp = "\nlamp,1,2,0,2",
                      sofa = "\nsofa,1,4,0,3", movedBed = "\nbed,1,7,0,4";
    // A thing comes without the line break that the constants begin with.
    auto isKnown = [&](const std::string& thing) { return "\n" + thing == bed || "\n" + thing == lamp; };
    auto join = [&](const std::string& ours, const std::string& theirs, bool isOthers = false) {
        return joinedRoom(ours, theirs, isKnown, isOthers);
    };
    // The sofa is not known, so it is new over there and comes along.
    EXPECT_EQ(join(head + bed, head + sofa), head + bed + sofa);
    EXPECT_EQ(join(head + bed, head + bed + lamp), head + bed) << "the lamp was thrown away here";
    EXPECT_EQ(join("", head + bed + lamp), head + bed + lamp) << "the file got lost";
    // The known bed is the unmoved one, so the side that has another line for it wins, in both
    // directions.
    EXPECT_EQ(join(head + bed, head + movedBed), head + movedBed);
    EXPECT_EQ(join(head + movedBed, head + bed), head + movedBed);
    EXPECT_EQ(join(head + bed + sofa, head + lamp, true), head + sofa + lamp) << "the bed is another family's";
    EXPECT_EQ(join(head + bed, "", true), head);
}
