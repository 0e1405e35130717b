#pragma once

// The looks of players who have never chosen any. Everybody has these.
namespace vobrk::PlainLooks {

constexpr const char *head = "10000", *frame = "12000", *title = "10000";
constexpr int emojiSlots = 4;  // for the emojis that a player can send

}  // namespace vobrk::PlainLooks
