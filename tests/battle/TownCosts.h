#pragma once

// From the game's start to the town, there, and under a full page.
void MeasureTown();
