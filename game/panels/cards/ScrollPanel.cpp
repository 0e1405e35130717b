#include "game/panels/cards/ScrollPanel.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/Decks.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/Warn.h"
#include "game/words/NameRule.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<ScrollPanel> registered;

constexpr float foldSeconds = 0.3f;

// Another login may have changed the decks meanwhile.
const NewCardPageData* Find(int index) {
    const auto& decks = Decks::Owned().newCardPageDataList;
    return index >= 0 && index < std::ssize(decks) ? &decks[static_cast<size_t>(index)] : nullptr;
}

Decks::Cards CardsOf(const NewCardPageData& deck) {
    return {deck.newCardPackageConfig.begin(), deck.newCardPackageConfig.end()};
}

void SetHeight(Widget& box, float height) {
    if (box.sizeDelta.y == height) return;
    Tween::To<float>(
        &box, [&box] { return box.sizeDelta.y; }, [&box](float now) { box.sizeDelta.y = now; }, height,
        foldSeconds);
}

}  // namespace

void ScrollPanel::Awake() {
    BaseSubPanel::Awake();
    titleItem->SetActive(false);
}

void ScrollPanel::OnHide() { titleItem->Land(); }

void ScrollPanel::UpdateView() {
    if (curOpenIndex < 0) curOpenIndex = std::max(0, Decks::Owned().GetCurWearingPage());
    scrollbtn.Fill(Decks::Owned().newCardPageDataList,
                   [this](Scroll& item, const NewCardPageData& deck, int index) { Fill(item, deck, index); });
}

void ScrollPanel::Fill(Scroll& item, const NewCardPageData& deck, int index) {
    const Decks::Cards cards = CardsOf(deck);
    item.UpdateView(deck, index, cards);
    item.NumText->text = Text("{0}/{1}", cards.size(), PlayerNewCardPackageData::MaxPageCardNum());
    const bool isOpen = index == curOpenIndex;
    item.LightImg->SetActive(isOpen);
    constexpr float height = 64;
    SetHeight(*item.selectbtn, isOpen ? height : 0);
    deck.isWear || cards.empty() ? Utils::SetDark(*item.wear.Object())
                                 : Utils::SetDarkNormal(*item.wear.Object());
    item.SelectObj->SetClick([this, index] { OnClickScrollBtn(index); });
    item.edit->SetClick([this, index] { onEdit(index); });
    item.see->SetClick([this, index] { OnSeeBtnClick(index); });
    item.wear->SetClick([this, index] { OnWearBtnClick(index); });
    item.rename->SetClick([this, index] { OnNameBtnClick(index); });
}

void ScrollPanel::OnClickScrollBtn(int index) {
    curOpenIndex = index;
    UpdateView();
}

void ScrollPanel::OnSeeBtnClick(int index) {
    const NewCardPageData* deck = Find(index);
    if (!deck) return;
    const Decks::Cards cards = CardsOf(*deck);
    if (cards.empty()) return Toast("CardComboineNotice");
    UIPanelManager::ShowPanel("CardcombinationNotification", cards, Decks::Combos());
}

void ScrollPanel::OnWearBtnClick(int index) {
    const NewCardPageData* deck = Find(index);
    if (!deck) return;
    const auto cards = std::ssize(deck->newCardPackageConfig);
    if (cards == 0 || cards > PlayerNewCardPackageData::MaxPageCardNum())
        return Decks::Refuse("CardNumNotEnoughReason");
    if (deck->isWear) return Decks::Refuse("AlreadyWear");
    C2S_WearCardPage request;
    request.index = index;
    wearing.Ask<S2C_WearCardPage>(request);
}

void ScrollPanel::OnNameBtnClick(int index) {
    auto text = [](const char* term) { return UIUtils::FastGetBaseTxLocalizeConfigLocalize(term, 0); };
    auto confirm = [self = Ref<ScrollPanel>(this), index, text](const std::string& name) {
        if (name.empty() || !self) return;
        const NameFault fault = FaultInDeckName(name);
        if (fault != NameFault::None) {
            const char* why = fault == NameFault::Forbidden ? "IsSensitive" : "NameRules";
            return Warn(text(why));
        }
        C2S_ChangeCardPageName request;
        request.index = index;
        request.name = name;
        self->naming.Ask<S2C_ChangeCardPageName>(request);
        UINotificationUtil::HideNotification(UINotificationUtil::BaseInputFieldConfirmNotificationPath);
    };
    UINotificationUtil::ShowBaseInputFieldIntConfirmNotificaition(
        text("CardPageRename"), confirm, {},
        {.autoHideWhenConfirmBtnClick = false, .tips = text("RenameCardTips")});
}

// --- To the editor and back

Vector2 ScrollPanel::PlaceOfOpen() const {
    auto& rows = const_cast<ScrollPanel*>(this)->scrollbtn;
    if (curOpenIndex < 0 || curOpenIndex >= rows.Count()) return {};
    return rows[curOpenIndex].SelectObj.Object()->Position() - Owner()->Position();
}

void ScrollPanel::Return() {
    const NewCardPageData* deck = Find(curOpenIndex);
    if (!deck) return;
    titleItem->UpdateView(*deck, curOpenIndex, CardsOf(*deck));
    titleItem->SetActive(true);
    list->alpha = 0;
    list->interactable = false;
    titleItem->FlyTo(PlaceOfOpen(), [this] {
        titleItem->SetActive(false);
        Animate::Fade(*list.Object(), 1, 0.3f);
        list->interactable = true;
    });
}

}  // namespace vobrk
