#pragma once
#include <functional>
#include <optional>

#include "engine/picture.h"
#include "engine/proportions.h"

/// A figure of the cast as the workshop has prepared it: its skeleton in its own proportions, and the pictures that hang
/// on it. All figures of that name share it.
class Puppet {
public:
    /// By its name in the cast with its changes, as scenes write it: `fish fur=coral`. None if there is no such figure.
    static const Puppet* named(std::string_view name);
    Puppet(std::string name, std::string_view text);

    /// Clothes and other things that can be put on, taken off and tinted by themselves; the first one is all the rest.
    struct Layer {
        std::string name;
        bool isWorn = true;
    };
    struct Part {
        int joint;
        size_t layer = 0;
        Picture picture;
        bool isTurned = false;  ///< shown in a mirror
        Vec2 size{1, 1};
    };

    const std::string& name() const { return ownName; }
    const Skeleton& skeleton() const { return *bones; }
    const Proportions& proportions() const { return *ownProportions; }
    const std::vector<Layer>& layers() const { return allLayers; }
    bool hasLayer(std::string_view name) const;
    /// Where its movements stand, its own before those that all of its kind share.
    const std::vector<std::string>& movementTexts() const { return texts; }
    /// What is seen of it, from back to front, with all layers.
    std::vector<Part> parts(const Face& face, const Arrangement& arrangement) const;

private:
    std::string ownName;
    const Skeleton* bones = nullptr;
    std::optional<Proportions> ownProportions;
    std::vector<std::string> texts;
    std::vector<Layer> allLayers{{""}};
    std::map<std::pair<int, std::string>, std::vector<Part>> pictures;  ///< of a joint, by what it shows
    std::map<std::string, std::vector<Part>, std::less<>> sets;
};

/// The file of a prepared figure, from the folder of the built content on.
std::string puppetFile(std::string_view name);
/// Tools prepare figures themselves, so that they show the newest texts and drawings; the text is that of `puppetFile`.
extern std::function<std::string(const std::string& name)> preparePuppet;
/// All that were asked for, with the texts they were made from.
const std::map<std::string, std::string>& preparedPuppets();
