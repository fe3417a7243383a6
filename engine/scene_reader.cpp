#include "engine/scene_reader.h"

#include <deque>
#include <optional>
#include <pugixml.hpp>

#include "engine/lines.h"
#include "engine/log.h"
#include "engine/original.h"
#include "engine/panel.h"
#include "engine/tree.h"

std::function<void(const std::string&)> onSceneMistake = [](const std::string& mistake) { logMistake(mistake); };

namespace {

/// Which fields the text of a template sets. A derived component that takes the place of a template's one keeps its own defaults
/// for all others.
struct Said {
    Ref<Component> component;
    std::vector<std::string_view> fields;
};
using SaidOfAll = std::unordered_map<const Thing*, Said>;
SaidOfAll saidInFiles;

/// What is being read, each thing inside of the one before: the files of templates, and objects, which have no name here.
std::vector<std::string_view> nested;
struct Nested {
    explicit Nested(std::string_view file = {}) { nested.push_back(file); }
    ~Nested() { nested.pop_back(); }
    Nested(const Nested&) = delete;
    Nested& operator=(const Nested&) = delete;
};
bool isBeingRead(const std::string& templateName) { return std::ranges::count(nested, templateName + ".template.xml") > 0; }

size_t heightOf(const Object& object) {
    size_t most = 0;
    for (Object* child : object.children()) most = std::max(most, heightOf(*child));
    return most + 1;
}

/// One text on its way to becoming objects. Fields are read last, when everything that they can name is there.
class Reader {
public:
    Reader(const SceneText& source, Object& templates) : source(source), templates(templates) {
        for (auto& folder : split(source.file, '/')) spaces.insert(spaces.begin(), folder);
    }

    pugi::xml_node open(const char* kind) {
        auto result = document.load_buffer(source.text.data(), source.text.size(), pugi::parse_default | pugi::parse_trim_pcdata);
        if (!result) {
            if (auto open = openElement(); open && result.status == pugi::status_end_element_mismatch)
                complainAt(open->second, "<" + open->first + "> does not end");
            else
                complainAt(result.offset, result.description());
            return {};
        }
        auto root = document.document_element();
        if (root.name() != std::string_view(kind))
            complain(root, std::string("begins with <") + root.name() + ">, not with <" + kind + ">");
        return root;
    }

    /// The innermost element that is still open where another one ends, and where it begins. The library only tells where that
    /// was noticed.
    std::optional<std::pair<std::string, ptrdiff_t>> openElement() const {
        std::string_view text = source.text;
        std::vector<std::pair<std::string, ptrdiff_t>> open;
        for (size_t at = text.find('<'); at < text.size(); at = text.find('<', at)) {
            size_t start = at;
            if (text.substr(at).starts_with("<!--")) {
                at = text.find("-->", at);
                continue;
            }
            for (bool isQuoted = false; at < text.size() && (isQuoted || text[at] != '>'); at++) isQuoted ^= text[at] == '"';
            std::string_view tag = text.substr(start + 1, at - start - 1);
            if (tag.ends_with('/') || tag.starts_with('?')) continue;
            if (!tag.starts_with('/'))
                open.emplace_back(tag.substr(0, tag.find_first_of(" \n")), start);
            else if (open.empty() || open.back().first != tag.substr(1))
                break;
            else
                open.pop_back();
        }
        return open.empty() ? std::nullopt : std::optional(open.back());
    }

    void complainAt(ptrdiff_t offset, const std::string& what) const {
        auto end = source.text.begin() + std::clamp<ptrdiff_t>(offset, 0, static_cast<ptrdiff_t>(source.text.size()));
        onSceneMistake(source.file + ":" + std::to_string(1 + std::count(source.text.begin(), end, '\n')) + ": " + what);
    }
    void complain(pugi::xml_node at, const std::string& what) const { complainAt(at.offset_debug(), what); }

    void addChildren(pugi::xml_node node, Object* parent, Scene* scene, const std::string& layer) {
        for (auto child : node.children()) {
            std::string_view name = child.name();
            if (name == "object")
                addObject(child, parent, scene, layer);
            else if (name == "template")
                addObject(child, &templates, nullptr, layer);
            else if (name == "scenery")
                addScenery(child, parent, scene, layer);
            else if (child.type() == pugi::node_element && !parent)
                complain(child, "only <object>, <template> and <scenery> can stand here, not <" + std::string(name) + ">");
        }
    }

    /// What the object of that line is a copy of.
    Ref<Object> originalFor(pugi::xml_node node, Object* parent) {
        std::string name = node.attribute("from").value();
        Ref<Object> original = templateNamed(name);
        bool containsItself = isBeingRead(name);
        for (Object* above = parent; above && original; above = above->parent().get()) containsItself |= above == original.get();
        if (containsItself) return complain(node, "the template " + name + " contains itself"), nullptr;
        if (!original) complain(node, "there is no template called " + name);
        return original;
    }

    /// None if it lies too deep in others: whoever goes through them would run out of stack.
    Object* addObject(pugi::xml_node node, Object* parent, Scene* scene, std::string layer) {
        constexpr size_t deepest = 100;
        Nested here;
        Object* object = nullptr;
        Ref<Object> original;
        if (node.attribute("from") && nested.size() <= deepest) original = originalFor(node, parent);
        if (nested.size() + (original ? heightOf(*original) : 0) > deepest)
            return complain(node, "too many objects lie in one another"), nullptr;
        if (original) {
            Copies copies;
            object = Tree::copyTree(*original, parent, parent ? parent->scene() : *scene, copies);
            copied.push_back({std::move(copies), pending.size(), node, layer});
            forgetOriginal(*object);  // the line says more
        }
        if (!object) object = Tree::make("", parent, scene);
        if (object->name.empty() || node.attribute("name"))
            object->name = node.attribute("name").as_string(node.attribute("picture").value());
        if (node.attribute("layer")) layer = node.attribute("layer").value();

        std::vector<pugi::xml_attribute> looks;
        for (auto attribute : node.attributes())
            if (!setOwn(*object, node, attribute)) looks.push_back(attribute);
        addLooks(*object, node, looks, layer);
        for (auto child : node.children()) {
            std::string_view name = child.name();
            if (child.type() != pugi::node_element || name == "object" || name == "template" || name == "scenery") continue;
            addComponent(*object, child, layer);
        }
        addChildren(node, object, nullptr, layer);
        return object;
    }

    /// Reads the fields of all components, now that everything has its name.
    void readFields();
    /// When a template of its own file is ready.
    void remember() {
        for (auto& [component, one] : said) saidInFiles[component] = std::move(one);
    }

    /// What a field can name, as seen from an object: the nearest one, searched from there outwards, then templates.
    std::vector<Object*> find(Object& from, const std::string& path) {
        if (path.ends_with('*')) {
            std::string folder = path.size() > 2 ? path.substr(0, path.size() - 2) : ".";
            auto found = find(from, folder);
            return found.empty() ? found : found[0]->children();
        }
        if (path == ".") return {&from};
        for (Object* at = &from; at; at = at->parent().get())
            if (Object* found = below({at}, path)) return {found};
        if (Object* found = below(from.scene().roots, path)) return {found};
        if (auto found = templateNamed(path)) return {found.get()};
        return {};
    }

    /// The template in which a thing lies, if one of another template has named it.
    const Object* otherTemplate(const Object& from, const Object& thing) const {
        const Object *own = templateOf(from), *its = templateOf(thing);
        return own && its && own != its && its != &thing ? its : nullptr;
    }

    Ref<Object> templateNamed(const std::string& name) {
        for (Object* one : templates.children())
            if (one->name == name) return one;
        return templateExists(name) && !isBeingRead(name) ? objectTemplate(name) : nullptr;
    }

    const SceneText& source;
    Object& templates;
    const Object* whole = nullptr;  ///< what the text of a template makes
    std::vector<std::string> spaces;
    std::vector<std::function<void()>> checks;  ///< made when all fields are read

private:
    friend class Field;

    /// None for what lies in the file's own template, as those in it are parts of it.
    const Object* templateOf(const Object& thing) const {
        for (const Object* one = &thing; one && one != whole; one = one->parent().get())
            if (one->parent().get() == &templates) return one;
        return nullptr;
    }
    /// The first of that name, nearer ones first; `path` can lead further down.
    static Object* below(const std::vector<Object*>& roots, const std::string& path) {
        std::string first = path.substr(0, path.find('/'));
        std::deque<Object*> next(roots.begin(), roots.end());
        while (!next.empty()) {
            Object* one = next.front();
            next.pop_front();
            if (one->name == first) {
                if (first == path) return one;
                if (auto found = one->child(path.substr(first.size() + 1))) return found.get();
            }
            next.insert(next.end(), one->children().begin(), one->children().end());
        }
        return nullptr;
    }

    /// The attributes that belong to the object itself.
    bool setOwn(Object& object, pugi::xml_node node, pugi::xml_attribute attribute) {
        std::string_view name = attribute.name();
        std::string value = attribute.value();
        auto numbers = [&](size_t least, size_t most) {
            std::vector<float> all;
            for (auto& word : split(value, ' '))
                if (!word.empty()) {
                    char* end = nullptr;
                    all.push_back(std::strtof(word.c_str(), &end));
                    if (*end) complain(node, "\"" + word + "\" in " + std::string(name) + " is no number");
                }
            if (all.size() < least || all.size() > most)
                complain(node, std::string(name) + "=\"" + value + "\" has the wrong count of numbers");
            all.resize(most, all.empty() ? 0 : all.back());
            return all;
        };
        if (name == "name" || name == "from" || name == "layer") return true;
        if (name == "tag") return object.tag = value, true;
        if (name == "group") return object.group = value, true;
        if (name == "at") {
            if (value.starts_with("left") || value.starts_with("right")) {
                bool isLeft = value[0] == 'l';
                value = value.substr(isLeft ? 4 : 5);
                std::string nearest;
                if (auto dots = value.find(".."); dots != std::string::npos) {
                    nearest = value.substr(dots + 2, value.find(' ', dots) - dots - 2);
                    value.erase(dots, nearest.size() + 2);
                }
                if (value.starts_with('+')) value = value.substr(1);
                auto place = numbers(2, 2);
                object.setLocalPosition({place[0], place[1]});
                anchors.push_back({&object, isLeft, nearest});
            } else {
                auto place = numbers(2, 2);
                object.setLocalPosition({place[0], place[1]});
            }
            return true;
        }
        if (name == "turn") return object.setLocalTurn(numbers(1, 1)[0]), true;
        if (name == "depth") return object.setLocalDepth(numbers(1, 1)[0]), true;
        if (name == "scale") {
            auto size = numbers(1, 2);
            return object.setLocalScale({size[0], size[1]}), true;
        }
        if (name == "shown") return Tree::setShownQuietly(object, value != "no"), true;
        return false;
    }

    struct Pending {
        Component* component;
        pugi::xml_node node;
        std::vector<pugi::xml_attribute> attributes;
        std::string layer;
    };

    /// `picture=` and `figure=` in an object's own line stand for the component that shows it.
    void addLooks(Object& object, pugi::xml_node node, const std::vector<pugi::xml_attribute>& looks, const std::string& layer) {
        if (looks.empty()) return;
        const char* kind = node.attribute("figure")    ? "Figure"
                           : node.attribute("picture") ? "Sprite"
                           : node.attribute("text")    ? "Text"
                                                       : nullptr;
        const TypeInfo* type = kind ? findType(kind, "") : nullptr;
        if (!type) {
            // A copy of a template can have its looks set again.
            for (auto& one : object.allComponents())
                if (one->typeInfo().field(looks[0].name())) return pending.push_back({one.get(), node, looks, ""}), void();
            return complain(node, std::string("an object without a picture has no ") + looks[0].name());
        }
        Component& shown = component(object, *type);
        const TypeInfo* animator = node.attribute("figure") ? findType("Animator", "") : nullptr;
        if (!animator) return pending.push_back({&shown, node, looks, layer}), void();
        // What a figure does is said in the same line, but belongs to what moves it.
        std::vector<pugi::xml_attribute> own, moves;
        for (auto attribute : looks) (type->field(attribute.name()) ? own : moves).push_back(attribute);
        pending.push_back({&shown, node, own, layer});
        pending.push_back({&component(object, *animator), node, moves, ""});
    }

    /// The one that a template brought along, or a new one, which takes the place of one that it derives from.
    Component& component(Object& object, const TypeInfo& type) {
        Component* general = nullptr;
        for (auto& one : object.allComponents()) {
            if (!type.is(one->typeInfo())) continue;
            if (std::any_of(pending.begin(), pending.end(), [&](auto& p) { return p.component == one.get(); })) continue;
            if (&one->typeInfo() == &type) return *one;
            if (!general) general = one.get();
        }
        if (!general) return Tree::addQuietly(object, type);
        Component& made = Tree::specialise(*general, type);
        for (auto& [original, twin] : copied.back().copies.made)  // of this very object
            if (twin == general) twin = &made;
        return made;
    }

    void addComponent(Object& object, pugi::xml_node node, const std::string& layer) {
        const TypeInfo* type = nullptr;
        for (auto& space : spaces)
            if (auto found = findType(node.name(), space); found && (!type || !found->space.empty())) {
                type = found;
                if (!found->space.empty()) break;
            }
        if (!type || !type->make) return complain(node, std::string("there is no component called ") + node.name());
        if (type->field("on"))
            return complain(node, std::string(type->name) + " has a field called on, which switches any component on and off");
        Component& made = component(object, *type);
        std::vector<pugi::xml_attribute> attributes;
        for (auto attribute : node.attributes())
            if (attribute.name() == std::string_view("on"))
                made.setOn(attribute.value() != std::string_view("no"));
            else
                attributes.push_back(attribute);
        pending.push_back({&made, node, attributes, layer});
    }

    void addScenery(pugi::xml_node node, Object* parent, Scene* scene, const std::string& layer);

    pugi::xml_document document;
    std::vector<Pending> pending;
    struct Copied {
        Copies copies;
        size_t before;  ///< what is pending up to here belongs to the original
        pugi::xml_node node;
        std::string around;  ///< the layer where it stands
    };
    std::vector<Copied> copied;
    void moveToLayer(const Copied& copy);
    SaidOfAll said;
    const Said* saidOf(const Thing* component) const {
        for (auto all : {&said, &std::as_const(saidInFiles)})
            if (auto found = all->find(component); found != all->end() && found->second.component) return &found->second;
        return nullptr;
    }
    void copyFields(const Copies& copies);
    struct Anchored {
        Object* object;
        bool isLeft;
        std::string nearest;
    };
    std::vector<Anchored> anchors;
};

/// One field as it stands in the text: an attribute's value, or an element.
class Field : public FieldReader {
public:
    Field(Reader& reader, Component& component, pugi::xml_node node, std::string value, bool isElement)
        : Field(reader, component, node, std::move(value), isElement, node.offset_debug()) {}
    /// `offset` is where mistakes in it stand.
    Field(Reader& reader, Component& component, pugi::xml_node node, std::string value, bool isElement, ptrdiff_t offset)
        : reader(reader), component(component), node(node), value(std::move(value)), isElement(isElement), offset(offset) {}

    const std::string& text() const override { return value; }

    std::vector<std::unique_ptr<FieldReader>> entries() const override {
        std::vector<std::unique_ptr<FieldReader>> all;
        if (isElement && node.first_child().type() == pugi::node_element) {
            for (auto child : node.children())
                if (child.type() == pugi::node_element) all.push_back(element(child));
        } else if (!value.empty()) {
            for (auto& part : split(value, ',')) all.push_back(std::make_unique<Field>(reader, component, node, part, false));
        }
        return all;
    }
    std::unique_ptr<FieldReader> field(std::string_view name) const override {
        std::string key(name);
        if (auto attribute = node.attribute(key.c_str()); attribute && isElement)
            return std::make_unique<Field>(reader, component, node, attribute.value(), false);
        if (auto child = node.child(key.c_str())) return element(child);
        return nullptr;
    }
    std::vector<std::string> fieldNames() const override {
        std::vector<std::string> names;
        if (!isElement) return names;
        for (auto attribute : node.attributes()) names.emplace_back(attribute.name());
        for (auto child : node.children())
            if (child.type() == pugi::node_element) names.emplace_back(child.name());
        return names;
    }
    std::vector<Object*> objects() const override {
        auto found = reader.find(component.object(), value);
        bool isAllBelow = value.ends_with("/*");  // which may be none
        std::string named = isAllBelow ? value.substr(0, value.size() - 2) : value;
        if (found.empty() && named != "*" && (!isAllBelow || reader.find(component.object(), named).empty()))
            complain("there is no object called " + named);
        if (auto other = found.empty() ? nullptr : reader.otherTemplate(component.object(), *found[0]))
            complain(value + " is found only in another template, " + other->name);
        return found;
    }
    Object* objectNamed(const std::string& path) const override {
        auto found = reader.find(component.object(), path);
        return found.empty() ? nullptr : found[0];
    }
    Component& holder() const override { return component; }
    const std::string& file() const override { return reader.source.file; }
    void whenAllAreRead(std::function<void(const FieldReader&)> check) const override {
        reader.checks.push_back([field = *this, check = std::move(check)] {
            try {
                check(field);
            } catch (const std::exception& failure) {
                field.complain(failure.what());
            }
        });
    }
    void complain(const std::string& what) const override { reader.complainAt(offset, what); }

    std::unique_ptr<FieldReader> element(pugi::xml_node child) const {
        return std::make_unique<Field>(reader, component, child, child.child_value(), true);
    }

private:
    Reader& reader;
    Component& component;
    pugi::xml_node node;
    std::string value;
    bool isElement;
    ptrdiff_t offset;
};

void copyFields(const Component& from, Component& to, const Copies& copies, const Said* said);

/// What a field cannot be is told where it stands.
void read(const FieldInfo& field, Component& to, const Field& from) {
    try {
        field.read(&to, from);
    } catch (const std::exception& failure) {
        from.complain(std::string(field.name) + ": " + failure.what());
    }
}

void Reader::copyFields(const Copies& copies) {
    for (auto& [original, made] : copies.made) {
        auto component = dynamic_cast<const Component*>(original);
        if (!component) continue;
        auto twin = static_cast<Component*>(made);
        auto fields = saidOf(component);
        static const Said nothing;
        bool isDerived = &component->typeInfo() != &twin->typeInfo();
        ::copyFields(*component, *twin, copies, !isDerived ? nullptr : fields ? fields : &nothing);
        if (fields && &twin->object().scene() == &Tree::templates()) said[twin] = {twin, fields->fields};
    }
}

/// All of it, if its line names one. Else what has none comes to where the copy stands, unless a panel has a place for it.
void Reader::moveToLayer(const Copied& copy) {
    std::string named = copy.node.attribute("layer").value(), layer = named.empty() ? copy.around : named;
    if (layer.empty()) return;
    for (auto& [original, made] : copy.copies.made) {
        auto one = dynamic_cast<Component*>(made);
        auto field = one ? one->typeInfo().field("layer") : nullptr;
        if (!field) continue;
        auto visual = dynamic_cast<Visual*>(one);
        bool hasNone = visual && visual->layer == Layer() && !visual->object().getAbove<Panel>();
        if (!named.empty() || hasNone) read(*field, *one, Field(*this, *one, copy.node, layer, false));
    }
}

void Reader::readFields() {
    const TypeInfo* anchor = findType("Anchor", "");
    for (auto& [object, isLeft, nearest] : anchors) {
        if (!anchor) continue;
        Component& made = Tree::addQuietly(*object, *anchor);
        Field side(*this, made, {}, isLeft ? "left" : "right", false);
        read(*anchor->field("side"), made, side);
        if (!nearest.empty()) read(*anchor->field("nearest"), made, Field(*this, made, {}, nearest, false));
    }
    auto copy = copied.begin();
    auto copyWhatIsRead = [&](size_t count) {
        for (; copy != copied.end() && copy->before <= count; ++copy) {
            copyFields(copy->copies);
            moveToLayer(*copy);
        }
    };
    for (size_t i = 0; i < pending.size(); i++) {
        copyWhatIsRead(i);
        auto& one = pending[i];
        const TypeInfo& type = one.component->typeInfo();
        bool isInTemplate = &one.component->object().scene() == &Tree::templates();
        auto set = [&](std::string_view name, const Field& from) {
            if (auto field = type.field(name)) {
                if (isInTemplate) {
                    auto& own = said[one.component];
                    own.component = one.component;
                    own.fields.push_back(field->name);
                }
                read(*field, *one.component, from);
            } else
                from.complain(std::string(type.name) + " has no field " + std::string(name));
        };
        if (!one.layer.empty() && type.field("layer")) set("layer", Field(*this, *one.component, one.node, one.layer, false));
        for (auto attribute : one.attributes)
            set(attribute.name(), Field(*this, *one.component, one.node, attribute.value(), false));
        if (one.node.name() == std::string_view("object") || one.node.name() == std::string_view("template")) continue;
        for (auto child : one.node.children())
            if (child.type() == pugi::node_element)
                set(child.name(), Field(*this, *one.component, child, child.child_value(), true));
    }
    copyWhatIsRead(pending.size());
    for (auto& check : checks) check();
    for (auto& one : pending) try {
            if (auto mistake = one.component->mistakeInScene(); !mistake.empty()) complain(one.node, mistake);
        } catch (const std::exception& failure) {
            complain(one.node, failure.what());
        }
}

/// Lines of scenery, each a picture: `tree -4 -2 1.2 leaf=sun`. They stand in the scene or in a file of their own.
void Reader::addScenery(pugi::xml_node node, Object* parent, Scene* scene, const std::string& layer) {
    const TypeInfo* sprite = findType("Sprite", "");
    const TypeInfo* drift = findType("Drift", "");
    if (!sprite) return complain(node, "nothing can show scenery");
    // An indented line goes on with the one before, so what all lines have in common is taken away.
    std::string text = node.child_value(), plain;
    for (auto& line : split(text, '\n')) plain += line + "\n";
    Object* home = Tree::make(node.attribute("name").as_string("Scenery"), parent, scene);
    Object* group = home;
    std::string air;
    size_t start = static_cast<size_t>(std::max<ptrdiff_t>(node.first_child().offset_debug(), 0));
    for (auto& line : readLines(plain)) {
        size_t offset = start;
        for (int i = 1; i < line.number; i++) offset = source.text.find('\n', offset) + 1;
        auto set = [&](Component& made, const char* field, const std::string& value) {
            if (auto info = made.typeInfo().field(field))
                info->read(&made, Field(*this, made, node, value, false, static_cast<ptrdiff_t>(offset)));
        };
        try {
            if (line.name == "layer") {
                auto read = readLayer(line);
                group = Tree::make(read.name, home, nullptr);
                air = read.air;
                if (drift && !read.drift.empty() && read.drift != "1") set(Tree::addQuietly(*group, *drift), "share", read.drift);
                continue;
            }
            if (line.numbers.size() < 2) throw std::runtime_error(line.name + " has no place");
            Object* object = Tree::make(line.name, group, nullptr);
            std::string spec = line.name;
            Vec2 scale{1, 1};
            for (auto& [key, value] : line.options) {
                if (key == "flip")
                    scale.x = -1;
                else if (key == "turn")
                    object->setLocalTurn(-std::stof(value));
                else if (key == "size")
                    spec += " " + value;
                else if (key != "fade")
                    spec += " " + key + (value.empty() ? "" : value.find(' ') == value.npos ? "=" + value : "=\"" + value + "\"");
            }
            if (line.numbers.size() > 2) spec += " " + line.numbers[2];
            auto edge = line.numbers[0][0];
            float x = std::stof(edge == '<' || edge == '>' ? line.numbers[0].substr(1) : line.numbers[0]);
            object->setLocalPosition({edge == '>' ? -x : x, std::stof(line.numbers[1])});
            if (edge == '<' || edge == '>') anchors.push_back({object, edge == '<'});
            object->setLocalScale(scale);
            Component& made = Tree::addQuietly(*object, *sprite);
            if (!layer.empty()) set(made, "layer", layer);
            set(made, "picture", spec + air);
            if (line.has("fade")) set(made, "alpha", line.get("fade"));
        } catch (const std::exception& failure) {
            complainAt(static_cast<ptrdiff_t>(offset), failure.what());
        }
    }
}

void copyFields(const Component& from, Component& to, const Copies& copies, const Said* said) {
    for (auto type = &from.typeInfo(); type; type = type->base)
        for (auto& field : type->fields)
            if (!said || std::ranges::count(said->fields, field.name)) field.copy(&from, &to, copies);
}

}  // namespace

void Tree::copyFields(const Copies& copies) {
    for (auto& [original, made] : copies.made)
        if (auto component = dynamic_cast<const Component*>(original))
            ::copyFields(*component, *static_cast<Component*>(made), copies, nullptr);
}

bool readScene(const SceneText& text, Scene& scene, Object& templates) {
    Reader reader(text, templates);
    auto root = reader.open("scene");
    if (!root) return false;
    reader.addChildren(root, nullptr, &scene, "");
    reader.readFields();
    return true;
}

Object* readTemplate(const SceneText& text, Object& templates) {
    Nested here(text.file);
    Reader reader(text, templates);
    auto root = reader.open("template");
    if (!root) return nullptr;
    Object* object = reader.addObject(root, &templates, nullptr, "");
    reader.whole = object;
    reader.readFields();
    reader.remember();
    return object;
}
