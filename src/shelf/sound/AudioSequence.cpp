/*
 * Plays sounds in order from a routine with its own clock, which compares summed times once a
 * frame.
 */
#include "shelf/sound/AudioSequence.hpp"
#include "engine/scene/Time.hpp"

void AudioSequence::started()
{
    if (autoPlay) play();
}

void AudioSequence::play() { start(run()); }

engine::Routine AudioSequence::run()
{
    // Each sound needs its own time; if the counts differ, nothing plays.
    if (playTimes.size() != sources.size()) co_return;
    float clock = 0, due = playTimes.empty() ? 0 : playTimes[0];
    for (std::size_t next = 0; next < sources.size();) {
        // Gaps of 0.5, 0 and 1 make the sounds due at 0.5, 0.5 and 1.5, so the first two start in
        // the same frame. As due grows by the gaps alone, a slow frame doesn't delay the later
        // ones.
        while (next < sources.size() && due <= clock) {
            audioModel->Play(sources[next]);
            if (++next < sources.size()) due += playTimes[next];
        }
        clock += engine::Time::delta();
        co_await engine::frame();
    }
}
