/*
 * Plays a film by letting its sound be the clock and looking up the picture for the sound's time
 * in every frame. `open` starts a reader on another thread, fed by a file or by the pieces that
 * the web request brings; `frame` takes the reader over once it is ready, moves the time on and
 * sends the events. `draw` copies a picture to the graphics processor when it is a new one.
 * `close` undoes all of it and comes before each opening, so a film can be opened again at any
 * time.
 */
#include "engine/film/film.h"

#include <condition_variable>
#include <mutex>

#include "engine/audio_clip.h"
#include "engine/canvas.h"
#include "engine/film/film_reader.h"
#include "engine/log.h"
#include "engine/picture_store.h"

/// The bytes that the network brings, in the order in which they come.
class Film::Arriving : public FilmBytes {
public:
    // With 100 bytes held and 60 of them read, the 60 are erased and `used` begins at 0 again;
    // with 50 read, nothing is moved yet. So an erasure never moves more than has been read.
    void add(std::string_view piece) {
        std::lock_guard guard(mutex);
        // What was read is let go once it is more than what is left.
        if (used > bytes.size() / 2) bytes.erase(0, std::exchange(used, 0));
        bytes += piece;
        changed.notify_all();
    }
    // Both flags can be set, as closing also gives up a film that came completely. `read` then
    // still reports a proper end.
    void end(bool isWhole) {
        std::lock_guard guard(mutex);
        (isWhole ? hasEnded : isCutOff) = true;
        changed.notify_all();
    }
    // Blocks the thread that unpacks the film, but only until there is anything: with 10 bytes
    // there and 32,768 asked for, it returns 10.
    int read(uint8_t* to, int count) override {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return used < bytes.size() || hasEnded || isCutOff; });
        auto read = std::min(static_cast<size_t>(count), bytes.size() - used);
        std::copy_n(bytes.data() + used, read, to);
        used += read;
        // What is left is handed out first. After a cut with 10 bytes remaining, one call returns
        // 10 and the next one -1.
        return read || hasEnded ? static_cast<int>(read) : -1;
    }
    // Wakes a `read` that waits for the network; otherwise closing the film would have to wait
    // with it.
    void giveUp() override { end(false); }

private:
    std::mutex mutex;
    std::condition_variable changed;
    std::string bytes;
    size_t used = 0;
    bool hasEnded = false, isCutOff = false;
};

/// What of the film the graphics processor has.
struct Film::Screen {
    // Belongs to the reader and is good until its next `pictureAt`, so it is cleared before the
    // reader goes.
    const FilmPicture* picture = nullptr;
    gpu::Image image;
    double sent = -1;  ///< the time of the picture that the image holds
};

Film::Film() : screen(std::make_unique<Screen>()) {}
Film::~Film() { close(); }

// As `close` also forgets a pause, a film that shall not begin by itself is paused after this
// call, not before.
void Film::open(const std::string& place) {
    close();
    pictures::makeRoom();
    std::shared_ptr<FilmBytes> bytes;
    if (place.find("://") != place.npos) {
        bytes = arriving = std::make_shared<Arriving>();
        // The callbacks share the ownership of the bytes, so a late piece never meets a destroyed
        // object, even if the film is closed by then.
        request = web.read(
            place, [to = arriving](std::string_view piece) { to->add(piece); },
            [to = arriving](const WebAnswer& answer) { to->end(answer.isGood()); });
    } else
        bytes = std::make_shared<FilmFile>(place);
    // Reading the beginning waits for bytes, which would hold up the game here.
    opening = std::async(std::launch::async, [bytes] { return readFilm(bytes); });
}

// The order matters. Letting go of `opening` waits for its thread, which may itself be waiting for
// bytes, so these are given up first.
void Film::close() {
    request.cancel();
    if (arriving) arriving->giveUp();
    arriving = nullptr;
    opening = {};
    if (sound) sound->stop();
    screen->picture = nullptr;
    reader = nullptr;
    // The next film may have a picture with the same time, such as 0, and would otherwise show the
    // image of this one.
    screen->sent = -1;
    isHeld = isSeen = isOver = false;
    at = 0;
}

// Before the reader is there, only the wish is noted, and `begin` follows it.
void Film::play() {
    isHeld = false;
    if (reader) sound->resume();
}
void Film::pause() {
    isHeld = true;
    if (reader) sound->pause();
}

bool Film::isWaiting() const {
    constexpr float margin = 0.1f;
    // The sound stops where the bytes end, so the time never passes `come`. At 2.95 of 3 seconds
    // it already counts as waiting.
    return opening.valid() || (reader && !reader->isWhole() && at + margin > come());
}
float Film::length() const { return reader ? static_cast<float>(reader->length) : 0; }
float Film::come() const { return reader ? static_cast<float>(reader->come()) : 0; }

void Film::jump(float seconds) {
    if (!reader) return;
    at = std::clamp(seconds, 0.f, length());
    // A sound that has ended ignores a new time until it plays again, so it is started first and,
    // in a pause, stopped again at once.
    if (hasEnded()) {
        sound->play();
        if (isHeld) sound->pause();
    }
    sound->setTime(at);
    isOver = false;
}

/// It stands still while it is paused, and then has a time; at the end it has none.
bool Film::hasEnded() const { return !sound->isPlaying() && sound->time() == 0; }

void Film::frame() {
    // Nothing is late where time follows the frames, unless the network is.
    bool waits = soundsFollowFrames() && !arriving;
    // If `waits` is true, the check is skipped and `begin` blocks until the film is read. A film
    // from a file is then open after one frame.
    if (opening.valid() && (waits || opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready)) begin();
    if (!reader) return;
    sound->volume = volume;
    sound->isLooping = isLooping;
    // `isOver` lets this happen once. It also keeps the time at the end, as that of the ended
    // sound is 0.
    if (!isOver && !isHeld && hasEnded()) {
        isOver = true;
        at = length();
        // Nothing follows the event, because a listener may close the film or open another.
        return onEnded();
    }
    if (!isOver) at = sound->time();
    screen->picture = reader->pictureAt(at, waits);
    // What has come is still played. With 3 seconds there, it fails from about 2.95 on, for the
    // time may never quite reach 3.
    if (reader->isCutOff() && at + 0.05f > come()) return fail("the rest does not come");
    if (screen->picture && !std::exchange(isSeen, true)) onOpened();
}

void Film::begin() {
    try {
        // Passes on what `readFilm` has thrown, and leaves `opening` invalid, so this runs once
        // for each opening.
        reader = opening.get();
    } catch (const std::exception& failure) {
        return fail(failure.what());
    }
    if (!sound) sound = object().add<AudioSource>();
    sound->clip = clipOf(Recording::filling(reader->sound, reader->soundRate));
    sound->volume = volume;
    sound->isLooping = isLooping;
    sound->play();
    if (isHeld) sound->pause();
}

void Film::fail(const std::string& why) {
    // Closed before the event is sent, so that a listener can open another film without losing it
    // again.
    log("a film cannot be seen: " + why);
    close();
    onFailed();
}

// A film of 16:9 in an area of 32 by 10 gets min(32, 17.8) by min(10, 18), so 17.8 by 10: the
// tighter side decides.
Rect Film::box() const {
    float shape = static_cast<float>(reader->width) / static_cast<float>(reader->height);
    return Rect::around({0, 0}, {std::min(area.x, area.y * shape), std::min(area.y, area.x / shape)});
}

Rect Film::bounds() const { return reader && screen->picture ? object().world().around(box()) : Rect{}; }

void Film::draw(Canvas& canvas) const {
    if (!reader || !screen->picture) return;
    auto& image = screen->image;
    if (image.width != reader->width || image.height != reader->height) image = gpu::Image(reader->width, reader->height);
    // At 60 frames and 30 pictures a second, every other frame needs no copying.
    if (screen->sent != screen->picture->time) {
        image.write(0, 0, image.width, image.height, screen->picture->pixels.data(), image.width);
        screen->sent = screen->picture->time;
    }
    // The second coordinate runs from 1 to 0 because the pixels begin with the highest row.
    canvas.cover(image, {{0, 1}, {1, 0}}, box(), object().world(), colour);
}
