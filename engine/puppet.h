#pragma once
#include "engine/picture.h"
#include "engine/skeleton.h"

/// The file of a prepared figure, in the built content.
std::string puppetFile(std::string_view name);
/// Prepares a figure that the content lacks, where a tool can do that.
extern std::function<std::optional<std::string>(const std::string& name)> onMissingPuppet;

/// A figure of the cast as the workshop has prepared it: its skeleton in its own proportions, and the pictures that hang
/// on it. All figures of that name share it.
class Puppet {
public:
    /// By its name in the cast with its changes, as scenes write it: `fish fur=coral`. None, and a line in the log, if it
    /// was not prepared.
    static const Puppet* named(std::string_view name);
    /// All names that were asked for, for the workshop.
    static std::vector<std::string> allNamed();
    Puppet(std::string name, std::string_view text);

    /// Clothes and other things that can be put on, taken off and tinted by themselves; the first one is all the rest.
    struct Layer {
        std::string name;
        bool isWorn = true;
    };
    struct Part {
        int joint;
        Picture picture;
        int layer = 0;
        bool isTurned = false;  ///< shown in a mirror
    };

    const std::string& name() const { return ownName; }
    const Skeleton& skeleton() const { return *bones; }
    const std::vector<Layer>& layers() const { return allLayers; }
    const std::vector<std::string>& movementTexts() const { return texts; }

    /// From each joint's space to the figure's, in units; its soles are at 0 0.
    void place(const std::vector<Bend>& bends, std::vector<Affine>& joints) const;
    /// What is seen of it, from back to front. Layers that are off are in it too.
    std::vector<Part> parts(const Choice& face, const Choice& body) const;

private:
    struct Bone {
        Vec2 at, unit, slide;
        Vec2 scale;
        float sense = 1;
        bool isRaised = false;  ///< stands on legs, or sits
    };
    void standOn(const std::vector<Bend>& bends, std::vector<Affine>& joints) const;

    std::string ownName;
    const Skeleton* bones = nullptr;
    std::vector<std::string> texts;
    std::vector<Bone> all;
    float height = 0;  ///< from the soles to the root
    std::vector<Vec2> ankles;
    std::vector<Layer> allLayers;
    std::map<std::string, std::vector<Part>, std::less<>> pictures, sets;
};
