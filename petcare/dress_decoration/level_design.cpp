#include "petcare/dress_decoration/level_design.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/files.h"
#include "engine/log.h"

namespace dress_decoration {

void LevelWriter::saveData() {
    auto file = dataFolder() / "leveldata.txt";
    bool isWritten = writeFile(file, dress->data().json());
    if (isWritten) log("the level is in " + file.string());
    isWritten ? playRight() : playWrong();
}

}  // namespace dress_decoration
