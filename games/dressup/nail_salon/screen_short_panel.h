#pragma once
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/event.h"
#include "engine/sprite.h"

namespace nail_salon {

/// Something that the finger moves about on a photograph; beside it, it is gone.
class Sticker : public Component {
public:
    COMPONENT(Sticker, Component, room)
    Vec2 room{3.2f, 3.7f};  ///< from the middle of the page
    void pressed() override;
    void dragged() override;

private:
    Vec2 offset;
};

/// The photographs of a hand, one a page. Each gets a background, a frame and stickers, and can be kept.
class ScreenShortPanel : public Component {
public:
    COMPONENT(ScreenShortPanel, Component, handCamera, pageCamera, pages, Specialbg, frameList, stickerImage, stickerPrefab,
              allItem, menuImage, forword, backword, savePanel, sticking, kept, failed)
    OPERATIONS(ScreenShortPanel, ActiveSpecificItem, ChangeBG, ChangeFrame, CreateSticker, ForwordButtonClick,
               BackwordButtonClick, SaveImage, ShareImageBeforeSave)
    Ref<Camera> handCamera, pageCamera;  ///< see nothing but the hand, and a page
    std::vector<Ref<Object>> pages;      ///< with `Ground`, `Photo`, `Stickers` and `Frame` in each
    std::vector<Picture> Specialbg, frameList, stickerImage;
    Ref<Object> stickerPrefab;
    std::vector<Ref<Object>> allItem, menuImage;  ///< what can be chosen, and marks on the buttons that open it
    Ref<Object> forword, backword;
    Ref<Object> savePanel;  ///< says that it is kept
    AudioClip sticking, kept, failed;

    Texture photographHand() const { return photograph(*handCamera, 540, 630); }
    /// The first page gets the ground that the hand had, each other one the next.
    void open(const std::vector<Texture>& photos, const Picture& ground);
    void ActiveSpecificItem(int index);
    void ChangeBG(int index);
    void ChangeFrame(int index);
    void CreateSticker(int index);
    void ForwordButtonClick() { turnTo(indexCounter + 1); }
    void BackwordButtonClick() { turnTo(indexCounter - 1); }
    void SaveImage();
    void ShareImageBeforeSave();

private:
    using Component::turnTo;
    void turnTo(int page);
    /// Marks what the page shows.
    void tick();
    Ref<Sprite> part(const char* name) const { return pages.at(indexCounter)->child(name)->get<Sprite>(); }
    int indexCounter = 0;
};

}  // namespace nail_salon
