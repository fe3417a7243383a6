#pragma once
#include <future>

#include "engine/sprite.h"
#include "games/colouring/alive.h"
#include "games/colouring/pads/colouring_page.h"
#include "games/colouring/pads/paper_cut.h"
#include "games/colouring/pads/tricks.h"

/// How somebody or something on a page answers.
AudioClip voiceOf(const std::string& name);

/// Answers with its trick as soon as a finger comes down, and goes along with it.
class PaperPuppet : public Alive {
public:
    COMPONENT(PaperPuppet, Alive)
    Colour own;
    static constexpr float onPage = 1.2f;
    float reach = onPage;   ///< of its trick
    bool staysPut = false;  ///< a finger does not carry it along

    /// Nothing, while it is still on its way or carried.
    Tween perform();
    /// The trick of somebody else.
    Tween perform(Trick);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Vec2 grip;                ///< from the finger to its place
    bool isOnFinger = false;  ///< goes along with it
    Tween trick;
};

/// A page of which every figure and thing has become a puppet of paper, in the child's colours. They stand where they were drawn,
/// before the same land, and answer a finger. Where nothing has been drawn, each spot of paint is one.
class LivingPage : public Component {
public:
    COMPONENT(LivingPage, Component)
    /// Makes it below an object that is as large as the page. The paint stays as it is.
    static Ref<LivingPage> of(const ColouringPage& page, const Texture& paint, Ref<Object> parent);

    /// The colours need a moment; another thread takes them over.
    bool isReady();
    const std::vector<Ref<Object>>& things() const { return all; }
    /// Also lets a sticker of the page join in.
    void enliven(Ref<Object> thing, const std::string& name);

private:
    struct Puppet {
        Ref<Sprite> sprite;
        paper_cut::Piece piece;
        Texture coloured, rim;
    };
    struct Colours {
        std::vector<Puppet> puppets;
        Texture ground;
    };
    void cutOutDrawing(const Texture& paint);
    void cutOutPaint(const Picture& lines, const Texture& paint);

    std::vector<Ref<Object>> all;
    Ref<Sprite> ground;  ///< the paint behind the puppets
    std::future<Colours> coming;
    int waited = 0;
};
