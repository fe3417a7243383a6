#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/lines.h"
#include "engine/movement.h"

/// What a joint does, as poses write it: `24,0,-4,0.9`. It is turned by degrees with the clock (for pairs outwards), moved
/// by hundredths of a unit to the right (for pairs outwards) and down, and made longer and wider.
using Bend = std::array<float, 5>;
enum BendPart { turning, movingX, movingY, length, width };
constexpr Bend noBend{0, 0, 0, 1, 1};

/// What a pose chooses, where there is nothing between one and the other.
struct Face {
    std::string eyes, mouth;
    bool hasBrows = false;
    std::vector<std::string> with;  ///< stars, tears, food: what the pose adds
    bool operator==(const Face&) const = default;
};
/// Which pictures joints show, and from back to front which of them are seen.
struct Arrangement {
    std::vector<std::string> pictures;  ///< one that begins with `-` is shown in a mirror
    std::vector<int> order;
    int only = -1;  ///< the joint that is shown alone with what hangs on it
    bool operator==(const Arrangement&) const = default;
};

/// The joints that figures of one kind share, and the poses they know.
class Skeleton {
public:
    struct Joint {
        std::string name;   ///< with its side: `upper_arm_l`
        std::string plain;  ///< without
        int parent = -1;
        bool isPair = false, isLeft = false;
        bool isMirrored = false;  ///< the left one is the right one in a mirror
        Vec2 place;               ///< on its parent, until a drawing says better
        Vec2 far;                 ///< how far off the left one stands where both point the same way
        float slide = 0;          ///< how far it moves when the head turns
        float late = 0;           ///< frames that it lags behind
        Vec2 swing;               ///< where the weight of what swings on it lies, and how much that shows
        std::string group;        ///< what a build stretches together
    };
    /// An arm or a leg: an upper and a lower part, and the end, which stands on the ground or brings food to the mouth.
    struct Limb {
        int upper, lower, end;
    };
    struct Pose {
        std::vector<Bend> bends;  ///< of the joints, then of legs and arms, then `whole`
        Face face;
        Arrangement arrangement;
    };

    /// The texts of joints and poses, the first one that says something wins. Pictures and poses of the cut, `rest-slim`,
    /// go before those without.
    Skeleton(const std::vector<std::pair<std::string, std::string>>& filesAndTexts, std::string cut);
    /// The files of a body, from the folder of the content on.
    static std::vector<std::string> textsOf(const std::string& body);
    /// That of the built content; it is read once.
    static const Skeleton& named(const std::string& body, const std::string& cut);

    const std::vector<Joint>& joints() const { return allJoints; }
    const std::vector<Limb>& legs() const { return allLegs; }
    const std::vector<Limb>& arms() const { return allArms; }
    const std::string& cut() const { return ownCut; }
    /// None: -1
    int find(std::string_view joint) const;
    std::vector<std::string> poseNames() const;

    /// Legs are bent by where their soles stand: turned with the clock, moved to the right and down, and 1 in `width` as
    /// long as they stand, 0 when the leg goes its own way.
    size_t legBend(size_t leg) const { return allJoints.size() + leg; }
    /// In the same way, arms are bent by where their hands are, seen from the mouth.
    size_t armBend(size_t arm) const { return allJoints.size() + allLegs.size() + arm; }
    /// The last of all bends: where the face looks, then how high the figure sits, and 1 as long as it stands instead.
    size_t whole() const { return allJoints.size() + allLegs.size() + allArms.size(); }

    using Words = Movement::Words;
    /// Several poses and what else is said; of two that say the same the later one wins. A word that means nothing throws.
    Pose pose(const std::vector<std::string>& names, const Words& own = {}) const;
    /// As keys of a movement want it: what its posture says holds, and its feeling comes on top.
    Pose pose(const Movement& movement, const Movement::Key& key) const;

private:
    struct Reading;
    void addJoints(const std::vector<Line>& lines, const std::string& file);
    /// After the one that it hangs on. One that is known stays as it is.
    int addJoint(const Line& line, std::string_view side, const std::vector<Line>& lines, const std::string& file);
    Arrangement arrange(const Reading& said) const;
    bool hangsOn(int joint, std::string_view branch) const;
    void say(Reading& said, std::string_view pose) const;
    void say(Reading& said, std::string_view pose, void (Reading::*how)(const Words&)) const;
    Pose read(const Reading& said) const;
    void checkWords(const Reading& said) const;
    void bendLimbs(const Reading& said, Pose& pose) const;

    std::string ownCut;
    std::vector<Joint> allJoints;  ///< parents come first; the first one is the whole figure and turns on its soles
    std::vector<int> backToFront;
    std::vector<Limb> allLegs, allArms;
    std::map<std::string, Words, std::less<>> poses;
};
