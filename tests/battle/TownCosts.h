#pragma once

// Measures the game's start, the town, and the town under a full page.
void MeasureTown();
