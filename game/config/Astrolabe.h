#pragma once

// The astrolabe takes fragments of factors. Once all its plates are lit, they fill its chest, again and
// again.
namespace vobrk::Astrolabe {

constexpr int fragments = 100, chest = 100001;
constexpr int plates = 6;

}  // namespace vobrk::Astrolabe
