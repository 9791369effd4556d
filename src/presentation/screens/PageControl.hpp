// A row of dots, the current page's lit. The dots are the children of its object.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class Image;
struct Sprite;
} // namespace engine

class PageControl : public engine::Component {
public:
    int page = 0, numPages = -1;                 // -1: not known yet
    engine::Ref<engine::SceneObject> pagePrefab; // one dot, with an image
    engine::Color inactivePageColor, activePageColor;
    const engine::Sprite* activeSprite = nullptr; // optional: the lit dot's own picture, at its own size
    const engine::Sprite* inactiveSprite = nullptr;

    void setPageCount(int newNumPages);
    void setPage(int newPage);

private:
    void draw(engine::Image& dot, bool isLit) const;
};
