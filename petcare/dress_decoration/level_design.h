#pragma once
#include "petcare/dress/dress.h"

namespace dress_decoration {

/// Writes the dress that was just made as a level of the copying game, for those who build these.
class LevelWriter : public Manager {
public:
    MANAGER(LevelWriter, Manager, dress)
    OPERATIONS(LevelWriter, saveData)
    Ref<Dress> dress;
    void saveData();
};

}  // namespace dress_decoration
