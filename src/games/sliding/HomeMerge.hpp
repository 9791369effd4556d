// On Morrin's home screen an 8 runs into another one, and they make 16. Then it begins anew.
#pragma once

struct HomeFrame;
void addHomeMerge(HomeFrame& frame);
