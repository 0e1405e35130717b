#pragma once

// Slots of the store for gifts and for packs that can be changed. The numbers are those of
// GiftPackRefreshConfig.
namespace vobrk::GiftSlots {

constexpr int dailyGift = 11, lastGift = 12;
// How a slot's gift is taken or changed: by watching a video. Numbers from `firstCurrency` on mean that
// changing it costs this material.
constexpr int giftByVideo = 1, changeByVideo = 2, firstCurrency = 4;

}  // namespace vobrk::GiftSlots
