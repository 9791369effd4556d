// Passes the seat: asks the next player for a name, tells whose score there is to beat, and deals the same match again.
#pragma once
#include "engine/ui/Widgets.hpp"
#include "presentation/screens/AlertDialog.hpp"

class MatchCountdown;
struct Look;

class NextPlayer : public AlertDialog {
public:
    engine::Ref<engine::TextField> name;
    engine::Ref<MatchCountdown> countdown;

    void ask();
    void begin();
    void cancel();

protected:
    void started() override;

private:
    engine::Routine awaitName();
};

// Complete, switched off until it asks.
NextPlayer& buildNextPlayer(engine::SceneObject& parent, const Look& look);
