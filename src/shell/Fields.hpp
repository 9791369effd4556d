// Text fields of the tournament platform's screens.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

// A tap anywhere on the area begins to type into the label.
template <class Field = engine::TextField> Field& addField(engine::Image& area, engine::Label& label)
{
    area.takesHits = true;
    auto& field = area.object().template add<Field>();
    label.hasTags = false;
    field.label = label;
    engine::Image& caret = addPicture(label.object(), "white", {0, 0, 2, label.size * 1.1f}, Paint::switchedOn);
    field.caret = caret.rect();
    caret.object().setActive(false);
    return field;
}
