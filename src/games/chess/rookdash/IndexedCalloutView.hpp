// Cheers for captures in a row, over the man who was taken.
#pragma once
#include "games/chess/ChessCallout.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"

namespace Rookdash {

class IndexedCalloutView : public ChessCallout {
public:
    engine::Ref<engine::Label> FixedLabel, PointsLabel;
    engine::Ref<engine::Transform> roof; // it stays below

    void OnShowIndexedCalloutSignal(int index, float points, engine::Vec3 startPos);

private:
    ListenTo<ShowIndexedCalloutSignal, &IndexedCalloutView::OnShowIndexedCalloutSignal> raised{this};
};

} // namespace Rookdash
