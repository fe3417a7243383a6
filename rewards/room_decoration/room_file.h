#pragma once
#include <list>

#include "engine/event.h"
#include "engine/object.h"

namespace room_decoration {

/// A thing in the room, as the file knows it.
struct CSVdataStrucrure {
    std::string name;
    float scaleX = 1;  ///< -1 mirrored
    float posX = 0, posY = 0;
    int sortingOrder = 0;  ///< greater ones lie in front
    std::string damaged;   ///< a line that could not be read, to be kept as it is
};

/// Keeps the room in a text file, which also goes to other devices: one line for each thing.
class ProgressFileReadWrite : public Component {
public:
    COMPONENT(ProgressFileReadWrite, Component)
    static constexpr const char* header = "Name,ScaleX,PosX,PosY,sortingOrder";
    std::list<CSVdataStrucrure> CSVdataObj;
    static inline Event<> OnLoadComplete;

    CSVdataStrucrure* AddData(CSVdataStrucrure thing) { return &CSVdataObj.emplace_back(std::move(thing)); }
    void RemoveData(const CSVdataStrucrure* thing);
    void SaveData() const;

    void enabled() override;
    void disabled() override { SaveData(); }
    void appPaused(bool isPaused) override;

private:
    void LoadData();
    bool isLoaded = false;
};

}  // namespace room_decoration
