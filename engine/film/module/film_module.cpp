extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/film/film_reader.h"

namespace {

// Unpacked pictures are large: one of 1920 by 1080 takes about 3 MB even before it is converted.
constexpr size_t unpackedAhead = 3;
constexpr double longest = 3600;  // seconds; a damaged file may claim any length
constexpr int lowestRate = 8000;
// 172.8 million samples, which is an hour at 48,000 a second but only half an hour at 96,000.
constexpr double mostSamples = longest * 48'000;
constexpr double mostPictures = 60;  // a second; a small file can hold millions that are next to empty
// The last picture begins before the film ends, so a film of 6 seconds counts as complete if its
// last packet is later than 5.75.
constexpr double longestPicture = 0.25;
constexpr int largestSide = 1920;
constexpr double interleaving = 0.1;  // seconds that sound may lie behind the pictures around it

template <auto release>
struct Release {
    // FFmpeg's functions take the address of a pointer and set it to null. Here that is the local
    // copy, as the owner is letting go of it anyway.
    template <class T>
    void operator()(T* one) const {
        release(&one);
    }
};
using Packet = std::unique_ptr<AVPacket, Release<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Release<av_frame_free>>;
using Decoder = std::unique_ptr<AVCodecContext, Release<avcodec_free_context>>;

Decoder decoderFor(const AVStream& stream) {
    // What a WebM file holds. Others may lie in such a file, too, but nobody needs them here.
    AVCodecID id = stream.codecpar->codec_id;
    // Any other kind gets no codec and thereby no decoder, and ends in the exception below.
    bool isKnown = id == AV_CODEC_ID_VP8 || id == AV_CODEC_ID_VP9 || id == AV_CODEC_ID_VORBIS || id == AV_CODEC_ID_OPUS;
    const AVCodec* codec = isKnown ? avcodec_find_decoder(id) : nullptr;
    Decoder decoder(codec ? avcodec_alloc_context3(codec) : nullptr);
    if (!decoder || avcodec_parameters_to_context(decoder.get(), stream.codecpar) < 0 ||
        avcodec_open2(decoder.get(), codec, nullptr) < 0)
        throw std::runtime_error("a film of an unknown kind");
    return decoder;
}

// Two threads and the caller share the work. The first one takes packets from the bytes, keeps
// those of the pictures in `packed` and unpacks the sound at once. The second one unpacks the
// pictures around `wanted` into `ahead`. The caller sets `wanted` in `pictureAt`, takes the frame
// that is due and converts it. `mutex` guards the two queues and their positions, and `changed` is
// notified after every change that somebody may wait for.
class Reader final : public FilmReader {
public:
    explicit Reader(std::shared_ptr<FilmBytes> from) : bytes(std::move(from)) {
        constexpr int bufferSize = 32 * 1024;
        // The buffer has to come from `av_malloc`, since FFmpeg may replace it by one of its own.
        // That is why `close` frees `io->buffer` and not this address.
        io = avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, bytes.get(), &readBytes, nullptr,
                                nullptr);
        // The bytes come once, from front to end, so FFmpeg must not try to go back.
        io->seekable = 0;
        format = avformat_alloc_context();
        format->pb = io;
        try {
            open();
        } catch (...) {
            // A constructor that throws is not followed by the destructor, so what exists by now
            // is freed here.
            close();
            throw;
        }
        // The threads come last, because they use the streams, decoders and sizes that `open` has
        // found.
        reading = std::jthread([this](const std::stop_token& stop) { readAll(stop); });
        unpacking = std::jthread([this](const std::stop_token& stop) { unpackAll(stop); });
    }
    ~Reader() override {
        // The first thread may be blocked in a read, where it does not notice a request to stop.
        // The bytes are therefore given up before it is joined.
        bytes->giveUp();
        reading.request_stop();
        unpacking.request_stop();
        reading.join();
        unpacking.join();
        // Only now, as both threads used what is freed here.
        close();
    }

    const FilmPicture* pictureAt(double seconds, bool waits) override {
        Frame newest;
        {
            std::unique_lock lock(mutex);
            // Tells the second thread where to work, even if nobody waits for the result.
            wanted = seconds;
            changed.notify_all();
            if (waits)
                changed.wait(lock, [&] {
                    // Holds the caller until the sound for this moment is there, too. For second
                    // 1, `hasCome` must pass 1.1, so a picture later than 1.2 must have come. Once
                    // nothing more comes, it waits no longer.
                    bool isHeard = state != coming || hasCome > seconds + interleaving;
                    return isHeard && (!isIn(seconds) || isUnpacked(indexAt(seconds)));
                });
            size_t index = isIn(seconds) ? indexAt(seconds) : 0;
            // Takes everything up to the picture that is due and keeps the last: with 4, 5 and 6
            // ahead and 5 due, 4 is dropped, 5 is shown and 6 stays. `first` remains at 5, so
            // asking for the same moment again is no jump.
            while (isIn(seconds) && !ahead.empty() && ahead.front().index <= index) {
                first = ahead.front().index;
                newest = std::move(ahead.front().frame);
                picture.time = packed[first].time;
                ahead.pop_front();
            }
            changed.notify_all();
        }
        // Done without the lock, so that the threads can go on meanwhile.
        if (newest) convert(*newest);
        // If nothing newer was ready, this is still the former picture; before the first one there
        // is none.
        return picture.pixels.empty() ? nullptr : &picture;
    }
    double come() const override { return hasCome; }
    bool isWhole() const override { return state == whole; }
    bool isCutOff() const override { return state == cutOff; }
    void waitForEnd() override {
        std::unique_lock lock(mutex);
        // Both ends of the first thread change the state, so this returns for a damaged film, too.
        changed.wait(lock, [this] { return state != coming; });
    }

private:
    struct Packed {
        double time;
        bool isKey;
        Packet packet;
    };
    struct Unpacked {
        size_t index;
        Frame frame;
    };

    static int readBytes(void* from, uint8_t* to, int count) {
        int read = static_cast<FilmBytes*>(from)->read(to, count);
        // FFmpeg wants a code of its own for the end. The other one stays in `io->error`, by which
        // `readAll` knows that the bytes broke off.
        return read > 0 ? read : read == 0 ? AVERROR_EOF : AVERROR(EIO);
    }

    void open() {
        // With the format given, FFmpeg does not guess it from the content, so other kinds of
        // files are refused.
        const AVInputFormat* webm = av_find_input_format("webm");
        if (avformat_open_input(&format, "", webm, nullptr) < 0) throw std::runtime_error("no film");
        for (unsigned i = 0; i < format->nb_streams; i++) {
            AVStream* stream = format->streams[i];
            if (!pictures && stream->codecpar->codec_type == AVMEDIA_TYPE_VIDEO) pictures = stream;
            if (!voices && stream->codecpar->codec_type == AVMEDIA_TYPE_AUDIO) voices = stream;
        }
        if (!pictures) throw std::runtime_error("a film without pictures");
        pictureDecoder = decoderFor(*pictures);
        width = pictures->codecpar->width;
        height = pictures->codecpar->height;
        length = static_cast<double>(format->duration) / AV_TIME_BASE;
        // An unknown duration is a negative number in FFmpeg and is refused here as well. The
        // condition is turned round so that only a length within the range passes.
        if (width < 2 || height < 2 || std::max(width, height) > largestSide || !(length > 0 && length <= longest))
            throw std::runtime_error("a film without a sensible size or length");
        soundRate = lowestRate;  // silence tells the time, too
        if (voices) {
            soundDecoder = decoderFor(*voices);
            soundRate = std::clamp(voices->codecpar->sample_rate, lowestRate, 96'000);
            if (length * soundRate > mostSamples) throw std::runtime_error("a film with more sound than the memory holds");
        }
        // Has its full size from the start, so the samples never move while others read them. Six
        // seconds at 44,100 make 264,601 values; the one more covers the part that the conversion
        // cuts off.
        sound = std::make_shared<Samples>(static_cast<size_t>(length * soundRate) + 1);
    }

    // Called when no thread runs. The format still uses `io`, so it is closed first, and it leaves
    // an `io` that it did not make to its owner. After a failed opening, FFmpeg has already freed
    // the format and set it to null.
    void close() {
        pictureDecoder.reset();
        soundDecoder.reset();
        if (format) avformat_close_input(&format);
        av_freep(&io->buffer);
        avio_context_free(&io);
        sws_freeContext(converter);
    }

    // ---- The first thread: from the file's front to its end

    void readAll(const std::stop_token& stop) {
        Packet packet(av_packet_alloc());
        double lastTime = 0;
        // A film of 6 seconds may have 60 × 7 = 420 pictures. One more and the reading stops, and
        // the film counts as cut off.
        auto hasTooMany = [this] { return static_cast<double>(packed.size()) > mostPictures * (length + 1); };
        while (!stop.stop_requested() && !hasTooMany() && av_read_frame(format, packet.get()) >= 0) {
            // Packets of the sound count as well, so pictures that end a little before it do no
            // harm.
            lastTime = std::max(lastTime, timeOf(*packet));
            if (packet->stream_index == pictures->index) {
                keep(std::move(packet));
                // `keep` now owns the former packet, so the next read needs a new one.
                packet.reset(av_packet_alloc());
            } else if (voices && packet->stream_index == voices->index)
                unpackSound(packet.get());
            av_packet_unref(packet.get());
        }
        // Without a packet, the decoder hands out what it still holds back.
        if (voices) unpackSound(nullptr);
        std::lock_guard guard(mutex);
        // A file that ends before its time was cut off, whatever the server said.
        bool isComplete = io->error == 0 && !packed.empty() && !hasTooMany() && lastTime > length - longestPicture;
        if (isComplete) {
            // While packets came, this stayed a little behind them; now nothing can follow, and
            // the last moments are released, too.
            hasCome = length;
            letHear(sound->values.size());
        }
        // Set last, because `isWhole` and `come` are read without the lock: whoever sees a whole
        // film also sees its full length.
        state = isComplete ? whole : cutOff;
        changed.notify_all();
    }

    double timeOf(const AVPacket& packet) const {
        // Some packets lack the time at which they are shown; that of unpacking takes its place.
        // In units of a thousandth, 2033 becomes 2.033 seconds.
        int64_t stamp = packet.pts == AV_NOPTS_VALUE ? packet.dts : packet.pts;
        return static_cast<double>(stamp) * av_q2d(format->streams[packet.stream_index]->time_base);
    }

    void keep(Packet packet) {
        double time = timeOf(*packet);
        bool isKey = packet->flags & AV_PKT_FLAG_KEY;
        std::lock_guard guard(mutex);
        // Nothing can be unpacked before the first key picture. So entry 0 is always one, on which
        // `turnTo` relies when it goes back.
        if (packed.empty() && !isKey) return;
        // `indexAt` searches by halves and needs times that rise.
        if (!packed.empty() && time <= packed.back().time) return;
        packed.push_back({time, isKey, std::move(packet)});
        // With a picture at 2 seconds, 1.9 can be played, because its sound may lie a little
        // behind it in the file.
        hasCome = std::max(0., time - interleaving);
        letHear(static_cast<size_t>(hasCome * soundRate));
        changed.notify_all();
    }

    void letHear(size_t count) {
        // Whoever plays the sound goes no further than `ready`, so it is raised after the samples
        // are written.
        sound->ready = std::min(count, sound->values.size());
        sound->ready.notify_all();
    }

    /// Puts the samples where their time stamps say. These are rounded, so what follows closely follows without a gap.
    void unpackSound(const AVPacket* packet) {
        // A damaged packet is left out, and the sound goes on with the next one.
        if (avcodec_send_packet(soundDecoder.get(), packet) < 0) return;
        Frame frame(av_frame_alloc());
        while (avcodec_receive_frame(soundDecoder.get(), frame.get()) >= 0) {
            if (frame->format != AV_SAMPLE_FMT_FLTP || frame->ch_layout.nb_channels < 1) continue;
            if (frame->pts != AV_NOPTS_VALUE) {
                auto stamp = std::llround(static_cast<double>(frame->pts) * av_q2d(voices->time_base) * soundRate);
                // A stamp in thousandths may be 48 samples off at 48,000 a second. Up to a
                // fiftieth of a second, 960 samples, it counts as rounding; beyond that there is a
                // real gap or jump.
                if (std::abs(stamp - heard) > soundRate / 50) heard = stamp;
            }
            // The channels are mixed into one; of more than two, the first two count.
            int channels = std::min(frame->ch_layout.nb_channels, 2);
            for (int i = 0; i < frame->nb_samples; i++, heard++) {
                float sum = 0;
                for (int channel = 0; channel < channels; channel++)
                    sum += reinterpret_cast<const float*>(frame->extended_data[channel])[i];
                // What lies before `ready` may be playing already and is not touched; what lies
                // beyond the film's length has no place. `heard` counts on in both cases, so the
                // samples after it stay in time.
                if (heard >= static_cast<int64_t>(sound->ready) && heard < static_cast<int64_t>(sound->values.size()))
                    sound->values[static_cast<size_t>(heard)] =
                        static_cast<int16_t>(std::clamp(sum / static_cast<float>(channels), -1.f, 1.f) * 32767);
            }
        }
    }

    // ---- The second one: the next pictures

    /// Whether there is a picture for a moment. This and the next ones are called under the lock.
    bool isIn(double seconds) const { return !packed.empty() && (state != coming || seconds <= packed.back().time); }
    size_t indexAt(double seconds) const {
        // Stamps are rounded to thousandths: the third picture of 30 a second has 0.067, but its
        // moment is 0.0667. Without this addition, the second one would be found.
        constexpr double rounding = 0.002;
        auto after = std::ranges::upper_bound(packed, seconds + rounding, {}, &Packed::time);
        return after == packed.begin() ? 0 : static_cast<size_t>(after - packed.begin()) - 1;
    }
    // From `first` on up to `next`, each picture has been unpacked or deliberately left out.
    bool isUnpacked(size_t index) const { return index < next && index >= first; }

    /// After a jump it goes on at the key picture before.
    void turnTo(size_t index) {
        size_t key = index;
        while (key > 0 && !packed[key].isKey) key--;
        // Goes on from where it is if that leads to the picture without a detour. With `next` at
        // 13 and picture 40 wanted, a key picture at 30 is worth the jump, but from one at 5 it
        // would only unpack again what it has.
        if (index >= first && key <= next) return;
        ahead.clear();
        first = next = key;
        goal = index;
        // The decoder still holds pictures from the former place, on which those from the key
        // picture on must not build. This runs on the thread that unpacks, so the decoder is not
        // in use.
        avcodec_flush_buffers(pictureDecoder.get());
    }
    /// Whether there is a next one to unpack, and room for it.
    bool hasWork() {
        if (isIn(wanted)) {
            size_t index = indexAt(wanted);
            turnTo(index);
            // All places are taken, and the second picture is due already, so the first one is out
            // of date. Without this, a caller that waits in `pictureAt` and takes nothing would
            // block the thread that it waits for.
            if (ahead.size() == unpackedAhead && ahead[1].index <= index) {
                ahead.pop_front();
                first = ahead.front().index;
            }
        }
        return next < packed.size() && ahead.size() < unpackedAhead;
    }
    /// Where unpacking falls behind, a few pictures a second are better than none.
    bool isWorthShowing(size_t index) const {
        constexpr size_t mostLeftOut = 6;
        // With `first` at 10 and picture 30 wanted, 11 to 15 are left out and 16 may be shown. On
        // the way from a key picture to the goal of a jump, nothing is shown, as it would flash
        // by.
        return !isIn(wanted) || index >= indexAt(wanted) || (index > goal && index >= first + mostLeftOut);
    }

    void unpackAll(const std::stop_token& stop) {
        std::unique_lock lock(mutex);
        while (changed.wait(lock, stop, [this] { return hasWork(); })) {
            size_t index = next;
            const AVPacket* packet = packed[index].packet.get();  // the entries of a deque stay where they are
            // Asked before the lock is let go, since `wanted` may change during the unpacking.
            bool isShown = isWorthShowing(index);
            // Unpacking is slow, and the caller must not wait for it. Meanwhile only this thread
            // changes `next` and uses the decoder, so both are as expected afterwards.
            lock.unlock();
            Frame frame(av_frame_alloc());
            // Pictures that are not shown are unpacked, too, because later ones build on them.
            bool isThere = avcodec_send_packet(pictureDecoder.get(), packet) >= 0 &&
                           avcodec_receive_frame(pictureDecoder.get(), frame.get()) >= 0;
            lock.lock();
            // Also moves on when a damaged packet gave no picture; otherwise it would be tried
            // forever, and `pictureAt` could wait without end.
            next = index + 1;
            if (isThere && isShown) ahead.push_back({index, std::move(frame)});
            changed.notify_all();
        }
    }

    void convert(const AVFrame& frame) {
        // The size inside the pictures may differ from the one that `open` checked, so it is
        // checked again. A picture that fails leaves the former pixels in place.
        if (frame.width < 2 || frame.height < 2 || std::max(frame.width, frame.height) > largestSide) return;
        const SwsContext* former = converter;
        // Returns the same converter while size and format stay, and otherwise frees it and makes
        // a new one. The result always has the size of the film, whatever that of the frame is.
        converter = sws_getCachedContext(converter, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), width,
                                         height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!converter) return;
        if (converter != former) {
            // Films differ in how they store colours and whether they use the full range of
            // values; the wrong table would tint the picture. `1 << 16` stands for 1 in the
            // fixed-point numbers of contrast and saturation.
            const int* colours = sws_getCoefficients(frame.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_ITU601);
            sws_setColorspaceDetails(converter, colours, frame.color_range == AVCOL_RANGE_JPEG, colours, 1, 0, 1 << 16, 1 << 16);
        }
        constexpr size_t beyond = 64;  // the converter writes whole vectors, also past the end of the last row
        // 1920 by 1080 pixels take 8,294,400 bytes and 64 more. The size stays the same during a
        // film, so the memory is taken once.
        picture.pixels.resize(size_t(4) * static_cast<size_t>(width) * static_cast<size_t>(height) + beyond);
        uint8_t* rows[] = {picture.pixels.data()};
        const int rowLengths[] = {4 * width};
        sws_scale(converter, frame.data, frame.linesize, 0, frame.height, rows, rowLengths);
    }

    // `io` knows them by a bare pointer, so they are held here until it is freed.
    std::shared_ptr<FilmBytes> bytes;
    AVIOContext* io = nullptr;
    AVFormatContext* format = nullptr;
    AVStream *pictures = nullptr, *voices = nullptr;
    Decoder pictureDecoder, soundDecoder;
    SwsContext* converter = nullptr;
    int64_t heard = 0;    ///< the sample after the last one
    FilmPicture picture;  ///< that was asked for last

    std::mutex mutex;
    std::condition_variable_any changed;
    // Grows at the end and loses nothing, so an index means the same picture for as long as the
    // film is open.
    std::deque<Packed> packed;
    // In rising order, perhaps with gaps where pictures were left out.
    std::deque<Unpacked> ahead;
    size_t first = 0, next = 0;  ///< what can be shown without a jump begins with `first` and ends before `next`
    size_t goal = 0;             ///< of the last jump
    double wanted = 0;
    // Atomic, like the state, so that `come` and `isWhole` can be asked in every frame without the
    // lock.
    std::atomic<double> hasCome = 0;
    enum State { coming, whole, cutOff };
    std::atomic<State> state = coming;

    std::jthread reading, unpacking;
};

}  // namespace

// The caller owns the result; `readFilm` puts it into a `unique_ptr` at once. What the constructor
// throws goes through to there. FFmpeg would otherwise write its own messages to the error output.
extern "C" FilmReader* openFilmReader(std::shared_ptr<FilmBytes> bytes) {
    av_log_set_level(AV_LOG_QUIET);
    return new Reader(std::move(bytes));
}
