// The menu behind a home screen, in place of its corner buttons.
#pragma once

struct HomeFrame;
class HomePanelViewAnimator;

HomePanelViewAnimator& addHomeMenu(HomeFrame& frame, bool hasScoreGuide); // gives the frame its buttons
