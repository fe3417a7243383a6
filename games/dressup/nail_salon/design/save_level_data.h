#pragma once
#include "engine/object.h"

namespace nail_salon {

/// For those who make levels: writes the painted hand down as one to copy. Its button is there when the setting
/// `ISGAMEDESIGNMODE` is 1.
class SaveLevelData : public Component {
public:
    COMPONENT(SaveLevelData, Component)
    OPERATIONS(SaveLevelData, getResult)
    void getResult();
    void created() override;
};

}  // namespace nail_salon
