#pragma once
#include "petcare/dress/dress.h"

namespace dress_decoration {

/// Writes the dress that was just made as a level of the copying game, for those who build these.
class SceneManagerDressDecorationLevelDesign : public Manager {
public:
    MANAGER(SceneManagerDressDecorationLevelDesign, Manager, dress)
    OPERATIONS(SceneManagerDressDecorationLevelDesign, saveData)
    Ref<Dress> dress;
    void saveData();
};

}  // namespace dress_decoration
