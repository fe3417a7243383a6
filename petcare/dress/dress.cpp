#include "petcare/dress/dress.h"

#include <nlohmann/json.hpp>

#include "engine/camera.h"
#include "engine/collider.h"

namespace {
constexpr std::array<const char*, 3> typeNames{"Glitters", "Sticker", "Props"};
}

// ---- Written down

std::string DressData::json() const {
    nlohmann::ordered_json all{{"dressId", dressId}, {"dressColorId", dressColorId}, {"dressPatternId", dressPatternId}};
    all["data"] = nlohmann::ordered_json::array();
    for (auto& item : data)
        all["data"].push_back({{"itemType", typeNames[static_cast<int>(item.itemType)]},
                               {"itemId", item.itemId},
                               {"position", {{"x", item.position.x}, {"y", item.position.y}, {"z", 0}}}});
    return all.dump();
}

std::vector<DressData> DressData::list(const std::string& json) {
    std::vector<DressData> all;
    for (auto& one : nlohmann::json::parse(json)) {
        DressData dress{
            .dressId = one.at("dressId"), .dressColorId = one.at("dressColorId"), .dressPatternId = one.at("dressPatternId")};
        for (auto& item : one.at("data")) {
            auto type = std::ranges::find(typeNames, item.at("itemType").get<std::string>());
            if (type == typeNames.end()) continue;
            auto& place = item.at("position");
            dress.data.push_back(
                {static_cast<OrnamentType>(type - typeNames.begin()), item.at("itemId"), {place.at("x"), place.at("y")}});
        }
        all.push_back(dress);
    }
    return all;
}

// ---- What there is

const DressBook& DressBook::get() { return *objectTemplate("petcare/dress/book")->get<DressBook>(); }

const std::vector<Picture>& DressBook::decorations(OrnamentType type) const {
    return type == OrnamentType::props ? propPictures : type == OrnamentType::sticker ? stickerPictures : glitterPictures;
}

// ---- A dress

void Dress::cut(int id) {
    base.dressId = id;
    dress->picture = mask->picture = DressBook::get().dresses.at(id);
    outline->picture = DressBook::get().outlines.at(id);
    if (auto edge = dress->get<Outline>()) edge->fit();
}

void Dress::dye(int id) {
    base.dressColorId = id;
    dress->colour = DressBook::get().clothColours.at(id);
}

void Dress::print(int id) {
    base.dressPatternId = id;
    pattern->picture = id < 0 ? Picture() : DressBook::get().patternPictures.at(id);
}

Ref<Sprite> Dress::add(const DressData::Item& item) {
    auto one = createObject("Decoration", decorations)->add<Sprite>();
    one->object().setLocalPosition(item.position);
    one->picture = DressBook::get().decorations(item.itemType).at(item.itemId);
    one->masked = Masked::inside;
    one->layer = dress->layer;
    one->order = 3;
    return one;
}

void Dress::show(const DressData& data) {
    cut(data.dressId);
    dye(data.dressColorId);
    print(data.dressPatternId);
    for (auto& item : data.data) add(item);
}

void Dress::takeDecorations() {
    dress->object().add<Outline>();
    auto ground = dress->object().add<ToppingGround>();
    ground->holder = decorations;
    ground->cutsOff = true;
}

DressData Dress::data() const {
    DressData all = base;
    for (auto& one : decorations->allBelow<DressOrnament>(true))
        all.data.push_back({one->itemType, one->index, one->object().localPosition()});
    return all;
}

/// On the pet it is as wide as the chest, and pressed so short that the shoes are seen.
Garment Dress::photograph() const {
    constexpr Vec2 seen{4.8f, 4.1f}, farAway{500, 0};
    constexpr Rect onChest{{-1.1f, -0.5f}, {1.1f, 0.95f}};
    constexpr float pixelsPerUnit = 100;
    auto studio = createObject("DressStudio");
    studio->group = "DressStudio";
    studio->setPosition(farAway);
    auto model = copy(Ref<Object>(objectPointer()), studio);
    model->setLocalPosition({});
    model->setLocalTurn(0);
    model->setLocalScale(1);
    model->show();
    auto camera = studio->add<Camera>();
    camera->groups = {"DressStudio"};
    camera->size = seen.y / 2;
    camera->background = {1, 1, 1, 0};
    auto picture = ::photograph(*camera, int(seen.x * pixelsPerUnit), int(seen.y * pixelsPerUnit));
    studio->destroy();
    Garment garment;
    garment.motif = Picture::from(picture, onChest);
    return garment;
}
