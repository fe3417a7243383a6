#include "engine/picture_name.h"

#include <gtest/gtest.h>

#include "engine/lines.h"

TEST(PictureName, IsTheSameInAnyOrder) {
    struct {
        const char *written, *canonical;
    } cases[] = {
        {"tree", "tree"},
        {"  tree   1.0 ", "tree"},
        {"noto:cow 3.50", "noto:cow 3.5"},
        {"tree flip leaf=sun 1.2 haze=0.5", "tree 1.2 flip haze=0.5 leaf=sun"},
        {"panel honey=slate 10x6", "panel honey=slate size=10x6"},
        {"text colour=sun say=\"3 + 4\"", "text colour=sun say=\"3 + 4\""},
        {"dara:sit+sad", "dara:sit+sad"},
    };
    for (auto& [written, canonical] : cases) {
        EXPECT_EQ(canonicalName(written), canonical);
        EXPECT_EQ(canonicalName(canonical), canonical);
        EXPECT_EQ(pictureFile(written), pictureFile(canonical));
    }
    EXPECT_NE(pictureFile("dara:sit+sad"), pictureFile("dara:sad+sit"));
}

TEST(PictureName, RefusesWhatNamesNoPicture) {
    for (auto name : {"", "tree\nbush", "tree 1 2", "tree <1", "tree 0", "tree leaf=sun leaf=sea"})
        EXPECT_THROW(canonicalName(name), ContentError) << name;
}
