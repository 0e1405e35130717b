#include "game/panels/factors/Factors.h"

#include <algorithm>
#include <tuple>

#include "engine/ui/MyDropdown.h"
#include "engine/view/SpriteAtlas.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Materials.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

constexpr int mostStars = 6;

std::string ByStars(const char* sprite, const FactorConfigRow& row) {
    return Text("FactorNotification/{0}_{1}", sprite, std::clamp(row.StarLevel, 1, mostStars) - 1);
}

}  // namespace

const FactorConfigRow* Factors::FindLight(int id) {
    const FactorConfigRow* row = FactorConfig::Instance->TryGet(id);
    return row && row->Type == Light && MaterialConfig::Instance->ContainsKey(id) ? row : nullptr;
}

Factors::Ids Factors::Owned(const std::map<int, int>& materials) {
    Ids owned;
    for (auto& [id, count] : materials) {
        if (count > 0 && FindLight(id)) owned.push_back(id);
    }
    return owned;
}

int Factors::StarsOf(const Ids& factors) {
    int stars = 0;
    for (int id : factors) stars += FactorConfig::Instance->Get(id)->StarLevel;
    return stars;
}

void Factors::Sort(Ids& factors, bool isMaxToMin) {
    auto rank = [](int id) { return std::tuple(FactorConfig::Instance->Get(id)->StarLevel, id); };
    std::ranges::sort(factors, std::less(), rank);
    if (isMaxToMin) std::ranges::reverse(factors);
}

std::string Factors::SortText(bool isMaxToMin) {
    return UIUtils::FastGetBaseTxLocalizeConfigLocalize(isMaxToMin ? "SortingDown" : "SortingUp", 0);
}

void Factors::FillStarFilter(MyDropdown& dropdown) {
    static constexpr const char* colors[] = {"", "", "#43CFFF", "#43CFFF", "#FE5DFF", "#FE5DFF", "#F7C323"};
    dropdown.options.clear();
    dropdown.style.isRich = true;
    for (int stars = 0; stars <= mostStars; stars++) {
        const std::string row = stars == 0 ? "AllFactor" : Text("FactorStar{0}", stars);
        const std::string name = UIUtils::FastGetBaseTxLocalizeConfigLocalize(row, 0);
        dropdown.options.push_back(
            {stars < 2 ? name : Text("<color={0}>{1}</color>", colors[stars], name),
             SpriteAtlas::Find(Text("FactorNotification/factorTypeIcon_level_{0}", stars))});
    }
    dropdown.RefreshShownValue();
}

Factors::Look Factors::LookOf(const FactorConfigRow& row) {
    if (row.Type == Light) {
        const MaterialConfigRow& material = *MaterialConfig::Instance->Get(row.ID);
        return {material.Translate(material.Name_TxLocalize),
                material.Translate(material.Introduction_TxLocalize), material.UISpritePathBig,
                material.UIShopSprite, UIUtils::GetGameItemColor(material.Rarity)};
    }
    const Color color = row.Type == Dark     ? Utils::RGBAInt2Color(240, 132, 188)
                        : row.Type == Effect ? Utils::RGBAInt2Color(255, 138, 120)
                                             : Utils::RGBAInt2Color(255, 214, 110);
    return {row.Translate(row.Name_TxLocalize), row.Translate(row.Introduction_TxLocalize), row.Sprite,
            row.Sprite, color};
}

int Factors::NightmareTier(size_t factors) {
    constexpr int first = 1, byChapter = 3;
    const int difficulty = SceneName::IsLobby() ? first : Run().difficulty;
    if (difficulty < first || difficulty > byChapter) return 0;
    const int count = difficulty == byChapter ? Run().chapterDifficulty * 2 : static_cast<int>(factors);
    return difficulty * 3 - (count < 3 ? 2 : count < 5 ? 1 : 0);
}

std::string Factors::NightmareName(int tier) {
    if (tier < 1) return "";
    static constexpr const char* steps[] = {"-I", "-II", "-III"};
    const std::string name = tier <= 3
                                 ? UIUtils::FastGetBaseTxLocalizeConfigLocalize("Nightmaredifficulty", 0)
                             : tier <= 5 ? Utils::GetTranslationSafely("AbyssStr")
                             : tier == 6 ? Utils::GetTranslationSafely("AbyssStrs")
                                         : Utils::GetTranslationSafely("ApocalypticStr");
    return name + steps[(tier - 1) % 3];
}

std::vector<const FactorConfigRow*> Factors::NightmareRows(int tier, size_t most) {
    std::vector<const FactorConfigRow*> rows;
    for (int type : {Effect, Reward}) {
        size_t count = 0;
        for (const FactorConfigRow& row : FactorConfig::Instance->rowList()) {
            if (row.Type == type && row.Difficulty == tier && count++ < most) rows.push_back(&row);
        }
    }
    return rows;
}

// --- How they are shown

void FactorFace::Show(const FactorConfigRow& row, int count) {
    const Factors::Look look = Factors::LookOf(row);
    Root()->GetComponent<Widget>()->SetSprite(ByStars("factorBrightBar", row));
    icon->SetSprite(look.icon);
    icon->color = look.color;
    star->SetSprite(ByStars("factorIconStar_bright", row));
    nameText->text = look.name;
    nameText->textColor = {0.91f, 0.93f, 0.96f};  // the card has the factor's colour already
    num->SetActive(count > 1);
    num->text = Text("x{0}", count);
}

void FactorLine::Show(const FactorConfigRow& row) {
    SetActive(true);
    Root()->GetComponent<Widget>()->SetSprite(row.Background);
    icon->SetActive(true);
    icon->SetSprite(row.Type == Factors::Light ? ByStars("factorLongTextBarIcon_star", row) : row.Icon);
    icon->color = row.Type == Factors::Light ? Color() : Factors::LookOf(row).color;
    explan->SetActive(true);
    explan->text = row.Translate(row.Feature_TxLocalize);
}

void FactorLine::ShowEmpty(const char* background) {
    SetActive(true);
    Root()->GetComponent<Widget>()->SetSprite(background);
    icon->SetActive(false);
    explan->SetActive(false);
}

void FactorDetails::ShowOne(const FactorConfigRow& row) {
    const Factors::Look look = Factors::LookOf(row);
    Icon->SetSprite(look.bigIcon);
    Icon->color = look.color;
    nameText->text = look.name;
    nameText->textColor = look.color;
    Introduction->text = look.introduction;
    for (int i = 0; i < Explan.Count(); i++) Explan[i].SetActive(false);
    Explan[0].Show(row);
    for (SceneObject* one : {nameText.Object(), Introduction.Object(), Light.Object()}) one->SetActive(true);
    for (SceneObject* all : {titleText.Object(), moreBtn.Object()}) all->SetActive(false);
}

void FactorDetails::ShowAll(const Factors::Ids& factors, const char* icon) {
    Icon->SetSprite(icon);
    Icon->color = {};
    for (int i = 0; i < Explan.Count(); i++) {
        if (i < std::ssize(factors)) {
            Explan[i].Show(*FactorConfig::Instance->Get(factors[i]));
        } else {
            Explan[i].SetActive(false);
        }
    }
    for (SceneObject* one : {nameText.Object(), Introduction.Object(), Light.Object()}) one->SetActive(false);
    for (SceneObject* all : {titleText.Object(), moreBtn.Object()}) all->SetActive(true);
}

void NightmareBox::Show(int tier) {
    DifficultyIcon->SetSprite(Text("FactorNotification/factorGameHardLevel_{0}", std::max(tier - 1, 0) % 3));
    nameText->text = Factors::NightmareName(tier);
    const auto rows = Factors::NightmareRows(tier, 2);
    for (int i = 0; i < difficulty.Count(); i++) {
        if (i < std::ssize(rows)) {
            difficulty[i].Show(*rows[i]);
        } else {
            difficulty[i].SetActive(false);
        }
    }
}

}  // namespace vobrk
