#pragma once

// Players put fragments of factors into the astrolabe. Once all its plates are lit, further fragments fill
// its chest, which can be opened again and again.
namespace vobrk::Astrolabe {

constexpr int fragments = 100, chest = 100001;
constexpr int plates = 6;

}  // namespace vobrk::Astrolabe
