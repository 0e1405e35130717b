#pragma once

// The pages of the activity hub, by the numbers that tables, tasks and servers use:
//     UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::Bounties, 0);
namespace vobrk::HubPages {

inline constexpr int Exchange = 0, SevenDays = 1, FireBook = 4, Bounties = 6, BoxReward = 7, SkinExchange = 8,
                     CardExchange = 9, DreamDrama = 10, Lottery = 11, PackageCodes = 19, SharedSkin = 20,
                     WeeklyGames = 21, NewcomerExchange = 23, EchoDreamFund = 24, DailyEnergy = 26,
                     FlipCards = 28, Camps = 29,
                     Shop = 110;  // an exchange that rows list as a page

}  // namespace vobrk::HubPages
