#include <algorithm>

#include "game/account/relics/RelicsUtils.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/FilterRows.h"
#include "game/panels/relics/RelicList.h"
#include "game/panels/relics/RelicParts.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

// What can be drawn from each pool of relics, and how much of it the account has.
class RelicsDrawCollectNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct PoolTab : Elements {
        EL(Image, Icon);
        EL(Label, Text);
    };
    EL(Button, closeBtn);
    EL(Button, sortBtn);
    EL(Label, collectionProgressText);
    Rows<PoolTab> poolTab{*this, "poolTab"};
    RecyclingRows<RelicsItemGroup> relicList{*this, "relicList", "RelicsItemGroup"};
    EL(Label, emptyNotice);
    SubPanel<FilterRows> filter{*this, "filter"};

    void UpdateView() { UpdateRelicsScrollView(); }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        SetFilters();
        GetRelicsParentPool();
        sortBtn->SetClick([this] { filter->Show(); });
        AddListener(EventName::UserDataEvent::OnNewPackageAllPanelUpdate,
                    On(this, &RelicsDrawCollectNotification::UpdateView));
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        UpdateView();
    }
    void OnHide() override { filter->Hide(); }

private:
    using Ids = std::vector<std::string>;
    using Pool = RelicsPoolConfigRow;
    enum Question { Grouping, Order, Type, Rarity, Have };
    enum Group { ByRarity, BySet, ByType, ByDrop };

    void SetFilters() {
        std::vector<std::string> types{TextOf("AllSchool")};
        for (const auto& row : RelicsTypeConfig::Instance->rowList())
            types.push_back(row.Translate(row.Name_TxLocalize));
        const std::vector<std::vector<std::string>> choices{
            {TextOf("Rarity"), TextOf("Suit"), TextOf("School"), TextOf("Drop")},
            {TextOf("SortingUp"), TextOf("SortingDown")},
            types,
            {TextOf("AllRarity"), TextOf("Rarity1"), TextOf("Rarity2"), TextOf("Rarity3"), TextOf("Rarity4")},
            {TextOf("AllCard"), TextOf("Have"), TextOf("DontHave")}};
        std::vector<FilterRows::Question> questions;
        for (int i = 0; const auto& row : choices)
            questions.push_back({UIUtils::FastGetBaseTxLocalizeConfigLocalize("RelicsFiterType", i++), row});
        filter->Set(questions);
        Reset(ByRarity);
        filter->onChange = [this] { UpdateRelicsScrollView(true); };
        filter->resetBtn->SetClick([this] {
            Reset(ByRarity);
            UpdateRelicsScrollView(true);
        });
    }
    void Reset(Group group) {
        for (int i = 0; i < filter->question.Count(); i++) filter->question[i].tabs.ShowSelected(0);
        filter->question[Grouping].tabs.ShowSelected(group);
        filter->question[Order].tabs.ShowSelected(1);
    }

    void GetRelicsParentPool() {
        std::vector<const Pool*> pools;
        for (const Pool& row : RelicsPoolConfig::Instance->rowList()) {
            if (std::ranges::count(relicsParentPool, row.ParentPool) > 0) continue;
            relicsParentPool.push_back(row.ParentPool);
            pools.push_back(&row);
        }
        std::vector<Widget*> buttons;
        poolTab.Fill(pools, [&](PoolTab& tab, const Pool* pool, int) {
            tab.Text->text = Utils::GetTranslationSafely(pool->ParentPoolName);
            tab.Icon->SetSprite(pool->ParentPoolSprite.substr(0, pool->ParentPoolSprite.find(';')));
            buttons.push_back(tab.Root()->GetComponent<Widget>());
        });
        tabs.SetButtons(buttons);
        tabs.ShowSelected(0);
        tabs.onSelect = [this](int) {
            constexpr int fromElsewhere = -1;
            Reset(ParentPool() == fromElsewhere ? ByDrop : ByRarity);
            UpdateRelicsScrollView(true);
        };
    }
    int ParentPool() const {
        return relicsParentPool.empty() ? 0 : relicsParentPool.at(static_cast<size_t>(tabs.Selected()));
    }

    Ids GetRelicsList() const {
        constexpr int relic = 10;
        Ids relics;
        for (const Pool& row : RelicsPoolConfig::Instance->rowList()) {
            for (size_t i = 0; i < std::min(row.Type.size(), row.Config.size()); i++) {
                if (row.ParentPool == ParentPool() && row.Type[i] == relic &&
                    std::ranges::count(relics, row.Config[i]) == 0)
                    relics.push_back(row.Config[i]);
            }
        }
        return relics;
    }
    void SortRelicsList(Ids& relics) {
        const int type = filter->Chosen(Type), rarity = filter->Chosen(Rarity), have = filter->Chosen(Have);
        const int wantedType = type > 0 ? RelicsTypeConfig::Instance->GetAt(type - 1)->ID : 0;
        constexpr int owned = 1;
        std::erase_if(relics, [&](const std::string& id) {
            const RelicsConfigRow& row = *RelicsConfig::Instance->Get(id);
            return (type != 0 && row.RelicsTypeConfig != wantedType) ||
                   (rarity != 0 && row.Rarity != rarity) ||
                   (have != 0 && RelicsUtils::IsRelicsComplete(id) != (have == owned));
        });
        const int way = filter->Chosen(Order) == 0 ? 1 : -1;
        std::ranges::stable_sort(relics, {}, [&](const std::string& id) {
            return std::pair(way * RelicsConfig::Instance->Get(id)->Rarity,
                             !RelicsUtils::IsRelicsComplete(id));
        });
    }

    void UpdateRelicsScrollView(bool isAnother = false) {
        const auto [owned, total] = RelicsUtils::GetRelicsPoolCollectProgress(ParentPool());
        collectionProgressText->text = Utils::FormatTerm("收集进度", owned, total);
        Ids relics = GetRelicsList();
        SortRelicsList(relics);
        const int group = filter->Chosen(Grouping);
        auto lines = LinesOf(relics, [group](const RelicsConfigRow& row) -> std::string {
            return group == ByRarity ? std::to_string(row.Rarity)
                   : group == BySet  ? row.RelicsSetID
                   : group == ByType ? std::to_string(row.RelicsTypeConfig)
                                     : row.RelicsDropType;
        });
        emptyNotice->SetActive(lines.empty());
        relicList->SetActive(!lines.empty());
        const int count = static_cast<int>(lines.size());
        relicList.Fill(
            count,
            [group, lines = std::move(lines)](RelicsItemGroup& item, int index) {
                Fill(item, lines.at(static_cast<size_t>(index)), group);
            },
            isAnother);
    }

    static std::string TitleOf(const std::string& section, int group) {
        if (group == ByRarity) return TextOf("Rarity" + section);
        if (group == BySet) {
            const auto& set = *RelicsSetConfig::Instance->Get(section);
            return set.Translate(set.SetName_TxLocalize);
        }
        if (group == ByType) {
            const auto& type = *RelicsTypeConfig::Instance->Get(std::stoi(section));
            return type.Translate(type.Name_TxLocalize);
        }
        return Utils::GetTranslationSafely(RelicsDropTypeConfig::Instance->Get(section)->RelicsDropTypeName);
    }
    static void Fill(RelicsItemGroup& item, const RelicLine& line, int group) {
        item.titleObj->SetActive(line.IsTitle());
        item.titleText->text = TitleOf(line.section, group);
        item.descText->text = "";
        if (group == ByDrop)
            item.descText->text = Utils::GetTranslationSafely(
                RelicsDropTypeConfig::Instance->Get(line.section)->RelicsDropTypeIntro);
        item.relic.Fill(line.ids, [](RelicItem& relic, const std::string& id, int) {
            relic.ShowFace(RelicsUtils::All().at(id));
            relic.SetClick([id] { UIPanelManager::ShowPanel("RelicsInfomationPanel", id, false); });
        });
    }

    std::vector<int> relicsParentPool;
    Tabs tabs;
};

static const PanelClass<RelicsDrawCollectNotification> registered;

}  // namespace vobrk
