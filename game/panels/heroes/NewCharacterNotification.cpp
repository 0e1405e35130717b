#include "game/panels/heroes/NewCharacterNotification.h"

#include "engine/ui/Animate.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/core/EventName.h"
#include "game/run/loadouts/TalentUtil.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

std::shared_ptr<MyRoleData> Somebody() {
    auto role = std::make_shared<MyRoleData>();
    role->role = "BloodMage";
    return role;
}

const auto registered =
    PanelClass<NewCharacterNotification>().Sample(Somebody(), false, 0, std::function<void()>());

}  // namespace

NewCharacterNotification& HeroScreen() { return *UIPanelManager::GetPanel<NewCharacterNotification>(); }

void NewCharacterNotification::Awake() {
    BaseUIPanel::Awake();
    for (int i = 0; i < tapBtn.Count(); i++) tapBtn[i].SetClick([this, i] { OnTapBtnClick(i, true); });
    closeBtn->SetClick([this] { OnCloseBtnClick(); });
    AddListener(EventName::GameEvent::OnChangeCharacterFinish,
                Listener<>([this] { closeBtn->interactable = true; }));
}

void NewCharacterNotification::ShowWithParams(std::shared_ptr<MyRoleData> role, bool newIsEditor, int page,
                                              std::function<void()> newOnClose) {
    isEditor = newIsEditor;
    given = role ? role : Somebody();
    onClose = std::move(newOnClose);
    closeBtn->interactable = true;
    Show();
    OnTapBtnClick(page < 0 ? curTapIndex : page, false);
}

MyRoleData& NewCharacterNotification::Role() const {
    MyRoleData* own = isEditor ? nullptr : UserDataManager::Instance()->GetRole(std::string(given->role));
    return own ? *own : *given;
}

void NewCharacterNotification::ShowHero(const std::string& hero) {
    given = Somebody();
    given->role = hero;
}

void NewCharacterNotification::OnTapBtnClick(int page, bool isAnimation) {
    curTapIndex = page;
    SceneObject* pages[] = {characterObj.Object(), talentObj.Object()};
    for (int i = 0; i < std::ssize(pages); i++) {
        tapBtn[i].SetActive(i != page);
        pages[i]->SetActive(false);
    }
    Widget& shown = *pages[page]->GetComponent<Widget>();
    shown.SetActive(true);
    shown.alpha = isAnimation ? 0 : 1;
    if (isAnimation) Animate::Fade(*pages[page], 1, 1);
}

void NewCharacterNotification::UpdateRedDot() {
    const MyRoleData& role = Role();
    const auto* price =
        NewTalentLevelConfig::Instance->TryGet(TalentUtil::LevelKey(role.role, 0, role.talentLevel + 1));
    bool canBuy = price && role.roleLevel >= 0 && !isEditor && !price->Config.empty();
    for (size_t i = 0; canBuy && i < price->Config.size(); i++)
        canBuy = Utils::IsMoneyEnough(price->Moneytype.at(i), price->Config[i]);
    tapBtn2RedImg->SetActive(canBuy);
}

// In the town, changing the hero takes a moment, and the panel can't be closed before. If no change begins,
// nothing reports its end, so the button works again after three seconds.
void NewCharacterNotification::WaitForChange() {
    constexpr double longest = 3;
    closeBtn->interactable = !Town::IsHere();
    After(longest, [this] { closeBtn->interactable = true; });
}

void NewCharacterNotification::OnCloseBtnClick() {
    Hide();
    if (auto call = std::exchange(onClose, {})) call();
    if (!isEditor && !UserDataManager::Instance()->isPreview) Town::Instance().RecreatePlayer();
}

}  // namespace vobrk
