#include "games/colouring/pads/kept_pages.h"

#include <nlohmann/json.hpp>

#include "engine/background.h"
#include "engine/files.h"

using Json = nlohmann::json;

std::filesystem::path KeptPages::file(const std::string& page, const char* ending) const {
    return dataFolder() / "PaintedPages" / pad / (page + ending);
}

void KeptPages::keep(const std::string& page, const Work& work) {
    finish();
    Json stickers = Json::array();
    for (auto& one : work.stickers) stickers.push_back({{"picture", one.picture}, {"x", one.place.x}, {"y", one.place.y}});
    writing = inBackground(
        [paint = work.paint.copy(), text = stickers.dump(), paintFile = file(page, ".png"), stickerFile = file(page, ".json")] {
            writeFile(stickerFile, text);
            paint.writePng(paintFile);
        });
}

void KeptPages::keepCard(const std::string& page, const Texture& card) {
    newCards[page] = card;
    writeFileSoon(file(page, ".card.png"), card.png());
}

void KeptPages::finish() {
    if (writing.valid()) writing.get();
}

void KeptPages::forget(const std::string& page) {
    finish();
    newCards.erase(page);
    finishWriting();
    std::error_code error;
    for (auto ending : {".png", ".json", ".card.png"}) std::filesystem::remove(file(page, ending), error);
}

KeptPages::Work KeptPages::read(const std::string& page) {
    finish();
    Work work{.paint = Texture::read(file(page, ".png"))};
    loadFile(file(page, ".json"), [&](const std::string& text) {
        for (auto& one : Json::parse(text)) work.stickers.push_back({one.at("picture"), {one.at("x"), one.at("y")}});
    });
    return work;
}

Texture KeptPages::card(const std::string& page) const {
    auto known = newCards.find(page);
    return known == newCards.end() ? Texture::read(file(page, ".card.png")) : known->second;
}
