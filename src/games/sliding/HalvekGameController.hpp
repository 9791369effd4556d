// The first sliding number title: new tiles come in from the edge, and the clock waits for the first move.
#pragma once
#include "games/sliding/HalvekAudioModel.hpp"
#include "games/sliding/SlidingGameController.hpp"

class HalvekGameController : public SlidingGameController {
public:
    engine::Ref<HalvekAudioModel> audioModel;

    bool beginDrag(SlidingGameGrid& grid) override;

protected:
    std::shared_ptr<SlidingGameSession> makeSession() override;
    int startTileCount() const override { return 8; }
    bool entersAtEdge() const override { return true; }
    Reason reportedAs(Reason reason) const override { return reason == Reason::Timeout ? Reason::Complete : reason; }
    bool clockWaits() const override { return true; }
    bool goesOnByItself() const override { return true; }
    void playEnds(Reason reason) override;
    const char* todayKey() const override { return "Halvek_TopScoreToday"; }
    void roundBegins() override;
    void playShapeSpawn(int shapeValue, bool side) override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    void started() override;
};
