#pragma once
#include "core/cars/car_body_manager.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/paint/paint_box.h"
#include "games/vehicles/car_matching/design.h"

namespace car_matching {

using ColoringControllerCarMatch = PaintBox;
using PaintManagerCarMatch = PaintSurface;
using StickerControllerCarMatch = CarDecorations;
using WheelControllerCarMatch = CarDecorations;
using PropsControllerCarMatch = CarDecorations;

/// A car that shows a design: part by part on the screen, or all of it in the list.
class BoardCar : public CarBodyManager {
public:
    COMPONENT(BoardCar, CarBodyManager, gameData_CarMatch, ShowData)
    GameData_CarMatch gameData_CarMatch;
    bool ShowData = false;  ///< all of it, from the start

    BoardCar() { isNew = true; }
    void started() override;
    void LoadStickers(const GameData_CarMatch& design);
};

/// The child's car. It takes paint and stickers, and knows what it is to look like.
class CarBodyManagerCarMatching : public CarBodyManager {
public:
    COMPONENT(CarBodyManagerCarMatching, CarBodyManager)
    GameData_CarMatch gameData_CarMatch;
    Ref<PaintSurface> coloringSurface;
    Ref<ToppingGround> stickerArea;
    Ref<Object> brushStart, brushEnd;  ///< where a hand shows how to paint

    CarBodyManagerCarMatching() { isNew = true; }
    void created() override;
    void SaveCarData() const;
    /// Wears what the file says, and is to look like that. Without a file it stays as it is.
    void LoadnSetCarData();
    /// How much of its body looks like another one, from 0 to 1.
    float shareLike(const Texture& body) const;
    /// Pale pictures of the design's stickers, which wait for the child's.
    void showPlaces();
};

/// Where a sticker of the design belongs.
class StickerPlace : public Component {
public:
    COMPONENT(StickerPlace, Component)
    bool isFilled = false;
};

/// A sticker that glides onto a free place of its own picture.
class MoveStickerCarMatch : public Topping {
public:
    COMPONENT(MoveStickerCarMatch, Topping)
    bool isPlaced = false;
    void letGo() override;
};

/// Twins at the drive-in cinema: the screen shows a car dressing up, and the child dresses another one like it.
class CarMatchSceneManager : public MiniGameManager {
public:
    MANAGER(CarMatchSceneManager, MiniGameManager, allCars, films, carSelectionPanel, listButton, vehicleParent, BoardCarParent,
            board, beam, box, tray, trays, propsPanel, wheelPanel, stickerPanel, card, stickerCard, sticker, crainSound, carHorn,
            chimeSound, partsChangeSound, completeSound, boingSound, wooshSound, projectorSound)
    OPERATIONS(CarMatchSceneManager, OnCarSelect, ChooseCar, ShowHintBoard, SaveCarData, LoadCarData)
    enum Level { painting, props, wheels, stickers, done };

    std::vector<Ref<Object>> allCars;  ///< templates
    std::vector<Ref<BoardCar>> films;  ///< the same cars in the list, with their designs
    Ref<Object> carSelectionPanel, listButton;
    Ref<Object> vehicleParent, BoardCarParent;  ///< where the child's car stands, and its twin on the screen
    Ref<Object> board, beam;                    ///< the screen, and the light that falls on it
    Ref<PaintBox> box;
    Ref<Object> tray;                ///< comes up from below when the child may choose
    std::vector<Ref<Object>> trays;  ///< what lies in it, by `Level`
    Ref<Object> propsPanel, wheelPanel, stickerPanel;
    Ref<Object> card, stickerCard, sticker;  ///< templates
    AudioClip crainSound, carHorn, chimeSound, partsChangeSound, completeSound, boingSound, wooshSound, projectorSound;

    int selCarIndex = -1, carComplete = 0;
    int level = painting;
    int selProp = -1, selWheel = -1;
    bool canTapOnPlayableUI = false;
    Ref<CarBodyManagerCarMatching> selectedCar;
    Ref<BoardCar> boardCar;

    void OnCarSelect(int index);
    /// Back to the list.
    void ChooseCar();
    /// The twin shows once more what is asked for.
    void ShowHintBoard();
    void OnSelectProps(int id);
    void OnSelectWheels(int id);
    /// Whether the child's car matches in what is asked for.
    void CheckDrawStats();
    // For authors
    void SaveCarData() { selectedCar->SaveCarData(); }
    void LoadCarData() { selectedCar->LoadnSetCarData(); }

    void started() override;
    std::string mistakeInScene() const override;

private:
    Routine play();
    Routine arrive();
    Routine reveal();
    Routine leave();
    bool isAsked(int level) const;
    bool isMatched() const;
    void openTray(int level);
    void clearCars();
    void changePart(Ref<Object> row, int id);
    void fillTray(Ref<Object> tray, const std::vector<Picture>& pictures, void (CarMatchSceneManager::*choose)(int));
    HelpingHand::Move nextMove() override;
    bool hasMatched = false;
};

}  // namespace car_matching
