// The lists that open beside and above buttons of the town's menu, and the buttons that lead to other players
// and places.
#include <span>

#include "engine/ui/Animate.h"
#include "game/account/TaskWays.h"
#include "game/account/Town.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/panels/lobby/NewLobbyUINotification.h"
#include "game/panels/lobby/Ways.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPositions.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

namespace {

using Utils::GetTranslationSafely;

struct Way {
    const char* name;
    const char* panel;
    std::optional<UnlockItem> unlockItem;
    void (*go)() = nullptr;  // null: opens the panel without values
    const char* mark = "";
};

template <int place>
void ToEffects() {
    const MyRoleData* role = UserDataManager::Instance()->GetRole(std::string(User().userChooseHero));
    if (role)
        UIPanelManager::ShowPanel("NewArkEffectNotification", std::make_shared<MyRoleData>(*role), place);
}
template <int page>
void ToLooks() {
    UIPanelManager::ShowPanel("NewHeadIconInfoNotification", page);
}

const Way preparation[] = {
    {"角色", "NewCharacterNotification", UnlockItem::Strength,
     [] { UIUtils::OpenHero(std::string(User().userChooseHero)); }},
    {"卡牌", "NewCardPackageNotification", UnlockItem::CardBox, {}, "LobbyUI_CardBox"},
    {"宠物", "NewPetsNotification", UnlockItem::Pets},
    {"因子", "FactorBackpackNotification", UnlockItem::FactorNpc,
     [] { UIPanelManager::ShowPanel("FactorBackpackNotification", 0); }, "LobbyUI_FactorBag"},
    {"锻造", "NewForgingNotification", UnlockItem::ForgingWeapon},
    {"炼制", "NewForgingPotionNotification", UnlockItem::ForgingPotion},
    {"藏品", "RelicsCollectionNotification", UnlockItem::RelicsCollection, {}, "LobbyUI_Relics"},
};
const Way looks[] = {
    {"方舟", "NewArkEffectNotification", UnlockItem::ShipEffect, &ToEffects<0>},
    {"船灵", "NewArkEffectNotification", UnlockItem::ShipEffect, &ToEffects<1>},
    {"船灯", "NewArkEffectNotification", UnlockItem::ShipEffect, &ToEffects<2>},
    {"头像", "NewHeadIconInfoNotification", {}, &ToLooks<0>},
    {"头像框", "NewHeadIconInfoNotification", {}, &ToLooks<1>},
    {"表情", "NewHeadIconInfoNotification", {}, &ToLooks<2>},
    {"称号", "NewHeadIconInfoNotification", {}, &ToLooks<3>},
};

void Go(const Way& way) {
    if (way.unlockItem && !IsUnlocked(*way.unlockItem)) return TellWhyLocked(*way.unlockItem);
    way.go ? way.go() : UIPanelManager::ShowPanel(way.panel);
}

bool HasEntries(const Element<Box>& list) {
    const SceneObject& object = *list.Object();
    for (int i = 0; i < object.ChildCount(); i++)
        if (object.Child(i)->IsActiveSelf()) return true;
    return false;
}

// Friends aren't available before the first lessons are done.
bool IsTooEarly(const char* why) {
    if (User().hunterLevel >= 1) return false;
    Toast(why);
    return true;
}

}  // namespace

void NewLobbyUINotification::ListenToMenus() {
    prepareBtn->SetClick([this] { Toggle(Menu::Preparation); });
    diyBtn->SetClick([this] { Toggle(Menu::Looks); });
    modeBtn->SetClick([this] { Toggle(Menu::Modes); });
    welfareBtn->SetClick([this] { Toggle(Menu::Welfare); });
    friendBtn->SetClick([this] { OnFriendBtnClick(); });
    joinBtn->SetClick([this] { OnJoinBtnClick(); });
    trainBtn->SetClick([this] { OnTrainBtnClick(); });
    townBtn->SetClick([this] { OnTownBtnClick(); });
    Toggle(Menu::None);
}

void NewLobbyUINotification::UpdateMenus() {
    modeBtn->SetActive(User().hunterLevel > 8 && HasEntries(weeklyObj));
    welfareBtn->SetActive(HasEntries(welfareObj));
    trainBtn->SetActive(IsUnlocked(UnlockItem::TrainingRoom));
    if (open != Menu::None) Toggle(std::exchange(open, Menu::None));
}

// A second press on the same button closes the list.
void NewLobbyUINotification::Toggle(Menu menu) {
    open = open == menu ? Menu::None : menu;
    const bool isList = open == Menu::Looks || open == Menu::Preparation;
    if (isList) ShowList(open);
    constexpr Vector2 beside{37, 0}, above{36, 54};
    auto show = [](Widget& list, bool isOpen, const Element<Button>& button, Vector2 away) {
        list.SetActive(isOpen);
        if (isOpen) Utils::SetUIWorldPos(list, button.Object()->Position() + away);
    };
    show(*dropObj, isList, open == Menu::Looks ? diyBtn : prepareBtn, above);
    show(*weeklyObj, open == Menu::Modes, modeBtn, beside);
    show(*welfareObj, open == Menu::Welfare, welfareBtn, beside);
}

void NewLobbyUINotification::ShowList(Menu menu) {
    const bool isPreparation = menu == Menu::Preparation;
    dropItem.Fill(isPreparation ? std::span(preparation) : std::span(looks),
                  [&](SecondItem& item, const Way& way, int index) {
                      item.nameTxt->text = GetTranslationSafely(way.name);
                      item.Icon->SetSprite(Text("NewLobbyUINotification/MainUI_normalIcon_{0}_{1}",
                                                isPreparation ? 1 : 2, index + 1));
                      const bool isLocked = way.unlockItem && !IsUnlocked(*way.unlockItem);
                      item.lockImg->SetActive(isLocked);
                      item.btn->SetClick([&way] { Go(way); });
                      RedDot& mark = *item.redImg->GetComponent<RedDot>();
                      *way.mark && !isLocked ? mark.SetNode(way.mark, false, true) : mark.Clean();
                  });
}

// --- Other players and places

void NewLobbyUINotification::OnFriendBtnClick() {
    if (IsTooEarly("FriendToast")) return;
    if (friendListObj->IsShow()) return friendListObj->Hide();
    friendListObj->Show();
    friendListObj.Get()->alpha = 0;
    Animate::Fade(*friendListObj.Object(), 1, 0.2f);
}

void NewLobbyUINotification::OnJoinBtnClick() {
    if (IsTooEarly("JoinToast")) return;
    if (RoomCustomDataManager::Instance()->roomName.empty()) QuillonNetwork::RoomID.clear();
    UIPanelManager::ShowPanel("JoinRoomNotification", QuillonNetwork::RoomID);
}

void NewLobbyUINotification::OnTrainBtnClick() {
    Confirm("要前往训练场吗", [] { TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(0, 1, ""); });
}

void NewLobbyUINotification::OnTownBtnClick() {
    if (!Town::IsHere()) return;
    Town::Instance().OnChangeUI();
    Hide();
}

}  // namespace vobrk
