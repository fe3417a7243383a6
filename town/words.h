#pragma once
#include "core/world/props.h"
#include "core/world/rail.h"
#include "core/world/spot.h"
#include "core/world/spray_can.h"
#include "town/town.h"

/// What the town's own words are here: the base of all worlds does their work.
namespace town {

using Items = Movable;
using DragCityGame = Movable;
using DropCityGame = Spot;
using CharacterCityGame = Creature;
using Car = PushCar;
using AnimationOnTap = TapProp;
using ColorSprayCan = SprayCan;
using CityGamePaintManager = SprayedSurface;
// `Food`, `Tools`, `Ground` and `AutoGenerateItemClickChecker` keep their names in core/world.
// LayerHolder, LayerChanger: a thing takes its layer from where it is, see `Movable`.
// ItemsInsideHouse: what is written below a spot sits there from the start.
// CityGameSoundManager: `World::sound` and `World::say`. CameraController: `WorldCamera`.

}  // namespace town
