// How the welcome tour looks: five pages on one card, with a friendly bubble as the guide.
#pragma once
#include "games/bubble/home/HomeScreenBubbleController.hpp"

namespace engine {
class SceneObject;
}

BubbleWelcomeView& addBubbleTour(engine::SceneObject& overlay); // switched off until it is due
