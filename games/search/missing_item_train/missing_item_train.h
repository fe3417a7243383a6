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
    RECORD(CarLook, trainBodyColor, trainBodyTopColor, pattern)
    Colour trainBodyColor, trainBodyTopColor;
    Picture pattern;
};

/// A car, or a box: white, until it is painted.
class Painted : public Component {
public:
    COMPONENT(Painted, Component, bodies, tops, marks)
    std::vector<Ref<Sprite>> bodies, tops, marks;
    int look = -1;  ///< which one it wears

    void paint(int index, const CarLook& with);
};

/// A closed box that belongs on the car of its look.
class BoxDragAndMatch : public Drag {
public:
    COMPONENT(BoxDragAndMatch, Drag)
    void released() override;

private:
    Routine landOn(Ref<Painted> car);
};

/// The box on a car: a tap opens it, and its toy looks out.
class TrainBoxTap : public Component {
public:
    COMPONENT(TrainBoxTap, Component, toy, lid, face, glad, asleep, sulky, beside)
    Ref<Sprite> toy;
    Ref<Object> lid;
    Ref<Sprite> face;
    Picture glad, asleep, sulky;
    Ref<Object> beside;  ///< where the monkey climbs up
    bool tap = false;    ///< opened

    void created() override;
    void pressed() override;
    void resetBox(const Picture& newToy);
    /// Rises out of its car, so that it can be opened.
    void rise();
    Routine robbed();
    Routine getBack();

private:
    Vec2 startPlace, toyDefaultPlace, lidPlace;
};

/// One of the toys that may be the missing one.
class ToyDragAndMatch : public Drag {
public:
    COMPONENT(ToyDragAndMatch, Drag)
    void released() override;
};

/// A train of three cars. Each gets the box of its colours, and in each box is a toy. A monkey takes one of them, and the child
/// finds it again among others.
class MissingItemTrainGame : public MiniGameManager {
public:
    MANAGER(MissingItemTrainGame, MiniGameManager, looks, cars, box, trainBox, toyPictures, toys, monkeyTemplate, bogie, wheels,
            scenery, evening, gamePlayTimes, trainSound, monkeySound, boxAppearSound, boxTapSound, wrongDropSound, rightDropSound,
            monkeyByeSound, clapSound, stealSound)
    std::vector<CarLook> looks;
    std::vector<Ref<Painted>> cars;
    std::vector<Ref<Painted>> box;           ///< the boxes to carry
    std::vector<Ref<TrainBoxTap>> trainBox;  ///< those on the cars
    std::vector<Picture> toyPictures;
    std::vector<Ref<ToyDragAndMatch>> toys;  ///< to choose from
    Ref<Object> monkeyTemplate;
    Ref<Object> bogie;  ///< the train
    std::vector<Ref<Object>> wheels;
    std::vector<Ref<Parallax>> scenery;
    Ref<Group> evening;  ///< comes with the rounds
    int gamePlayTimes = 3;
    AudioClip trainSound, monkeySound, boxAppearSound, boxTapSound, wrongDropSound, rightDropSound, monkeyByeSound, clapSound,
        stealSound;

    enum Step { travelling, loading, opening, searching } step = travelling;
    int boxDropCount = 0, toyCount = 0;  ///< in this round
    int gamePlayCount = 0;               ///< rounds finished
    Ref<TrainBoxTap> robbedBox;

    void started() override;
    void frame() override;
    /// The toy that was found again is in its box.
    void returned();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    void sceneLoad();
    void colourAssignObject();
    Routine arrive();
    Routine onBoxDropComplete();
    Routine makeMonkey();
    Routine toyAppear();
    Routine trainExit();
    void drive(float to, float seconds);

    std::vector<float> speeds;  ///< of the scenery at full speed
    float pace = 0;             ///< of the train on its way, from 0 to 1
    float travelled = 0;
    Ref<Object> monkey;
    bool isFound = false;
};

}  // namespace missing_item_train
