#include "core/scene_components/screen.h"

#include "core/packs/game_packs.h"
#include "core/packs/pack_cover.h"
#include "core/packs/reward_packs.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"

void AutoStretchSprite::started() {
    Vec2 seen = mainCamera()->view().size(), size = get<Sprite>()->box().size();
    Vec2 scale = object().localScale(), place = object().localPosition();
    if (stretchWidth) scale.x = seen.x / size.x, place.x = 0;
    if (stretchHeight) scale.y = seen.y / size.y, place.y = 0;
    object().setLocalScale(scale);
    object().setLocalPosition(place);
}

void OnWideScreen::follow() {
    constexpr float wide = 1.9f;  // times as wide as high
    bool now = screenWidth() / screenHeight > wide;
    if (now == std::exchange(isWide, now)) return;
    if (growth == 0) {
        shift = place - object().localPosition();
        growth = size / object().localScale().y;
    }
    object().setLocalPosition(object().localPosition() + (now ? shift : shift * -1));
    object().setLocalScale(now ? object().localScale() * growth : object().localScale() / growth);
}

bool isLongScreen() { return screenWidth() > 1.7f * screenHeight; }

float viewBeside(float x, const Object& friendly) {
    Rect whole = boundsOf(friendly);
    float half = mainCamera()->view().size().x / 2;
    for (float edge : {x - half, x + half})
        if (edge > whole.min.x && edge < whole.max.x) return x + (edge < whole.middle().x ? whole.min.x : whole.max.x) - edge;
    return x;
}

void TouchSparks::frame() {
    for (auto& finger : fingers())
        if (finger.isNew && !touchableAt(finger.position())) copyAt(objectTemplate("core/effects/spark"), finger.position());
}

void PlatformList::enabled() {
    androidScrollView->show();
    iosScrollView->hide();
}

Vec2 PointerPlace::getWorldPointerPosition() { return isPointerOverInterface() ? pointer().position() : Vec2{}; }

Vec2 PointerPlace::getLocalPointerPosition(const Ref<Object>& rectangle) {
    return rectangle->world().inverse()(pointer().position());
}

bool NeedsScene::isThere() const {
    auto cover = object().getBelow<PackCover>(true);
    bool canBeFetched = cover ? GamePacks::instance->canBeFetched(cover->pack)
                              : object().getBelow<RewardDownloadButton>(true) && RewardPacks::canBeFetched();
    return canBeFetched || sceneExists(sceneName);
}
void NeedsScene::created() { object().setShown(isThere()); }

void OpensSoon::started() { object().setShown(!things->getBelow<Collider>()); }
