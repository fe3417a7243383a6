#pragma once
#include "core/pictures/picture_folder.h"
#include "engine/animator.h"
#include "engine/event.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

/// A picture on the wall of the gallery. A tap shows it large.
class WallPicture : public Tappable {
public:
    COMPONENT(WallPicture, Tappable, image, frame, swing)
    Ref<Sprite> image, frame;
    Ref<Animator> swing;  ///< where it hangs on a line; neighbours lean to different sides
    std::string imagePath;

protected:
    void tapped() override;
};

/// The pictures that the child has saved, in all games together, to look at, to delete and for grown-ups to share. A scene that
/// saves pictures has a copy of `core/pictures/gallery` and of the gate for grown-ups.
class PictureGallery : public Manager {
public:
    MANAGER(PictureGallery, Manager, wall, screenshotContainer, thumbnail, pegged, hasLine, previewPanel, preview, boardBackdrop,
            emptyText, deleteConfirmation, loading, galleryFileName, room, place, onClose, shareEvent)
    OPERATIONS(PictureGallery, show, close, confirmationPop, keepSelectedImage, deleteSelectedImage, shareImage, closePreview)
    Ref<Object> wall;                 ///< all that is seen of it
    Ref<Object> screenshotContainer;  ///< the latest picture comes first
    Ref<WallPicture> thumbnail, pegged;
    bool hasLine = false;  ///< the pictures hang on a washing line, `pegged`
    Ref<Object> previewPanel;
    Ref<Sprite> preview;
    Ref<Sprite> boardBackdrop;  ///< around the large picture
    Ref<Object> emptyText, deleteConfirmation, loading;
    std::string galleryFileName = galleryFolder;
    Ref<Object> room;  ///< behind the pictures: a copy of the template `place`, made when it is first seen
    std::string place = "core/pictures/gallery_room";
    std::string shareEvent;  ///< what the statistics hear when a picture is shared, if anything
    Action onClose;          ///< leads away, where the gallery is a scene of its own

    std::vector<Ref<WallPicture>> pictures;  ///< those that were deleted stay, hidden
    Ref<WallPicture> selected;               ///< the one that is shown large, or was last
    bool shareIsInProcess = false;

    void show();
    void close();
    /// Hangs up a picture that was just saved.
    void addToGallery(const Texture& picture, const std::string& imagePath);
    void showLarge(Ref<WallPicture> one);
    void closePreview();
    void confirmationPop();
    void keepSelectedImage();
    void deleteSelectedImage();
    void shareImage();
    void endSharing() { shareIsInProcess = false; }

    void created() override;
    void started() override;

private:
    Routine loadImages();
    Routine readNear();
    Routine read(Ref<WallPicture> one);
    std::vector<Ref<WallPicture>> fromTheMiddle() const;
    Ref<WallPicture> hang(Vec2 size, const std::string& imagePath);
    void showWhetherEmpty();
};
