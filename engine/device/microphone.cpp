/*
 * Records without a callback: `start` opens the device and lets it run, `stop` takes out all that
 * has gathered and closes it, so each recording opens it anew.
 */
#include "engine/device/microphone.h"

#include <SDL.h>

#include "engine/log.h"

namespace {

class DeviceMicrophone : public Microphone {
public:
    ~DeviceMicrophone() override { stop(); }

    bool start() override {
        stop();
        SDL_AudioSpec wanted{};
        wanted.freq = rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 1;
        wanted.samples = 2048;
        // Without a callback SDL queues the samples itself, and as no changes are allowed it
        // converts them to the format asked for.
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
        if (!device) log(std::string("there is no microphone: ") + SDL_GetError());
        if (device) SDL_PauseAudioDevice(device, 0);
        return device != 0;
    }

    std::vector<float> stop() override {
        if (!device) return {};
        // Paused first, so that the queue does not grow between measuring and emptying it.
        SDL_PauseAudioDevice(device, 1);
        std::vector<float> heard(SDL_GetQueuedAudioSize(device) / sizeof(float));
        SDL_DequeueAudio(device, heard.data(), static_cast<Uint32>(heard.size() * sizeof(float)));
        SDL_CloseAudioDevice(device);
        device = 0;
        return heard;
    }

private:
    SDL_AudioDeviceID device = 0;
};

}  // namespace

std::unique_ptr<Microphone> microphone = std::make_unique<DeviceMicrophone>();
