#pragma once
#include <future>
#include <map>
#include <string>

#include "engine/texture.h"

namespace colouring_studio {

/// What the child has painted, part by part. What was painted on small things in a game is forgotten when the game is left; all
/// else is kept on the device.
class PaintStore {
public:
    static PaintStore& instance();

    void saveTexture(const std::string& name, const Texture& texture, bool cachedOnly);
    bool holds(const std::string& name) const { return cached.contains(name) || saved.contains(name); }
    /// As it was painted in this visit, or as its file has it.
    struct Page {
        Texture painted;
        std::string png;
    };
    /// None if nothing was painted there.
    const Page* page(const std::string& name) const;
    void clear();
    /// Another one after each change.
    int version() const { return changes; }

    /// Begins to read all files anew, while the game goes on.
    void fetch();
    /// Whether they are there by now; `waits` for them.
    bool hasFetched(bool waits = false);

private:
    using Pages = std::map<std::string, Page>;
    Pages saved, cached;
    std::future<Pages> fetched;
    int changes = 0;
};

}  // namespace colouring_studio
