/*
 * Plays named states of movements on a figure and on the objects below an animator. Once a frame
 * stepAll steps the animators that are on: a step moves the time on, makes the calls of the keys
 * it has passed, goes over to another state where one has ended, and shows the pose. Each object
 * that a movement touches has a Part, which keeps what others have set apart from what the
 * movement adds. The names that a scene gives are checked here too, once all of it has been read.
 */
#include "engine/animator.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/camera.h"
#include "engine/content.h"
#include "engine/event.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/lines.h"
#include "engine/log.h"
#include "engine/scene_reader.h"
#include "engine/sprite.h"
#include "engine/tree.h"

namespace {

constexpr float moment = 1e-4f;  ///< far shorter than a frame: sums of frames are not exact

std::vector<Animator*> animators;  ///< in the order in which they began; those that left are none until the next frame

/// What a movement's text says of an operation, as if it stood in the animator's scene.
class CallText : public FieldReader {
public:
    CallText(Animator& animator, std::string call, const std::string& file, int line)
        : animator(animator), call(std::move(call)), place(file), line(line) {}
    const std::string& text() const override { return call; }
    std::vector<std::unique_ptr<FieldReader>> entries() const override {
        std::vector<std::unique_ptr<FieldReader>> all;
        // A call may name several operations with commas between them; each becomes a reader of
        // its own with the same file and line, so that a mistake in one still points to its key.
        for (auto& one : split(call, ',')) all.push_back(std::make_unique<CallText>(animator, one, place, line));
        return all;
    }
    std::unique_ptr<FieldReader> field(std::string_view) const override { return nullptr; }
    std::vector<std::string> fieldNames() const override { return {}; }
    std::vector<Object*> objects() const override { return {objectNamed(call)}; }
    Object* objectNamed(const std::string& path) const override {
        // The search begins below the animator's own object and goes up parent by parent, so of
        // several objects with this name the nearest level wins.
        for (Ref<Object> at = &animator.object(); at; at = at->parent())
            if (auto found = at->child(path)) return found.get();
        return nullptr;
    }
    Component& holder() const override { return animator; }
    const std::string& file() const override { return place; }
    // There is nothing to wait for here: calls are read after the scene, either in its final check
    // or while playing, so the check runs at once.
    void whenAllAreRead(std::function<void(const FieldReader&)> check) const override { check(*this); }
    void complain(const std::string& what) const override { onSceneMistake(place + ":" + std::to_string(line) + ": " + what); }

private:
    Animator& animator;
    std::string call, place;
    int line;
};

// Reads the text anew each time, with the animator as the place from which names are looked up.
// The scene check uses it for its complaints alone and drops the action; callBetween runs what it
// gets.
Action actionOf(Animator& animator, const Movement& movement, const Movement::Key& key) {
    Action action;
    FieldType<Action>::read(CallText(animator, key.call, movement.file, key.line), action);
    return action;
}

}  // namespace

// ---- Scenes

void FieldType<MovementsName>::read(const FieldReader& from, MovementsName& to) {
    // A name with a slash counts from the scenes folder, one without from the folder of the scene:
    // in stable/Stable.xml, door becomes scenes/stable/door. A scene without a folder gives an
    // empty one, since rfind finds nothing and adding 1 makes that 0.
    bool isFromElsewhere = from.text().find('/') != std::string::npos;
    std::string folder = isFromElsewhere ? "" : from.file().substr(0, from.file().rfind('/') + 1);
    to.path = "scenes/" + folder + from.text();
    if (!contentExists(to.path + ".movements.txt")) return from.complain("there is no " + from.text() + ".movements.txt here");
    // Has to wait, because movements name objects below the animator, and those come later in the
    // scene than the animator itself.
    from.whenAllAreRead([](const FieldReader& field) {
        auto& animator = static_cast<Animator&>(field.holder());
        for (auto& movement : MovementList::of(animator.movements.path).all()) {
            auto state = animator.repertoire().find(movement.name);  // which tells what is wrong with it
            auto figure = animator.get<Figure>();
            if (onPictureNamed && figure) state->poses(figure->puppet().skeleton());  // the workshop wants to know that, too
            for (auto& key : movement.keys) {
                for (auto& [word, value] : key.objects) {
                    // What stands before the last dot is the path: Door.turn needs a child Door,
                    // while .turn has an empty path, means the animator's own object and needs no
                    // check.
                    if (auto path = word.substr(0, word.rfind('.')); !path.empty() && !animator.object().child(path))
                        CallText(animator, path, movement.file, key.line)
                            .complain("there is no " + path + " below " + animator.name());
                    if (!word.ends_with(".picture")) continue;
                    Picture shown(value);
                    if (onPictureNamed) onPictureNamed(field.file(), shown.name());
                }
                if (!key.call.empty()) actionOf(animator, movement, key);
            }
        }
    });
}

void FieldType<StateName>::read(const FieldReader& from, StateName& to) {
    to.name = from.text();
    // The name can be looked up only when the animator's movements and its figure are there. It is
    // kept even if it turns out to be unknown.
    from.whenAllAreRead([](const FieldReader& field) {
        auto& animator = static_cast<Animator&>(field.holder());
        if (!animator.knows(field.text()))
            field.complain((animator.name().empty() ? "it" : animator.name()) + " has no state " + field.text());
    });
}

// ---- Playing

/// An object that movements have touched. What they do comes on top of what the scene or code has done.
struct Animator::Part {
    using Values = std::array<float, ObjectTrack::count>;
    // What is added begins at 0 and what multiplies at 1. For the picture and for being shown, -1
    // means that no movement says anything, which put takes as a return to the object's own.
    static constexpr Values unmoved{0, 0, 0, 1, 1, 1, 1, 1, 1, 1, -1, 0, -1};
    struct Seen {
        Ref<Visual> visual;
        Colour colour, left;
    };

    std::string path;
    Ref<Object> object;
    // now is what this frame wants, shown what the last put has done, and blended the distance
    // between the two when a state began, which fades out while blending grows.
    Values now = unmoved, shown = unmoved, blended{};
    std::array<bool, ObjectTrack::count> isTouched{};

    // As others have put it, and as we have left it
    Vec2 place, leftPlace, scale, leftScale;
    float turn = 0, leftTurn = 0;
    float fill = 1;  ///< where no movement says another
    bool isShown = true;
    Object::Sway sway;
    std::vector<Seen> visuals;
    Picture picture;
    std::string shownPicture;  ///< none while it shows its own

    void touch(ObjectTrack::Part part);
    void put(const std::vector<std::string>& pictures);

private:
    void putOwn();
    void putColours();
};

// Has to come before the first change, as it takes down what the object was like without any
// movement. Each kind of track does this once; place, scale, turn and visibility are taken
// together with the very first.
void Animator::Part::touch(ObjectTrack::Part part) {
    if (std::exchange(isTouched[part], true)) return;
    bool isFirst = std::count(isTouched.begin(), isTouched.end(), true) == 1;
    if (isFirst) {
        place = leftPlace = object->localPosition();
        scale = leftScale = object->localScale();
        turn = leftTurn = object->localTurn();
        isShown = object->isShown();
    }
    // The sprite's own fill also goes into shown, so that a blend starts from what is really seen
    // and not from 1.
    if (part == ObjectTrack::fill)
        if (auto sprite = object->get<Sprite>()) fill = shown[ObjectTrack::fill] = sprite->fill;
    if (part >= ObjectTrack::fade && part <= ObjectTrack::blue && visuals.empty())
        for (auto& visual : object->allBelow<Visual>(true)) visuals.push_back({visual, visual->colour, visual->colour});
}

void Animator::Part::put(const std::vector<std::string>& pictures) {
    if (path.empty())
        putOwn();
    else {
        // Lays the movement on top of the object's own value without adding it up frame by frame.
        // A door turned by 5 and moved by 90 is left at 95; if code then sets it to 20, that
        // differs from 95, becomes the own value, and the door is put to 110.
        auto change = [&](auto& own, auto& left, auto current, auto&& with, auto&& set) {
            if (current != left) own = current;  // someone else has changed it
            left = with(own);
            set(left);
        };
        if (isTouched[ObjectTrack::atX])
            change(
                place, leftPlace, object->localPosition(),
                [&](Vec2 at) {
                    return at + Vec2{now[ObjectTrack::atX], now[ObjectTrack::atY]};
                },
                [&](Vec2 at) { object->setLocalPosition(at); });
        if (isTouched[ObjectTrack::turn])
            change(
                turn, leftTurn, object->localTurn(), [&](float degrees) { return degrees + now[ObjectTrack::turn]; },
                [&](float degrees) { object->setLocalTurn(degrees); });
        if (isTouched[ObjectTrack::scaleX])
            change(
                scale, leftScale, object->localScale(),
                [&](Vec2 size) {
                    return size * Vec2{now[ObjectTrack::scaleX], now[ObjectTrack::scaleY]};
                },
                [&](Vec2 size) { object->setLocalScale(size); });
    }
    // Shifts by the difference alone, so the shifts add up to what the movement asks for: from 0
    // to 3 shifts by 3, and back to 0 by -3.
    if (now[ObjectTrack::order] != shown[ObjectTrack::order])
        shiftOrder(object, static_cast<int>(now[ObjectTrack::order] - shown[ObjectTrack::order]));
    if (!visuals.empty()) putColours();
    if (now[ObjectTrack::fill] != shown[ObjectTrack::fill])
        if (auto sprite = object->get<Sprite>()) sprite->fill = now[ObjectTrack::fill];
    // The value is an index into the pictures of the playing state. These lists differ between
    // states, so the names are compared below, not the indices.
    std::string wanted = now[ObjectTrack::picture] < 0 ? "" : pictures[static_cast<size_t>(now[ObjectTrack::picture])];
    if (wanted != shownPicture) {
        auto sprite = object->get<Sprite>();
        auto mask = object->get<Mask>();
        if (Picture* seen = sprite ? &sprite->picture : mask ? &mask->picture : nullptr) {
            // The own picture is taken down just before the first foreign one covers it, and comes
            // back when no movement wants another.
            if (shownPicture.empty()) picture = *seen;
            *seen = wanted.empty() ? picture : Picture(wanted);
            shownPicture = wanted;
        }
    }
    if (now[ObjectTrack::shown] != shown[ObjectTrack::shown])
        object->setShown(now[ObjectTrack::shown] < 0 ? isShown : now[ObjectTrack::shown] > 0);
    shown = now;
}

/// The animator's own object only sways: its place is for others to change.
void Animator::Part::putOwn() {
    Vec2 size = object->localScale();
    // A factor is turned into an amount to add: 1.5 on an object of scale 2 gives 1.
    Object::Sway next{{now[ObjectTrack::atX], now[ObjectTrack::atY]},
                      now[ObjectTrack::turn],
                      size * Vec2{now[ObjectTrack::scaleX] - 1, now[ObjectTrack::scaleY] - 1}};
    // Others may sway the same object. Adding just the change since our last frame leaves their
    // share as it is.
    auto all = object->sway();
    all.place += next.place - sway.place;
    all.turn += next.turn - sway.turn;
    all.scale += next.scale - sway.scale;
    object->setSway(all);
    sway = next;
}

void Animator::Part::putColours() {
    Colour tint{now[ObjectTrack::red], now[ObjectTrack::green], now[ObjectTrack::blue], now[ObjectTrack::fade]};
    for (auto& [visual, colour, left] : visuals) {
        if (!visual) continue;
        // A colour that is not the one we left comes from someone else and is the new one to tint.
        // Without this the tint would be multiplied onto itself every frame.
        if (visual->colour != left) colour = visual->colour;
        visual->colour = left = colour * tint;
    }
}

// The header merely declares Part, and the unique_ptrs to it need the whole type to destroy it, so
// both of these have to stand where Part is defined.
Animator::Animator() = default;
Animator::~Animator() = default;

// Kept until the figure has another puppet. The test of known is needed as well, because without a
// figure the key is null, just as it is before the first call.
const Repertoire& Animator::repertoire() const {
    auto figure = get<Figure>();
    const void* with = figure ? &figure->puppet() : nullptr;
    if (known && with == knownFor) return *known;
    std::vector<std::string> texts;
    if (!movements.path.empty()) texts.push_back(movements.path);
    if (figure) texts.insert(texts.end(), figure->puppet().movementTexts().begin(), figure->puppet().movementTexts().end());
    if (!figure) texts.push_back("parts/things");
    knownFor = with;
    return *(known = &Repertoire::of(texts));
}

void Animator::created() {
    // Has to come first: resting looks for this name, and begin then writes the name of what it
    // plays into state.
    if (rest.name.empty()) rest.name = state.name.empty() ? "idle" : state.name;
    begin(state.name.empty() ? resting() : repertoire().find(state.name), 0);
    blending = 1;  // there is nothing yet that it could go over from
}
void Animator::enabled() { animators.push_back(this); }
// The place in the list is emptied and not removed, since a call made during stepAll may switch an
// animator off while the list is being gone through by index.
void Animator::disabled() { std::replace(animators.begin(), animators.end(), this, static_cast<Animator*>(nullptr)); }

/// One that a flag asks for, else the one that the scene began with.
const Repertoire::State* Animator::resting() const {
    auto& all = repertoire();
    if (auto flagged = all.flagged(flags)) return flagged;
    return all.find(rest.name);
}

// An unknown name is logged and leaves the playing state alone. The same state goes on undisturbed
// unless it has ended or isAnew is set, which playFrom does for any moment after 0.
void Animator::start(const std::string& name, float seconds, bool isAnew) {
    auto next = repertoire().find(name);
    if (!next) return logMistake(object().path() + " has no state " + name);
    if (next == playing && !hasEnded() && !isAnew) return;
    begin(next, seconds);
}

void Animator::begin(const Repertoire::State* next, double seconds, bool callsFromStart) {
    playing = next;
    state.name = next ? next->movement.name : "";
    time = seconds;
    // A moment early, so that a key at the very start is still ahead. A state played from 0.3
    // passes over the keys before that; with callsFromStart those between 0 and seconds are made
    // up for.
    called = (callsFromStart ? 0 : seconds) - moment;
    blending = 0;
    isNew = true;
}

float Animator::length() const { return playing ? playing->movement.seconds : 0; }
float Animator::progress() const {
    if (!playing) return 0;
    return length() > 0 ? static_cast<float>((time + moment) / length()) : 1;
}
bool Animator::hasEnded() const { return playing && !playing->movement.goesRound && time > length() - moment; }

void Animator::setFlag(const std::string& flag, bool isUp) {
    auto found = std::find(flags.begin(), flags.end(), flag);
    if ((found != flags.end()) == isUp) return;
    auto before = repertoire().flagged(flags);
    isUp ? void(flags.push_back(flag)) : void(flags.erase(found));
    auto now = repertoire().flagged(flags);
    // Another state begins only if the flags now choose a different one. When the last flag goes
    // down, a state that was played by name in the meantime is left running.
    if (now != before && (now || playing == before)) begin(resting(), 0);
}

void Animator::reset() {
    flags.clear();
    begin(resting(), 0);
    // After begin, which sets it to 0: a reset jumps to its pose at once, and show does not wait
    // for the next frame.
    blending = 1;
    show();
}

/// A figure that has become another one does the same in its own way.
void Animator::keepUp() {
    // Does nothing while the repertoire is the same. Otherwise the state of the same name is taken
    // from the new one and the time stays, so it goes on where it was; if the name is missing, the
    // resting state begins.
    if (std::exchange(playedFrom, &repertoire()) == &repertoire()) return;
    playing = repertoire().find(state.name);
    if (!playing) begin(resting(), 0);
}

/// One frame of game time.
void Animator::step() {
    keepUp();
    if (!playing) return;
    time += frameSeconds() * speed;
    double before = std::exchange(called, time);
    callBetween(before, time);
    // Read after the calls, since one of them may have begun another state on this animator.
    const Movement& movement = playing->movement;
    if (hasEnded() && !movement.stays) {
        // The time beyond the end goes into the following state, so that a chain does not fall
        // behind by part of a frame each time. Ending 0.01 late, it begins at 0.01 and still makes
        // the calls of its keys from 0 on.
        double over = std::max(0., time - length());
        if (!movement.next.empty())
            begin(repertoire().find(movement.next), over, true);
        else if (get<Figure>() && resting() != playing)
            begin(resting(), over, true);
        if (!playing) return;
    }
    float blend = playing->movement.blend;
    // Counts in game time, whatever the speed of the animator. A blend of 0.2 is gone through in
    // 0.2 seconds, one of 0 at once.
    blending = blend > 0 ? std::min(1.f, blending + frameSeconds() / blend) : 1;
    show();
}

/// What keys between two moments ask for.
void Animator::callBetween(double before, double now) {
    auto state = playing;
    const Movement& movement = state->movement;
    if (std::none_of(movement.keys.begin(), movement.keys.end(), [](auto& key) { return !key.call.empty(); })) return;
    // The number of the round a time falls in, 0 throughout for a state that does not go round.
    // The lower limit is for the start, when before lies a moment below 0.
    auto roundAt = [&](double at) { return movement.goesRound ? std::floor(std::max(0., at + moment) / movement.seconds) : 0; };
    for (double round = roundAt(before); round <= roundAt(now); round++)
        for (auto& key : movement.keys) {
            // Key times are in the units of the text and are stretched to the seconds it is played
            // in: with a length of 0.5 played in 0.25 seconds, a key at 0.5 is due at 0.25.
            double due = round * movement.seconds + key.time * movement.seconds / movement.length;
            // The span leaves out its beginning and takes in its end, so that two frames in a row
            // neither miss a key nor call it twice. Both limits are moved by half a moment because
            // times are sums of frames.
            if (key.call.empty() || due <= before + moment / 2 || due > now + moment / 2) continue;
            actionOf(*this, movement, key)();
            if (playing != state) return;
        }
}

/// Where a movement is in the time of its keys, so many seconds after its start.
static float keyTimeOf(const Movement& movement, double seconds) {
    if (movement.seconds <= 0) return 0;
    // A round begins again, so 1.25 seconds of a round of 1 are 0.25; anything else is held at its
    // end, which keeps the last pose.
    double played = movement.goesRound ? std::fmod(seconds, movement.seconds) : std::min<double>(seconds, movement.seconds);
    return static_cast<float>(played * movement.length / movement.seconds);
}

void Animator::show() {
    if (!playing) return;
    float keyTime = keyTimeOf(playing->movement, time);
    bool isFirst = std::exchange(isNew, false);
    if (auto figure = get<Figure>()) moveFigure(*figure, keyTime, isFirst);
    showObjects(keyTime, isFirst);
}

/// Whether a figure stands where a camera may see it; without any camera it counts as seen.
static bool isNearAView(const Object& figure) {
    Vec2 at = figure.position(), size = figure.scale();
    // At scale 1 this is 8 beyond each edge of the view, and a larger figure counts from further
    // away.
    float reach = 2 + 6 * std::max(std::abs(size.x), std::abs(size.y));
    auto& cameras = allCameras();
    return cameras.empty() || std::ranges::any_of(cameras, [&](Camera* one) {
               Rect view = one->view();
               return at.x > view.min.x - reach && at.x < view.max.x + reach && at.y > view.min.y - reach &&
                      at.y < view.max.y + reach;
           });
}

void Animator::moveFigure(Figure& figure, float keyTime, bool isFirst) {
    // Whoever is far from every view keeps the pose in which a movement begins, and takes up the right one at once when the view
    // comes.
    if (!isFirst && !isNearAView(figure.object())) return void(told = nullptr);
    bool hasRested = !told;
    auto shown = playing;
    double since = time;
    // The last part in the list that has already started wins, and its own time is counted from
    // there, turned back from key time into seconds.
    for (auto& [start, part] : playing->story)
        if (start <= keyTime + moment) {
            shown = part;
            since = (keyTime - start) * playing->movement.seconds / playing->movement.length;
        }
    isFirst |= std::exchange(told, shown) != shown;
    const Movement& movement = shown->movement;
    figure.move(shown->poses(figure.puppet().skeleton()), keyTimeOf(movement, since), static_cast<float>(since) * movement.drift,
                isFirst, hasRested ? 0 : movement.blend);
}

Animator::Part& Animator::partAt(const std::string& path) {
    for (auto& part : parts)
        if (part->path == path) return *part;
    // Parts are held by pointer, so the references handed out stay valid when the list grows. The
    // object is looked up this once and may be none, which showObjects tests for.
    parts.push_back(std::make_unique<Part>());
    parts.back()->path = path;
    parts.back()->object = path.empty() ? Ref<Object>(&object()) : object().child(path);
    return *parts.back();
}

void Animator::showObjects(float keyTime, bool isFirst) {
    // Every part starts from unmoved, also those that the playing state has no track for; that is
    // how what an earlier state did is taken back.
    for (auto& part : parts) {
        part->now = Part::unmoved;
        part->now[ObjectTrack::fill] = part->fill;
    }
    for (auto& track : playing->objects) {
        Part& part = partAt(track.object);
        if (!part.object) continue;
        part.touch(track.part);
        part.now[track.part] = track.curve.at(keyTime);
    }
    // What the state before has left goes over into the new one.
    float left = (1 - blending) * (1 - blending) * (1 + 2 * blending);
    for (auto& part : parts) {
        if (!part->object) continue;
        // Stops at fill: order, picture and being shown have nothing in between and change at
        // once.
        for (int i = ObjectTrack::atX; i <= ObjectTrack::fill; i++) {
            if (isFirst) part->blended[i] = part->shown[i] - part->now[i];
            // After a turn of 700 the remainder is -20, so an object going back to 0 turns by 20
            // degrees and does not unwind almost two rounds.
            if (isFirst && i == ObjectTrack::turn) part->blended[i] = std::remainder(part->blended[i], 360.f);  // the short way
            part->now[i] += part->blended[i] * left;
        }
        part->put(playing->pictures);
    }
}

// ---- Frames

/// Called once a frame, in the order in which they began.
void Animator::stepAll() {
    std::erase(animators, nullptr);
    if (isTimeStopped()) return;
    // Calls may add animators or empty places meanwhile. Hence an index and not an iterator, a
    // count taken beforehand, so that newcomers wait for the next frame, and a test of each
    // pointer when its turn comes.
    for (size_t i = 0, count = animators.size(); i < count; i++)
        if (Animator* one = animators[i]; one && takesPart(one->object())) guarded(one, [&] { one->step(); });
}

// Its value has no use; setting it is what enters stepAll into the animators' phase of the frame.
const bool Animator::isInFrame = (game::at(game::Phase::animators, &Animator::stepAll), true);
