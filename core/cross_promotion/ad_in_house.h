#pragma once
#include "engine/object.h"
#include "engine/sprite.h"

/// Tells grown-ups of another app by the same maker: a list on the content server says which, and its picture is kept on the
/// device. Once it was opened or refused it does not come back until the list names another one.
class AdInHouse : public Manager {
public:
    MANAGER(AdInHouse, Manager, adTemplate)
    OPERATIONS(AdInHouse, inHouseAdClick, inHouseNeverClick, inHouseCanvasClose)
    Ref<Object> adTemplate, inHouseCanvas;
    Texture adImage;
    bool isReady = false;  ///< there is one to be shown

    /// Asks the server at every other start of the app.
    void readTextFile();
    void created() override;
    void loadAd();
    void showInHouseAdCanvas();
    void inHouseAdClick();
    void inHouseNeverClick();
    void inHouseCanvasClose();

private:
    void takeList(const std::string& text);
    void saveGameData(int appNo, const std::string& appId, const std::string& url);
    void takePicture(const std::string& bytes);
    void showPicture(const Texture& picture);
};

/// The page with the picture.
class AdInHouseCanvas : public Component {
public:
    COMPONENT(AdInHouseCanvas, Component, sprite)
    OPERATIONS(AdInHouseCanvas, inHouseCanvasClose)
    Ref<Sprite> sprite;
    void started() override;
    void inHouseCanvasClose();
};
