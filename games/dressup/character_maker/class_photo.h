#pragma once
#include "core/people/made_person.h"
#include "engine/interface/tappable.h"

namespace character_maker {

/// Somebody in the class photo. A tap calls them onto the stage.
class Classmate : public Tappable {
public:
    COMPONENT(Classmate, Tappable, person, bin)
    OPERATIONS(Classmate, askToLeave)
    Ref<MadePerson> person;
    Ref<Object> bin;  ///< asks whether they may go
    void askToLeave();

protected:
    void tapped() override;
};

/// All people that the child has made, in up to three rows, the newest in front. In the middle of the first row there is a gap
/// for the next one, until there are as many as can be.
class ClassPhoto : public Component {
public:
    COMPONENT(ClassPhoto, Component, tile, gap, steps)
    Ref<Classmate> tile;
    Ref<Object> gap;
    std::vector<Ref<Object>> steps;  ///< for the second and the third row

    void created() override;
    /// The others make room for the newcomer.
    void add(int id);
    void remove(const Ref<Classmate>& who);
    int count() const { return static_cast<int>(people.size()); }
    const std::vector<Ref<Classmate>>& all() const { return people; }

private:
    void join(int id);
    void arrange(float seconds);
    std::vector<Ref<Classmate>> people;  ///< the oldest first
};

}  // namespace character_maker
