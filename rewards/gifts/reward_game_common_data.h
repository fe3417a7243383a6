#pragma once
#include "engine/sprite.h"

/// The dresses of one kind, in the order in which they are given away. Each has a button and pictures.
struct DressKind {
    std::vector<Ref<Object>> dressPrefab;
    RECORD(DressKind, dressPrefab)
};

/// Everything that the child can win for the reward games, in the order in which it is given away. A data asset of the
/// reward pack: a template that carries this component.
class RewardGameCommonData : public Component {
public:
    COMPONENT(RewardGameCommonData, Component, toppingPictures, toyPictures, dressTemplates, scrollPictures)
    std::vector<Picture> toppingPictures;
    std::vector<Picture> toyPictures;
    std::vector<DressKind> dressTemplates;
    std::vector<Picture> scrollPictures;  ///< things for the rooms
};
