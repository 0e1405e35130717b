#include "game/panels/forge/ForgePanel.h"

#include <algorithm>
#include <utility>

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Materials.h"
#include "game/core/AudioClipManager.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const std::vector<int>& TypesOf(const ForgingConfigRow& row, bool isSpecial) {
    return isSpecial ? row.MaterialTypeSpecial : row.MaterialType;
}
const std::vector<int>& NumsOf(const ForgingConfigRow& row, bool isSpecial) {
    return isSpecial ? row.MaterialNumSpecial : row.MaterialNum;
}

}  // namespace

void ForgePanel::Awake() {
    BaseUIPanel::Awake();
    changeBtn->SetClick([this] {
        isClickChange = !isClickChange;
        ShowRecipe();
    });
    forgeBtn->SetClick([this] { Forge(); });
    Every(1, [this] {
        if (forging || !fire->Owner()->IsActiveSelf() || !QuillonNetwork::CustomIsConnected()) return;
        fire->SetActive(false);
        constexpr int noAnswer = 1001;
        UIPanelManager::ShowToast(Utils::GetApiMessageTranslation(noAnswer));
    });
    OnReply<S2C_Forging>([this](const S2C_Forging& reply) { OnForgingCallBack(reply); });
}

void ForgePanel::OnShow() {
    BaseUIPanel::OnShow();
    // If the panel was closed during the last animation, the timers of that one would now close it again.
    for (int32_t timer : std::exchange(timers, {})) OrvelTimerManager::Instance()->RemoveTimer(timer);
    page->SetActive(true);
    animationPage->SetActive(false);
    fire->SetActive(false);
    ShowReady();
}

void ForgePanel::ShowReady() {
    std::vector<std::string> names = Ready(), counted;
    std::ranges::sort(names);
    for (auto name = names.begin(); name != names.end();) {
        const auto next = std::find_if(name, names.end(), [&](auto& other) { return other != *name; });
        counted.push_back(next - name > 1 ? Text("{0} x{1}", *name, next - name) : *name);
        name = next;
    }
    readyText->SetActive(!names.empty());
    readyText->text =
        Utils::FormatTerm("下次冒险已备好：{0}", Join(counted, Utils::GetTranslationSafely("顿号")));
}

// The answer may have been lost, but the account knows by now whether the thing was made.
void ForgePanel::UpdateByReconnect() {
    fire->SetActive(false);
    ShowReady();
    if (chosen) ShowRecipe();
}

std::vector<const ForgingConfigRow*> ForgePanel::RowsOf(std::function<bool(int weaponType)> isWanted) {
    std::vector<const ForgingConfigRow*> rows;
    for (const ForgingConfigRow& row : ForgingConfig::Instance->rowList()) {
        if (isWanted(row.WeaponType)) rows.push_back(&row);
    }
    return rows;
}

bool ForgePanel::IsLocked(const ForgingConfigRow& row) {
    return Utils::GetMoneyNum(row.ForgingDrawingsID) < 1;
}

bool ForgePanel::CanBeForged(const ForgingConfigRow& row) const {
    const auto& types = TypesOf(row, isClickChange);
    const auto& nums = NumsOf(row, isClickChange);
    for (size_t i = 0; i < std::min(types.size(), nums.size()); i++) {
        if (Utils::GetMoneyNum(types[i]) < nums[i]) return false;
    }
    return !types.empty();
}

void ForgePanel::Choose(const ForgingConfigRow& row, const std::string& sprite, const std::string& name) {
    chosen = &row;
    chosenName = name;
    isClickChange = false;
    animIcon->SetSprite(sprite);
    specialText->text = row.Translate(row.WeaponSpecial_TxLocalize);
    ShowRecipe();
}

void ForgePanel::ShowRecipe() {
    const bool isLocked = IsLocked(*chosen), isEnough = CanBeForged(*chosen);
    if (const auto drawing = UIUtils::FindGoods(chosen->ForgingDrawingsID, "")) {
        drawsIcon->SetSprite(drawing->icon);
        drawsNameText->text = drawing->name;
    }
    drawsLockText->text = Utils::GetTranslationSafely(isLocked ? "NewForging_006" : "NewForging_007");
    getIcon->SetActive(!isLocked);
    changeBtn->SetActive(!isLocked && !chosen->MaterialTypeSpecial.empty());
    changeMark->SetActive(isClickChange);
    lackText->SetActive(isLocked || !isEnough);
    lackText->text = Utils::GetTranslationSafely(isLocked ? words.noDrawing : words.noMaterial);
    forgeBtn->SetActive(!isLocked && isEnough);
    const auto& nums = NumsOf(*chosen, isClickChange);
    material.Fill(TypesOf(*chosen, isClickChange), [&](Material& item, int type, int index) {
        const auto place = static_cast<size_t>(index);
        const int have = Utils::GetMoneyNum(type), need = place < nums.size() ? nums[place] : 0;
        item.goodsItem->InitGoodsItem({type});
        item.goodsItem->numTxt->SetActive(false);
        item.haveCountText->text =
            Utils::ColorText(std::to_string(have), Utils::Int2Color(have < need ? 0xFF8A78 : 0x9CF070));
        item.useCountText->text = Utils::FormatTerm("需要{0}", need);
    });
}

// --- Forging

void ForgePanel::Forge() {
    if (!chosen || forging || !HasRoom()) return;
    UIUtils::ShowMoreToastToBuy(
        TypesOf(*chosen, isClickChange), NumsOf(*chosen, isClickChange),
        [self = Ref<ForgePanel>(this), row = chosen, wasSpecial = isClickChange] {
            const bool isSame =
                self && self->IsShow() && self->chosen == row && self->isClickChange == wasSpecial;
            if (isSame) self->SendForging();
        },
        Utils::FormatTerm("制作{0}", chosenName));
}

void ForgePanel::SendForging() {
    if (forging) return;
    fire->SetActive(true);
    int& type = UserDataManager::Instance()->curForgType;
    type = isClickChange ? 1 : 0;
    C2S_Forging request;
    request.ForgingItemId = chosen->ID;
    request.ForgingItemNum = 1;
    request.ForgingType = type;
    forging.Ask<S2C_Forging>(request);
}

void ForgePanel::OnForgingCallBack(const S2C_Forging& reply) {
    fire->SetActive(false);
    if (reply.rtCode != ApiMessage::Success) return Toast(words.failure);
    LogManager::LogEventToServer(words.logEvent, {"0", reply.ForgingItemId});
    PlayForgingAnim();
}

void ForgePanel::PlayForgingAnim() {
    page->SetActive(false);
    animationPage->SetActive(true);
    animIcon->SetActive(false);
    animLight->alpha = 0;
    Animate::Fade(*animLight.Object(), 1, 0.9f);
    animLight.Object()->localRotation = 0;
    Animate::Rotate(*animLight.Object(), 60, 2)->SetEase(Ease::Linear);
    Animate::PunchScale(*animTool.Object(), {0.08f, -0.12f}, 1, 6);
    AudioClipManager::PlayEffectSound(words.sound);
    timers = {After(1,
                    [this] {
                        animIcon->SetActive(true);
                        Animate::Pop(*animIcon.Object(), 0.4f);
                        Toast(words.success);
                    }),
              After(2, [this] { Hide(); })};
}

}  // namespace vobrk
