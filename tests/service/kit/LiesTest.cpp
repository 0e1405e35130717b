#include <gmock/gmock.h>

#include <random>

#include "game/protocol/MessageClass.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/InvitationMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/RelicMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "service/Content.h"
#include "service/Growth.h"
#include "service/MessageHandler.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

// Messages that ask for something free, and how often an account may get it in one day. Add new ones here.
const std::map<int, int> gifts{
    {C2S_ShopBuy::Code, 1},             // the free slot
    {C2S_MemoirsShareReward::Code, 3},  // each kind of picture
    {C2S_FactorData::Code, 1},          // the free egg
    {C2S_ExtractSigil::Code, 2},        // one of each kind
    {C2S_PrologueSuccess::Code, 1},     // the first star
    {C2S_DailySign::Code, 1},
    {C2S_TwentyEightDaysSign::Code, 1},
    {C2S_AnniversarySign::Code, 1},
    {C2S_SeasonShopBuy::Code, 1},  // the free slot
    {C2S_GetAbyssBox::Code, 6},    // for the vitality that was spent
    {C2S_GetGiftPackForFree::Code, 3},
    {C2S_MonthCardGain::Code, 1},                     // has been paid for
    {C2S_FirstRechargeGetCumulativeReward::Code, 1},  // for a day with a purchase
    // For draws that were paid.
    {C2S_RandomCardReward::Code, 20},
    {C2S_RelicsDrawScoreRewardGet::Code, 20},
    {C2S_NewPlayerRevel::Code, 13},
    {C2S_SeasonBattlePassGain::Code, 20},  // levels that were paid
};
// By reporting runs, players earn things without paying.
constexpr int runs[] = {C2S_Count::Code, C2S_ResendCount::Code};

constexpr int mostForOne = 100;  // whatever is paid

// Fills messages with whatever might be mistaken for something.
struct Liar {
    std::mt19937& random;
    const std::vector<int>& numbers;
    const std::vector<std::string>& words;
    int64_t now;

    size_t Up(size_t most) { return random() % most; }
    void Fill(const MessageClass& messageClass, BaseProtocol& message) {
        for (auto& field : messageClass.fields) field.Visit(message, *this);
    }
    template <std::integral Number>
    void operator()(Number& value) {
        const bool isTime = sizeof(Number) == sizeof now && Up(2) == 0;
        value = static_cast<Number>(isTime ? now : numbers[Up(numbers.size())]);
    }
    void operator()(BaseProtocol::String& text) { text = words[Up(words.size())]; }
    template <class T>
    void operator()(Nullable<std::vector<T>>& list) {
        list = std::vector<T>(Up(4));
        for (T& one : list) (*this)(one);
    }
    void operator()(const MessageClass& recordClass, BaseProtocol& record) { Fill(recordClass, record); }
    void operator()(const MessageClass& recordClass, void* records) {
        for (size_t i = Up(4); i > 0; i--) Fill(recordClass, recordClass.list.add(records));
    }
};

TEST(LiesTest, NobodyGetsRichByThem) {
    LoadContent();
    int64_t now = 1'700'000'000'000;
    Service service({.file = "", .now = [&] { return now; }});
    Player liar(service), victim(service);
    liar.Begin("liar");
    victim.Begin("victim");
    service.Step([&] {
        for (Player* player : {&liar, &victim}) OpenEverything(service, player->uid);
    });
    // Among them a factor, a box with two of its things, and a pack.
    const std::vector<int> numbers{0,     0,       1,         1,         2,         3,    4,    5,
                                   -1,    -1000,   1'000'000, INT32_MIN, INT32_MAX, 1001, 2201, 22011,
                                   22013, 1000003, 9,         14,        20,        2311, 3080};
    const std::vector<std::string> words{"",     "MagicShop", "FactorShop", "Pool_Base",
                                         "Old1", liar.uid,    victim.uid,   "'; DROP TABLE balances; --"};
    std::mt19937 random(1);
    std::map<int, int> given;
    const auto untouched = service.accounts.Balances(victim.uid);
    auto before = service.accounts.Balances(liar.uid);
    for (int round = 0; round < 500; round++) {
        for (const MessageClass& one : MessageClass::All()) {
            if (!MessageHandler::Find(one.code) || std::ranges::count(runs, one.code) > 0) continue;
            auto message = one.make();
            Liar{random, numbers, words, now}.Fill(one, *message);
            for (int i = 0; i < 2; i++) liar.Tell(*message);
            liar.heard.clear();
            auto after = service.accounts.Balances(liar.uid);
            int64_t gained = 0, paid = 0;
            for (auto& [material, amount] : after) {
                const int64_t more = int64_t{amount} - before[material];
                (more > 0 ? gained : paid) += std::abs(more);
                ASSERT_GE(amount, 0) << one.name << " " << material;
            }
            if (gained > 0 && paid == 0) given[one.code]++;
            ASSERT_TRUE(paid == 0 || gained <= mostForOne * paid) << one.name << " " << gained << " " << paid;
            before = after;
        }
    }
    EXPECT_EQ(service.accounts.Balances(victim.uid), untouched);
    for (auto [code, times] : given) {
        auto gift = gifts.find(code);
        EXPECT_LE(times, gift == gifts.end() ? 0 : gift->second) << MessageClass::Find(code).name;
    }
}

}  // namespace
