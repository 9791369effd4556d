/*
 * Renders the mixer's output through an OpenAL loopback device into a float WAV file, and lists
 * the commands with their times in a text file beside it. The recording has its own clock, which
 * `listen` alone moves on, so commands must be sent between the calls of `listen` in the order in
 * which they are to sound.
 */
#include "engine/sound/Recorder.hpp"
#include "engine/base/Errors.hpp"
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <array>
#include <fmt/format.h>
#include <sndfile.h>

namespace engine {

Recorder::Recorder(const std::filesystem::path& file)
    : device(alcLoopbackOpenDeviceSOFT(nullptr)),
      mixer(device,
            {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, rate}),
      list(std::filesystem::path(file).replace_extension("txt"))
{
    SF_INFO info{};
    info.samplerate = rate, info.channels = 2, info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
    sound = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!sound) throw Error(fmt::format("{} can't be written: {}", file.string(), sf_strerror(nullptr)));
}

Recorder::~Recorder() { sf_close(sound); }

void Recorder::follow(const Mixer::Command& command)
{
    using Kind = Mixer::Command::Kind;
    // Indexed by Kind, so the order must match that of the enum. The empty word stands at Adjust,
    // which isn't listed.
    constexpr std::array kinds{"play", "", "stop", "pause", "resume", "suspend", "wake"};
    if (command.kind == Kind::Play) names[command.voice] = command.file.stem().string();
    if (command.kind != Kind::Adjust)
        list << fmt::format("{:.3f} {} {}\n", now, kinds[std::size_t(command.kind)], names[command.voice]);
    mixer.follow(command, now);
}

void Recorder::listen(double seconds)
{
    std::array<float, 2 * rate / 100> samples;
    constexpr int frames = samples.size() / 2;
    // Renders whole blocks of 441 frames, 10 ms each, so `heard` may end up to one block past
    // `now`; the next call starts from there, and no rounding error builds up between the two.
    for (now += seconds; heard < now; heard += double(frames) / rate) {
        mixer.service(heard);
        alcRenderSamplesSOFT(device, samples.data(), frames);
        sf_writef_float(sound, samples.data(), frames);
    }
}

} // namespace engine
