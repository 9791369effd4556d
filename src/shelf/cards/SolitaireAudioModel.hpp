// The sounds of a card game.
#pragma once
#include "presentation/sound/AudioModel.hpp"

// Adds the sounds for dealing, moving, matching and refusing cards, for help pages and for the
// ways a game ends to those of AudioModel; it holds data only, without behaviour.
class SolitaireAudioModel : public AudioModel {
public:
    Sound deckDealt, draw3, draw3Undo, dropCard, dropStack, endgameHide, endgameShow, flipCard, gameDoneComplete,
        gameDoneManual, gameDoneNoMoves, gameDoneTimeout, helpHide, helpNextPage, helpShow, highlightCard, matchCards,
        moveCard, moveCollideStart, moveCollideReturn, moveCollideHit, moveStack, moveToFoundation;
    Sounds music;
    Sound pairCards, pickupCard, placeCard, placeStack, redrawWaste, rejectMove, selectCard, shakeCard, throwCard;
};
