#pragma once
#include "engine/proportions.h"
#include "tools/workshop/pictures/library.h"

namespace pictures {

/// What one joint shows, in the joint's own space and as large as the build wants it.
struct JointPictures {
    struct One {
        const Drawing* drawing = nullptr;
        Tints tints;
        std::string thing;  ///< instead of a drawing: the name of any picture
        float size = 1, up = 0;
    };
    std::vector<One> all;  ///< from back to front
    Vec2 stretch{1, 1};
};

/// A figure of the cast: the skeleton it has, how its build stretches it, and what it wears.
class Figure {
public:
    /// `changes` are those of whoever shows it: `fur=coral` paints it, `fleece=off` takes something off. What they met is
    /// noted in `used`.
    Figure(const Library& library, std::string_view name, const Tints& changes, std::set<std::string, std::less<>>& used);

    const Skeleton& skeleton() const { return *bones; }
    const Proportions& proportions() const { return *ownProportions; }
    const std::string& body() const { return ownBody; }
    /// The texts of its movements, its own first, then those that its kind shares: `moves pet`.
    const std::vector<std::string>& movementTexts() const { return texts; }
    const std::map<std::string, Vec2, std::less<>>& sizes() const { return ownSizes; }
    const std::map<std::string, std::vector<float>, std::less<>>& places() const { return ownPlaces; }

    /// Clothes and other things that can be put on, taken off and tinted while the figure moves; the first one is all that
    /// cannot.
    struct Layer {
        std::string name;
        bool isWorn = true;
    };
    const std::vector<Layer>& layers() const { return allLayers; }
    /// What a joint wears in a layer when it shows that picture, `palm` for the hand.
    JointPictures worn(int joint, std::string_view picture, size_t layer) const;
    /// What poses add to a joint: `eyes-happy`, `tears`, or what it holds as its `food`.
    JointPictures added(int joint, std::string_view picture, std::string_view set) const;

    /// The whole figure in one or several poses, `sit+sad`; of two that move the same joint the later one wins. With parts, as
    /// `partOf` calls them, `arms+legs` or `all`, only these, as they are painted on.
    void write(Svg& svg, std::string_view poses, const Air& air, std::string_view parts = "") const;

private:
    struct Set {
        std::string name;
        Tints tints;
        size_t layer = 0;
    };
    struct Held {
        JointPictures::One picture;
        std::string at;
    };
    const Drawing* part(std::string_view set, std::string_view picture) const;
    /// Some sets have a picture for each side. What is worn then takes the place of all that know none; a face stays whole.
    std::string ofSide(int joint, std::string_view picture) const;

    const Library& library;
    std::string name, ownBody;
    std::vector<std::string> texts;
    const Skeleton* bones = nullptr;
    std::optional<Proportions> ownProportions;
    std::map<std::string, Vec2, std::less<>> ownSizes;
    std::map<std::string, std::vector<float>, std::less<>> ownPlaces;
    std::vector<Layer> allLayers{{""}};
    std::vector<Set> sets;
    std::vector<Held> held;
    Tints tints;  ///< of what a pose adds
};

/// Reads the texts of all figures, and names every mistake in them.
void checkCast();

void write(Svg& svg, const Library& library, const JointPictures& pictures, const Air& air);

/// The sets that a face and what comes with it add, from back to front.
std::vector<std::string> setsOf(const Face& face);

/// What parts are painted with until the text of a figure says more.
const Tints& partColours();
/// Whether a figure can be told what stands for it: for one of the palette, of its parts, or for `all`.
bool isColour(const Library& library, std::string_view name);

}  // namespace pictures
