// The how-to-play pages as they look in every title: a first page with the title's name and what matters most, then a
// picture and a sentence a rule. Score guides are made of them, too. The large button leads from page to page; on the
// last one it closes them and says what comes then. The cross closes them anywhere.
#pragma once
#include "frame/help/InstructionsView.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include <functional>

struct HelpPages {
    struct Line {
        std::string_view icon;
        std::string text;
    };
    struct Rule {
        std::string heading = {};
        std::string sentence = {};                                   // two short lines
        std::function<void(engine::SceneObject& picture)> draw = {}; // into a rectangle of 300 x 240, or 308 x 236
        // Instead of picture and sentence: the whole page, from the middle of the screen 270 up, 210 down, 172 to each
        // side. Its heading then stands in the place of `HelpPages::heading`, which leaves it free.
        std::function<void(engine::SceneObject& page)> drawPage = {};
    };
    std::string name = {}; // of the title
    std::vector<Line> lines = {};
    std::vector<Rule> rules = {};
    std::string heading = "How to play";
    bool hasIntro = true; // the first page
};

// Complete, with its buttons bound; switched off until it is shown. Open it with InstructionsView::showInstructions.
InstructionsView& buildHowToPlay(engine::SceneObject& parent, const Look& look, const HelpPages& help);
