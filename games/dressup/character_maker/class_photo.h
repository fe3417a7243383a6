#pragma once
#include "core/people/made_character.h"
#include "engine/interface/tappable.h"

namespace character_maker {

/// Somebody in the class photo. A tap calls them onto the stage.
class ScrollViewCharacter : public Tappable {
public:
    COMPONENT(ScrollViewCharacter, Tappable, charcter, cross)
    OPERATIONS(ScrollViewCharacter, Delete)
    Ref<CharacterMakerCharacter> charcter;
    Ref<Object> cross;  ///< asks whether they may go; shown while the bin is open
    void Delete();

protected:
    void tapped() override;
};

/// All people that the child has made, in up to three rows, the newest in front. In the middle of the first row there is a gap
/// for the next one, until there are as many as can be.
class ClassPhoto : public Component {
public:
    COMPONENT(ClassPhoto, Component, tile, newCharacterObjIcon, steps)
    Ref<ScrollViewCharacter> tile;
    Ref<Object> newCharacterObjIcon;
    std::vector<Ref<Object>> steps;  ///< for the second and the third row

    void created() override;
    /// The others make room for the newcomer.
    void add(int id);
    void remove(const Ref<ScrollViewCharacter>& who);
    void showCrosses(bool shown);
    bool hasCrosses() const { return !people.empty() && people[0]->cross->isShown(); }
    int charcterCount() const { return static_cast<int>(people.size()); }
    const std::vector<Ref<ScrollViewCharacter>>& all() const { return people; }

private:
    void join(int id);
    void arrange(float seconds);
    std::vector<Ref<ScrollViewCharacter>> people;  ///< the oldest first
};

}  // namespace character_maker
