/*
 * Codes mono samples as Ogg Vorbis and returns the whole file as a string in memory. `toOgg` feeds
 * an Encoder piece by piece; the samples pass through Vorbis analysis into packets, and the
 * packets are gathered into pages that `add` appends to `bytes`. The headers are written by the
 * constructor, so they come before all sound. The file is complete only after a last call of
 * `write` without samples.
 */
#include "tools/workshop/sounds/ogg.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

#include "tools/workshop/sounds/signal.h"

namespace {

constexpr float quality = 0.4f;
/// Coding bends both ends of a file a little. A loop is therefore coded with so much of itself before and behind it; the
/// tag tells the app to leave that out.
constexpr size_t surrounding = 2048;

class Encoder {
public:
    explicit Encoder(const SoundTraits& traits) {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, 1, sampleRate, quality) != 0)
            throw std::runtime_error("the sound encoder does not start");
        vorbis_comment_init(&comment);
        if (traits.spread > 0) vorbis_comment_add_tag(&comment, "SPREAD", std::to_string(traits.spread).c_str());
        if (traits.isLoop) vorbis_comment_add_tag(&comment, "SURROUNDING", std::to_string(surrounding).c_str());
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        // The serial number is fixed, so it does not make two files of the same sound differ.
        ogg_stream_init(&stream, 1);
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
        for (auto& packet : packets) ogg_stream_packetin(&stream, &packet);
        // Flushing ends the page even if it is not full, as the sound has to begin on a page of
        // its own.
        ogg_page page;
        while (ogg_stream_flush(&stream, &page) != 0) add(page);
    }
    ~Encoder() {
        // Cleared against the order of setting up, because the later parts refer to the earlier
        // ones.
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
    // A copy would clear the same memory a second time.
    Encoder(const Encoder&) = delete;

    /// None at all ends the file.
    void write(const float* samples, int count) {
        if (count > 0) std::copy_n(samples, count, vorbis_analysis_buffer(&state, count)[0]);
        vorbis_analysis_wrote(&state, count);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                ogg_page page;
                while (ogg_stream_pageout(&stream, &page) != 0) add(page);
            }
        }
    }

    std::string bytes;

private:
    void add(const ogg_page& page) {
        bytes.append(reinterpret_cast<const char*>(page.header), static_cast<size_t>(page.header_len));
        bytes.append(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
    }

    vorbis_info info{};
    vorbis_comment comment{};
    vorbis_dsp_state state{};
    vorbis_block block{};
    ogg_stream_state stream{};
};

}  // namespace

std::string toOgg(const std::vector<float>& samples, const SoundTraits& traits) {
    Encoder encoder(traits);
    // A loop starts so far before its end that its first sample follows after exactly 2048. With
    // 5000 samples it starts at 2952 and writes 9096; with 1000 it starts at 952 and goes round
    // more than once. Without a loop, `first` is the length itself, which the remainder below
    // turns into 0.
    size_t extra = traits.isLoop ? surrounding : 0, first = samples.size() - extra % samples.size();
    std::vector<float> piece;
    for (size_t at = 0, length = samples.size() + 2 * extra; at < length; at += piece.size()) {
        piece.resize(std::min<size_t>(1024, length - at));
        for (size_t i = 0; i < piece.size(); i++) piece[i] = samples[(first + at + i) % samples.size()];
        encoder.write(piece.data(), static_cast<int>(piece.size()));
    }
    encoder.write(nullptr, 0);
    return std::move(encoder.bytes);
}
