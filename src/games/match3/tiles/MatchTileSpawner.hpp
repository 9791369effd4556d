// Makes everything that lies on the board or flies over it, from pools, and deals the colours: each column has a random
// channel of its own, so that two players get the same colours in a column whatever they clear elsewhere.
#pragma once
#include "core/chance/SeededRandomSequence.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "games/match3/tiles/MatchShapeModel.hpp"

class MatchGridActor;
class MatchGridOverlay;
class MatchHintView;
class MatchPowerup;
class MatchTile;

class MatchTileSpawner : public engine::Component {
public:
    using Template = MatchShapeModel::Template;
    using PowerupType = MatchShapeModel::PowerupType;
    using Type = MatchShapeModel::Type;

    static inline engine::Static<engine::Ref<MatchTileSpawner>> instance;
    static MatchTileSpawner& get() { return *instance.get(); }

    std::vector<const MatchShapeModel*> shapesBase; // by type; the coin purse at 8
    const MatchShapeModel *shapeCommonBomb = nullptr, *shapeCommonRow = nullptr, *shapeCommonCol = nullptr,
                          *shapeCommonSpinner = nullptr;
    std::vector<const MatchShapeModel*> shapeColoredSpinner; // by type; may be empty
    Template tileHintTemplate, overlayTemplate;
    // What goes off.
    Template powerupTemplateRocketX, powerupTemplateRocketY, powerupTemplateRocketDouble, powerupTemplateRocketTriple;
    Template powerupTemplateBomb, powerupTemplateDoubleBomb;
    Template powerupTemplateSpin, powerupTemplateSpinRocket, powerupTemplateSpinBomb, powerupTemplateSpinSpin;
    Template* powerupTemplate(PowerupType powerupType);            // of these; none for no special
    Template fxRocket, fxRocketTop, fxRocketTriple, fxRocketBlank; // the charges; fxRocketTop may be unset
    std::vector<engine::Ref<MatchTile>> prespawnPool;              // each with its model
    engine::Ref<engine::Transform> poolTransform, fxParent;

    static constexpr int channelCount = 10;
    int randomPoolSize = 20; // colours that a column draws at a time; another number deals other boards

    // ---- the colours

    void resetRandomSeeds(); // ten draws from the match stream
    void setTileAdjust(int newSwap, int newTap, int newTapSet);
    void setShapeCount(bool newSwapStyle);
    int activeShapeCount() const { return shapeCount; }
    int getRandomType(); // goes round the colours in play
    static bool getRandomFlipX();
    // A basic tile of any colour but the two; none if nothing else is in play.
    static MatchTile* spawnRandom(int channel, Type blockType1, Type blockType2);

    // ---- what lies on the board and flies over it

    MatchTile* spawnShape(Type type, PowerupType powerupType);
    MatchTile* spawnShape(const MatchShapeModel& model);
    const MatchShapeModel* getModel(Type type) const;
    engine::SceneObject* spawnEffect(const Template& effect); // on top of the others; none for none
    MatchPowerup* spawnPowerup(PowerupType powerupType);
    MatchGridActor* spawnRocket(const Template& rocket);
    MatchGridActor* spawnRocket() { return spawnRocket(fxRocket); }
    MatchGridActor* spawnRocketTop() { return spawnRocket(fxRocketTop ? fxRocketTop : fxRocket); }
    MatchGridActor* spawnRocketTriple() { return spawnRocket(fxRocketTriple); }
    MatchGridActor* spawnRocketBlank() { return spawnRocket(fxRocketBlank); }
    MatchHintView* spawnTileHint();
    MatchGridOverlay* spawnGridOverlay();
    void clearEffects(); // nothing of an old round flies on in the next

protected:
    void created() override;

private:
    static inline engine::Static<bool> randomFlipX{false};
    std::vector<SeededRandomSequence> randomChannels;
    TemplatePool templatePool;
    int shapeCount = MatchShapeModel::TypeCountSwap;
    int adjustSwapTileCount = 0, adjustTapTileCount = 0, setTapTileCount = 0;
    bool isSwapStyle = true;
    int randomTileIndex = 0;
};
