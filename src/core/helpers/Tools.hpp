// Small things that everybody needs: reading match rules, fair shuffles, showing and hiding, pointer positions.
#pragma once
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <utility>

// Texts under text keys, such as the rules of a match.
using Texts = std::map<std::string, std::string, std::less<>>;

namespace Tools {

// The value under the label, or `def` if it is missing or the whole text isn't such a number. Never throws.
int getInt(std::string_view label, const Texts& data, int def);
float getFloat(std::string_view label, const Texts& data, float def);
std::string getString(std::string_view label, const Texts& data, std::string def);
// The same from a JSON object, where values may be of any type: only texts are read.
int getInt(std::string_view label, const nlohmann::json& data, int def);
float getFloat(std::string_view label, const nlohmann::json& data, float def);
// From a JSON object: the value if it is of the type of `def`, else `def`.
std::string parseJson(std::string_view label, const nlohmann::json& data, std::string def);
int parseJson(std::string_view label, const nlohmann::json& data, int def);
float parseJson(std::string_view label, const nlohmann::json& data, float def);
bool parseJson(std::string_view label, const nlohmann::json& data, bool def);

// Draws n - 1 numbers below n, n - 1, ..., 2, in this order: part of the contract between two players' devices.
template <class List, class Draw> void shuffle(List& list, Draw below)
{
    int index = 0;
    for (int remaining = int(list.size()); remaining >= 2; remaining--, index++) {
        using std::swap;
        if (int r = below(remaining)) swap(list[index], list[index + r]);
    }
}
// The same order for both players of a match.
template <class List> void ShuffleList(List& list)
{
    shuffle(list, [](int n) { return MultiplayerModel::Random::Range(0, n); });
}
// Reproducible from the local generator's seed.
template <class List> void ShuffleListSeeded(List& list)
{
    shuffle(list, [](int n) { return MultiplayerModel::Random::SeededRange(0, n); });
}
// For what the other player need not see alike.
template <class List> void ShuffleListSolo(List& list)
{
    shuffle(list, [](int n) { return engine::Random::cosmetic().range(0, n); });
}
template <class List> void Swap(List& list, int i, int j) // throws std::out_of_range
{
    using std::swap;
    if (i != j) swap(list.at(i), list.at(j));
}
// Of lists that count up, such as words for longer and longer streaks: whatever goes beyond takes the last entry.
template <class List> const auto& atOrLast(const List& list, int index)
{
    return list.at(std::size_t(std::clamp(index, 0, int(list.size()) - 1)));
}

// The point of the segment a-b nearest to p, and its distance.
engine::Vec3 ClosestPoint(engine::Vec3 a, engine::Vec3 b, engine::Vec3 p);
float MinDist(engine::Vec3 a, engine::Vec3 b, engine::Vec3 p);

// Distance between the centres of two rectangles, or -1 if they don't touch; a shared edge touches.
float RectOverlap(const engine::Rect& rect1, const engine::Rect& rect2);
float RectOverlap(const engine::RectTransform& trans1, const engine::RectTransform& trans2);
// The same with each world rectangle shifted once more by its transform's world position.
float RectOverlap2(const engine::RectTransform& trans1, const engine::RectTransform& trans2);

// Alpha 1, 0 or as given. An object's canvas group goes before its graphic; one without either stays as it is. Missing
// and destroyed things are ignored everywhere.
void setAlpha(const engine::Ref<engine::SceneObject>& obj, float alpha);
void setAlpha(const engine::Ref<engine::Transform>& xform, float alpha);
void setAlpha(const engine::Ref<engine::Graphic>& item, float alpha);
void setAlpha(const engine::Ref<engine::CanvasGroup>& item, float alpha);
void setAlpha(const engine::Ref<engine::SpriteRenderer>& item, float alpha);
template <class T> void Show(T&& item) { setAlpha(item, 1); }
template <class T> void Hide(T&& item) { setAlpha(item, 0); }

// Where the finger is that drags (negative: any), or the mouse if nothing touches the screen.
engine::Vec2 getDragInputPos(int dragFinger);
// A pointer position seen from the middle of the parent's rectangle, scaled from screen to rectangle.
engine::Vec2 getLocalInputPos(const engine::RectTransform& xform, engine::Vec2 inputPos, float accelX, float accelY);

// Seconds to wait so that effects stay `minDelay` apart; books the slot in `lastTime`.
float getDelayTime(float& lastTime, float minDelay);

} // namespace Tools
