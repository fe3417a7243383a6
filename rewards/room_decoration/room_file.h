#pragma once
#include <list>

#include "engine/event.h"
#include "engine/kept.h"
#include "engine/object.h"

namespace room_decoration {

/// A thing in the room, as the file knows it.
struct ThingRecord {
    std::string name;
    float scaleX = 1;  ///< -1 mirrored
    float posX = 0, posY = 0;
    int order = 0;        ///< greater ones lie in front
    std::string damaged;  ///< a line that could not be read, to be kept as it is
};

/// Keeps the room in a text file, which also goes to other devices: one line for each thing.
class RoomFile : public Component, public Kept {
public:
    COMPONENT(RoomFile, Component)
    static constexpr const char* header = "Name,ScaleX,PosX,PosY,sortingOrder";
    std::list<ThingRecord> things;
    static inline Event<> onLoadComplete;

    ThingRecord* addThing(ThingRecord thing) { return &things.emplace_back(std::move(thing)); }
    void removeThing(const ThingRecord* thing);

    void enabled() override;
    void keep() override;

private:
    void load();
    std::string content() const;
    bool isLoaded = false;
    std::string before;  ///< what was last read or written
};

}  // namespace room_decoration
