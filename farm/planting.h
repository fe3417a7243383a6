#pragma once
#include "engine/sprite.h"
#include "farm/farm.h"

namespace farm {

/// A place in a plot or a pot where vegetables stand, and wriggle until somebody pulls. Sown, it grows what the seed says: see
/// `Seed`, which stands beside it.
class Bed : public Grower {
public:
    COMPONENT(Bed, Grower)
    /// Below that place, as far as seeds fall; none if there is none.
    static Ref<Bed> below(Vec2 place);

    bool isFree() const { return !first() && !isBusy(); }
    /// The vegetable grows by a fifth, once.
    bool feed();
    void started() override;

protected:
    bool isBusy() const override;
    Ref<Object> next() override;
    void left(Movable& vegetable) override;

private:
    void wriggle();
    Ref<Movable> fed;  ///< is about to grow
};

/// Lies in a bed and drinks four times: it sprouts, gets leaves and a bud, and is a vegetable.
class Seed : public Plant {
public:
    COMPONENT(Seed, Plant, shoot, stages)
    Ref<Sprite> shoot;
    std::vector<Picture> stages;

    void sow(Ref<Object> fruit, size_t stage = 0);
    size_t stage() const { return reached; }
    bool isGrowing() const { return bool(fruit) && !isRipe; }
    /// What it has become; none if the bed grows something by itself.
    Ref<Object> takeFruit();

protected:
    void drink() override;
    bool isThirsty() const override { return isGrowing(); }

private:
    void show(size_t stage);
    Ref<Object> fruit;
    size_t reached = 0;
    bool isRipe = false;
};

/// Something grows in the bed below it from the start, and needs only so many sips more.
class Sown : public Component {
public:
    COMPONENT(Sown, Component, fruit, sips)
    Ref<Object> fruit;
    int sips = 1;
    void started() override;
};

/// A bag that tips over while the child holds it above a bed and nothing stands on it. After six beds it is empty.
class Bag : public Component {
public:
    COMPONENT(Bag, Component, grains)
    Ref<Particles> grains;  ///< what falls out
    static constexpr int beds = 6;
    void dragged() override;
    void released() override;

protected:
    /// False if this bed needs nothing of it.
    virtual bool pourOnto(Bed& bed) = 0;

private:
    void tip(float degrees, float seconds);
    int poured = 0;
    double upAgainAt = 0;
    float tipped = 0;
};

/// Sows each free bed that it is held over.
class SeedPacket : public Bag {
public:
    COMPONENT(SeedPacket, Bag, grows, rarely)
    std::vector<Ref<Object>> grows;   ///< one of these comes of a seed,
    std::vector<Ref<Object>> rarely;  ///< and once in ten times one of these

protected:
    bool pourOnto(Bed& bed) override;
};

/// Makes vegetables large.
class Fertiliser : public Bag {
public:
    COMPONENT(Fertiliser, Bag)

protected:
    bool pourOnto(Bed& bed) override { return bed.feed(); }
};

}  // namespace farm
