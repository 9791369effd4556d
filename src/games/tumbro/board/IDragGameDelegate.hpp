// What a dragged piece tells the game.
#pragma once

class DraggableShape;

class IDragGameDelegate {
public:
    virtual ~IDragGameDelegate() = default;
    virtual bool pickupShape(DraggableShape& shape, bool forced) = 0; // false: it stays where it is
    virtual void dropShape(DraggableShape& shape, bool onlyToParent) = 0;
    virtual void dragShape(DraggableShape& shape) = 0;
    virtual bool tapShape(DraggableShape& shape) = 0;
};
