/*
 * Walks a scene the way its objects nest, following each `from` into a template of the same file
 * or into a file of its own, and throws when the walk gets too deep or too long. It doesn't search
 * for circles: one simply runs into the limit on depth. Each file is parsed once, but its objects
 * count again at every use.
 */
#include "tools/workshop/packs/nesting.h"

#include <map>
#include <pugixml.hpp>
#include <stdexcept>

#include "engine/content.h"

namespace {

struct SceneText {
    pugi::xml_document document;
    std::map<std::string, pugi::xml_node> templates;  ///< its own

    explicit SceneText(const std::string& file) {
        std::string text = readContent(file).value_or("");
        document.load_buffer(text.data(), text.size());
        document.find_node([this](auto node) {
            if (node.name() == std::string_view("template")) templates.emplace(node.attribute("name").value(), node);
            return false;
        });
    }
};

class Nesting {
public:
    void follow(const std::string& file, int depth = 0) {
        // A map never moves its elements, so `text` stays valid while the recursion adds more
        // files.
        auto& text = texts.try_emplace(file, file).first->second;
        follow(text.document.document_element(), text, depth);
    }

private:
    void follow(pugi::xml_node node, const SceneText& text, int depth) {
        constexpr int deepest = 100, most = 200'000;
        // A `Box` that holds itself goes two levels deeper each round, object and template, and so
        // ends after about fifty.
        if (depth > deepest || ++count > most) throw std::runtime_error("no scene is as large as this");
        if (std::string from = node.attribute("from").value(); !from.empty()) {
            if (auto own = text.templates.find(from); own != text.templates.end())
                follow(own->second, text, depth + 1);
            else if (auto file = templateFile(from); !file.empty())
                follow(file, depth + 1);
        }
        for (auto child : node.children()) follow(child, text, depth + 1);
    }

    std::map<std::string, SceneText> texts;
    int count = 0;
};

}  // namespace

void checkNesting(const std::string& file) {
    try {
        Nesting().follow(file);
    } catch (const std::exception& failure) {
        throw std::runtime_error(file + ": " + failure.what());
    }
}
