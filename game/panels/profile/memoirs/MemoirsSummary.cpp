#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/Heroes.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/panels/profile/memoirs/MemoirsPages.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/words/Marks.h"

namespace vobrk {

using Utils::FormatTerm;
using Utils::GetTranslationSafely;

namespace {

int MostStars() {
    int stars = 0;
    for (auto& [index, hero] : Heroes::characterIndexConfigDic)
        for (int level = 1; Heroes::GetPropertyConfig(index, level); level++) stars++;
    return stars;
}
int MostCardLevels() {
    int levels = 0;
    for (const auto& card : NewCardPackageConfig::Instance->rowList()) levels += card.Level;
    return levels;
}

void Fill(Slider& bar, int part, int whole) {
    bar.SetValue(whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0);
}

// The share of players whom this player must surpass for each word of praise.
int TierOf(int surpassed) {
    constexpr int least[] = {40, 60, 80, 99};
    return 1 + static_cast<int>(std::ranges::count_if(least, [=](int share) { return surpassed >= share; }));
}

}  // namespace

void MemoirsSummary::Item::Show(const std::string& picture, const std::string& text) {
    if (!picture.empty()) icon->SetSprite(picture);
    name->text = text;
}

void MemoirsSummary::Show(const S2C_MemoirsInfoData& data) {
    lastHeadImg->SetSprite(MemoirsHead(data));
    lastFrameImg->SetSprite(MemoirsFrame(data));
    lastNameTxt->text = WithoutMarks(QuillonNetwork::playerName());
    const int mostCardLevels = MostCardLevels();
    Fill(*starFillImg, data.starLevel, MostStars());
    Fill(*cardFillImg, data.totalCardLevel, mostCardLevels);
    Fill(*achieveFillImg, data.unlockAchieveNum, data.totalAchieveNum);
    cardNumTxt->text = Text("{0}/{1}", data.totalCardLevel, mostCardLevels);
    achieveNumTxt->text = Text("{0}/{1}", data.unlockAchieveNum, data.totalAchieveNum);
    relicsNumTxt->text = std::to_string(data.relicScore);
    ShowItems(data);
    ShowHonors(data);
}

void MemoirsSummary::ShowItems(const S2C_MemoirsInfoData& data) {
    enum { Hero, Rank, School, Relics, Draws, Days };
    const bool isTold = data.day != 0;
    const std::string character = isTold ? std::string(data.characterID) : "BloodMage";
    const std::string hero = character.substr(0, character.find('$'));
    const auto* skin = SkinConfig::Instance->TryGet(hero);
    items[Hero].Show(HeadIconUtil::GetHeadIconPath(hero, data.skinIndex),
                     skin ? skin->Translate(skin->Name_TxLocalize) : "");

    const int level = std::max(isTold ? data.hunterLevel : UserDataManager::Instance()->hunterLevel, 1);
    const auto* rank = NewHunterConfig::Instance->TryGet(level);
    items[Rank].Show(RankSign(level), rank ? rank->Translate(rank->Name_TxLocalize) : "");

    const auto& schools = *NewCardTypeConfig::Instance;
    const auto* school = isTold ? schools.TryGet(data.cardPackageID) : &schools.rowList()[0];
    items[School].Show(school ? school->Sprite : "",
                       school ? school->Translate(school->Name_TxLocalize) : "");

    const auto* relics = isTold ? RelicsTypeConfig::Instance->TryGet(data.relicType) : nullptr;
    items[Relics].Show(relics ? relics->IconPath : "Signs/relic",
                       relics ? relics->Translate(relics->Name_TxLocalize) : GetTranslationSafely("待解锁"));
    items[Draws].Show("", std::to_string(isTold ? data.totalSummonCardNum : 2) + GetTranslationSafely("次"));
    items[Days].Show("", std::to_string(isTold ? data.day : 1) + GetTranslationSafely("天"));
}

void MemoirsSummary::HonorItem::Show(const std::string& name, const std::string& icon, int surpassed,
                                     int tier) {
    medalImg->SetSprite(Text("NewMemoirsNotification/DemonHuntBook_trophy_{0}", tier));
    iconImg->SetSprite(icon);
    nameTxt->text = name;
    percentTxt->text = FormatTerm("OverPlayer", surpassed);
}

void MemoirsSummary::ShowHonors(const S2C_MemoirsInfoData& data) {
    static constexpr const char* ofBeginners[] = {"新手祝福", "烈焰勋章", "初级驯兽使", "新星猎人"};
    static constexpr const char* tiers[] = {"初级", "中级", "高级", "宗师", "传说"};
    if (data.day == 0)
        return honorItem.Fill(ofBeginners, [](HonorItem& item, const char* name, int index) {
            item.Show(GetTranslationSafely(name),
                      Text("NewMemoirsNotification/DemonHuntBook_rookieTrophyIcon_{0}", index + 1), 1, 1);
        });
    constexpr int hidden[] = {10000, 10001};
    honorItem.Fill(data.honorIDArray, [&](HonorItem& item, int id, int index) {
        const auto* row = NewHonorTypeConfig::Instance->TryGet(id);
        const auto place = static_cast<size_t>(index);
        item.SetActive(row && std::ranges::count(hidden, id) == 0 && place < data.honorPecentageArray.size());
        if (!item.Root()->IsActiveSelf()) return;
        const int surpassed = data.honorPecentageArray[place], tier = TierOf(surpassed);
        item.Show(GetTranslationSafely(tiers[tier - 1]) + row->Translate(row->Name_TxLocalize), row->Sprite,
                  surpassed, tier);
    });
}

}  // namespace vobrk
