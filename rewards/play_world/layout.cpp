#include "rewards/play_world/layout.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/original.h"
#include "rewards/play_world/drawer/drawer.h"
#include "world/movable.h"
#include "world/spot.h"

namespace play_world {

namespace {

constexpr const char* layoutName = "DaraReward.SpawnableObjectsManager";

/// By the names of things: their list and their place there.
std::map<std::string, std::pair<int, int>> drawerPlaces() {
    std::map<std::string, std::pair<int, int>> places;
    int list = 0;
    for (auto entries : Catalogue::lists()) {
        int place = 0;
        for (auto& entry : *entries) places[templateName(*entry.thing)] = {list, place++};
        list++;
    }
    return places;
}

}  // namespace

void Layout::pack(Json& state) const {
    auto places = drawerPlaces();
    std::map<int, Json> listed;
    std::map<int, std::vector<int>> heldBy;  // 0: by nothing out of the drawer
    for (auto at = state.begin(); at != state.end();) {
        int id = std::atoi(at.key().c_str());
        auto object = ObjectFinder::instance().objectWith(id);
        auto thing = object ? object->get<Movable>() : nullptr;
        bool isAllToSay = at->size() == 1 && at->contains(recordName);
        auto place = thing && isAllToSay ? places.find(at->at(recordName).value("original", "")) : places.end();
        if (place == places.end()) {
            ++at;
            continue;
        }
        auto& entry = listed[id] = std::move(at->at(recordName));
        for (auto replaced : {"playerPosition", "playerEulerRotation"}) entry.erase(replaced);
        auto picture = object->getBelow<Visual>();
        entry["id"] = id;
        entry["localPosition"] = {
            {"x", object->localPosition().x}, {"y", object->localPosition().y}, {"z", object->localDepth()}};
        std::tie(entry["categoryType"], entry["prefabID"]) = place->second;
        entry["children"] = Json::array();
        entry["sortingGroupData"] = {{"sortingLayerName", picture ? picture->layer.name() : ""},
                                     {"orderInLayer", picture ? picture->order : 0}};
        at = state.erase(at);
    }
    for (auto& [id, entry] : listed) {
        auto spot = ObjectFinder::instance().objectWith(id)->get<Movable>()->spot();
        int holder = spot && spot->holder() ? ObjectFinder::instance().idOf(&spot->holder()->object()) : 0;
        heldBy[listed.contains(holder) ? holder : 0].push_back(id);
    }
    std::function<Json(int)> withAllItHolds = [&](int id) {
        Json entry = listed.at(id);
        for (int held : heldBy[id]) entry["children"].push_back(withAllItHolds(held));
        return entry;
    };
    Json collection = Json::array();
    for (int id : heldBy[0]) collection.push_back(withAllItHolds(id));
    state[key][layoutName] = {{"collection", collection}};
}

void Layout::unpack(Json& state) const {
    auto world = state.find(key);
    if (world == state.end() || !world->contains(layoutName)) return;
    Json layout = world->at(layoutName);
    world->erase(layoutName);
    for (auto& thing : layout.at("collection")) unpackThing(thing, state);
}

void Layout::unpackThing(Json thing, Json& state) const {
    try {
        for (auto& held : thing.value("children", Json::array())) unpackThing(held, state);
        thing.erase("children");
        thing["playerPosition"] = thing.at("localPosition");
        if (!thing.contains("original"))
            thing["original"] = templateName(*Catalogue::lists().at(thing.at("categoryType"))->at(thing.at("prefabID")).thing);
        std::string id = thing.contains("id") ? std::to_string(thing["id"].get<int>()) : "new " + std::to_string(state.size());
        state[id][recordName] = std::move(thing);
    } catch (const std::exception& failure) {
        log("A thing of the dolls' house is lost: " + std::string(failure.what()));
    }
}

}  // namespace play_world
