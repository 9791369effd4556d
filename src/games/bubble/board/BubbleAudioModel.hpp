// The sounds of the bubble title, by what plays them.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class BubbleAudioModel : public RoundAudioModel {
public:
    Sound loadCannonHopper, loadCannonSmall, loadCannonBig;
    int loadCannonBigNumber = 7; // with more bubbles `loadCannonSmall` plays
    Sound fireBubble, fireBubbleBomb, fireBubbleBonus, fireBubbleIce, fireBubbleRainbow;
    Sound bubbleBounceSide1, bubbleBounceSide2, bubbleBounceSide3, bubbleBounceTop, bubbleStop;
    Sound bubbleDrop, bubbleDropBonus, bubbleDropBomb, bubbleDropIce, bubbleDropRainbow;
    Sounds bubblePops;
    Sound bubblePopBonus, bubblePopBomb, bubblePopIce, bubblePopRainbow;
    Sounds bubbleColorCollect; // a bubble reaches its colour's swatch
    Sound clearColor;
    Sound comboMeterPass, comboMeterFail;
    Sounds scoreStreaks;
    Sound streakBroken;
    Sound gridAddRow, gridFull;
    Sound powerupIceSpread, powerupRainbowChange;
    Sound countdownSeconds;
    Sound musicBomb, musicIce, musicRainbow; // by the round's power-up
    float musicBombDelay = 0, musicIceDelay = 0, musicRainbowDelay = 0;
    Sound pregameBomb, pregameIce, pregameRainbow, pregameHide;
};
