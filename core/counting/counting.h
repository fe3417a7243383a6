#pragma once
#include "engine/sprite.h"

/// A number that is to be seen for a moment. The next one at its place sends it away.
class CountedNumber : public Component {
public:
    COMPONENT(CountedNumber, Component)
};

/// Says a number and shows it where something was counted, in the moment it lands. With 1 a new count begins, and what is left of
/// the last one goes.
void countAloud(int number, Vec2 place);
/// Seconds from one number to the next, or it would cut off a German "zwei".
constexpr float countingPace = 0.75f;

/// Puts one of so many pictures into a cloud, where it swells up: up to three in a row, more in two. `place` counts from the
/// left, from 0.
Ref<Object> addToRow(Ref<Sprite> cloud, const Picture& picture, int place, int count);

/// A cloud with a few pictures of one thing. The child taps the one whose number is asked for; all others shake their heads.
class NumberCloud : public Component {
public:
    COMPONENT(NumberCloud, Component)
    void fill(int count, const Picture& picture);
    void clear();
    int count() const { return static_cast<int>(things().size()); }
    std::vector<Ref<Object>> things() const { return {object().children().begin(), object().children().end()}; }
    void setTappable(bool on);

    void pressed() override;
    virtual bool isRight() const = 0;

protected:
    virtual void chosen() = 0;
    virtual void refused() = 0;

private:
    Call calmAgain;
};
