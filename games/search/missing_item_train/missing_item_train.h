#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/parallax.h"
#include "engine/animator.h"
#include "engine/group.h"
#include "engine/sprite.h"

namespace missing_item_train {

/// What a car and its box have in common.
struct CarLook {
    RECORD(CarLook, bodyColour, topColour, mark)
    Colour bodyColour, topColour;
    Picture mark;
};

/// A car, or a box: white, until it is painted.
class Painted : public Component {
public:
    COMPONENT(Painted, Component, bodies, tops, marks)
    std::vector<Ref<Sprite>> bodies, tops, marks;
    int look = -1;  ///< which one it wears

    void paint(int index, const CarLook& with);
};

/// What the child carries to the train. It is hidden until it is wanted.
class Offered : public Drag {
public:
    COMPONENT(Offered, Drag)
    void comeUp();
};

/// A closed box that belongs on the car of its look.
class Parcel : public Offered {
public:
    COMPONENT(Parcel, Offered)
    void released() override;

private:
    Routine landOn(Ref<Painted> car);
};

/// The box on a car: a tap opens it, and its toy looks out.
class Gift : public Component {
public:
    COMPONENT(Gift, Component, toy, lid, face, glad, asleep, sulky, beside)
    Ref<Sprite> toy;
    Ref<Object> lid;
    Ref<Sprite> face;
    Picture glad, asleep, sulky;
    Ref<Object> beside;  ///< where the monkey climbs up
    bool isOpen = false;

    void created() override;
    void pressed() override;
    void refill(const Picture& newToy);
    /// Sinks into its car.
    void land();
    /// Rises out of its car, so that it can be opened.
    void rise();
    Routine robbed();
    Tween getBack();

private:
    Vec2 startPlace, toyPlace, lidPlace;
};

/// One of the toys that may be the missing one.
class OfferedToy : public Offered {
public:
    COMPONENT(OfferedToy, Offered)
    void released() override;
};

class Wheel : public Component {
public:
    COMPONENT(Wheel, Component, radius)
    float radius = 0.3f;

    void rollTo(float way) { object().setLocalTurn(-way / radius * 57.29578f); }
};

/// A train of three cars. Each gets the box of its colours, and in each box is a toy. A monkey takes one of them, and the child
/// finds it again among others.
class MissingItemTrainGame : public MiniGameManager {
public:
    MANAGER(MissingItemTrainGame, MiniGameManager, looks, cars, parcels, gifts, toyPictures, toys, monkeyTemplate, train, scenery,
            evening, trainSound, monkeySound, appearSound, clickSound, rightSound, byeSound, cheerSound, stealSound)
    std::vector<CarLook> looks;
    std::vector<Ref<Painted>> cars;
    std::vector<Ref<Painted>> parcels;  ///< the boxes to carry
    std::vector<Ref<Gift>> gifts;       ///< those on the cars
    std::vector<Picture> toyPictures;
    std::vector<Ref<OfferedToy>> toys;  ///< to choose from
    Ref<Object> monkeyTemplate;
    Ref<Object> train;
    std::vector<Ref<Parallax>> scenery;
    Ref<Group> evening;  ///< comes with the rounds
    AudioClip trainSound, monkeySound, appearSound, clickSound, rightSound, byeSound, cheerSound, stealSound;

    enum Step { travelling, loading, opening, searching } step = travelling;
    int loadedParcels = 0, openGifts = 0;  ///< in this round
    Ref<Gift> robbedBox;

    void started() override;
    void frame() override;
    /// The missing toy was found: it sinks into its box, and no other can be taken.
    void returned();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    void begin(Step next);
    void beginRound();
    void paintAll();
    Routine arrive();
    Routine rideOn();
    Routine steal();
    Routine offerToys();
    Routine leave();
    void drive(float to, float seconds);

    std::vector<Ref<Wheel>> wheels;
    std::vector<float> speeds;  ///< of the scenery at full speed
    float pace = 1;             ///< of the train on its way, from 0 to 1
    float travelled = 0;
    Ref<Object> monkey;
    bool isFound = false;
};

}  // namespace missing_item_train
