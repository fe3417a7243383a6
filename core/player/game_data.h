#pragma once
#include <string>
#include <vector>

/// A list that grows while the child plays; the saved form tells it from a row of fixed length.
struct BoolList : std::vector<bool> {
    using vector::vector;
};

/// All that the app remembers of a child: settings, profile, progress, rewards. The one in use is `GameManager`'s.
/// The names are those of the saved file, so they stay as they are. Fields that nothing reads are kept for older files.
struct GameData {
    int timesPlayed = 0;  ///< how often the app was started
    bool isRateUs = false;
    int language = 0;
    int balloonSize = 0;
    bool isPressHoldOff = false;
    bool isMusicOn = false;
    bool isSoundOn = false;
    bool isMute = false;
    bool isRateUsNever = false;
    std::string playerName;
    std::string playerNameDateOfBirth;  ///< as the settings panel shows it
    int playerChosenIconId = 0;
    bool loadingMainmenuNotForVeryFirstTime = false;
    bool isSceneDownloadComplete = false;
    bool dontDownloadScene = false;  ///< all downloaded packs were opened again
    int phaseDownloadCount = 0;      ///< packs downloaded so far
    int inHouseAdNumber = 0;
    std::string inHouseFileId;  ///< the app that is promoted
    std::string inHouseAdURL;
    bool isInHouseAdClicked = false;
    int coloringPageNumber = 0;
    int currentImageIndex = 0;
    int currentLevelIndex = 0;
    int currentLevelId = 0;
    bool dataIsSavedForPhase4 = false;  ///< the first rewards were given
    std::vector<int> numberOfStickerToShow;
    int avalableToppinsCount = 0;
    int avalableTicketCount = 0;
    int totalNumberOfActiveToy = 0;
    int totalNumberOfActiveToyInitial = 0;
    std::vector<bool> isPresentInScene;  ///< things that stand in the decorated room
    std::vector<int> selectedItemNo;     ///< what is worn, by kind; -1 is nothing
    std::vector<int> avalableDressCount;
    int avalableObjectsCount = 0;
    bool isRewardAssetsDownloaded = false;
    std::vector<bool> showRewardNotification;  ///< a badge for each reward game
    int rewardCollectCount = 0;
    int bathroomProgress = 0;
    int cupcakeroomProgress = 0;
    int bedroomProgress = 0;
    int dressroomProgress = 0;
    int toyroomProgress = 0;
    int kitchenroomProgress = 0;
    int henSize = 0;
    int TotalSmiley = 0;  ///< what the shops are paid in
    bool isDataUpdatedForPhase2 = false;
    BoolList tShirtIsLocked;  ///< true while it is still to be bought, as with hats and shoes
    BoolList hatIsLocked;
    BoolList shoeIsLocked;
    std::string shopData;  ///< the shop's own JSON text
    int levelNumberDressMatchingForBoy = 0;
    int levelNumberDressMatchingForGirl = 0;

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
