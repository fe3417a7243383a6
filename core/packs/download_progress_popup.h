#pragma once
#include "core/packs/pack_store.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// Tells how far a download is. The screen is locked as long as it is there.
class DownloadProgressPopup : public Component {
public:
    COMPONENT(DownloadProgressPopup, Component, progressBar, progressText)
    OPERATIONS(DownloadProgressPopup, destroyThis)
    Ref<Sprite> progressBar;
    Ref<Text> progressText;

    void show(float share);
    void destroyThis();
};

/// What both kinds of downloads have in common: one pop-up, and what is said when nothing comes.
class PackDownloader : public Manager {
public:
    COMPONENT(PackDownloader, Manager, noInternetPopup, progressTemplate)
    Ref<Object> noInternetPopup;
    Ref<Object> progressTemplate;
    Ref<DownloadProgressPopup> downloadProgressPopUp;

    /// False, with a word to the child, if there is no network.
    bool checkOnline();
    /// Locks the screen too. One that is there already goes on.
    void openPopUp();
    void closePopUp();
    /// A child that waits for it hears that it will not come.
    void hasFailed(const PackFetch& fetch);

protected:
    void showProgress(float share);
};
