// Kinds of moves that card titles can take back. Nothing is kept yet.
#pragma once

struct UndoModel {
    enum class Actions { MoveCard, MoveStack };
    void saveAction() {}
    void clearAction() {}
    void getAction() {}
};
