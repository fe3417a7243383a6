/*
 * Steps a note frame by frame and checks that its alpha climbs to one peak, falls to 0, and that
 * the note is then gone.
 */
#include <gtest/gtest.h>

#include "core/character/rising_note.h"
#include "core/motion/move_object.h"

TEST(MusicalNotes, AppearRiseAndFadeAway) {
    game::reset();
    auto original = createObject("Note"), body = createObject("Body", original);
    original->add<RisingNote>()->musicalNotePictures = {Picture::from(Texture(4, 4))};
    auto sprite = body->add<Sprite>();
    auto mover = body->add<MoveObject>();
    mover->speed = 5;
    mover->isMoving = true;
    mover->setOn(false);
    original->hide();
    auto note = copyAt(original, {1, -2});
    note->show();
    // The same values as in `RisingNote::rise`.
    note->get<RisingNote>()->moveNote(2.5f, 0.2f);
    note->get<RisingNote>()->destroyAfter(1.9f);
    sprite = note->getBelow<Sprite>();
    std::vector<float> alphas;
    for (int i = 0; i < 113; i++) {
        game::step();
        alphas.push_back(sprite->colour.a);
    }
    auto brightest = std::max_element(alphas.begin(), alphas.end());
    // Appearing takes 0.5 seconds, and fading over 1 second starts at 0.2. The two meet at 0.4,
    // where both give 0.8, so the peak stays below 1.
    EXPECT_GT(*brightest, 0.7f);
    EXPECT_TRUE(std::is_sorted(alphas.begin(), brightest)) << "never flickers";
    EXPECT_TRUE(std::is_sorted(brightest, alphas.end(), std::greater()));
    EXPECT_EQ(alphas.back(), 0);
    // The start at -2 plus the distance of 2.5.
    EXPECT_EQ(sprite->position(), (Vec2{1, 0.5f}));
    for (int i = 0; i < 3; i++) game::step();
    EXPECT_FALSE(note);
    game::reset();
}
