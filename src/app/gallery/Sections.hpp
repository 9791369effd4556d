// The cards of the gallery, each group in a file of its own.
#pragma once
#include "app/gallery/Page.hpp"

namespace gallery {

void addButtons(Page& page);
void addControls(Page& page);
void addFills(Page& page);
void addTexts(Page& page);
void addColors(Page& page);
void addPictures(Page& page);
void addEasings(Page& page);
void addMoves(Page& page);
void addParticles(Page& page);
void addTrails(Page& page);
void addPhysics(Page& page);
void addSounds(Page& page);

} // namespace gallery
