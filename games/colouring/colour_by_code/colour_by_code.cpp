#include "games/colouring/colour_by_code/colour_by_code.h"

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colour_by_code {

namespace {

/// All pixels that hang together with the first one.
template <class Belongs>
std::vector<bool> spread(size_t first, size_t width, size_t size, Belongs belongs) {
    std::vector<bool> found(size);
    std::vector<size_t> open;
    auto look = [&](size_t at) {
        if (found[at] || !belongs(at)) return;
        found[at] = true;
        open.push_back(at);
    };
    look(first);
    while (!open.empty()) {
        size_t at = open.back(), x = at % width;
        open.pop_back();
        if (x > 0) look(at - 1);
        if (x + 1 < width) look(at + 1);
        if (at >= width) look(at - width);
        if (at + width < size) look(at + width);
    }
    return found;
}

}  // namespace

// ---- The page

int ColorFill::colourOf(Pixel pixel) const {
    for (size_t i = 0; i < allColor.size(); i++) {
        Pixel paint = Pixel::of(allColor[i]);
        int less = paint.r - pixel.r;
        if (pixel.g == paint.g && pixel.b == paint.b && less >= 0 && less < colorOffset) return static_cast<int>(i);
    }
    return -1;
}

void ColorFill::StartColorReadWork() {
    auto sprite = get<Sprite>();
    Rect box = sprite->picture.box();
    m_Texture = sprite->picture.texture();
    blocks.clear();
    colorFillCounter = 0;
    auto pixels = m_Texture.paint();
    int width = m_Texture.width();
    constexpr int room = 24;  // pixels above and below a spot that a finger finds
    auto isInside = [&](int x, int y, Pixel code) {
        if (y < 0 || y >= m_Texture.height()) return false;
        Pixel pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
        return pixel.r == code.r && pixel.g == code.g && pixel.b == code.b;
    };
    for (int y = 0; y < m_Texture.height(); y++)
        for (int x = 0, end; x < width; x = end) {
            auto row = pixels.subspan(static_cast<size_t>(y) * static_cast<size_t>(width), static_cast<size_t>(width));
            Pixel code = row[static_cast<size_t>(x)];
            for (end = x; end < width && row[static_cast<size_t>(end)] == code;) end++;
            int colour = code.a == 255 ? colourOf(code) : -1;
            if (colour < 0) continue;
            auto block = std::ranges::find(blocks, code, &Block::code);
            if (block == blocks.end()) block = blocks.insert(block, {code, colour});
            int middle = (x + end) / 2;
            if (end - x > block->width && isInside(middle, y - room, code) && isInside(middle, y + room, code)) {
                block->width = end - x;
                block->spot = {static_cast<float>(middle) + 0.5f, static_cast<float>(y) + 0.5f};
            }
            for (int i = x; i < end; i++) row[static_cast<size_t>(i)].a = alfaCode;
        }
    m_Texture.changed();
    sprite->picture = Picture::from(m_Texture, box);
}

Vec2 ColorFill::placeOf(const Block& block) const {
    Rect box = get<Sprite>()->bounds();
    return {box.min.x + block.spot.x / static_cast<float>(m_Texture.width()) * box.size().x,
            box.min.y + block.spot.y / static_cast<float>(m_Texture.height()) * box.size().y};
}

ColorFill::Block* ColorFill::blockAt(Vec2 place) {
    Rect box = get<Sprite>()->bounds();
    int x = static_cast<int>((place.x - box.min.x) / box.size().x * static_cast<float>(m_Texture.width()));
    int y = static_cast<int>((place.y - box.min.y) / box.size().y * static_cast<float>(m_Texture.height()));
    Pixel pixel = m_Texture.at(std::clamp(x, 0, m_Texture.width() - 1), std::clamp(y, 0, m_Texture.height() - 1));
    if (pixel.a == 255) return nullptr;
    pixel.a = 255;
    auto block = std::ranges::find(blocks, pixel, &Block::code);
    return block == blocks.end() ? nullptr : &*block;
}

void ColorFill::FillColor(Block& block) {
    Pixel faint = block.code;
    faint.a = alfaCode;
    std::ranges::replace(m_Texture.paint(), faint, block.code);
    m_Texture.changed();
    block.isFilled = true;
    colorFillCounter++;
}

Picture ColorFill::cutOut() const {
    constexpr Pixel paper{255, 255, 255, 255}, nothing{45, 33, 67, 0};  // of the outlines' colour, so that no pale rim is left
    auto figure = m_Texture.copy();
    auto pixels = figure.paint();
    size_t width = static_cast<size_t>(figure.width()), size = pixels.size();
    auto around = spread(0, width, size, [&](size_t at) { return pixels[at] == paper || pixels[at].a < 255; });
    auto inside = spread(size / 2 + width / 2, width, size, [&](size_t at) { return !around[at]; });
    for (size_t i = 0; i < size; i++)
        if (!inside[i]) pixels[i] = nothing;
    figure.changed();
    return Picture::from(figure.scaled(figure.width() / 2, figure.height() / 2), get<Sprite>()->picture.box());
}

void ColorFill::tapped() { SceneManagerColorFill::instance->tapped(touchingFinger().position()); }

// ---- Leaves

void LeafMove::close(float seconds) {
    isAway = false;
    move(this, cover, seconds);
}

void LeafMove::pressed() {
    auto& game = *SceneManagerColorFill::instance;
    if (isAway || !game.canTapOnLeaf) {
        shakeTurn(this, 6, 0.4f);
        return;
    }
    isAway = true;
    play(sound, {.overlaps = true});
    move(this, defaultPos, 1).ease(Ease::linear);
    game.leafLeft();
}

// ---- The game

int& SceneManagerColorFill::savedLevel() { return GameManager::instance->gameData.currentImageIndex; }
int& SceneManagerColorFill::levelsPlayed() { return GameManager::instance->halfColoringPlayCount; }

void SceneManagerColorFill::started() {
    beginGame();
    for (size_t i = 0; i < allColorButton.size(); i++) allColorButton[i]->colour = colorFill->allColor.at(i);
    for (auto& leaf : leaves) leaf->close(0.6f);
    run(StartGame(true, 1.5f));
}

Routine SceneManagerColorFill::StartGame(bool playLeafAppearSound, float delayTime) {
    chooseLevel(allColoringSprites.size());
    imagePart1->picture = imagePart2->picture = allColoringSprites[static_cast<size_t>(levelId)];
    imagePart1->object().hide();
    imagePart2->object().hide();
    page->play("idle");
    if (playLeafAppearSound) play(audioClips[leavesCover]);
    co_await seconds(delayTime);
    colorFill->StartColorReadWork();
    imagePart1->object().show();
    imagePart2->object().show();
    play(audioClips[shown]);
    cheer();
    canTapOnLeaf = true;
}

void SceneManagerColorFill::cheer() {
    hangingMonkeyAnimator->play(monkeyStates.at(static_cast<size_t>(randomInt(0, static_cast<int>(monkeyStates.size())))));
}

void SceneManagerColorFill::leafLeft() {
    if (!std::ranges::all_of(leaves, [](auto& leaf) { return leaf->isAway; })) return;
    canTapOnLeaf = false;
    canTapOnImage = true;
}

/// Always taken, also while the page does not listen yet.
void SceneManagerColorFill::SelectColor(int i) {
    SoundManager::instance->PlayButtonSound();
    arrow.stop();
    hintArrow->hide();
    selected = i;
    auto paint = allColorButton.at(static_cast<size_t>(i));
    paint->get<Animator>()->play("tap");
    colorTick->show();
    colorTick->setPosition(paint->position() + Vec2{0.5f, -0.5f});
}

void SceneManagerColorFill::tapped(Vec2 place) {
    if (!canTapOnImage) return;
    play(audioClips[tappedPage]);
    auto block = colorFill->blockAt(place);
    if (!block) return;
    if (block->colour == selected) {
        run(paint(place, static_cast<int>(block - colorFill->blocks.data())));
    } else {
        if (block->code == recentlyTappedColor || selected < 0) SetTutorial(block->colour);
        if (selected >= 0) run(refuse());
    }
    recentlyTappedColor = block->code;
}

Routine SceneManagerColorFill::paint(Vec2 place, int block) {
    canTapOnImage = false;
    auto pot = allColorButton.at(static_cast<size_t>(selected));
    auto holder = pot->object().parent();
    Vec2 home = holder->position();
    play(audioClips[flies]);
    colorTick->hide();
    pot->get<Collider>()->setOn(false);  // it hovers where the child taps
    co_await move(holder, place, 0.6f).ease(Ease::linear);
    pot->get<Animator>()->play("spin");
    co_await seconds(0.5f);
    play(audioClips[filled]);
    colorFill->FillColor(colorFill->blocks.at(static_cast<size_t>(block)));
    co_await seconds(0.5f);
    play(audioClips[flies]);
    co_await move(holder, home, 0.6f).ease(Ease::linear);
    pot->get<Collider>()->setOn(true);
    colorTick->show();
    if (colorFill->colorFillCounter == static_cast<int>(colorFill->blocks.size()))
        run(OnAllFillComplete());
    else
        canTapOnImage = true;
}

Routine SceneManagerColorFill::refuse() {
    canTapOnImage = false;
    play(audioClips[walks]);
    auto animator = nonoMonkey->child(0)->get<Animator>();
    animator->play("walk");
    co_await moveBy(nonoMonkey, Vec2{-15, 0}, 1).ease(Ease::linear);
    animator->play("nono");
    play(audioClips[shakesHead]);
    co_await seconds(1.5f);
    play(audioClips[walks]);
    animator->play("walk");
    co_await moveBy(nonoMonkey, Vec2{15, 0}, 1).ease(Ease::linear);
    canTapOnImage = true;
}

void SceneManagerColorFill::SetTutorial(int colour) {
    arrow.stop();
    hintArrow->setPosition(allColorButton.at(static_cast<size_t>(colour))->position());
    arrow = after(2.5f, [this] { hintArrow->show(); });
}

Routine SceneManagerColorFill::OnAllFillComplete() {
    play(audioClips[allFilled]);
    copyAt(endParticle, page->position());
    page->play("hop");
    cheer();
    co_await seconds(1);
    auto one = copyAt(painted, page->position());
    one->setLocalScale(page->object().localScale());
    one->get<Sprite>()->picture = colorFill->cutOut();
    alive.push_back({one, levelId});
    imagePart1->object().hide();
    imagePart2->object().hide();
    play(audioClips[shown]);
    if (levelsPlayed() + 1 < noOfPlayTime) {
        settle(one);
        co_await seconds(1.6f);
        for (auto& leaf : leaves) leaf->close(0.6f);
        co_await seconds(0.6f);
    } else {
        showAll();
        co_await seconds(5);
    }
    goOn(audioClips[buttonsSlide]);
}

/// It jumps off its page and stays beside the next ones, as large as there is room.
void SceneManagerColorFill::settle(Ref<Object> one) {
    constexpr float besidePage = 4.4f, pictureWidth = 6.6f;
    auto home = homes.at((alive.size() - 1) % homes.size());
    float room = mainCamera()->view().size().x / 2 - besidePage;
    jump(one, home->position(), 1.5f, 1, 1);
    scaleTo(one, std::clamp(room / pictureWidth, 0.3f, 0.62f), 1);
}

/// In the end all that was painted meets in the jungle, and the friends come and dance with it.
void SceneManagerColorFill::showAll() {
    constexpr float pictureWidth = 6.6f, pictureHeight = 5.4f, ground = -2.1f, sky = 1.7f;
    page->play("vanish");
    colorTick->hide();
    moveBy(pots, {0, -3}, 0.5f);
    float step = std::min(mainCamera()->view().size().x * 0.32f, 6.2f), size = step / pictureWidth * 1.1f;
    float x = -step * static_cast<float>(alive.size() - 1) / 2;
    for (auto& [one, level] : alive) {
        jump(one, {x, stands(level) ? ground + size * pictureHeight / 2 : sky}, 1, 1, 1);
        scaleTo(one, size, 1);
        one->get<Animator>()->play("dance");
        x += step;
    }
    JoinsIn::call();
}

void SceneManagerColorFill::beginLevel() {
    closeLevel();
    colorTick->hide();
    selected = -1;
    run(StartGame(false, 0));
}

HelpingHand::Move SceneManagerColorFill::nextMove() {
    if (canTapOnLeaf)
        for (auto& leaf : leaves)
            if (!leaf->isAway) return {leaf};
    if (!canTapOnImage || hintArrow->isShown()) return {};
    for (auto& block : colorFill->blocks)
        if (!block.isFilled && block.colour == selected) {
            spot->setPosition(colorFill->placeOf(block));
            return {spot};
        }
    for (auto& block : colorFill->blocks)
        if (!block.isFilled) return {allColorButton.at(static_cast<size_t>(block.colour))};
    return {};
}

}  // namespace colour_by_code
