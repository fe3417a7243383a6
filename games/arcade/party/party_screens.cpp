#include "games/arcade/party/party_screens.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/files.h"

namespace {

/// Cut out as a circle.
Texture roundPhoto() {
    Texture photo = Texture::read(dataFolder() / "ProfilePic.png");
    if (!photo) return photo;
    Vec2 middle{photo.width() / 2.f, photo.height() / 2.f};
    float radius = std::min(middle.x, middle.y);
    auto pixels = photo.paint();
    for (int y = 0; y < photo.height(); y++)
        for (int x = 0; x < photo.width(); x++)
            if (distance({x + 0.5f, y + 0.5f}, middle) > radius) pixels[y * photo.width() + x] = {};
    photo.changed();
    return photo;
}

/// On a plate of the size 2.
void fit(Ref<Sprite> image, const Picture& picture) { showWhole(image, picture, 1.9f); }

std::string figureOn(const Picture& picture) { return picture.name().substr(0, picture.name().find(':')); }

void play(Ref<Figure> figure, const std::string& state) { figure->get<Animator>()->play(state); }

}  // namespace

// ---- Who plays

const Picture& PartyScreens::chosenAvatar() const {
    int last = static_cast<int>(avatars.size()) - 1;
    return avatars.at(std::clamp(GameManager::instance->gameData.playerChosenIconId, 0, last));
}

void PartyScreens::showChild(Ref<Sprite> image) const { fit(image, child); }

void PartyScreens::started() {
    Texture photo = roundPhoto();
    child = photo ? Picture::from(photo) : chosenAvatar();
    std::erase(opponentPictures, chosenAvatar());  // the children must be told apart
    opponent = randomOf(opponentPictures);
    robot = randomOf(robotPictures);
    friendNames[0] = figureOn(chosenAvatar());
    showChild(twoPlayerImage);
    showChild(onePlayerImage);
    fit(opponentFace, opponent);
    fit(robotFace, robot);
    for (auto& name : playerNames) name->object().parent()->setShown(hasNames);
    bars->setShown(hasBars);
    if (hasWinnerName) return;
    winnerName->object().parent()->hide();
    winnerImage->object().parent()->setLocalPosition({});
}

void PartyScreens::showPlayers(bool isAgainstComputer) {
    const Picture& other = isAgainstComputer ? robot : opponent;
    friendNames[1] = figureOn(other);
    playerNames.at(0)->text = "Player1";
    playerNames.at(1)->text = isAgainstComputer ? "Computer" : "Player2";
    for (auto& images : {playerImage, endImage}) {
        showChild(images.at(0));
        fit(images.at(1), other);
    }
}

// ---- The game

void PartyScreens::showNumber(int number) {
    play(tick, {.overlaps = true});
    countText->text = std::to_string(number);
    countText->colour.a = 1;
    countText->object().setLocalScale(1.3f);
    scaleTo(countText, 0.8f, 0.8f);
    fade(countText, 0, 0.8f).ease(Ease::quadIn);
}

void PartyScreens::showScore(int side, const std::string& score, float share) {
    auto& bar = progressBar.at(side);
    filling[side].stop();
    filling[side] = number(bar->fill, share, 0.3f, [bar](float fill) { bar->fill = fill; });
    playerScore.at(side)->text = score;
    auto face = playerImage.at(side)->object().parent();
    if (!motion::isAnyRunning(face)) punchScale(face, {0.15f, 0.15f}, 0.4f);
}

// ---- The end

void PartyScreens::celebrate(int winner) {
    winnerFriend->become(friendNames[winner]);
    otherFriend->become(friendNames[1 - winner]);
    celebration->setLocalScale({winner == 0 ? 1.f : -1.f, 1});  // each friend comes from its own side
    celebration->show();
    play(winnerFriend, "happy");
    play(otherFriend, "sad");
    play(winSound, {.overlaps = true});
}

void PartyScreens::crownWinner(int side) {
    winner->show();
    play(cheeringSound, {.overlaps = true});
    winnerName->text = playerNames.at(side)->text + praise;
    auto& face = playerImage.at(side);
    fit(winnerImage, face->picture);
    winnerImage->object().parent()->get<Sprite>()->picture = face->object().parent()->get<Sprite>()->picture;
    crown->show();
    copyAt(objectTemplate("core/effects/hearts"), otherFriend->position() + Vec2{0, 3.2f}, celebration);
    for (auto& one : treats) {
        one->picture = treat;
        punchScale(one, {0.4f, 0.4f}, 0.5f);
    }
    play(otherFriend, "dance");
    play(winnerFriend, "dance");
}

void PartyScreens::offerNextGame(const std::string& name) {
    winner->hide();
    celebration->hide();
    endPanel->show();
    endPanel->offer(name);
}
