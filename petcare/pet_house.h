#pragma once
#include "core/game_manager/input_lock.h"
#include "engine/object.h"
#include "engine/until_closed.h"

/// Leads from room to room of the pets' house, behind a picture of the room that opens. It comes with the first of these rooms
/// and stays as long as the app.
class PetHouse : public Manager {
public:
    MANAGER(PetHouse, Manager, loadingScreen, loadingCamera)
    OPERATIONS(PetHouse, goToDoors)
    InputLock worldLock{"PetHouse.worldLock"};     ///< the house's own: the opened scene clears it
    static inline UntilClosed<int> gameLoadTimes;  ///< how often the house was entered since the app was opened
    bool isFromToyRoom = false;                    ///< where the balloons lead back to
    Ref<Object> loadingScreen, loadingCamera;      ///< a picture below the canvas for each kind of room

    /// While a scene is on its way, further wishes are dropped.
    void goToScene(const std::string& sceneName);
    /// Out of a room, to where all doors are.
    void goToDoors();
    void created() override;
    void started() override;

private:
    Routine load(std::string sceneName);
    void showPicture(const std::string& sceneName);
    int lastLoadingIndex = 0;
    bool isSceneLoading = false;
};
