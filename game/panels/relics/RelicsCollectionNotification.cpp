#include "game/panels/relics/RelicsCollectionNotification.h"

#include <algorithm>

#include "game/account/relics/RelicsUtils.h"
#include "game/config/tables/Materials.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/relics/RelicParts.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/goods/Goods.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

namespace {

using Panel = RelicsCollectionNotification;

const PanelClass<Panel> registered({},
                                   {{"GetFirstRelicsBtn", MethodOf<Panel>(&Panel::GetFirstRelicsBtn)},
                                    {"GuideCompleteRelics", MethodOf<Panel>(&Panel::GuideCompleteRelics)}});

enum Question { Order, Rarity };

void SetMark(Elements& item, SceneObject* picture, const std::string& node) {
    auto* mark = item.Root()->GetComponent<RedDot>();
    if (!mark) mark = item.Root()->AddComponent<RedDot>();
    mark->redDotImage = picture;
    mark->SetNode(node, false, true);
}

}  // namespace

void RelicsCollectionNotification::Awake() {
    BaseUIPanel::Awake();
    MakeTabs();
    SetFilters();
    sortBtn->SetClick([this] { filter->Show(); });
    attributeSummaryBtn->SetClick([] { UIPanelManager::ShowPanel("RelicsAttrNotification"); });
    oneKeyStarUpBtn->SetClick([this] { OnStarUpBtn(); });
    AddListener(EventName::UserDataEvent::OnNewPackageAllPanelUpdate,
                On(this, &RelicsCollectionNotification::UpdateView));
    OnReply<S2C_RelicsDatas>([this](const S2C_RelicsDatas& reply) {
        const bool wasAll = std::exchange(isStarringAll, false);
        if (reply.rtCode != ApiMessage::Success) return;
        UpdateView();
        if (wasAll) Toast("一键升星成功");
    });
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox& reply) {
        if (reply.rtCode == ApiMessage::Success) UpdateView();
    });
}

void RelicsCollectionNotification::OnShow() {
    BaseUIPanel::OnShow();
    isStarringAll = false;
    UpdateView();
}

void RelicsCollectionNotification::MakeTabs() {
    struct Kind {
        int id;
        std::string name, icon, mark;
    };
    RelicsUtils::All();  // this also creates their red marks
    std::vector<Kind> kinds;
    for (const auto& row : RelicsTypeConfig::Instance->rowList())
        kinds.push_back(
            {row.ID, row.Translate(row.Name_TxLocalize), row.IconPath, Text("RelicsCollection_{0}", row.ID)});
    kinds.push_back({pieces, Utils::GetTranslationSafely("遗物碎片"), "Relics/CollectionTypeIcon_11",
                     "RelicsCollection_Pieces"});
    kinds.push_back({sets, TextOf("Suit"), "Relics/CollectionTypeIcon_12", "RelicsCollection_Set"});
    std::vector<Widget*> buttons;
    relicsTab.Fill(kinds, [&](RelicsTab& tab, const Kind& kind, int) {
        tabIds.push_back(kind.id);
        tab.Text->text = kind.name;
        tab.Icon->SetSprite(kind.icon);
        SetMark(tab, tab.redImg.Object(), kind.mark);
        buttons.push_back(tab.Root()->GetComponent<Widget>());
    });
    tabs.SetButtons(buttons);
    tabs.ShowSelected(0);
    tabs.onSelect = [this](int) { UpdateRelicsScrollView(true); };
}

void RelicsCollectionNotification::SetFilters() {
    filter->Set({{TextOf("FilterType6"), {TextOf("SortingUp"), TextOf("SortingDown")}},
                 {TextOf("FilterType2"),
                  {TextOf("AllRarity"), TextOf("Rarity1"), TextOf("Rarity2"), TextOf("Rarity3"),
                   TextOf("Rarity4")}}});
    auto reset = [this] {
        filter->question[Order].tabs.ShowSelected(1);
        filter->question[Rarity].tabs.ShowSelected(0);
    };
    reset();
    filter->onChange = [this] { UpdateRelicsScrollView(true); };
    filter->resetBtn->SetClick([this, reset] {
        reset();
        UpdateRelicsScrollView(true);
    });
}

// --- The list

void RelicsCollectionNotification::UpdateRelicsScrollView(bool isAnother) {
    const int tab = Tab();
    curRelicsList = GetRelicsList();
    attributeSummaryBtn->SetActive(!curRelicsList.empty());
    SortRelicsList(curRelicsList);
    const auto [owned, total] = RelicsUtils::GetRelicsTypeCollectProgress(tab);
    collectionProgressText->text = tab > 0 ? Utils::FormatTerm("收集进度", owned, total) : " ";
    relicList->SetActive(tab != pieces);
    piecesList->SetActive(tab == pieces);
    tab == pieces ? ShowPieces() : ShowRelics(isAnother);
    RedDotManager::UpdateNode("LobbyUI_Relics");  // pieces come from many places, so nobody else reports them
}

RelicsCollectionNotification::Ids RelicsCollectionNotification::GetRelicsList() const {
    const int tab = Tab();
    Ids relics;
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        const MyRelicsData& relic = RelicsUtils::All().at(row.RelicsID);
        const bool isHere = tab == sets     ? true
                            : tab == pieces ? relic.Pieces() > 0 && !relic.complete
                                            : relic.complete || relic.CanComplete();
        if (isHere) relics.push_back(row.RelicsID);
    }
    return relics;
}

void RelicsCollectionNotification::SortRelicsList(Ids& relics) {
    const int tab = Tab(), rarity = filter->Chosen(Rarity);
    const bool isRising = filter->Chosen(Order) == 0;
    std::erase_if(relics, [&](const std::string& id) {
        const RelicsConfigRow& row = *RelicsConfig::Instance->Get(id);
        return (rarity != 0 && row.Rarity != rarity) || (tab > 0 && row.RelicsTypeConfig != tab) ||
               (tab == sets && row.RelicsSetID.empty());
    });
    std::ranges::stable_sort(relics, {}, [&](const std::string& id) {
        const MyRelicsData& relic = RelicsUtils::All().at(id);
        const int order = isRising ? relic.relicsRow->Rarity : -relic.relicsRow->Rarity;
        return tab == pieces ? std::tuple(!relic.CanComplete(), order, -relic.Pieces())
                             : std::tuple(false, order, 0);
    });
}

void RelicsCollectionNotification::ShowPieces() {
    emptyNotice->SetActive(curRelicsList.empty());
    emptyNotice->text = Utils::GetTranslationSafely("还没有遗物碎片");
    oneKeyStarUpBtn->SetActive(false);
    piecesList->SetActive(!curRelicsList.empty());
    piecesList.Fill(static_cast<int>(curRelicsList.size()), [this](PiecesItem& item, int index) {
        const std::string id = curRelicsList.at(static_cast<size_t>(index));
        const MyRelicsData& relic = RelicsUtils::All().at(id);
        const RelicsConfigRow& row = *relic.relicsRow;
        item.Root()->GetComponent<Widget>()->SetSprite(Text("Panels/slot_{0}", row.Rarity));
        item.iconImage->SetSprite(row.UISpriteBig);
        item.countText->text = Text("<color=#{0}>{1}</color>/{2}", relic.CanComplete() ? "FFB546" : "FFB8AE",
                                    relic.Pieces(), row.NeedPieces);
        SetMark(item, item.redImg.Object(), "RelicsPieces_" + id);
        UIUtils::SetItemTipsBtn(*item.Root()->GetComponent<Widget>(), row.MaterialConfig, "", false);
        item.SetClick([this, id] {
            if (RelicsUtils::All().at(id).CanComplete()) AskToComplete(id);
        });
    });
}

void RelicsCollectionNotification::ShowRelics(bool isAnother) {
    canStarUpRelicsList.clear();
    for (const std::string& id : curRelicsList) {
        const MyRelicsData& relic = RelicsUtils::All().at(id);
        if (relic.star < RelicPrices::starsToAwake && relic.CanUpStar()) canStarUpRelicsList.push_back(id);
    }
    oneKeyStarUpBtn->SetActive(!canStarUpRelicsList.empty());
    const bool bySet = Tab() == sets;
    auto lines = LinesOf(curRelicsList, [bySet](const RelicsConfigRow& row) {
        return bySet ? row.RelicsSetID : std::to_string(row.Rarity);
    });
    emptyNotice->SetActive(lines.empty());
    emptyNotice->text = Utils::GetTranslationSafely("还没有藏品");
    relicList->SetActive(!lines.empty());
    const int count = static_cast<int>(lines.size());
    relicList.Fill(
        count,
        [this, lines = std::move(lines)](RelicsItemGroup& item, int index) {
            Fill(item, lines.at(static_cast<size_t>(index)));
        },
        isAnother);
}

void RelicsCollectionNotification::Fill(RelicsItemGroup& item, const RelicLine& line) {
    item.titleObj->SetActive(line.IsTitle());
    item.descText->text = "";
    if (const auto* set = RelicsSetConfig::Instance->TryGet(line.section)) {
        item.titleText->text = set->Translate(set->SetName_TxLocalize);
    } else {
        item.titleText->text = TextOf("Rarity" + line.section);
    }
    item.relic.Fill(line.ids, [this](RelicItem& relic, const std::string& id, int) {
        relic.Show(RelicsUtils::All().at(id));
        relic.SetClick([this, id] { OnRelic(id); });
    });
}

// --- Presses on relics

void RelicsCollectionNotification::OnRelic(const std::string& id) {
    RelicsUtils::All().at(id).CanComplete() ? AskToComplete(id)
                                            : UIPanelManager::ShowPanel("RelicsInfomationPanel", id, true);
}

void RelicsCollectionNotification::AskToComplete(const std::string& id) {
    const RelicsConfigRow& row = *RelicsConfig::Instance->Get(id);
    const MaterialConfigRow& piece = *MaterialConfig::Instance->Get(row.MaterialConfig);
    Confirm(Utils::FormatTerm("遗物碎片消耗", row.NeedPieces, piece.Translate(piece.Name_TxLocalize)),
            [self = Ref<RelicsCollectionNotification>(this), id] {
                if (self) self->Complete(id);
            });
}

void RelicsCollectionNotification::Complete(const std::string& id) {
    C2S_RelicsComplete request;
    request.relicsID = id;
    completing.Ask<S2C_RelicsDatas>(request);
}

void RelicsCollectionNotification::OnStarUpBtn() {
    if (canStarUpRelicsList.empty()) return;
    Confirm("是否一键升星该分类下面所有可升星的藏品", [self = Ref<RelicsCollectionNotification>(this)] {
        if (!self || self->raising || self->canStarUpRelicsList.empty()) return;
        C2S_RelicsLevelUp request;
        request.isStar = 1;
        for (const std::string& id : self->canStarUpRelicsList) request.relicsID.push_back(id);
        self->isStarringAll = true;
        self->raising.Ask<S2C_RelicsDatas>(request);
    });
}

// --- For lessons

SceneObject* RelicsCollectionNotification::GetFirstRelicsBtn() {
    constexpr int belowTheFirstTitle = 1;
    RelicsItemGroup* line = relicList.Shown(belowTheFirstTitle);
    return line && line->relic.Count() > 0 ? line->relic[0].Root() : nullptr;
}

void RelicsCollectionNotification::GuideCompleteRelics() {
    if (!curRelicsList.empty()) Complete(curRelicsList[0]);
}

}  // namespace vobrk
