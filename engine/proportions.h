#pragma once
#include "engine/skeleton.h"

/// Where the joints of one figure lie. Figures that share a skeleton differ in how large their parts are.
class Proportions {
public:
    /// `sizes` is how wide and high the groups of joints are, `places` where drawings want joints to be on their parents:
    /// x, y and a size, in hundredths of a unit and down, as drawings are.
    Proportions(const Skeleton& skeleton, const std::map<std::string, Vec2, std::less<>>& sizes,
                const std::map<std::string, std::vector<float>, std::less<>>& places);

    /// From each joint's space to the figure's, whose soles are at 0 0; in units, y goes up.
    void place(const std::vector<Bend>& bends, std::vector<Affine>& joints) const;
    /// How wide and high the pictures on a joint are, of those that all builds share.
    Vec2 sizeOf(int joint) const { return sizes.at(joint); }

private:
    struct Bone {
        Vec2 at, unit, scale;
        float slide = 0, sense = 1;
        bool isRaised = false;  ///< stands on legs, or sits
    };
    void stand(const std::vector<Bend>& bends, std::vector<Affine>& joints) const;
    void eat(const std::vector<Bend>& bends, std::vector<Affine>& joints) const;

    const Skeleton* skeleton;
    std::vector<Bone> bones;
    std::vector<Vec2> sizes;
    float height = 0;  ///< from the soles to the root
    struct Foot {
        Vec2 ankle;  ///< when the figure stands
        Vec2 size;
    };
    std::vector<Foot> feet;
    std::vector<std::vector<int>> carried;  ///< what hangs on each joint, and on that
    int mouth;
};
