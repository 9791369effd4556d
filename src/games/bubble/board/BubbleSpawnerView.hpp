// Makes all bubbles and holds the hopper. Field and hopper draw their colours and power-ups from sequences of their
// own, which the match stream seeds for each round: both players of a match get the same bubbles.
#pragma once
#include "core/chance/SeededRandomSequence.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "games/bubble/board/BubbleShape.hpp"
#include <deque>

class BubbleAudioModel;
class BubbleGameGrid;

class BubbleSpawnerView : public engine::Component {
public:
    using PowerupType = BubbleShape::PowerupType;
    using Template = engine::Ref<engine::SceneObject>;
    enum class RandomChannel : int { None, Grid, Hopper };

    static BubbleSpawnerView* instance() { return latest->get(); }

    // What it makes bubbles of.
    std::vector<Template> gameShapeTemplate;    // by colour index
    std::vector<Template> powerupShapeTemplate; // bomb, ice and bonus lie over a bubble; the rainbow is a whole one
    std::vector<const engine::Sprite*> bonusSprites, bombSprites; // by colour index; none: as the template
    std::vector<Template> bubblePopParticles;                     // by colour index
    int poolSizeGameShape = 50, poolSizePowerup = 20;
    int randomPoolSize = 20; // of each row of draws

    // What comes.
    engine::Ref<BubbleGameGrid> grid;                                   // its live colours are drawn from
    PowerupType activePowerup = PowerupType::None;                      // the round's; None: no power-ups at all
    float powerupGridPercentActive = 5, powerupCannonPercentActive = 8; // of the round's power-up
    float powerupGridPercentBonus = 3, powerupCannonPercentBonus = 3;   // of bubbles that double the points

    // The hopper.
    engine::Ref<engine::Transform> spawnPanel;
    float hopperLength = 0; // of its row, in the panel's units: a longer one closes up. 0: as long as it gets

    void warmup();
    void resetRandomSeeds();
    void setCellSize(engine::Vec2 size, engine::Vec2 spacing);

    int getRandomIndex(RandomChannel channel);
    PowerupType getPowerupIndex(bool gridType);
    BubbleShape* spawnRandom(IBubbleGameDelegate* delegate, RandomChannel channel); // none: no colour was drawn
    BubbleShape* spawnRegular(IBubbleGameDelegate* delegate, int colorIndex);
    BubbleShape* spawnPowerup(IBubbleGameDelegate* delegate, int colorIndex, PowerupType type);
    void dontSpawn(int spawns); // goes on in the field's sequence as if so many bubbles had been made
    engine::SceneObject* spawnPopParticles(int colorIndex);
    const engine::Sprite* regularSprite(int colorIndex) const;
    const engine::Sprite* rainbowSprite() const;

    // Fills the hopper; returns the seconds until the last bubble sets off.
    float loadBubbles(IBubbleGameDelegate* delegate, int num, BubbleAudioModel& sounds, bool animated);
    BubbleShape& getNextShape(); // there must be one
    int bubblesRemaining() const { return int(nextShapes.size()); }
    const std::deque<engine::Ref<BubbleShape>>& getAllShapes() const { return nextShapes; }
    void clearShapes();

    // A bubble as a text: its colour's letter, and * for a bomb, ? a rainbow, # ice, + a doubler; "-" for none.
    static std::string letterOf(const BubbleShape* shape);
    void describe(engine::Description& values) const override;

protected:
    void created() override;

private:
    static inline engine::Static<engine::Ref<BubbleSpawnerView>> latest;

    SeededRandomSequence& sequenceFor(RandomChannel channel);
    BubbleShape& finish(engine::SceneObject& object, IBubbleGameDelegate* delegate, int colorIndex, PowerupType type,
                        engine::SceneObject* overlay);
    engine::SceneObject* makeOverlay(int colorIndex, PowerupType type);
    float hopperPitch(int count) const; // of a row of so many
    engine::Routine loadMove(engine::Ref<engine::Transform> bubble, float delay);

    TemplatePool templatePool;
    std::deque<engine::Ref<BubbleShape>> nextShapes; // the next one for the cannon first
    engine::Vec2 cellSize{50}, cellSpacing{0};
    SeededRandomSequence randomValuesGrid{randomPoolSize}, randomValuesHopper{randomPoolSize};
};
