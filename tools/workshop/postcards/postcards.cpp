/*
 * Makes a template of each postcard, with an object for each of its items. An item that
 * `liveFigure` knows becomes a figure that can be tapped, any other a picture. As with the living
 * pages, a card that fails is counted and does not stop the rest, and clearing and reading the
 * folder anew come last.
 */
#include "tools/workshop/postcards/postcards.h"

#include <iostream>

#include "engine/content.h"
#include "tools/workshop/pictures/postcard.h"
#include "tools/workshop/templates.h"

using namespace templates;

namespace {

pugi::xml_document alive(const pictures::Postcard& card) {
    pugi::xml_document text;
    auto root = add(text, "template", {{"name", "Postcard"}});
    add(root, "Group", {{"window", place(card.size.x, card.size.y)}});
    for (auto& item : card.items) {
        auto live = liveFigure(item);
        // A figure gets its size from the scale of its object, a picture through `specAtScale`, so
        // its object stays at 1. Flipped at 0.8, a figure has the scale -0.8 0.8 and a picture -1
        // 1.
        float size = live ? item.scale : 1;
        auto made = add(root, "object",
                        {{"name", item.spec.substr(0, item.spec.find(' '))},
                         {"at", place(item.x(card.size.x), item.at.y)},
                         {live ? "figure" : "picture", live ? live->figure : item.specAtScale()},
                         {"scale", place(item.flip ? -size : size, size)},
                         {"turn", number(item.turn)},
                         {"alpha", number(item.fade)}});
        if (live) {
            // The state that the card asks for goes before the figure's own.
            made.append_attribute("state") = (item.state.empty() ? live->state : item.state).c_str();
            // The offset is half of the height, so that a box around its middle stands on the
            // figure's place instead of reaching below it.
            add(made, "Box", {{"size", "2.2 3.2"}, {"offset", "0 1.6"}});
            add(made, "PlayfulFigure", {{"myAnim", "."}, {"animClip", "tap"}, {"mySound", "giggle"}});
        } else if (!item.state.empty()) {
            // A picture without a state gets no animator.
            add(made, "Animator", {{"state", item.state}});
        }
    }
    return text;
}

}  // namespace

int writePostcards(const std::filesystem::path& content) {
    int mistakes = 0;
    Writer writer(content / "scenes");
    for (auto& [name, text] : pictures::library().postcards) try {
            // The card is read and built before anything of it is written, so a mistake in it
            // leaves no half template.
            writer.write("postcards/" + name, alive(readPostcard(pictures::library(), name)));
        } catch (const std::exception& failure) {
            std::cerr << failure.what() << "\n";
            mistakes++;
        }
    writer.clear([](const std::string& folder) { return folder == "postcards"; });
    setContentFolder(content);  // finds the new files, too
    return mistakes;
}
