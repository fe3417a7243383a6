#include "tools/workshop/pages/pages.h"

#include <gtest/gtest.h>

#include "core/localization/localized_texts.h"
#include "engine/interface/scroll_view.h"
#include "engine/play.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace {

/// Where a text has letters, without the space above and below its lines.
Rect lettersOf(const Text& text) {
    Vec2 space{0, text.layout().size * text.object().scale().y * (text.lineDistance - 0.75f) / 2};
    return {text.bounds().min + space, text.bounds().max - space};
}

bool isWithin(const Rect& inner, const Rect& outer) { return outer.holds(inner.min) && outer.holds(inner.max); }

/// The texts that nothing covers, and the pictures around them from back to front.
class Seen {
public:
    Seen() {
        for (auto& picture : findAll<Sprite>())
            if (picture->colour.a > 0.5f) pictures.push_back(picture);
        std::ranges::sort(pictures, [](auto& a, auto& b) { return drawPlace(*a) < drawPlace(*b); });
        for (auto& text : findAll<Text>())
            if (!text->text.empty() && !isCovered(*text)) texts.push_back(text);
    }

    /// The picture that it is written on.
    Ref<Sprite> paperOf(const Text& text) const {
        Ref<Sprite> paper;
        for (auto& one : pictures)
            if (drawPlace(*one) < drawPlace(text) && one->bounds().holds(text.bounds().middle())) paper = one;
        return paper;
    }
    /// Another text that stands in its way; a picture between the two would hide the one behind.
    Ref<Text> textOver(const Text& text) const {
        for (auto& other : texts)
            if (drawPlace(text) < drawPlace(*other) && lettersOf(*other).meets(lettersOf(text)) &&
                paperOf(*other) == paperOf(text))
                return other;
        return nullptr;
    }

    std::vector<Ref<Text>> texts;

private:
    bool isCovered(const Text& text) const {
        return std::ranges::any_of(pictures, [&](auto& one) {
            return drawPlace(text) < drawPlace(*one) && one->bounds().holds(text.bounds().middle());
        });
    }
    std::vector<Ref<Sprite>> pictures;
};

}  // namespace

/// What a language has no room for shrinks, and then looks unlike its neighbours; so there is room for all of them.
TEST(Pages, HaveRoomForTheirWordsInEveryLanguage) {
    constexpr float readable = 0.3f, unshrunk = 0.975f;
    for (auto& page : allPages())
        for (size_t language = 0; language < languageNames.size(); language++) {
            Play family(page.scene, [&] { prepareDevice(static_cast<int>(language)); });
            page.open();
            family.wait(0.5f);
            Seen seen;
            EXPECT_FALSE(seen.texts.empty()) << page.name;
            for (auto& text : seen.texts) {
                SCOPED_TRACE(page.name + ", " + std::string(languageNames[language]) + ": " + text->text);
                EXPECT_GE(text->layout().size * text->object().scale().y, readable);
                EXPECT_GE(text->layout().size, unshrunk * text->size) << "it has too little room";
                if (auto other = seen.textOver(*text)) ADD_FAILURE() << "it lies under " << other->text;
                auto paper = seen.paperOf(*text);
                if (paper && !text->object().getAbove<ScrollView>() && !isWithin(lettersOf(*text), paper->bounds()))
                    ADD_FAILURE() << "it sticks out of " << paper->object().path();
            }
        }
}
