#include <algorithm>
#include <map>

#include "engine/ui/ScrollRect.h"
#include "game/config/tables/Relics.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

namespace {

constexpr int relic = 10;
constexpr const char* titles[] = {"绝世藏品", "传说藏品", "史诗藏品", "稀有藏品",
                                  "绝世碎片", "传说碎片", "史诗碎片", "稀有碎片"};

}  // namespace

// What can be drawn from a pool of relics: the relics, then their pieces, the rarest first, with the
// probability of each rarity.
class RelicsRulePanel : public BaseUIPanel {
public:
    struct RelicItem : Elements {
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
    };
    struct RelicsInfoItem : Elements {
        EL(Label, Type);
        EL(Label, Probability);
        Rows<RelicItem> relicItem{*this, "relicItem"};
    };
    EL(Button, closeBtn);
    EL(Label, ruleIntroduce);
    EL(ScrollRect, scrollRect);
    Rows<RelicsInfoItem> relicsInfoItem{*this, "relicsInfoItem"};

    void ShowWithParams(int pool) {
        constexpr int first = 11;
        const auto* row = RelicsPoolConfig::Instance->TryGet(pool);
        Fill(row ? *row : *RelicsPoolConfig::Instance->Get(first));
        Show();
        scrollRect->SetNormalizedPosition({0, 1});
    }

private:
    struct Kind {
        size_t place;
        bool isWhole;
        std::vector<const RelicsConfigRow*> relics;
    };

    void Fill(const RelicsPoolConfigRow& pool) {
        ruleIntroduce->text = pool.Translate(pool.RuleName);
        std::vector<Kind> kinds;
        for (size_t place = 0; place < std::size(titles); place++) {
            constexpr int rarities = 4;
            Kind kind{place, place < rarities, {}};
            const int rarity = rarities - static_cast<int>(place % rarities);
            for (size_t i = 0; i < pool.Config.size(); i++) {
                const RelicsConfigRow& row = *RelicsConfig::Instance->Get(pool.Config[i]);
                const bool isHere = !kind.isWhole || (i < pool.Type.size() && pool.Type[i] == relic);
                if (isHere && row.Rarity == rarity) kind.relics.push_back(&row);
            }
            if (!kind.relics.empty()) kinds.push_back(std::move(kind));
        }
        relicsInfoItem.Fill(kinds,
                            [&](RelicsInfoItem& item, const Kind& kind, int) { ShowKind(item, kind, pool); });
    }

    static void ShowKind(RelicsInfoItem& item, const Kind& kind, const RelicsPoolConfigRow& pool) {
        item.Type->text = Utils::GetTranslationSafely(titles[kind.place]);
        const bool isKnown = kind.place < pool.Probability.size();
        item.Probability->SetActive(isKnown);
        if (isKnown)
            item.Probability->text = Utils::GetTranslationSafely("基础概率") + pool.Probability[kind.place];
        item.relicItem.Fill(kind.relics, [&](RelicItem& one, const RelicsConfigRow* row, int) {
            const std::string id = row->RelicsID;
            kind.isWhole ? one.goodsItem->InitGoodsItem({relic, id})
                         : one.goodsItem->InitGoodsItem({row->MaterialConfig});
            one.goodsItem->SetClick([id, isWhole = kind.isWhole] {
                if (isWhole) UIPanelManager::ShowPanel("RelicsInfomationPanel", id, false);
            });
        });
    }
};

static const auto registered = PanelClass<RelicsRulePanel>().Sample(11);

}  // namespace vobrk
