#include "games/colouring/pads/living_page.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/background.h"
#include "engine/touch.h"
#include "games/colouring/pads/paper_cut.h"

using namespace paper_cut;

namespace {

constexpr float farAway = 0.72f;  // so solid is the paint of the land, before which the puppets stand out

Vec2 pixelOf(Vec2 place) { return (place + ColouringPage::size / 2) * density; }

}  // namespace

AudioClip voiceOf(const std::string& name) {
    static const std::vector<std::pair<std::string, AudioClip>> voices{{"air-balloon", "wind"},
                                                                       {"alien", "alien"},
                                                                       {"angelfish", "fish"},
                                                                       {"balloon", "balloon"},
                                                                       {"barn", "door"},
                                                                       {"bed", "snore"},
                                                                       {"bird", "chirp"},
                                                                       {"boat", "splash"},
                                                                       {"bubble", "bubble-burst"},
                                                                       {"butterfly", "sparkle"},
                                                                       {"car/", "horn"},
                                                                       {"cat", "meow"},
                                                                       {"cloud", "puff-down"},
                                                                       {"cow", "moo"},
                                                                       {"dinosaur", "roar"},
                                                                       {"dog", "woof"},
                                                                       {"drum", "drumming"},
                                                                       {"duck", "quack"},
                                                                       {"fish", "fish"},
                                                                       {"frog", "ribbit"},
                                                                       {"gong", "monster"},
                                                                       {"guitar", "strum-C"},
                                                                       {"haunted-house", "door"},
                                                                       {"hen", "cluck"},
                                                                       {"horse", "neigh"},
                                                                       {"house", "door"},
                                                                       {"noto:duck", "squeak"},
                                                                       {"noto:owl", "owl-hoots"},
                                                                       {"noto:star", "star-chime"},
                                                                       {"noto:sun", "sparkle"},
                                                                       {"octopus", "fish"},
                                                                       {"rocket", "rocket"},
                                                                       {"sheep", "baa"},
                                                                       {"toot", "monster"},
                                                                       {"train", "train"},
                                                                       {"tree", "leaves-rustle"},
                                                                       {"tub", "squeak"}};
    for (auto& [who, sound] : voices)
        if (name.starts_with(who)) return sound;
    AudioClip own(name.substr(0, name.find(':')) + "-happy");
    if (own.exists()) return own;
    return name.find(':') != name.npos && !name.starts_with("noto:") ? "giggle" : "boing-small";
}

// ---- A puppet

Tween PaperPuppet::perform() { return perform(trickOf(object().name)); }

Tween PaperPuppet::perform(Trick which) {
    if (isOnFinger || trick.isRunning() || motion::isAnyRunning(&object())) return {};
    Vec2 inPicture = position() - object().parent()->position();
    return trick = ::perform(&object(), which, {reach, {inPicture.x > 0 ? -1.f : 1.f, 1}}, own);
}

void PaperPuppet::pressed() {
    grip = position() - touchingFinger().position();
    answer();
    perform();
}

void PaperPuppet::dragged() {
    constexpr float least = 0.3f;
    if (staysPut) return;
    Vec2 to = touchingFinger().position() + grip;
    if (!isOnFinger && distance(to, position()) < least) return;
    if (!std::exchange(isOnFinger, true)) {
        trick.finish();
        motion::stopAll(this);
        object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);
    }
    setPosition(to);
}

void PaperPuppet::released() {
    if (!std::exchange(isOnFinger, false)) return;
    play(AudioClip("boing-small"), {.overlaps = true});
    punchScale(this, {0.12f, -0.15f}, 0.5f);
}

// ---- The page

Ref<LivingPage> LivingPage::of(const ColouringPage& page, const Texture& paint, Ref<Object> parent) {
    std::string drawn = "pages/" + page.name;
    bool isDrawn = !page.name.empty() && page.lines && templateExists(drawn);
    auto made = isDrawn ? copy(objectTemplate(drawn), parent) : createObject("LivingPage", parent);
    auto living = made->add<LivingPage>();
    isDrawn ? living->cutOutDrawing(paint) : living->cutOutPaint(page.outline(), paint);
    return living;
}

void LivingPage::cutOutDrawing(const Texture& paint) {
    auto land = createObject("Paint", &object());
    ground = land->add<Sprite>();
    land->setIndex(object().child("Ground") ? 1 : 0);
    Affine toPage = object().world().inverse();
    Affine toPixels{density, 0, 0, density, pixelOf({}).x, pixelOf({}).y};
    Colours work;
    std::vector<paper_cut::Piece> soil;
    if (auto drawn = object().child("Ground")) {
        auto sprite = drawn->get<Sprite>();
        soil.push_back({sprite->picture.name(), sprite->picture.box(), toPixels * toPage * drawn->world(), Parts::land});
    }
    for (auto thing : object().child("Things")->children()) {
        all.push_back(thing);
        int part = static_cast<int>(all.size());
        for (auto& sprite : thing->allBelow<Sprite>())
            work.puppets.push_back(
                {sprite,
                 {sprite->picture.name(), sprite->picture.box(), toPixels * toPage * sprite->object().world(), part},
                 {},
                 {}});
    }
    object().hide();
    coming = inBackground([work, paint, soil]() mutable {
        constexpr int overTheEdge = 16;
        Covered covered(paint);
        std::vector<paper_cut::Piece> pieces;
        for (auto& puppet : work.puppets) pieces.push_back(puppet.piece);
        Parts parts(pieces);
        for (auto& puppet : work.puppets) {
            puppet.coloured = inColours(puppet.piece, paint, parts);
            puppet.rim = rimOf(puppet.coloured);
            covered.add(puppet.coloured, puppet.piece.box, puppet.piece.toPaint);
        }
        covered.grow(overTheEdge);
        work.ground = behind(paint, covered, Parts(soil));
        return work;
    });
}

void LivingPage::cutOutPaint(const Picture& lines, const Texture& paint) {
    constexpr int smallest = 60, most = 16;
    Texture drawing = paint.copy();
    if (lines) drawOver(drawing, lines.texture(), {pixelOf(lines.box().min), pixelOf(lines.box().max)});
    auto things = createObject("Things", &object());
    Shapes shapes(drawing);
    Colours work;
    for (int i = 1; i < static_cast<int>(shapes.all.size()) && static_cast<int>(all.size()) < most; i++) {
        auto& shape = shapes.all[static_cast<size_t>(i)];
        if (shape.size < smallest) continue;
        auto cut = [&](int x, int y) {
            return Vec2{static_cast<float>(x), static_cast<float>(y)} * Shapes::coarser / density - ColouringPage::size / 2;
        };
        Rect box{cut(shape.left, shape.low), cut(shape.right + 1, shape.high + 1)};
        Vec2 foot{box.middle().x, box.min.y};
        auto thing = createObject("paint", things);
        thing->setLocalPosition(foot);
        Texture coloured = shapes.cutOut(i, drawing);
        paper_cut::Piece piece{"", {box.min - foot, box.max - foot}, {}};
        work.puppets.push_back({createObject("Shape", thing)->add<Sprite>(), piece, coloured, rimOf(coloured)});
        all.push_back(thing);
    }
    object().hide();
    std::promise<Colours> done;
    coming = done.get_future();
    done.set_value(work);
}

/// Where the clock runs faster than the other thread, it waits in the end.
bool LivingPage::isReady() {
    constexpr int patience = 30;  // frames
    if (!coming.valid()) return true;
    if (++waited < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    Colours colours = coming.get();
    for (auto& puppet : colours.puppets) {
        puppet.sprite->picture = Picture::from(puppet.coloured, puppet.piece.box);
        Ref<Object> piece = puppet.sprite;
        auto rim = createObject("Rim", piece->parent());
        rim->setLocalPosition(piece->localPosition());
        rim->setLocalTurn(piece->localTurn());
        rim->setLocalScale(piece->localScale());
        rim->add<Sprite>()->picture = Picture::from(puppet.rim, rimBox(puppet.coloured, puppet.piece.box));
        rim->setIndex(0);
    }
    if (ground) {
        ground->picture = Picture::from(colours.ground, Rect::around({}, ColouringPage::size));
        ground->colour.a = farAway;
    }
    object().show();
    for (auto& thing : std::exchange(all, {})) enliven(thing, thing->name);
    for (auto& puppet : colours.puppets) puppet.sprite->object().getAbove<PaperPuppet>()->own = colourOf(puppet.coloured);
    return true;
}

/// What stands is glad on its feet, what is drawn up in the air floats, and what is large nods.
void LivingPage::enliven(Ref<Object> thing, const std::string& name) {
    constexpr float large = 16;
    Rect box = boundsOf(*thing);
    Vec2 size = box.size() / thing->scale().y;
    bool isInAir = (thing->parent()->world().inverse()(box.min)).y > -1.4f;
    auto animator = thing->add<Animator>();
    animator->play(isInAir ? "float" : size.x * size.y > large ? "swing" : "dance");
    thing->add<PaperPuppet>()->sound = voiceOf(name);
    all.push_back(thing);
}
