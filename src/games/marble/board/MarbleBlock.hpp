// Marbles that touch and move as one. The rearmost comes first.
#pragma once
#include "games/marble/board/PathElement.hpp"
#include <vector>

class SpacerElement;

class MarbleBlock {
public:
    using Element = engine::Ref<PathElement>;

    MarbleBlock(MovePath& path, PathElement& first);

    float startDistance = 0, endDistance = 0; // its rear and front edge; the rear one leads
    float speed = 0;                          // below 0: backward
    float magnetSpeed = 0;                    // not 0: it is pulled towards this speed
    float backSpeedSeconds = 0;               // it keeps its speed that long, and then stops
    bool isFixedSpeed = false, isMagnetized = false;
    engine::Ref<MovePath> movePath;
    std::vector<Element> blockElements;
    MarbleBlock* mergedInto = nullptr; // while the frame lasts in which another block has taken it in

    bool isEmpty() const { return blockElements.empty(); }
    PathElement* GetFirstElement() const { return isEmpty() ? nullptr : blockElements.front().get(); }
    PathElement* GetLastElement() const { return isEmpty() ? nullptr : blockElements.back().get(); }
    int indexOf(const PathElement& element) const; // -1: it isn't here

    void RecyclePathElements();
    void ImpartMotion(MarbleBlock& other) const;
    void MergeBlock(const MarbleBlock& other);
    void InsertElement(PathElement& element); // by its place on the track
    void ReplaceElement(const PathElement& target, PathElement& replaceWith);
    void Remove(const PathElement& element);
    void PackElements();        // side by side from the rear edge on
    void SettleBlockElements(); // spacers grow, then all is packed
    void UpdateSpeed(float deltaTime);
    float startPathPercent() const; // of the front edge
    float endPathPercent() const;   // of the rear edge

    // The run of its colour that the element belongs to.
    struct Run {
        int start = 0, length = 1;
        bool isWaitingForSpacer = false; // a marble that counts is still on its way
    };
    Run GetSetLength(const PathElement& element) const;
    void GetColorSetInfo(ColorSets& info) const;

private:
    void UpdateSpacers();
};
