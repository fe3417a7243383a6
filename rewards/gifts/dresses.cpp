#include "rewards/gifts/dresses.h"

#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "rewards/gifts/visit.h"

namespace {
enum { shoes, trousers, shirt, gown, glasses, hat, back, partCount };  // as `core/character/clothes` has them
/// Where each kind is worn; the last one covers all of him.
constexpr int partOf[] = {hat, shirt, trousers, shoes, back};
}  // namespace

void DressGift::created() {
    garments.size() > 1 ? hanger->hang(garments) : hanger->hang(garments.at(0));
    if (!isWon) colour();
}

Ref<DressedPart> TuvoDressManager::part(size_t index) const { return object().child(index)->get<DressedPart>(); }

void TuvoDressManager::bare() {
    for (size_t i = 0; i < partCount; i++) part(i)->wear({});
}

/// What is chosen besides a costume lies over it.
void TuvoDressManager::changeDress() {
    auto& chosen = GameManager::instance->gameData.selectedItemNo;
    auto gifts = allGifts();
    bare();
    size_t known = std::min(chosen.size(), gifts->dressTemplates.size());  // a newer app may have chosen of more kinds
    for (int kind = static_cast<int>(known) - 1; kind >= 0; kind--) {
        auto& all = gifts->dressTemplates.at(kind).dressPrefab;
        if (chosen[kind] < 0 || chosen[kind] >= static_cast<int>(all.size())) continue;  // a newer app knows more of them
        auto& garments = all[chosen[kind]]->get<DressGift>()->garments;
        if (garments.size() == 1)
            part(partOf[kind])->wear(garments[0]);
        else
            for (size_t i = 0; i < garments.size(); i++)
                if (!garments[i].isEmpty()) part(i)->wear(garments[i]);
    }
    bool isDecorated = part(shirt)->worn().motif || part(gown)->worn().motif;
    object().getAbove<Figure>()->wear("scarf", !isDecorated);  // it would hang over the picture
}

void TuvoDressManager::started() {
    arrivals::onRecord.listen(this, &TuvoDressManager::changeDress);
    changeDress();
}

void TuvoDressManager::undress() {
    auto& player = GameManager::instance->gameData;
    player.selectedItemNo.assign(player.selectedItemNo.size(), -1);
    GameManager::instance->saveGameData();
    changeDress();
}
