#pragma once
#include "core/cars/decorated_car.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/paint/paint_box.h"
#include "engine/animator.h"
#include "games/vehicles/car_matching/design.h"

namespace car_matching {

/// A car that shows a design: part by part on the screen, or all of it in the list.
class BoardCar : public DecoratedCar {
public:
    COMPONENT(BoardCar, DecoratedCar, look, showData)
    Design look;
    bool showData = false;  ///< all of it, from the start

    BoardCar() { isNew = true; }
    void started() override;
    void loadStickers(const Design& design);
};

/// The child's car. It takes paint and stickers, and knows what it is to look like.
class OwnCar : public DecoratedCar {
public:
    COMPONENT(OwnCar, DecoratedCar)
    Design look;
    Ref<PaintSurface> paper;
    Ref<ToppingGround> stickerArea;
    Ref<Object> brushStart, brushEnd;  ///< where a hand shows how to paint

    OwnCar() { isNew = true; }
    void created() override;
    void saveDesign() const;
    /// Wears what the file says, and is to look like that. Without a file it stays as it is.
    void wearDesign();
    /// How much of its body looks like another one, from 0 to 1.
    float shareLike(const Texture& body) const;
    /// The hand leads to where it looks different.
    void showRest(const Texture& body);
    /// Where the design has its stickers, unseen places wait for the child's.
    void addPlaces();
};

/// Where a sticker of the design belongs.
class StickerPlace : public Component {
public:
    COMPONENT(StickerPlace, Component)
    bool isFilled = false;
};

/// A sticker that glides onto a free place of its own picture, once the child has carried it there.
class Sticker : public Topping {
public:
    COMPONENT(Sticker, Topping)
    bool isPlaced = false;
    void letGo() override;
    void landed() override;
    /// That place still waits for it.
    bool fits(const StickerPlace& place) const;

private:
    void stayOrFall();
};

/// Twins at the drive-in cinema: the screen shows a car dressing up, and the child dresses another one like it.
class CarMatchingGame : public MiniGameManager {
public:
    MANAGER(CarMatchingGame, MiniGameManager, allCars, films, list, listButton, carPlace, twinPlace, board, curtain, beam, box,
            tray, trays, card, stickerCard, sticker, motorSound, carHorn, chimeSound, partSound, completeSound, boingSound,
            whooshSound, projectorSound)
    OPERATIONS(CarMatchingGame, choose, chooseCar, showHintBoard, saveDesign, loadDesign)
    enum Level { painting, props, wheels, stickers, done };

    std::vector<Ref<Object>> allCars;  ///< templates
    std::vector<Ref<BoardCar>> films;  ///< the same cars in the list, with their designs
    Ref<Object> list, listButton;
    Ref<Object> carPlace, twinPlace;  ///< where the child's car stands, and its twin on the screen
    Ref<Object> board, beam;          ///< the screen, and the light that falls on it
    Ref<Animator> curtain;            ///< before the screen: "open" or "closed"
    Ref<PaintBox> box;
    Ref<Object> tray;                        ///< comes up from below when the child may choose
    std::vector<Ref<Object>> trays;          ///< what lies in it, by `Level`
    Ref<Object> card, stickerCard, sticker;  ///< templates
    AudioClip motorSound, carHorn, chimeSound, partSound, completeSound, boingSound, whooshSound, projectorSound;

    int film = -1;
    int level = painting;
    int selectedProp = -1, selectedWheel = -1;
    bool isPlayable = false;
    bool hasMatched = false;  ///< the child's car, in what was asked for last
    Ref<OwnCar> car;
    Ref<BoardCar> twin;

    void choose(int index);
    /// Back to the list.
    void chooseCar();
    /// The twin shows once more what is asked for, and the tools rest until the next tap.
    void showHintBoard();
    void chooseProp(int id);
    void chooseWheel(int id);
    /// Whether the child's car matches in what is asked for.
    void checkMatch();
    // For authors
    void saveDesign() { car->saveDesign(); }
    void loadDesign() { car->wearDesign(); }

    void started() override;
    std::string mistakeInScene() const override;

private:
    Routine play();
    Routine arrive();
    Routine reveal();
    Routine leave();
    Routine driveOff(float time);
    bool isAsked() const;
    bool isMatched() const;
    void openTray();
    /// The tools come up and do their work, or they rest.
    void letWork(bool canWork);
    void clearCars();
    void changePart(Ref<Object> row, int id);
    static void mark(Ref<Object> row, int id);
    HelpingHand::Move nextMove() override;
    HelpingHand::Move nextStroke() const;
    HelpingHand::Move nextSticker() const;
    bool isLooking = false;
};

}  // namespace car_matching
