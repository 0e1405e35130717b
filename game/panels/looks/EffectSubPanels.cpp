#include "game/panels/looks/EffectSubPanels.h"

#include "game/account/money/Prices.h"
#include "game/config/LooksForSale.h"
#include "game/config/tables/Effects.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BirthEffectSubPanel> birthEffects;
const Kinds<Component>::Of<TrailEffectSubPanel> trailEffects;

// The id, or the first row's if the table doesn't have it.
template <class Table>
std::string KnownOr(const std::string& id) {
    const auto rows = Table::Instance->rowList();
    return Table::Instance->ContainsKey(id) || rows.empty() ? id : rows.front().ID;
}

}  // namespace

// --- Appearing and coming back

void BirthEffectSubPanel::Awake() {
    BaseSubPanel::Awake();
    changeBtn->SetClick([this] {
        C2S_EquipEffect request;
        request.curOutEffectId = shown;
        changing.Ask<S2C_EquipEffect>(request);
    });
    buyBtn->Buys<S2C_BirthAndReliveEffectBuy>([this]() -> std::optional<C2S_BirthAndReliveEffectBuy> {
        if (IsAmong(User().OutEffectArray, shown)) return {};
        C2S_BirthAndReliveEffectBuy request;
        request.effectId = shown;
        return request;
    });
    OnReply<S2C_BirthAndReliveEffectBuy>([this](const S2C_BirthAndReliveEffectBuy&) { ShowItems(); });
    OnReply<S2C_EquipEffect>([this](const S2C_EquipEffect& reply) {
        if (reply.rtCode != ApiMessage::Success || reply.curOutEffectId.empty()) return;
        ShowItems();
        Toast("Ship_ReplaceSuccess");
    });
}

void BirthEffectSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    Select(KnownOr<BirthAndEesurrectionEffectConfig>(User().CurOutEffect));
}

void BirthEffectSubPanel::OnHide() {
    if (preview) preview->Kill();
    BaseSubPanel::OnHide();
}

const BirthAndEesurrectionEffectConfigRow* BirthEffectSubPanel::Shown() const {
    return BirthAndEesurrectionEffectConfig::Instance->TryGet(shown);
}

void BirthEffectSubPanel::Select(const std::string& id) {
    shown = id;
    ShowItems();
    Preview();
}

void BirthEffectSubPanel::ShowItems() {
    const auto& owned = User().OutEffectArray;
    effectItem.Fill(BirthAndEesurrectionEffectConfig::Instance->rowList(),
                    [&](LookItem& item, const BirthAndEesurrectionEffectConfigRow& row, int) {
                        const auto* limited = FindLimited(GoodsType::BirthEffect, row.ID);
                        item.Show(row, "NewArkEffectNotification/shipDecorateItemBar_",
                                  limited || IsAmong(owned, row.ID), row.ID == shown);
                        item.ShowLimit(limited);
                        item.SetClick([this, id = row.ID] { Select(id); });
                    });
    const auto* row = Shown();
    if (!row) return;
    const bool isLimited = FindLimited(GoodsType::BirthEffect, shown) != nullptr,
               isWorn = shown == std::string(User().CurOutEffect),
               isOwned = isWorn || isLimited || IsAmong(owned, shown),
               isForSale = row->EffectType == LooksForSale::effectForMoney;
    limitedImg->SetActive(isLimited);
    changeBtn->SetActive(isOwned && !isWorn);
    buyBtn->SetActive(!isOwned && isForSale);
    buyBtn->Show(row->NeedNumType, row->NeedNum, UIUtils::Buying(row->Translate(row->EffectName_TxLocalize)));
    tipTxt->SetActive(isWorn || (!isOwned && !isForSale));
    tipTxt->text = Utils::GetTranslationSafely(isWorn ? "Ship_Use" : "Ship_NotUnlock");
}

// The hero appears in the middle of both effects.
void BirthEffectSubPanel::Preview() {
    constexpr float half = 0.45f;
    const auto* row = Shown();
    if (preview) preview->Kill();
    if (!row) return;
    auto show = [](Widget& effect, const std::string& sprite, const std::string& controller) {
        effect.SetActive(true);
        effect.SetSprite(sprite);
        PlayAnew(effect, controller);
    };
    show(*birthEffect, row->BirthEffectSpritePath, row->PlayerBirthAnimatorPath);
    show(*reliveEffect, row->ReliveEffectSpritePath, row->PlayerReliveAnimatorPath);
    birthCharacterImg->SetActive(false);
    PlayAnew(*reliveCharacterImg, "");
    reliveCharacterImg->SetSprite("Objects/gravestone");

    preview = Tween::Sequence(this);
    preview->AppendInterval(half);
    preview->AppendCallback([this] {
        birthCharacterImg->SetActive(true);
        ShowWalking(*birthCharacterImg, hero);
        ShowWalking(*reliveCharacterImg, hero);
    });
    preview->AppendInterval(half);
    preview->AppendCallback([this] {
        birthEffect->SetActive(false);
        reliveEffect->SetActive(false);
    });
}

// --- Trails

void TrailEffectSubPanel::Awake() {
    BaseSubPanel::Awake();
    trailChangeBtn->SetClick([this] {
        C2S_EquipEffect request;
        request.curTrailEffectId = shown;
        changing.Ask<S2C_EquipEffect>(request);
    });
    tryBtn->SetClick([] {
        UIPanelManager::ShowPanel("NewTrailEffectNotification");
        UIPanelManager::HidePanel("NewArkEffectNotification");
    });
    OnReply<S2C_EquipEffect>([this](const S2C_EquipEffect& reply) {
        if (reply.rtCode != ApiMessage::Success || reply.curTrailEffectId.empty()) return;
        ShowItems();
        Toast("更换船灯成功");
    });
}

void TrailEffectSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    shown = KnownOr<PlayerTrailEffectConfig>(User().CurTrailEffect);
    ShowWalking(*trailCharacterImg, hero);
    ShowItems();
}

void TrailEffectSubPanel::ShowItems() {
    const auto& owned = User().TrailEffectArray;
    trailItem.Fill(PlayerTrailEffectConfig::Instance->rowList(),
                   [&](LookItem& item, const PlayerTrailEffectConfigRow& row, int) {
                       item.Show(row, "NewArkEffectNotification/ButtonWooden_midden_yellow",
                                 IsAmong(owned, row.ID), row.ID == shown);
                       item.ShowLimit(nullptr);
                       item.SetClick([this, id = row.ID] {
                           shown = id;
                           ShowItems();
                       });
                   });
    const auto* row = PlayerTrailEffectConfig::Instance->TryGet(shown);
    const bool isWorn = shown == std::string(User().CurTrailEffect), isOwned = IsAmong(owned, shown);
    trailChangeBtn->SetActive(isOwned && !isWorn);
    trailTipTxt->SetActive(isWorn || !isOwned);
    const bool isSilent = !isWorn && row && row->EffectType == 1;
    trailTipTxt->text = isSilent ? "" : Utils::GetTranslationSafely(isWorn ? "Trail_Use" : "Trail_NotUnlock");
}

}  // namespace vobrk
