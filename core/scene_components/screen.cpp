#include "core/scene_components/screen.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/packs/game_packs.h"
#include "core/packs/pack_cover.h"
#include "core/packs/reward_packs.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace {
const bool isWatchingShape = [] {
    game::at(game::Phase::late, [] {
        static float told = screenWidth();
        if (screenWidth() == std::exchange(told, screenWidth())) return;
        followView();  // what stands at the edges has its new place first
        onNewShape();
    });
    return true;
}();
}  // namespace

/// What is carried from a tray goes home to where the tray is now.
void OnWideScreen::follow() {
    constexpr float wide = 1.9f;  // times as wide as high
    if (firstSize == 0) {
        firstPlace = object().localPosition();
        firstSize = object().localScale().y;
    }
    bool now = screenWidth() / screenHeight > wide;
    if (now == std::exchange(isWide, now)) return;
    if (growth == 0) {
        shift = place - firstPlace;
        growth = size / firstSize;
    }
    if (auto guest = get<JoinsIn>(); guest && guest->movesHome(now ? shift : shift * -1, now ? growth : 1 / growth)) return;
    auto carried = object().allBelow<Drag>();
    std::vector<Vec2> homes;
    for (auto& one : carried) homes.push_back(object().world().inverse()(one->homePlace));
    object().setLocalPosition(object().localPosition() + (now ? shift : shift * -1));
    auto grown = [&](Vec2 scale) { return now ? scale * growth : scale / growth; };
    object().setLocalScale(grown(object().localScale()));
    if (auto target = get<Drop>()) target->defaultScale = grown(target->defaultScale);
    for (size_t i = 0; i < carried.size(); i++) carried[i]->homePlace = object().world()(homes[i]);
}

float stepToBeWhole(const Rect& seen, float middle, float nearest) {
    constexpr float gap = 0.08f;       // for ears and tails that swing
    constexpr float smallStep = 0.3f;  // of its width, is in nobody's way
    float half = mainCamera()->view().size().x / 2, width = seen.size().x;
    float place = (seen.min.x + seen.max.x) / 2 - middle;
    float outer = std::abs(place) + width / 2, inner = outer - width;
    if (outer <= half || inner >= half) return 0;
    bool hasRoom = half - gap - width > nearest || outer - half < smallStep * width;
    float outwards = hasRoom ? half - gap - outer : half + gap - inner;
    return place < 0 ? -outwards : outwards;
}

void StaysWhole::enabled() {
    ViewBound::enabled();
    began = worldPlace();
}

void StaysWhole::follow() {
    if (!mainCamera()) return;
    bool hasChanged = screenWidth() != std::exchange(screen, screenWidth());
    if (hasChanged) isPlaced = false;
    if (hasChanged || std::exchange(isPlaced, true)) return;  // first it stands as it will, with all that moves it
    auto shift = [&](float by) { object().setPosition(object().position() + Vec2{by, 0}); };
    shift(-step);
    float stop = middle == 0 ? 0 : middle + worldPlace() - began;  // at a world's beginning what is in view now counts
    step = stepToBeWhole(boundsOf(object()), stop, nearest);
    shift(step);
}

bool isLongScreen() { return screenWidth() > 1.7f * screenHeight; }

float viewBeside(float x, const Object& friendly, float half) {
    Rect whole = boundsOf(friendly);
    if (half == 0) half = mainCamera()->view().size().x / 2;
    for (float edge : {x - half, x + half})
        if (edge > whole.min.x && edge < whole.max.x) return x + (edge < whole.middle().x ? whole.min.x : whole.max.x) - edge;
    return x;
}

void TouchSparks::frame() {
    for (auto& finger : fingers())
        if (finger.isNew && !touchableAt(finger.position())) copyAt(objectTemplate("core/effects/spark"), finger.position());
}

bool NeedsScene::isThere() const {
    auto cover = object().getBelow<PackCover>(true);
    bool canBeFetched = cover ? GamePacks::instance->canBeFetched(cover->pack)
                              : object().getBelow<RewardDownloadButton>(true) && RewardPacks::canBeFetched();
    return canBeFetched || sceneExists(sceneName);
}
void NeedsScene::created() { object().setShown(isThere()); }

void OpensSoon::started() { object().setShown(!things->getBelow<Collider>()); }
