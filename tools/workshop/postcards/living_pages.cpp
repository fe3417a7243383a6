/*
 * Builds a template for each page that is marked as alive. `alive` puts the scenery into pictures
 * of the whole ground and makes objects of the other items, while `Together` decides which of them
 * share one. After all pages are written, the folder is cleared and the content is read anew, in
 * this order. A page that fails is reported and counted, and the others go on.
 */
#include "tools/workshop/postcards/living_pages.h"

#include <iostream>

#include "engine/content.h"
#include "engine/lines.h"
#include "tools/workshop/pictures/library.h"
#include "tools/workshop/pictures/things.h"
#include "tools/workshop/templates.h"

using namespace templates;

namespace {

/// What moves as one: from `boat/back` to `boat`, with all that lies between them, and what else belongs to the boat.
class Together {
public:
    /// Whether this one joins those before it.
    bool joins(const std::string& name) {
        // While a whole is open, everything joins, whatever its name. `boat/back` opens `boat`, a
        // `duck` after it joins, and `boat` joins and closes it. From then on only names such as
        // `boat/flag` or `wheel` join, and a `tree` starts anew. A second `tree` does not join the
        // first, as it lacks the slash. If `boat` never comes, the rest of the page joins.
        bool isPart = !whole.empty() && (!isClosed || name.starts_with(whole + "/") || name.starts_with("wheel"));
        if (isPart) {
            isClosed |= name == whole;
            return true;
        }
        constexpr std::string_view back = "/back";
        isClosed = !name.ends_with(back);
        whole = isClosed ? name : name.substr(0, name.size() - back.size());
        return false;
    }

private:
    std::string whole;
    bool isClosed = true;
};

pugi::xml_document alive(const std::string& page, const pictures::PlaceText& from) {
    pugi::xml_document text;
    auto root = add(text, "template", {{"name", "LivingPage"}});
    auto items = pictures::readPlace(from.text, from.file);
    if (std::ranges::any_of(items, [](auto& item) { return pictures::isScenery(pictures::library(), item); })) {
        // It lies behind all else, where a quarter of the pixels is enough.
        add(root, "object", {{"name", "Ground"}, {"scale", "2 2"}, {"picture", "page:" + page + " ground reduced=2"}});
        add(root, "object", {{"name", "GroundLines"}, {"scale", "2 2"}, {"picture", "page:" + page + " ground lines reduced=2"}});
    }
    auto things = add(root, "object", {{"name", "Things"}});
    Together together;
    pugi::xml_node thing;
    Vec2 foot;
    for (auto& item : items) {
        // Scenery is passed over before `joins` sees it, so it neither ends a group nor starts
        // one.
        if (pictures::isScenery(pictures::library(), item)) continue;
        std::string name = item.spec.substr(0, item.spec.find(' '));
        if (!together.joins(name)) {
            // The first item gives the group its place, and the parts are placed from there: with
            // the foot at 3 1, an item at 4 1.5 gets 1 0.5, and the first itself 0 0.
            foot = item.at;
            thing = add(things, "object", {{"name", name}, {"at", place(foot.x, foot.y)}});
        }
        add(thing, "object",
            {{"at", place(item.at.x - foot.x, item.at.y - foot.y)},
             {"turn", number(item.turn)},
             {"scale", place(item.flip ? -1 : 1, 1)},
             {"picture", item.specAtScale() + " uncoloured"}});
    }
    return text;
}

// Only the first line counts. A text without lines is not alive, and `lines[0]` is not touched
// then.
bool isAlive(const pictures::PlaceText& page) {
    auto lines = readLines(page.text);
    return !lines.empty() && lines[0].name == "page" && lines[0].has("alive");
}

}  // namespace

int writeLivingPages(const std::filesystem::path& content) {
    int mistakes = 0;
    Writer writer(content / "scenes");
    // The `try` is the body of the loop, so it also catches what `isAlive` throws. The template is
    // complete before `write` is called: a page that cannot be built writes nothing.
    for (auto& [name, page] : pictures::library().pages) try {
            if (isAlive(page)) writer.write("pages/" + name, alive(name, page));
        } catch (const std::exception& failure) {
            std::cerr << failure.what() << "\n";
            mistakes++;
        }
    writer.clear([](const std::string& folder) { return folder == "pages"; });
    setContentFolder(content);
    return mistakes;
}
