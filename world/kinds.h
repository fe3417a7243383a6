#pragma once
#include "engine/game.h"

/// Kinds of things by the names of their components, derived ones too: `takes="Food, Coin"`. What is written small is the tag of
/// an object, for kinds that do nothing else: `takes="Food, milk"`.
class Kinds {
public:
    Kinds() = default;
    Kinds(std::string_view names);
    Kinds(const char* names) : Kinds(std::string_view(names)) {}
    bool isEmpty() const { return names.empty(); }
    bool has(const Object& thing) const;
    /// The first name of a component that there is not; empty if all are known.
    std::string unknown() const;

private:
    std::vector<std::string> names;
};
template <>
struct FieldType<Kinds> {
    static void read(const FieldReader& from, Kinds& to) { to = Kinds(from.text()); }
};

/// For `mistakeInScene` of all that copies things: what they name has to be a template, not a thing of that name which stands in
/// the same world.
std::string mistakeInTemplates(const Object& maker, std::initializer_list<const std::vector<Ref<Object>>*> lists);

// ---- What a thing is, besides something to carry. These stand beside its `Movable`.

/// The world can spare it: it has grown or was made here, and there will be more. Bins and ponds may swallow it.
class Spare : public Component {
public:
    COMPONENT(Spare, Component)
};

/// Turns into something else where something is done to it.
class Changeable : public Spare {
public:
    COMPONENT(Changeable, Spare, hot, cold, juice, colour, clothing)
    std::vector<Ref<Object>> hot, cold, juice, colour, clothing;  ///< what comes of it; several: one of them
    std::string mistakeInScene() const override;
};
/// Which of these lists a machine uses.
enum class Conversion { none, hot, cold, juice, colour, clothing };

class Food : public Changeable {
public:
    COMPONENT(Food, Changeable, isNonEdible)
    bool isNonEdible = false;  ///< nobody eats it as it is
};

/// Worn on the face.
class Glasses : public Component {
public:
    COMPONENT(Glasses, Component)
};

/// Can be held in a hand: tools and toys.
class Handheld : public Component {
public:
    COMPONENT(Handheld, Component)
};
