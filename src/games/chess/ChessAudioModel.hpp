// The sounds of the chess titles.
#pragma once
#include "presentation/sound/BackgammonAudioModel.hpp"

class ChessAudioModel : public BackgammonAudioModel {
public:
    Sound check, promotion, undo;
    Sounds advance; // one note higher for each of the king's steps in a row
    Sound star;
    Sounds appear; // a new man comes in
};
