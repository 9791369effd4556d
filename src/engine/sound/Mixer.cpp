/*
 * Carries out numbered sound commands with a fixed pool of OpenAL sources. follow() applies a
 * command at once, but stopping, pausing and suspending only turn the volume down there; service()
 * does the rest when the fade is over, so it must be called regularly with the same clock. A
 * source is either in freeSources or held by a voice. Effects are decoded whole and kept in
 * buffers by path, while streamed sounds run through three small buffers that service() refills.
 */
#include "engine/sound/Mixer.hpp"
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <sndfile.h>

namespace engine {

namespace {

// The device glides from one volume to the next within two of its periods. What is silent after that can be cut.
constexpr double fadeTime = 0.06;
constexpr int mostVoices = 32;
constexpr sf_count_t streamFrames = 8192; // a fifth of a second

struct CloseSound {
    void operator()(SNDFILE* file) const { sf_close(file); }
};
struct SoundFile {
    // Must stand before file: members are set up in this order, and sf_open() fills info while
    // file is being made.
    SF_INFO info{};
    std::unique_ptr<SNDFILE, CloseSound> file;

    explicit SoundFile(const std::filesystem::path& path) : file(sf_open(path.c_str(), SFM_READ, &info))
    {
        constexpr sf_count_t longest = 1 << 28; // a damaged file may claim any length
        // More than two channels are refused because format() knows only mono and stereo. The
        // limit on frames bounds the memory that bufferOf() asks for.
        if (file && info.channels <= 2 && info.frames < longest) return;
        std::fprintf(stderr, "no sound from %s: %s\n", path.c_str(), file ? "it is damaged" : sf_strerror(nullptr));
        file.reset();
    }
    explicit operator bool() const { return bool(file); }
    ALenum format() const { return info.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16; }
    void fill(ALuint buffer, const std::vector<short>& samples) const
    {
        alBufferData(buffer, format(), samples.data(), ALsizei(samples.size() * sizeof(short)), info.samplerate);
    }
};

} // namespace

struct Mixer::Stream {
    SoundFile sound;
    bool isLooping, hasEnded = false;
    // Counted in frames from the file's beginning and not set back when a loop starts over;
    // place() takes the remainder.
    sf_count_t played = 0; // up to the buffers that are queued
    std::array<ALuint, 3> buffers{};

    Stream(const std::filesystem::path& path, bool isLooping, double start) : sound(path), isLooping(isLooping)
    {
        alGenBuffers(ALsizei(buffers.size()), buffers.data());
        if (sound && start > 0)
            played = std::max<sf_count_t>(
                0, sf_seek(sound.file.get(), sf_count_t(std::lround(start * sound.info.samplerate)), SEEK_SET));
    }
    ~Stream() { alDeleteBuffers(ALsizei(buffers.size()), buffers.data()); }

    ALuint take(ALuint source)
    {
        ALuint buffer = 0;
        ALint bytes = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &bytes);
        // The size must be read before feed() fills the buffer anew. 32768 bytes of stereo are
        // 8192 frames. Adding them here makes up for the offset, which counts from the first
        // buffer still queued.
        played += bytes / ALint(sizeof(short)) / sound.info.channels;
        return buffer;
    }
    double place(ALuint source) const
    {
        ALint offset = 0; // in the queue
        alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
        // With 441000 frames at 44100 a second, 440000 played and an offset of 5000 give frame
        // 4000, about 0.09 seconds.
        return double((played + offset) % std::max<sf_count_t>(1, sound.info.frames)) / sound.info.samplerate;
    }

    // Queues what comes next. The end and the beginning of a loop share a buffer: there is no seam.
    void feed(ALuint source, ALuint buffer)
    {
        std::vector<short> samples(std::size_t(streamFrames * sound.info.channels));
        sf_count_t have = 0;
        bool isAtStart = false;
        // With 3000 frames left in a loop, the other 5192 come from its beginning. A loop shorter
        // than the buffer goes round several times.
        while (have < streamFrames) {
            const sf_count_t read = sf_readf_short(sound.file.get(), &samples[std::size_t(have * sound.info.channels)],
                                                   streamFrames - have);
            have += read;
            if (have == streamFrames) break;
            const bool isEmpty = isAtStart && read <= 0; // a damaged file may claim to hold more than it gives
            if (!isLooping || isEmpty || sf_seek(sound.file.get(), 0, SEEK_SET) != 0) {
                // What is already queued still plays out; serve() just feeds no more.
                hasEnded = true;
                break;
            }
            isAtStart = true;
        }
        if (!have) return;
        samples.resize(std::size_t(have * sound.info.channels));
        sound.fill(buffer, samples);
        alSourceQueueBuffers(source, 1, &buffer);
    }
};

Mixer::Mixer(ALCdevice* device, std::vector<int> attributes) : device(device)
{
    // The list ends with 0, so the attributes passed in must be pairs without a closing 0 of their
    // own, or the limiter would not be read.
    attributes.insert(attributes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
    context = alcCreateContext(device, attributes.data());
    // The al calls below act on the current context, so this comes before them.
    alcMakeContextCurrent(context);
    alListenerf(AL_GAIN, masterGain);
    freeSources.resize(mostVoices);
    alGenSources(mostVoices, freeSources.data());
    for (ALuint source : freeSources) alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
}

Mixer::~Mixer()
{
    // The order matters: release() puts each source back into freeSources, so that deleting those
    // covers them all, and detaches the buffers, which can't be deleted while in use. The context
    // goes before its device, which the mixer closes as its owner.
    for (Voice& voice : voices) release(voice);
    alDeleteSources(ALsizei(freeSources.size()), freeSources.data());
    for (auto& [path, buffer] : buffers) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

unsigned Mixer::bufferOf(const std::filesystem::path& file)
{
    // The 0 goes in first and stays if the file can't be read, so a bad file is tried and reported
    // once.
    const auto [known, isNew] = buffers.try_emplace(file, 0);
    if (!isNew) return known->second;
    const SoundFile sound(file);
    if (!sound) return 0;
    std::vector<short> samples(std::size_t(sound.info.frames * sound.info.channels));
    sf_readf_short(sound.file.get(), samples.data(), sound.info.frames);
    alGenBuffers(1, &known->second);
    sound.fill(known->second, samples);
    return known->second;
}

// The frames' clock and the device drift apart, and in a crossfade that would be heard. If the
// voice to follow is still here, its real place counts, not the reckoned one in the command.
double Mixer::startOf(const Command& command) const
{
    const auto other = std::find_if(voices.begin(), voices.end(),
                                    [&](const Voice& voice) { return command.along && voice.number == command.along; });
    if (other == voices.end()) return command.start;
    if (other->stream) return other->stream->place(other->source);
    ALfloat seconds = 0;
    alGetSourcef(other->source, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void Mixer::play(const Command& command, double now)
{
    // Asked before room is made, since the voice that has to go may be the one to follow.
    const double start = startOf(command);
    if (freeSources.empty()) { // more than anybody can tell apart: the oldest effect makes room
        // Voices are added at the end, so the first one without a stream is the oldest effect. If
        // all of them stream, the new sound is dropped.
        auto oldest = std::find_if(voices.begin(), voices.end(), [](Voice& voice) { return !voice.stream; });
        if (oldest == voices.end()) return;
        release(*oldest);
        voices.erase(oldest);
    }
    // The source is only borrowed until pop_back() below: a return on a bad file leaves it in the
    // pool.
    Voice voice{
        .number = command.voice, .source = freeSources.back(), .gain = command.gain, .until = now, .stream = {}};
    if (command.isStreamed) {
        voice.stream = std::make_unique<Stream>(command.file, command.isLooping, start);
        if (!voice.stream->sound) return;
        for (ALuint buffer : voice.stream->buffers)
            if (!voice.stream->hasEnded) voice.stream->feed(voice.source, buffer);
    } else {
        const ALuint buffer = bufferOf(command.file);
        if (!buffer) return;
        alSourcei(voice.source, AL_BUFFER, ALint(buffer));
    }
    // A stream loops in feed(). Looping its source would repeat the queue, and its buffers would
    // never count as processed.
    alSourcei(voice.source, AL_LOOPING, command.isLooping && !command.isStreamed);
    alSourcef(voice.source, AL_GAIN, command.gain);
    alSourcef(voice.source, AL_PITCH, command.pitch);
    if (!command.isStreamed) alSourcef(voice.source, AL_SEC_OFFSET, ALfloat(start));
    alSourcePlay(voice.source);
    freeSources.pop_back();
    voices.push_back(std::move(voice));
}

void Mixer::release(Voice& voice)
{
    // OpenAL lets go of buffers only on a stopped source, and the stream can delete its own only
    // once they are detached. The caller still has to take the voice out of voices.
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);
    voice.stream.reset();
    freeSources.push_back(voice.source);
}

void Mixer::fade(Voice& voice, decltype(Voice::state) state, double now)
{
    // voice.gain keeps its value, so that a resumed voice can return to it.
    alSourcef(voice.source, AL_GAIN, 0);
    voice.state = state;
    voice.until = now + fadeTime;
}

void Mixer::follow(const Command& command, double now)
{
    using Kind = Command::Kind;
    if (command.kind == Kind::Play) return play(command, now);
    if (command.kind == Kind::Suspend) {
        alListenerf(AL_GAIN, 0);
        suspendAt = now + fadeTime;
        return;
    }
    if (command.kind == Kind::Wake) {
        // Calls off a suspension whose fade is still running; below 0 means none is due.
        suspendAt = -1;
        isSuspended = false;
        alcDeviceResumeSOFT(device);
        alListenerf(AL_GAIN, masterGain);
        return;
    }
    const auto found = std::find_if(voices.begin(), voices.end(), [&](Voice& voice) {
        // A voice on its way out takes no more commands, so a late Resume can't bring it back.
        return voice.number == command.voice && voice.state != Voice::Stopping;
    });
    if (found == voices.end()) return; // it has ended by itself
    Voice& voice = *found;
    switch (command.kind) {
    case Kind::Adjust:
        voice.gain = command.gain;
        alSourcef(voice.source, AL_PITCH, command.pitch);
        // In the other states the source is silent on purpose. The new gain is kept, and serve()
        // sets it when the voice has risen.
        if (voice.state == Voice::Sounding) alSourcef(voice.source, AL_GAIN, voice.gain);
        break;
    case Kind::Stop:
        fade(voice, Voice::Stopping, now);
        break;
    case Kind::Pause:
        fade(voice, Voice::Pausing, now);
        break;
    case Kind::Resume:
        // A voice that is still Pausing has never halted and needs no new start. Either way the
        // volume stays at 0 until the next serve() with a later time.
        if (voice.state == Voice::Paused) alSourcePlay(voice.source);
        voice.state = Voice::Rising;
        voice.until = now;
        break;
    default:
        break;
    }
}

bool Mixer::serve(Voice& voice, double now)
{
    // A paused source isn't playing and would be taken for ended below.
    if (voice.state == Voice::Paused) return true;
    if (now > voice.until) {
        if (voice.state == Voice::Stopping) return false;
        if (voice.state == Voice::Pausing) {
            alSourcePause(voice.source);
            voice.state = Voice::Paused;
            return true;
        }
        if (voice.state == Voice::Rising) {
            alSourcef(voice.source, AL_GAIN, voice.gain);
            voice.state = Voice::Sounding;
        }
    }
    ALint state = 0, queued = 0; // the state first: a source that has stopped has no buffer left that counts
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    if (voice.stream) {
        ALint done = 0;
        alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &done);
        while (done-- > 0) {
            const ALuint buffer = voice.stream->take(voice.source);
            if (!voice.stream->hasEnded) voice.stream->feed(voice.source, buffer);
        }
    }
    if (state == AL_PLAYING) return true;
    alGetSourcei(voice.source, AL_BUFFERS_QUEUED, &queued);
    // An effect that no longer plays is over, and so is a stream with an empty queue. A stream
    // with buffers left has only run dry.
    if (!voice.stream || !queued) return false;
    alSourcePlay(voice.source); // the machine was too busy to feed it in time
    return true;
}

void Mixer::service(double now)
{
    if (suspendAt >= 0 && now > suspendAt) {
        alcDevicePauseSOFT(device);
        suspendAt = -1;
        isSuspended = true;
    }
    // release() must come before the voice is erased, or its source would be lost to the pool.
    std::erase_if(voices, [&](Voice& voice) {
        if (serve(voice, now)) return false;
        release(voice);
        return true;
    });
}

} // namespace engine
