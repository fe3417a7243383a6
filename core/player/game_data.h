#pragma once
#include <string>
#include <vector>

/// A list that grows while the child plays; the saved form tells it from a row of fixed length.
struct BoolList : std::vector<bool> {
    using vector::vector;
};

/// All that the app remembers of a child: settings, profile, progress, rewards. The one in use is `GameManager`'s.
/// The names are those of the saved file, so they stay as they are; whose each is stands behind it.
struct GameData {
    // ---- The app

    int timesPlayed = 0;  ///< how often it was started
    bool loadingMainmenuNotForVeryFirstTime = false;
    int language = 0;
    bool isMusicOn = false;
    bool isSoundOn = false;
    bool isPressHoldOff = false;
    std::string playerName;
    std::string playerNameDateOfBirth;  ///< as the settings panel shows it
    int playerChosenIconId = 0;
    bool isRateUs = false;
    bool isRateUsNever = false;
    int inHouseAdNumber = 0;
    std::string inHouseFileId;  ///< the app that is promoted
    std::string inHouseAdURL;
    bool isInHouseAdClicked = false;
    bool dontDownloadScene = false;  ///< all downloaded packs were opened again
    int phaseDownloadCount = 0;      ///< packs downloaded so far
    bool isRewardAssetsDownloaded = false;
    bool dataIsSavedForPhase4 = false;  ///< the first rewards were given
    int TotalSmiley = 0;                ///< what all shops are paid in

    // ---- Single games

    int coloringPageNumber = 0;  ///< TapTapColouring
    int currentImageIndex = 0;   ///< ColourByCode
    int currentLevelIndex = 0;   ///< SpacePath
    int currentLevelId = 0;      ///< MazePath

    // ---- Rewards: how many were won, unless said otherwise

    int rewardCollectCount = 0;                ///< presents of all kinds
    std::vector<bool> showRewardNotification;  ///< a badge for each of these games
    std::vector<int> numberOfStickerToShow;    ///< PizzaMaking, for each sheet
    int avalableToppinsCount = 0;              ///< PizzaMaking
    int avalableTicketCount = 0;               ///< TicketPlayroom
    int totalNumberOfActiveToy = 0;            ///< TicketPlayroom and ToyStore
    std::vector<bool> isPresentInScene;        ///< ToyStore: whether each toy lies in the tray
    std::vector<int> avalableDressCount;       ///< DressUp, by kind
    std::vector<int> selectedItemNo;           ///< DressUp: what is worn, by kind; -1 is nothing
    int avalableObjectsCount = 0;              ///< RoomDecoration

    // ---- The pets' house

    std::string shopData;     ///< the shop's own JSON text
    BoolList tShirtIsLocked;  ///< Dressroom: true while it is still to be bought, as with hats and shoes
    BoolList hatIsLocked;
    BoolList shoeIsLocked;
    bool isDataUpdatedForPhase2 = false;      ///< these three were filled
    int henSize = 0;                          ///< BabyRoom
    int levelNumberDressMatchingForBoy = 0;   ///< DressDecorationMatching
    int levelNumberDressMatchingForGirl = 0;  ///< DressDecorationMatching

    // ---- Read by nothing, and only kept because families have them in their files

    int balloonSize = 0;
    bool isMute = false;
    bool isSceneDownloadComplete = false;
    int totalNumberOfActiveToyInitial = 0;
    int bathroomProgress = 0;
    int cupcakeroomProgress = 0;
    int bedroomProgress = 0;
    int dressroomProgress = 0;
    int toyroomProgress = 0;
    int kitchenroomProgress = 0;

    bool operator==(const GameData&) const = default;

    /// Calls `field(name, value)` for each, in the order of the saved file.
    template <class Data, class Field>
    static void fields(Data& data, Field&& field) {
#define FIELD(name) field(#name, data.name)
        FIELD(timesPlayed), FIELD(isRateUs), FIELD(language), FIELD(balloonSize), FIELD(isPressHoldOff);
        FIELD(isMusicOn), FIELD(isSoundOn), FIELD(isMute), FIELD(isRateUsNever), FIELD(playerName);
        FIELD(playerNameDateOfBirth), FIELD(playerChosenIconId), FIELD(loadingMainmenuNotForVeryFirstTime);
        FIELD(isSceneDownloadComplete), FIELD(dontDownloadScene), FIELD(phaseDownloadCount), FIELD(inHouseAdNumber);
        FIELD(inHouseFileId), FIELD(inHouseAdURL), FIELD(isInHouseAdClicked), FIELD(coloringPageNumber);
        FIELD(currentImageIndex), FIELD(currentLevelIndex), FIELD(currentLevelId), FIELD(dataIsSavedForPhase4);
        FIELD(numberOfStickerToShow), FIELD(avalableToppinsCount), FIELD(avalableTicketCount), FIELD(totalNumberOfActiveToy);
        FIELD(totalNumberOfActiveToyInitial), FIELD(isPresentInScene), FIELD(selectedItemNo), FIELD(avalableDressCount);
        FIELD(avalableObjectsCount), FIELD(isRewardAssetsDownloaded), FIELD(showRewardNotification);
        FIELD(rewardCollectCount), FIELD(bathroomProgress), FIELD(cupcakeroomProgress), FIELD(bedroomProgress);
        FIELD(dressroomProgress), FIELD(toyroomProgress), FIELD(kitchenroomProgress), FIELD(henSize), FIELD(TotalSmiley);
        FIELD(isDataUpdatedForPhase2), FIELD(tShirtIsLocked), FIELD(hatIsLocked), FIELD(shoeIsLocked), FIELD(shopData);
        FIELD(levelNumberDressMatchingForBoy), FIELD(levelNumberDressMatchingForGirl);
#undef FIELD
    }
};
