#include <map>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/ui/Animate.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Modes.h"
#include "game/core/AudioClipManager.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/CardFace.h"
#include "game/panels/rewards/OpenedTreasure.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/AnswerByKeys.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using Item = OpenTreasureItemConfigRow;

// The kinds of things that are shown in a special way.
constexpr int diamonds = 0, feature = 3, school = 4, card = 5, crystals = 6;

std::string SoundOf(int kind) {
    static const std::map<int, std::string> sounds = {
        {diamonds, "Diamond"}, {1, "Skin"},           {2, "Character"},       {school, "CardPackage"},
        {card, "Card"},        {crystals, "Diamond"}, {8, "NormalGetReward"}, {11, "NormalGetReward"}};
    const auto sound = sounds.find(kind);
    return sound == sounds.end() ? "" : "UITreasure" + sound->second + "SoundEffect";
}

const UnlockItemConfigRow& FeatureOf(const Item& item) {
    return *UnlockItemConfig::Instance->Get(BaseTypeTranslate::ToInt(item.itemId));
}

std::string PictureOf(const Item& item) {
    if (item.Type == feature) return FeatureOf(item).SpritePath;
    if (item.Type == school) return CardPackageConfig::Instance->Get(item.itemId)->Sprite;
    const auto goods = UIUtils::FindOpenTreasureGoods(item);
    return goods ? goods->icon : "";
}

}  // namespace

// Shows what is in a treasure, or what a new rank opens, one thing after another.
class OpenTreasureNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    EL(Image, treasureImage);
    EL(Box, itemObj);
    EL(Image, raysImage);
    EL(Image, eventImage);  // behind rewards of an event
    EL(Label, getText);
    EL(Image, iconImage);
    Group<CardFace> card{*this, "card"};
    EL(Label, nameText);
    EL(Label, rarityText);
    EL(Label, introduceText);
    EL(Button, continueBtn);

    void ShowWithParams(const S2C_OpenTreasure& treasure) {
        std::vector<Item> rows;
        for (const S2C_TreasureItemData& data : treasure.itemData) {
            rows.push_back(*OpenTreasureItemConfig::Instance->Get(data.openTreasureItemId));
            if (rows.back().Type == diamonds || rows.back().Type == crystals)
                rows.back().RangeNum = {data.num};
        }
        Open(OpenTreasureConfig::Instance->TryGet(treasure.openTreasureId), rows,
             treasure.isDontPlayOpenTreasureAnimation);
    }
    void ShowWithParams(const OpenTreasureConfigRow& treasure, const std::vector<Item>& rows,
                        bool isDontPlayOpenTreasureAnimation, int type) {
        eventImage->SetActive(type == 1);
        Open(&treasure, rows, isDontPlayOpenTreasureAnimation);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        eventImage->SetActive(false);
        continueBtn->SetClick([this] { opening == -1 ? ShowNext() : LiftLid(); });
    }

private:
    void Update() override { AnswerByKeys(continueBtn.Get(), continueBtn.Get()); }
    void Open(const OpenTreasureConfigRow* treasure, const std::vector<Item>& rows, bool isOpenAlready) {
        items = rows;
        next = 0;
        if (items.empty()) return Hide();
        Show();
        HearOnlyLater(*this, secondsOfDoubleTap);
        OrvelTimerManager::Instance()->RemoveTimer(std::exchange(opening, -1));
        const bool isShut = treasure && !isOpenAlready;
        treasureImage->SetActive(isShut);
        itemObj->SetActive(!isShut);
        if (!isShut) return ShowNext();
        constexpr float shaking = 0.9f;
        UIUtils::PlaySound("OpenUITreasureSoundEffect");
        treasureImage->SetSprite(Text("ChestTreasure/chestRewardLIcon_{0}_0", treasure->TreasureColor));
        Animate::ShakeRotation(*treasureImage.Object(), 12, shaking);
        opening = After(shaking, [this] { LiftLid(); });
    }

    void LiftLid() {
        OrvelTimerManager::Instance()->RemoveTimer(std::exchange(opening, -1));
        treasureImage->SetActive(false);
        itemObj->SetActive(true);
        ShowNext();
    }

    void ShowNext() {
        if (next == items.size()) return Hide();
        const Item& item = items[next++];
        std::string kind;
        const std::string name = UIUtils::GetOpenTreasureItemName(item, kind);
        const bool isFeature = item.Type == feature, isCard = item.Type == vobrk::card;
        const bool isUnlocked = isFeature || isCard || item.Type == school;
        getText->text =
            (isFeature ? kind : "") + Utils::GetTranslationSafely(isUnlocked ? "已解锁" : "恭喜获得");
        nameText->text = isFeature || item.Type > 7 ? name : kind + " " + name;
        rarityText->SetActive(!isFeature);
        if (!isFeature) {
            rarityText->text = UIUtils::GetGameItemColorStr(item.Rarity);
            rarityText->textColor = UIUtils::GetGameItemColor(item.Rarity);
        }
        raysImage->color = UIUtils::GetGameItemColor(item.Rarity);
        introduceText->text =
            isFeature ? FeatureOf(item).Translate(FeatureOf(item).Introduce_TxLocalize) : "";
        iconImage->SetActive(!isCard);
        card->SetActive(isCard);
        isCard ? card->SetNewCardPackage(item.itemId) : iconImage->SetSprite(PictureOf(item));
        Animate::Pop(isCard ? *card.Object() : *iconImage.Object(), 0.35f);
        if (const std::string sound = SoundOf(item.Type); !sound.empty()) UIUtils::PlaySound(sound);
        if (isFeature && !FeatureOf(item).UnlockSoundEffect.empty())
            AudioClipManager::PlayEffectSound(FeatureOf(item).UnlockSoundEffect);
    }

    std::vector<Item> items;
    size_t next = 0;
    int32_t opening = -1;  // the timer until the treasure opens
};

namespace {

S2C_OpenTreasure Sample() {
    S2C_OpenTreasure treasure;
    treasure.itemData.emplace_back().openTreasureItemId = "UnlockItem18";
    return treasure;
}

using Panel = OpenTreasureNotification;
const auto registered =
    PanelClass<Panel>(
        {MethodOf<Panel, Panel, void, const S2C_OpenTreasure&>(&Panel::ShowWithParams),
         MethodOf<Panel, Panel, void, const OpenTreasureConfigRow&, const std::vector<Item>&, bool, int>(
             &Panel::ShowWithParams)})
        .Sample(Sample());

}  // namespace

}  // namespace vobrk
