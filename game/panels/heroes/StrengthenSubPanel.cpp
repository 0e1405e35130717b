#include "game/panels/heroes/StrengthenSubPanel.h"

#include "engine/ui/Animate.h"
#include "game/account/Send.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/LooksForSale.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/panels/heroes/NewCharacterNotification.h"
#include "game/panels/heroes/Presets.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<StrengthenSubPanel> registered;

constexpr int notForSale = static_cast<int>(MoneyType::None);

const SkinConfigRow* SkinOf(const std::string& hero, int skin) {
    return SkinConfig::Instance->TryGet(skin == 0 ? hero : hero + std::to_string(skin));
}

std::string TextOf(const char* row, const std::string& hero) {
    const int number = Heroes::characterNameIndexDic.at(hero) + 1;
    return UIUtils::FastGetBaseTxLocalizeConfigLocalize(row + std::to_string(number), 0);
}

}  // namespace

void StrengthenSubPanel::Awake() {
    BaseSubPanel::Awake();
    leftCharacterBtn->SetClick([this] { Turn(-1); });
    rightCharacterBtn->SetClick([this] { Turn(1); });
    previewBtn->SetClick([this] { Preview(); });
    useCharacterBtn->SetClick([this] { Use(); });
    useSkinBtn->SetClick([this] {
        MyRoleData& role = HeroScreen().Role();
        if (HeroScreen().isEditor) {
            role.curSkin = curSkin;
            return UpdateCharacter();
        }
        C2S_UseSkin request;
        request.role = role.role;
        request.skin = curSkin;
        Send(request);
    });
    jumpToShopBtn->SetClick([] {
        const int hero = UserDataManager::characterNameIndexDic.at(HeroScreen().Role().role);
        HeroScreen().OnCloseBtnClick();
        UIPanelManager::ShowPanel("NewGiftPackNotification", 2, 0, hero);
    });

    AddListener(EventName::GameEvent::OnChangeCharacterFinish,
                On(this, &StrengthenSubPanel::UpdateCharacter));
    OnReply<S2C_UseSkin>([this](const S2C_UseSkin&) {
        ShowHeads();
        UpdateCharacter();
    });
    OnReply<S2C_UnlockRole>([this](const S2C_UnlockRole& reply) {
        UpdateView();
        if (reply.rtCode != ApiMessage::Success) return;
        Animate::PunchScale(*characterImage.Object(), {0.4f, 0.4f}, 0.6f);
        LogManager::LogEventToServer(20003, {"0", reply.role, "0"});
    });
    OnReply<S2C_UnlockSkin>([this](const S2C_UnlockSkin& reply) {
        UpdateCharacter();
        if (reply.rtCode == ApiMessage::Success)
            LogManager::LogEventToServer(20004, {"0", reply.role + std::to_string(reply.skin), "0"});
    });
    OnReply<S2C_Powerup>([this](const S2C_Powerup& reply) {
        const MyRoleData& role = HeroScreen().Role();  // the player may have chosen another hero meanwhile
        growth->Show(role);
        if (reply.rtCode == ApiMessage::Success && reply.role == role.role) growth->ShowStar(role);
    });
    OnReply<S2C_AddPropertyPoint>([this](const S2C_AddPropertyPoint& reply) {
        growth->Show(HeroScreen().Role());
        if (reply.rtCode == ApiMessage::Success) growth->ShowPoint(reply.strengthenId);
    });
    OnReply<S2C_ResetPropertyPoint>(
        [this](const S2C_ResetPropertyPoint&) { growth->Show(HeroScreen().Role()); });
    growth->Awake();
}

void StrengthenSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    characterScrollRect->SetActive(!HeroScreen().isEditor);
    UpdateView();
}

void StrengthenSubPanel::UpdateView() {
    const MyRoleData& role = HeroScreen().Role();
    curSkin = role.curSkin;
    ShowHeads();
    growth->Show(role);
    HeroScreen().UpdateRedDot();
    UpdateCharacter();
}

void StrengthenSubPanel::ShowHeads() {
    const MyRoleData& role = HeroScreen().Role();
    const auto& heroes = UserDataManager::Instance()->roleDataArray;
    headItem.Fill(heroes, [&](CharacterItem& item, const MyRoleData& one, int) {
        const std::string hero = one.role;
        HeadIconUtil::SetHeadIcon(*item.headImage, hero, one.curSkin);
        item.headImage->isGrey = one.roleLevel < 0;
        item.lockImage->SetActive(one.roleLevel < 0);
        item.ring->SetActive(hero == std::string(role.role));
        item.SetClick([this, hero] { OnSelectCharacter(hero); });
    });
}

void StrengthenSubPanel::GuideShowStrengInfo(bool isShow) {
    leftCharacterBtn->SetActive(isShow);
    rightCharacterBtn->SetActive(isShow);
    for (int i = 1; i < headItem.Count(); i++) headItem[i].SetActive(isShow);
}

void StrengthenSubPanel::GuideStartLevelUpBtnClick() {
    const MyRoleData& role = HeroScreen().Role();
    const int index = Heroes::characterNameIndexDic.at(role.role);
    const auto* next = Heroes::GetPropertyConfig(index, role.roleLevel + 1);
    if (next && Utils::IsMoneyEnough(next->moneyType, next->UnlockNeedDiamond))
        TutorialMenuMgr::PowerUpRole(index);
}

void StrengthenSubPanel::OnSelectCharacter(const std::string& hero) {
    if (HeroScreen().isEditor) return;
    HeroScreen().ShowHero(hero);
    UpdateView();
    characterBG->alpha = 0;
    Animate::Fade(*characterBG.Object(), 1, 0.3f);
}

// --- The figure

std::vector<int> StrengthenSubPanel::OfferedSkins() const {
    constexpr int always = 0, ifOwned = 2;
    const MyRoleData& role = HeroScreen().Role();
    std::vector<int> skins{0};
    for (int skin = 1; const auto* row = SkinOf(role.role, skin); skin++) {
        const bool isOwned = std::ranges::count(role.skinArray, skin) > 0;
        if (row->IsShow == always || (row->IsShow == ifOwned && isOwned)) skins.push_back(skin);
    }
    return skins;
}

void StrengthenSubPanel::Turn(int step) {
    const std::vector<int> skins = OfferedSkins();
    const int count = static_cast<int>(skins.size());
    const int place = static_cast<int>(std::ranges::find(skins, curSkin) - skins.begin()) % count;
    curSkin = skins[static_cast<size_t>((place + step + count) % count)];
    UpdateCharacter();
}

void StrengthenSubPanel::UpdateCharacter() {
    const MyRoleData& role = HeroScreen().Role();
    const std::string hero = role.role;
    rolenameText->text = TextOf("Role", hero);
    charactername->text = TextOf("RoleName", hero);
    roleintroduction->text = TextOf("RoleIntroduction", hero);
    const bool hasSkins = OfferedSkins().size() > 1;
    leftCharacterBtn->SetActive(hasSkins);
    rightCharacterBtn->SetActive(hasSkins);
    const auto* skin = SkinOf(hero, curSkin);
    if (!skin) return;
    const auto* base = SkinOf(hero, 0);
    characterName->text = skin->Translate(skin->Name_TxLocalize);
    characterBG->SetSprite(skin->Illustration.empty() && base ? base->Illustration : skin->Illustration);
    characterImage->SetSprite(curSkin != 0 && !skin->PlayerSpritePath.empty()
                                  ? skin->PlayerSpritePath[0]
                                  : "PlayerCharacter/" + hero + "_0");
    const float scale = skin->UIScale > 0 ? skin->UIScale : 1;
    characterImage.Object()->localScale = {scale, scale};
    characterImage->isGrey = characterBG->isGrey = role.roleLevel < 0;
    ShowActions(role, *skin);
}

void StrengthenSubPanel::ShowActions(const MyRoleData& role, const SkinConfigRow& skin) {
    const std::string hero = role.role;
    const bool isOwned = role.roleLevel >= 0, isWorn = isOwned && curSkin == role.curSkin;
    const bool hasSkin = curSkin == 0 || std::ranges::count(role.skinArray, curSkin) > 0;
    const bool isEditor = HeroScreen().isEditor;
    const bool isPlayed = hero == std::string(UserDataManager::Instance()->userChooseHero);
    for (Widget* one : {static_cast<Widget*>(specialGetTxt.Get()), static_cast<Widget*>(jumpToShopBtn.Get())})
        one->SetActive(false);
    unlockBtn->SetActive(false);
    usingSkinTextObj->SetActive(isWorn);
    useSkinBtn->SetActive(isOwned && hasSkin && !isWorn);
    previewBtn->SetActive(isOwned && !isWorn && !isEditor);
    useCharacterBtn->SetActive(isOwned && hasSkin && !isPlayed && !isEditor);

    auto say = [&](const char* term) {
        specialGetTxt->text = Utils::GetTranslationSafely(term);
        specialGetTxt->SetActive(true);
    };
    if (!isOwned) {
        const auto& price = *PropertyConfig::Instance->Get(hero);
        if (price.moneyType == notForSale) return say("限特殊活动获取");
        if (curSkin != 0) return say("尚未拥有角色");
        unlockBtn->SetActive(true);
        unlockBtn->Show(price.moneyType, price.UnlockNeedDiamond, UIUtils::Buying(charactername->text));
        unlockBtn->Buys<S2C_UnlockRole>([hero]() -> std::optional<C2S_UnlockRole> {
            C2S_UnlockRole request;
            request.role = hero;
            return request;
        });
        return;
    }
    if (hasSkin) return;
    if (skin.UnlockMoneyType == LooksForSale::skinInPacks) return jumpToShopBtn->SetActive(true);
    if (skin.UnlockMoneyType == notForSale || skin.UnlockMoneyNum.empty()) return say("限特殊活动获取");
    unlockBtn->SetActive(true);
    unlockBtn->Show(skin.UnlockMoneyType, skin.UnlockMoneyNum[0], UIUtils::Buying(characterName->text));
    unlockBtn->Buys<S2C_UnlockSkin>([hero, wanted = curSkin]() -> std::optional<C2S_UnlockSkin> {
        C2S_UnlockSkin request;
        request.role = hero;
        request.skin = wanted;
        return request;
    });
}

// --- Buttons that change the town

void StrengthenSubPanel::Preview() {
    const std::string hero = HeroScreen().Role().role;
    UIPanelManager::HidePanel("EchoDreamEnterNotification");
    Town::Instance().PreviewPlayer(hero, curSkin, true, Town::Character);
    HeroScreen().OnCloseBtnClick();
}

void StrengthenSubPanel::Use() {
    HeroScreen().WaitForChange();
    useCharacterBtn->SetActive(false);
    Presets::Play(Presets::WornBy(HeroScreen().Role()));
    if (!Town::IsHere()) UpdateCharacter();
}

}  // namespace vobrk
