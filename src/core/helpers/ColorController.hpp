// Colour themes of a scene. Views ask by role: ColorController::textPrimary(). Without a controller all is white.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/SceneObject.hpp"
#include <vector>

// One theme's colours, set in the scene.
class ColorTheme : public engine::Component {
public:
    engine::Color background, backgroundGradient1, backgroundGradient2;
    engine::Color textPrimary, textSecondary, textHightlight;
    engine::Color colorSliderEnabled, colorSliderDisabled;
    engine::Color gridColor;
    // The theme's hue walk: its first hue, the way to the next one, and what all of its colours share.
    float randomHStep = 0.05f, randomSat = 0.725f, randomVal = 0.9f, randomOffset = 0;
    std::vector<engine::Color> keyColors;
};

class ColorController : public engine::Component {
public:
    enum Theme { Dark = 0, Light = 1 };
    enum class Element { TextPrimary, TextSecondary, GridColor, Background1, Background2, KeyColor, TextHighlight };

    std::vector<engine::Ref<ColorTheme>> themes; // by Theme
    engine::Fresh<int> activeTheme{Dark};

    // The controller created last, as long as it lives.
    static ColorController* instance() { return latest->get(); }

    ColorTheme* getTheme() const; // none while activeTheme names no theme
    // False and nothing done if the theme is active already and not `forced`.
    virtual bool setTheme(int newTheme, bool forced = false);
    // Override it to push the theme into the scene. Here the theme replaces the active entry.
    virtual void setThemeColors(ColorTheme& theme);

    engine::Color getColor(Element role) const;
    // The theme's colour so many steps along its hue walk; `clamped` stops at the last hue, `reverse` walks backwards.
    engine::Color hueStep(int step, bool clamped = false, bool reverse = false) const;

    static engine::Color textPrimary() { return now(Element::TextPrimary); }
    static engine::Color textSecondary() { return now(Element::TextSecondary); }
    static engine::Color textHighlight() { return now(Element::TextHighlight); }
    static engine::Color keyColor(int index);

protected:
    void created() override;

private:
    static engine::Color now(Element role) { return instance() ? instance()->getColor(role) : Colors::white(); }
    static inline engine::Static<engine::Ref<ColorController>> latest;
};

// The themes of a file of assets/content/themes: "gol-theme.json". At least one, a plain one if the file can't be read.
std::vector<ColorTheme> readColorThemes(const std::string& file);
// Gives a controller the running title's themes; they are added to its object.
void readColorThemes(ColorController& controller);

// Adds a `Colors` object with a controller, or a title's own kind of controller, and the themes.
template <class Controller = ColorController> Controller& addColorThemes(engine::SceneObject& parent)
{
    auto& controller = parent.add("Colors").template add<Controller>();
    readColorThemes(controller);
    return controller;
}
