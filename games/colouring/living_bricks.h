#pragma once
#include <vector>

#include "engine/object.h"

/// Beside the bricks of a picture, which are its children, row by row. A part that has got all its colours wakes, while the rest
/// is still bare: eyes open, wheels turn, what hangs on the rest swings there, and what lies within it twinkles.
class LivingBricks : public Component {
public:
    COMPONENT(LivingBricks, Component, eye, twinkle, blockSize)
    Ref<Object> eye, twinkle;  ///< templates, for a single dark brick and for those that lie within the rest
    float blockSize = 0.8f;

    /// Which bricks hang together; white is none. All of them sleep.
    void learn(const std::vector<Colour>& colours, int columns, const Colour& dark);
    /// A brick was painted. True if that has woken its part.
    bool look(int brick);
    /// What is still bare of its part, once most of a large one has its colour.
    std::vector<int> restOf(int brick) const;
    void wakeAll();
    int awake() const;
    void frame() override;

private:
    enum class Way { opens, rolls, swings, twinkles, stays };
    struct Part {
        std::vector<size_t> bricks;
        Colour colour;
        Way way = Way::stays;
        Vec2 joint;  ///< about which it moves
        float phase = 0;
        float since = -1;  ///< seconds; less than 0 while it sleeps
    };
    Vec2 placeOf(size_t brick) const { return object().child(brick)->localPosition(); }
    void findWay(Part& part, const std::vector<Colour>& colours, int columns, const Colour& dark) const;
    void wake(Part& part);
    void sleep(Part& part);
    static void calm(Object& brick);
    std::vector<Part> parts;
};
