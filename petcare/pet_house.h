#pragma once
#include "engine/audio.h"
#include "engine/object.h"
#include "engine/until_closed.h"

/// Leads from room to room of the pets' house, behind a picture of the room that opens. It comes with the first of these rooms
/// and stays as long as the app.
class PetHouse : public Manager {
public:
    MANAGER(PetHouse, Manager, loadingScreen, loadingCamera)
    OPERATIONS(PetHouse, goBack)
    static inline UntilClosed<int> gameLoadTimes;  ///< how often the house was entered since the app was opened
    bool isFromToyRoom = false;                    ///< where the balloons lead back to
    Ref<Object> loadingScreen, loadingCamera;      ///< a picture below the canvas for each kind of room

    /// While a scene is on its way, further wishes are dropped, and the world of the old one is locked.
    void goToScene(const std::string& sceneName);
    /// Out of a room, to where the device's back key leads, too: mostly to all the doors.
    void goBack();
    /// What the rooms and games of the house begin with.
    static void begin(const AudioClip& music);
    void created() override;
    void started() override;
    void frame() override;

private:
    Routine load(std::string sceneName);
    void showPicture(const std::string& sceneName);
    void leadBackToDoors();
    int lastLoadingIndex = 0;
    bool isSceneLoading = false;
    bool isInside = false;  ///< behind one of the doors
    std::string seenScene;
};
