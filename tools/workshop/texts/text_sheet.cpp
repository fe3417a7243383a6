#include <nlohmann/json.hpp>

#include "core/localization/localized_texts.h"
#include "engine/content.h"
#include "engine/text_layout.h"
#include "engine/texture.h"
#include "tools/workshop/command.h"
#include "tools/workshop/fonts/fonts.h"
#include "tools/workshop/project.h"
#include "tools/workshop/texts/texts.h"

namespace fs = std::filesystem;

namespace {

constexpr int pixelsPerUnit = 108;
constexpr float columnWidth = 4.2f, margin = 0.15f, pageHeight = 14;

Texture emptyPage() {
    return {static_cast<int>(columnWidth * languageNames.size() * pixelsPerUnit),
            static_cast<int>(pageHeight * pixelsPerUnit),
            {255, 255, 255, 255}};
}

/// `at` is where the text's 0 0 comes to lie, in units from the lower left corner.
void write(Texture& page, const TextLayout& text, Vec2 at) {
    for (auto& glyph : text.glyphs) {
        const GlyphBitmap& bitmap = glyphBitmap(glyph.id, std::lround(text.size * pixelsPerUnit));
        int left = std::lround((at.x + glyph.place.x) * pixelsPerUnit) + bitmap.left;
        int top = std::lround((at.y + glyph.place.y) * pixelsPerUnit) + bitmap.top;
        for (int y = 0; y < bitmap.height; y++)
            for (int x = 0; x < bitmap.width; x++)
                if (uint8_t ink = bitmap.coverage[size_t(y) * bitmap.width + x]; ink && left + x < page.width()) {
                    uint8_t light = 255 - ink;
                    page.set(left + x, top - 1 - y, {light, light, light, 255});
                }
    }
}

/// A row for each key, a column for each language.
void writeSheets(const fs::path& folder) {
    std::vector<LocalizedTexts> texts(languageNames.size());
    for (size_t i = 0; i < texts.size(); i++)
        texts[i].load(contentFolder() / "localization" / (std::string(languageNames[i]) + ".json"));
    auto english = nlohmann::json::parse(readText(contentFolder() / "localization/english.json"));

    int number = 0;
    float y = pageHeight;
    Texture page = emptyPage();
    auto turnPage = [&] {
        page.writePng(folder / ("texts-" + std::to_string(++number) + ".png"));
        page = emptyPage();
        y = pageHeight;
    };
    for (auto& item : english.at("items")) {
        auto key = item.at("key").get<std::string>();
        std::vector<TextLayout> row;
        float height = 0;
        for (size_t i = 0; i < texts.size(); i++) {
            row.push_back(layOut(texts[i].get(key), {.font = Font(languageNames[i] == "japanese" ? "japanese" : "round"),
                                                     .isBold = texts[0].get(key).size() < 32,  // as most buttons and titles are
                                                     .size = 0.3f,
                                                     .width = columnWidth - 2 * margin,
                                                     .side = TextSide::left}));
            height = std::max(height, row.back().box.size().y);
        }
        if (y - height - margin < 0) turnPage();
        for (size_t i = 0; i < row.size(); i++) write(page, row[i], {i * columnWidth + margin, y - margin - row[i].box.max.y});
        y -= height + margin;
    }
    turnPage();
}

const Command textSheetsCommand("text-sheets", "[FOLDER]",
                                "writes all texts side by side in every language, into build/sheets unless told otherwise",
                                [](const Words& words) {
                                    setContentFolder(projectFolder() / "build/content");
                                    prepareFonts(contentFolder() / "fonts");
                                    prepareTexts(contentFolder() / "localization");
                                    fs::path folder = words.empty() ? projectFolder() / "build/sheets" : fs::path(words[0]);
                                    fs::create_directories(folder);
                                    writeSheets(folder);
                                });

}  // namespace
