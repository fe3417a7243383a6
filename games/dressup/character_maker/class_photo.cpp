/*
 * Builds the class photo from the people on the device and lays it out anew whenever somebody
 * joins or leaves or the screen changes its shape. Each person is a copy of one tile, and taps on
 * it or its bin are passed on to the game, which decides what happens. The list stays in order of
 * age, while the layout reads it backwards and puts the gap for a newcomer into the first row.
 */
#include "games/dressup/character_maker/class_photo.h"

#include "core/scene_components/screen.h"
#include "games/dressup/character_maker/character_maker.h"

namespace character_maker {

void Classmate::tapped() { CharacterMakerGame::instance->callBack(person->characterId); }
void Classmate::askToLeave() { CharacterMakerGame::instance->askToDelete(this); }

void ClassPhoto::created() {
    // Everybody joins before the one layout that follows, which takes no time, so nobody hops when
    // the scene opens.
    for (auto& person : MadePeople::loadAllData()) join(person.characterId);
    arrange(0);
    onNewShape.listen(this, [this] { arrange(0); });
}

void ClassPhoto::join(int id) {
    auto one = copy(tile, this);
    one->person->loadIdData(id);
    // A newcomer starts in the gap and hops from there to their place when the rows are arranged.
    one->setPosition(gap->position());
    constexpr int beforeAll = 500;
    shiftOrder(one->bin, beforeAll);  // who stands behind can leave, too
    people.push_back(one);
}

void ClassPhoto::add(int id) {
    join(id);
    arrange(0.6f);
    // Waits until the hops of arrange are over, as an animation should start from the floor.
    after(0.6f, [this] {
        for (auto& one : people) one->person->playRandomAnimation(one == people.back() ? 2 : 1);
    });
}

void ClassPhoto::remove(const Ref<Classmate>& who) {
    who->destroy();
    std::erase(people, who);
    arrange(0.6f);
}

void ClassPhoto::arrange(float seconds) {
    gap->setShown(people.size() < MadePeople::most);
    std::vector<Ref<Object>> places(people.rbegin(), people.rend());

    // How large everybody is, how far apart, and where the feet of each row are.
    struct Layout {
        float scale, apart;
        std::vector<float> feet;
    };
    static const Layout few{1.6f, 3.3f, {-3.8f}}, one{1.2f, 2.5f, {-3.3f}}, two{0.95f, 1.95f, {-3.6f, -1.7f}},
        three{0.76f, 1.72f, {-4, -2.1f, -0.2f}}, wideOne{1.5f, 2.95f, {-3.7f}}, wideTwo{1.15f, 2.3f, {-3.8f, -1.6f}},
        wideThree{0.86f, 1.95f, {-4.2f, -2.1f, 0}};
    // The gap takes a place like a person: 11 people need 12 places and stand in two rows, 12 need
    // 13 and stand in three.
    size_t count = people.size() + gap->isShown();
    bool isWide = isLongScreen();
    auto& layout = count <= 3    ? few
                   : count <= 5  ? (isWide ? wideOne : one)
                   : count <= 12 ? (isWide ? wideTwo : two)
                                 : (isWide ? wideThree : three);

    size_t rows = layout.feet.size(), placed = 0;
    for (size_t row = 0; row < rows; row++) {
        // Rounds up what is left over the rows that are left, so the front rows get the extra
        // people. For 13 places in three rows that gives 5, 4 and 4.
        size_t inRow = (count - placed + rows - row - 1) / (rows - row);
        // In a row of 5 the gap becomes number 2, with two people on either side. From here on the
        // list has exactly count entries.
        if (row == 0 && gap->isShown()) places.insert(places.begin() + inRow / 2, gap);
        // Who stands behind looks out between two heads, also behind a row that has one more.
        float aside = rows == 1 ? 0 : (row % 2 == inRow % 2 ? -0.25f : 0.25f) * layout.apart;
        for (size_t i = 0; i < inRow; i++) {
            Vec2 place{(i - (inRow - 1) / 2.f) * layout.apart + aside, layout.feet[row]};
            auto& who = places.at(placed++);
            who->setDepth(static_cast<float>(row));
            constexpr Vec2 atFeet{0.88f, 0.3f}, atHand{0.95f, 1.8f};  // feet of those behind are hidden by heads
            // The gap is no Classmate and has no bin to move.
            if (auto mate = who->get<Classmate>()) mate->bin->setLocalPosition(row == 0 ? atFeet : atHand);
            scaleTo(who, layout.scale, seconds);
            jump(who, place, seconds > 0 ? 0.4f : 0.f, 1, seconds);
        }
    }
    for (size_t i = 0; i < steps.size(); i++) {
        // Steps carry the rows behind the first, so with two rows only the first of them is shown.
        steps[i]->setShown(i + 1 < rows);
        steps[i]->setLocalScale({isWide ? 1.17f : 1.f, 1});
        if (i + 1 < rows) steps[i]->setPosition({0, layout.feet[i + 1]});
    }
}

}  // namespace character_maker
