#pragma once
#include "engine/picture.h"
#include "world/spot.h"

/// The eyes of whoever is above it: glasses sit on them, as wide as they are apart. A finger on the rest of the face takes him.
class Eyes : public Spot {
public:
    COMPONENT(Eyes, Spot)
    Eyes() { takes = "Glasses"; }
    float sizeOf(const Movable& glasses) const override;
    void lateFrame() override;

protected:
    void came(Movable& glasses) override;
    void left(Movable& glasses) override;

private:
    Rect loose;  ///< what a finger reaches of them while they lie about
};

/// Of somebody whom the child has made: the glasses that he was made with come off at a touch, too, and make room for a new pair.
class MadeEyes : public Eyes {
public:
    COMPONENT(MadeEyes, Eyes, spectacles)
    std::vector<Ref<Object>> spectacles;  ///< a loose pair for each that he can be made with
    void pressed() override;

protected:
    void came(Movable&) override;

private:
    /// Those that he was made with, as a thing; none if he wears none of them.
    Ref<Movable> takeOff();
};

/// Clothes for everybody, beside a `Movable`: a hat, something for the neck, and a dress, once to stand upright in and once for
/// the back of whoever goes on four legs.
class Costume : public Component {
public:
    COMPONENT(Costume, Component, hat, neck, front, back)
    Picture hat, neck, front, back;
    void created() override;
};

/// Wears a costume, and struts about in it for a while, if it knows how. Who pulls at its hat takes it off. Birds push a dress
/// away, and a hat stands on their heads as anything does.
class CostumeWearer : public Spot {
public:
    COMPONENT(CostumeWearer, Spot)
    CostumeWearer() { takes = "Costume"; }
    bool wants(const Movable& thing) const override;

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;

private:
    bool isBird() const;
    void wear(const Costume& costume);
    Rect loose;  ///< what a finger reaches of it while it lies about
};
