// Every sound, to be heard with a tap.
#include "app/gallery/Sections.hpp"
#include "engine/sound/Audio.hpp"

namespace gallery {

using engine::AudioClip;
using engine::AudioSource;
using engine::SceneObject;

namespace {

// One player serves all the chips, so starting a clip ends the one before.
class Player : public engine::Component {
public:
    engine::Ref<AudioSource> source;
    void play(const AudioClip& clip)
    {
        // Has to be asked before stop(), which ends the playing it asks about. A short sound
        // doesn't loop, so a second tap starts it afresh.
        const bool isStopped = source->isPlaying() && source->clip == &clip && source->isLooping;
        source->stop();
        if (isStopped) return; // music and loops: the second tap ends them
        source->clip = &clip;
        source->isLooping = clip.isMusic || clip.name.ends_with("-loop");
        source->authoredVolume = clip.volume;
        source->play();
    }
};

void addClips(Page& page, const char* caption, const std::vector<const AudioClip*>& clips, Player& player)
{
    constexpr int columns = 4;
    constexpr float step = 47;
    // Rounds up: 9 clips give (9 + 3) / 4 = 3 rows and a card 3 * 47 + 22 = 163 high.
    const int rows = (int(clips.size()) + columns - 1) / columns;
    SceneObject& card = page.addCard(caption, float(rows) * step + 22);
    // Columns lie 79 apart from -118.5 to 118.5, and rows spread evenly about the middle: three of
    // them at 47, 0 and -47.
    for (int i = 0; i < int(clips.size()); i++) {
        const AudioClip& clip = *clips[std::size_t(i)];
        SceneObject& chip =
            addBox(card, clip.name,
                   {float(i % columns) * 79 - 118.5f, (float(rows - 1) / 2 - float(i / columns)) * step, 76, 44});
        addPicture(chip, "box", {0, 0, 76, 42}, clip.isMusic ? page.look.accent.deep : page.look.theme.chip).takesHits =
            true;
        addText(chip, clip.name, {0, 0, 66},
                {.size = Type::caption, .color = clip.isMusic ? engine::Color{} : page.look.theme.text});
        // The list of pointers is gone by the time of a tap, so the lambda refers to the clip
        // itself, which has to outlive the page.
        chip.add<engine::Button>().clicked.add([ref = engine::Ref<Player>(player), &clip] { ref->play(clip); });
    }
}

} // namespace

void addSounds(Page& page)
{
    Player& player = page.scroller->object().add<Player>();
    player.source = player.object().add<AudioSource>();
    std::vector<const AudioClip*> music, effects;
    for (const AudioClip* clip : AudioClip::all()) (clip->isMusic ? music : effects).push_back(clip);
    if (!music.empty()) addClips(page, "Music", music, player);
    if (!effects.empty()) addClips(page, "Sounds", effects, player);
}

} // namespace gallery
