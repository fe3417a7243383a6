#pragma once
#include "tools/workshop/pictures/library.h"

namespace pictures {

/// One picture on a joint: a part of the figure, or a thing it holds or wears.
struct JointPicture {
    const Drawing* drawing = nullptr;
    Tints tints;
    std::string thing;  ///< instead of a drawing: the name of any picture
    float size = 1, up = 0;
};

/// A joint as a pose puts it on its parent: `at` is its place there, then it is turned (degrees, with the clock, since y
/// goes down) and scaled. A left one is the right one in a mirror, so its scale in x is negative.
struct PosedJoint {
    const Joint* joint;
    std::string name;  ///< with its side: `upper_arm_l`
    int parent = -1;   ///< in the list of joints, always before this one
    Vec2 at;
    float turn = 0;
    Vec2 scale{1, 1};
    Affine inFigure;                     ///< the way from the joint's space to the figure's, whose soles are at 0 0
    Vec2 stretch{1, 1};                  ///< of its pictures, not of what hangs on it; negative for one shown in a mirror
    std::vector<JointPicture> pictures;  ///< from back to front; none where the pose hides it
};

struct PosedFigure {
    std::vector<PosedJoint> joints;
    std::vector<int> order;  ///< the joints that are seen, from back to front
};

/// A figure of the cast: the body it has, how its build stretches it, and what it wears.
class Figure {
public:
    /// `changes` are those of whoever shows it: `fur=coral` paints it, `fleece=off` takes something off. What they met is
    /// noted in `used`.
    Figure(const Library& library, std::string_view name, const Tints& changes, std::set<std::string, std::less<>>& used);

    const Body& body() const { return *ownBody; }
    /// All poses it knows are those of its body, but for the ones that belong to another cut: `sit-slim`.
    const std::string& cut() const { return ownCut; }

    /// In one or several poses, `sit+sad`; of two that move the same joint the later one wins.
    PosedFigure posed(std::string_view poses) const;

private:
    struct Set {
        std::string name;
        Tints tints;
    };
    struct Held {
        JointPicture picture;
        std::string at;
    };
    struct Pose;

    Pose readPose(std::string_view names) const;
    const Drawing* part(std::string_view set, std::string_view picture) const;
    Vec2 sizeOf(const std::string& group) const;
    PosedJoint place(const Joint& joint, std::string_view side, const Pose& pose, const std::vector<PosedJoint>& before) const;
    std::vector<float> placeOf(const Joint& joint) const;
    float heightOfRoot(const Joint& root) const;
    void dress(PosedJoint& joint, const Pose& pose) const;

    const Library& library;
    std::string name;
    const Body* ownBody = nullptr;
    std::string ownCut;
    std::map<std::string, Vec2, std::less<>> sizes;
    std::vector<Set> worn;
    std::vector<Held> held;
    Tints tints;  ///< of what a pose adds
    std::map<std::string, std::vector<float>, std::less<>> places;
};

/// Writes all pictures of one joint in the joint's own space, stretched as the build wants it. Two joints that give the
/// same text look the same.
void write(Svg& svg, const Library& library, const PosedJoint& joint, const Air& air);
/// Writes the whole figure.
void write(Svg& svg, const Library& library, const PosedFigure& figure, const Air& air);

/// What parts are painted with until the text of a figure says more.
const Tints& partColours();

}  // namespace pictures
