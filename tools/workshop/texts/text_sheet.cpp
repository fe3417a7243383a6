#include "tools/workshop/texts/text_sheet.h"

#include <png.h>

#include <nlohmann/json.hpp>

#include "core/localization/localized_texts.h"
#include "engine/content.h"
#include "engine/text_layout.h"
#include "tools/workshop/project.h"

namespace fs = std::filesystem;

namespace {

constexpr int pixelsPerUnit = 108;
constexpr float columnWidth = 4.2f, margin = 0.15f, pageHeight = 14;

struct Page {
    int width, height;
    std::vector<uint8_t> pixels;

    Page(float width, float height)
        : width(width * pixelsPerUnit), height(height * pixelsPerUnit), pixels(size_t(this->width) * this->height, 255) {}

    /// `from` is where the layout's 0 0 comes to lie, in units from the upper left corner.
    void draw(const TextLayout& text, Vec2 from) {
        int size = std::lround(text.size * pixelsPerUnit);
        for (auto& glyph : text.glyphs) {
            const GlyphBitmap& bitmap = glyphBitmap(glyph.id, size);
            int left = std::lround((from.x + glyph.place.x) * pixelsPerUnit) + bitmap.left;
            int top = std::lround((from.y - glyph.place.y) * pixelsPerUnit) - bitmap.top;
            for (int y = 0; y < bitmap.height; y++)
                for (int x = 0; x < bitmap.width; x++)
                    if (left + x >= 0 && left + x < width && top + y >= 0 && top + y < height) {
                        uint8_t& pixel = pixels[size_t(top + y) * width + left + x];
                        pixel = std::min<int>(pixel, 255 - bitmap.coverage[size_t(y) * bitmap.width + x]);
                    }
        }
    }
    void write(const fs::path& file) const {
        png_image image{.version = PNG_IMAGE_VERSION, .width = png_uint_32(width), .height = png_uint_32(height)};
        image.format = PNG_FORMAT_GRAY;
        if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), 0, nullptr))
            throw std::runtime_error(file.string() + ": " + image.message);
    }
};

}  // namespace

void drawTextSheets(const fs::path& folder) {
    std::vector<LocalizedTexts> texts(languageNames.size());
    for (size_t i = 0; i < texts.size(); i++)
        texts[i].load(contentFolder() / "localization" / (std::string(languageNames[i]) + ".json"));
    auto keys = nlohmann::json::parse(readText(contentFolder() / "localization/english.json")).at("items");

    fs::create_directories(folder);
    int number = 0;
    float y = 0;
    Page page(columnWidth * texts.size(), pageHeight);
    auto turnPage = [&] {
        page.write(folder / ("texts-" + std::to_string(++number) + ".png"));
        page = Page(columnWidth * texts.size(), pageHeight);
        y = 0;
    };
    for (auto& item : keys) {
        std::vector<TextLayout> row;
        float height = 0;
        auto key = item.at("key").get<std::string>();
        for (size_t i = 0; i < texts.size(); i++) {
            bool isJapanese = languageNames[i] == "japanese";
            row.push_back(layOut(texts[i].get(key), {.font = Font(isJapanese ? "japanese" : "round"),
                                                     .isBold = texts[0].get(key).size() < 32,
                                                     .size = 0.3f,
                                                     .width = columnWidth - 2 * margin,
                                                     .side = TextSide::left}));
            height = std::max(height, row.back().box.size().y);
        }
        if (y + height + margin > pageHeight) turnPage();
        for (size_t i = 0; i < row.size(); i++) page.draw(row[i], {i * columnWidth + margin, y + margin + row[i].box.max.y});
        y += height + margin;
    }
    turnPage();
}
