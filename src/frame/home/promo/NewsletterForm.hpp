// The form for the newsletter, and the letter beside it that shows how it fares.
#pragma once
#include "frame/home/promo/PromoPulldownPanel.hpp"
#include "presentation/kit/ScreenKit.hpp"

void addNewsletterForm(engine::SceneObject& sheet, const Look& look, PromoPulldownPanel& panel);
