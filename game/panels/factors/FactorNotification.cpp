#include "game/panels/factors/FactorNotification.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/account/UserDataManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Settings.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<FactorNotification>().Sample(true);

constexpr int shortListLength = 9;
constexpr float zoneRadius = 264;  // around the middle of the astrolabe

}  // namespace

void FactorNotification::ShowWithParams(bool newIsEditor) {
    if (IsShow()) return;
    isEditor = newIsEditor;
    Show();
}

void FactorNotification::Awake() {
    BaseUIPanel::Awake();
    ruleBtn->AddClick([this] { ShowRule(); });
    unfoldBtn->AddClick([this] { ShowMore(true); });
    brillianceclose->AddClick([this] { ShowMore(false); });
    riseordeclinebtn->AddClick([this] { OnSortClick(); });
    installbtn->AddClick([this] { OnInstallBtnClick(); });
    uninstallbtn->AddClick([this] { OnUninstallBtnClick(); });
    blankbg->AddClick([this] { OnBlankClick(); });
    Factors::FillStarFilter(*dropdown);
    UIUtils::FastSetMyDropDownImage(*dropdown, *dropdownArrow,
                                    "NewCardBoxNotiffiction/cardTypeSelectBoxOpenIcon_1",
                                    "NewCardBoxNotiffiction/cardTypeSelectBoxOpenIcon_0");
    dropdown->onValueChanged.Add(On(this, &FactorNotification::OnStarFilter));
    brilliancefactor->moreBtn->AddClick(
        [this] { UIPanelManager::ShowPanel("FactorSeeMoreNotification", AssemblyFactorList, 0); });
    nightmarebg->moreBtn->AddClick(
        [this] { UIPanelManager::ShowPanel("FactorSeeMoreNotification", AssemblyFactorList, 1); });
    for (int i = 0; i < factorBar.Count(); i++) {
        factorBar[i].factor->SetClick([this, i] { Select({AssemblyFactorList.at(i), i}); });
    }
    AddListener(EventName::TutorialMenuEvent::OnPlayerDisconnect,
                On(this, &FactorNotification::OnPlayerDisconnect));
    AddListener(EventName::RoomEvent::OnLightFactorChange, On(this, &FactorNotification::OnPlayerDisconnect));
}

void FactorNotification::OnShow() {
    BaseUIPanel::OnShow();
    constexpr int ByChapter = 3;
    chapterMask->SetActive(Run().difficulty == ByChapter);
    StopDragging();
    levelupeffect->SetActive(false);
    nightmarebg->difficultyeffect->SetActive(false);
    for (int i = 0; i < factorBar.Count(); i++) factorBar[i].Fill->SetActive(false);
    IsMaxToMin = true;
    FactoridList = Factors::Owned(materialDic());
    Factors::Sort(FactoridList, IsMaxToMin);
    ShowMore(false);
    OnPlayerDisconnect();
}

void FactorNotification::Update() {
    const StrengthDataManager& vitality = UserDataManager::Instance()->strengthDataManager;
    const int most = vitality.MaxStrength();
    slidervalue->text = Text("{0}/{1}", vitality.curStrength, most);
    vitalityslider->SetValue(most > 0 ? static_cast<float>(vitality.curStrength) / static_cast<float>(most)
                                      : 0);
}

// --- The player's factors, and which of them can be added

std::map<int, int> FactorNotification::materialDic() const {
    if (!isEditor) return UserDataManager::Instance()->materialDic;
    std::map<int, int> all;
    for (const FactorConfigRow& row : FactorConfig::Instance->rowList()) {
        if (row.Type == Factors::Light) all[row.ID] = 1;
    }
    return all;
}

int FactorNotification::userAstrolabeLevel() const {
    const QuillonPlayer* master = QuillonNetwork::masterClient();
    const int open = isEditor ? BaseSettingConfig::Instance->Get("FactorMaxNum")->Value1
                     : master ? RoomState::Of(Run().playerAstrolabeLevelDic, master->ID())
                              : SceneName::IsLobby();
    return std::clamp(open, 0, factorBar.Count());
}

int FactorNotification::GetMaterialNum(int id) const {
    const std::map<int, int> materials = materialDic();
    const auto owned = materials.find(id);
    const int installed = static_cast<int>(std::ranges::count(AssemblyFactorList, id));
    const int left = (owned == materials.end() ? 0 : owned->second) - installed;
    if (left < 0) Log::Error("{0}小于0", id);
    return std::max(left, 0);
}

bool FactorNotification::SharesGroup(int id) const {
    return std::ranges::any_of(FactorConfig::Instance->Get(id)->GroupType, [&](int group) {
        return std::ranges::any_of(AssemblyFactorList, [&](int other) {
            return Utils::ArrayContain(FactorConfig::Instance->Get(other)->GroupType, group);
        });
    });
}

bool FactorNotification::IsInstall() const {
    return !Isprompt && selected.id != 0 && std::ssize(AssemblyFactorList) < userAstrolabeLevel() &&
           GetMaterialNum(selected.id) > 0 && !SharesGroup(selected.id);
}

// --- Who chooses

void FactorNotification::OnPlayerDisconnect() {
    const QuillonPlayer* master = QuillonNetwork::masterClient();
    auto stored = [](const QuillonPlayer& player) {
        return RoomState::Of(Run().playerSelectLightFactorDic, player.ID());
    };
    if (QuillonNetwork::isMasterClient()) return UpdateToTheLastOperation(stored(QuillonNetwork::player()));
    if (master || !SceneName::IsLobby()) return UpdateAssemblyFactorForce(master ? stored(*master) : Ids());
    Isprompt = false;  // in the town the player chooses alone, and nothing is stored
    Operation(AssemblyFactorList);
}

void FactorNotification::UpdateToTheLastOperation(const Ids& factors) {
    Isprompt = false;
    Operation(factors);
}

void FactorNotification::UpdateAssemblyFactorForce(const Ids& factors) {
    Isprompt = true;
    Operation(factors);
}

// Another player's client may have stored anything. So ids that aren't light factors, or have no slot, are
// left out.
void FactorNotification::Operation(const Ids& factors) {
    Ids known;
    for (int id : factors) {
        if (Factors::FindLight(id) && std::ssize(known) < userAstrolabeLevel()) known.push_back(id);
    }
    AssemblyFactorList = known;
    selected = {};
    prompt->SetActive(Isprompt);
    Refresh();
}

// --- Adding and removing

void FactorNotification::Select(Selection selection) {
    selected = selection;
    ShowSelection();
}

void FactorNotification::OnInstallBtnClick() {
    if (!IsInstall()) return;
    const int slot = static_cast<int>(AssemblyFactorList.size());
    AssemblyFactorList.push_back(selected.id);
    selected.slot = slot;
    Refresh();
    FlashFor(0.7, factorBar[slot].Fill.Object());
    Store();
}

void FactorNotification::OnUninstallBtnClick() {
    if (Isprompt || selected.slot < 0 || selected.slot >= std::ssize(AssemblyFactorList)) return;
    AssemblyFactorList.erase(AssemblyFactorList.begin() + selected.slot);
    selected.slot = -1;
    Refresh();
    Store();
}

void FactorNotification::Store() {
    RoomCustomDataManager::Instance()->SetPlayerSelectLightFactor(AssemblyFactorList);
}

// --- The list

void FactorNotification::ShowMore(bool isMore) {
    IsMore = isMore;
    dragMask->SetActive(isMore);
    brillianceunfoldbg->SetActive(isMore);
    curShowFactorLevel = 0;
    dropdown->SetValueWithoutNotify(0);
    RefreshList();
}

void FactorNotification::OnStarFilter(int stars) {
    curShowFactorLevel = stars;
    RefreshList();
}

// Shows all of them again, whatever the filter says.
void FactorNotification::OnSortClick() {
    IsMaxToMin = !IsMaxToMin;
    curShowFactorLevel = 0;
    Factors::Sort(FactoridList, IsMaxToMin);
    RefreshList();
}

void FactorNotification::ShowRule() {
    const bool isAbyss = Run().gameType == GameType::LongMap && Run().difficulty == 2;
    UINotificationUtil::ShowWarningNotification(
        Utils::GetTranslationSafely("系统介绍"),
        UIUtils::FastGetBaseTxLocalizeConfigLocalize(
            isAbyss ? "AbyssStarIntroduction" : "BrillianceIntroduction", 0));
}

// --- What is shown

void FactorNotification::Refresh() {
    RefreshSlots();
    RefreStarLevel();
    RefreshList();
}

void FactorNotification::RefreshList() {
    Ids left;
    for (int id : FactoridList) {
        if (!Isprompt && GetMaterialNum(id) > 0) left.push_back(id);
    }
    Ids some(left.begin(), left.begin() + std::min<ptrdiff_t>(std::ssize(left), shortListLength));
    brilliance.Fill(some, [&](Brilliance& item, int id, int) {
        ShowFactor(item, id);
        LetDrag(*item.icon, {id});
    });
    if (curShowFactorLevel != 0) {
        std::erase_if(
            left, [&](int id) { return FactorConfig::Instance->Get(id)->StarLevel != curShowFactorLevel; });
    }
    morebrilliance.Fill(left, [&](Brilliance& item, int id, int) { ShowFactor(item, id); });
    factortext->text = Factors::SortText(IsMaxToMin);
    declinebtn->SetActive(IsMaxToMin);
    risebtn->SetActive(!IsMaxToMin);
    ShowSelection();
}

void FactorNotification::ShowFactor(Brilliance& item, int id) {
    item.id = id;
    item.Show(*FactorConfig::Instance->Get(id), GetMaterialNum(id));
    item.limit->SetActive(SharesGroup(id));
    item.SetClick([this, id] { Select({id}); });
}

void FactorNotification::RefreshSlots() {
    for (int i = 0; i < factorBar.Count(); i++) {
        FactorBar& slot = factorBar[i];
        const bool isTaken = i < std::ssize(AssemblyFactorList);
        slot.factorlock->SetActive(i >= userAstrolabeLevel());
        slot.factor->SetActive(isTaken);
        if (!isTaken) continue;
        const int id = AssemblyFactorList[i];
        slot.factor->Show(*FactorConfig::Instance->Get(id));
        LetDrag(*slot.factor->icon, {id, i});
    }
}

void FactorNotification::RefreStarLevel() {
    const int stars = Factors::StarsOf(AssemblyFactorList);
    brilliancelevel->text = std::to_string(stars);
    brilliancelevel->SetActive(stars != 0);
    if (std::exchange(templevel, stars) < stars) FlashFor(0.7, levelupeffect.Object());

    const int tier = Factors::NightmareTier(AssemblyFactorList.size());
    if (std::exchange(tempdifflevel, tier) < tier) FlashFor(0.6, nightmarebg->difficultyeffect.Object());
    nightmarebg->Show(tier);
}

void FactorNotification::ShowSelection() {
    auto isLit = [&](int id) { return selected == Selection{id}; };
    for (Rows<Brilliance>* list : {&brilliance, &morebrilliance}) {
        for (int i = 0; i < list->Count(); i++) (*list)[i].light->SetActive(isLit((*list)[i].id));
    }
    for (int i = 0; i < factorBar.Count(); i++) factorBar[i].light->SetActive(selected.slot == i);
    uninstallbtn->SetActive(!Isprompt && selected.slot >= 0);
    installbtn->SetActive(selected.slot < 0 && IsInstall());
    if (selected.id != 0) {
        brilliancefactor->ShowOne(*FactorConfig::Instance->Get(selected.id));
    } else {
        brilliancefactor->ShowAll(AssemblyFactorList, "FactorNotification/factorTitleIcon_bright");
    }
}

void FactorNotification::FlashFor(double seconds, SceneObject* effect) {
    effect->SetActive(true);
    After(seconds, [effect] { effect->SetActive(false); });
}

// --- Dragging

void FactorNotification::LetDrag(UIDragItem& icon, Selection selection) {
    if (Isprompt) return icon.SetDrag({});
    icon.SetDrag({.begin = [=, this] { OnBeginDrag(selection); },
                  .move = [this](Vector2 place) { OnDrag(place); },
                  .end = [=, this](Vector2 place) { OnEndDrag(selection, place); },
                  .cancel = [this] { StopDragging(); }});
}

void FactorNotification::OnBeginDrag(Selection selection) {
    if (dragged.id != 0) return;  // one at a time
    dragged = selection;
    Select(selection);
    mask->SetActive(true);
}

void FactorNotification::OnDrag(Vector2 place) {
    if (dragged.id == 0 || dragged.slot >= 0) return;
    SetCircleShow(!IsInZone(place) ? &yellowcircle : IsInstall() ? &greencircle : &redcircle);
}

void FactorNotification::OnEndDrag(Selection selection, Vector2 place) {
    if (dragged != selection) return;
    StopDragging();
    Select(selection);
    if (selection.slot < 0 && IsInZone(place)) OnInstallBtnClick();
    if (selection.slot >= 0 && !IsInZone(place)) OnUninstallBtnClick();
}

void FactorNotification::StopDragging() {
    dragged = {};
    mask->SetActive(false);
    SetCircleShow(nullptr);
}

bool FactorNotification::IsInZone(Vector2 place) const {
    const Vector2 way = place - astrolabe.Object()->Position();
    return way.x * way.x + way.y * way.y < zoneRadius * zoneRadius;
}

void FactorNotification::SetCircleShow(const Element<Image>* circle) {
    for (const auto* one : {&greencircle, &redcircle, &yellowcircle}) (*one)->SetActive(one == circle);
}

}  // namespace vobrk
