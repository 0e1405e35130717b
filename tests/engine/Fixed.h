#pragma once
#include "engine/base/FP.h"

// Numbers as tests write them: by their bits, and in thousandths.
constexpr vobrk::FP Raw(int64_t raw) { return vobrk::FP::FromRaw(raw); }
inline vobrk::FP Milli(int value) { return vobrk::FP(value) / 1000; }
