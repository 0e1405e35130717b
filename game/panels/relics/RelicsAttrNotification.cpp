#include <algorithm>
#include <cmath>

#include "engine/ui/RecyclingRows.h"
#include "game/account/UserDataManager.h"
#include "game/account/relics/RelicsUtils.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// The sum of all effects of the account's relics and their sets.
class RelicsAttrNotification : public BaseUIPanel {
public:
    struct RelicsAttrItem : Elements {
        EL(Label, nameText);
        EL(Label, valueText);
    };
    struct RelicsItemGroup : Elements {
        EL(Box, titleObj);
        EL(Image, titleIcon);
        EL(Label, titleText);
        Rows<RelicsAttrItem> attr{*this, "attr"};
    };
    EL(Button, closeBtn);
    RecyclingRows<RelicsItemGroup> attrList{*this, "attrList", "RelicsAttrGroup"};

protected:
    void OnShow() override {
        BaseUIPanel::OnShow();
        UpdateRelicsScrollView();
    }
    void UpdateByReconnect() override { UpdateRelicsScrollView(); }

private:
    struct AttrData {
        std::string attrName;
        float attrNum;
        int propertySuffix, relicsEffectType;
    };
    struct Line {
        int relicsEffectType;
        std::vector<AttrData> attrData;  // empty: the type's title
    };
    using Sums = std::vector<AttrData>;  // one for each text, in the order of their first relics

    // The values are added up. Suffix and type are those of the last one.
    static void Add(Sums& sums, AttrData data) {
        auto known = std::ranges::find(sums, data.attrName, &AttrData::attrName);
        if (known == sums.end()) return sums.push_back(std::move(data));
        data.attrNum += known->attrNum;
        *known = std::move(data);
    }

    static Sums GetSums() {
        std::vector<const RelicsConfigRow*> relics;
        for (const auto& row : RelicsConfig::Instance->rowList()) relics.push_back(&row);
        std::ranges::stable_sort(relics, {}, &RelicsConfigRow::RelicsEffectType);
        Sums sums;
        std::vector<std::string> sets;
        for (const RelicsConfigRow* row : relics) {
            const auto relic = RelicsUtils::GetRelicsAttrInfo(row->RelicsID);
            Add(sums, {relic.text, relic.value, relic.suffix, row->RelicsEffectType});
            if (!row->RelicsSetID.empty() && std::ranges::count(sets, row->RelicsSetID) == 0)
                sets.push_back(row->RelicsSetID);
        }
        for (const std::string& set : sets) {
            for (auto& [text, given] : RelicsUtils::GetRelicsSetAttrInfo(set))
                Add(sums, {text, static_cast<float>(given.value), given.suffix, given.effectType});
        }
        return sums;
    }

    static std::vector<Line> GetLines() {
        constexpr size_t inALine = 2;
        const Sums sums = GetSums();
        std::vector<int> types;
        for (const AttrData& data : sums) {
            if (std::ranges::count(types, data.relicsEffectType) == 0) types.push_back(data.relicsEffectType);
        }
        std::vector<Line> lines;
        for (int type : types) {
            lines.push_back({type, {}});
            for (const AttrData& data : sums) {
                if (data.relicsEffectType != type) continue;
                const size_t count = lines.back().attrData.size();
                if (count == 0 || count == inALine) lines.push_back({type, {}});
                lines.back().attrData.push_back(data);
            }
        }
        return lines;
    }

    void UpdateRelicsScrollView() {
        auto lines = GetLines();
        const int count = static_cast<int>(lines.size());
        attrList.Fill(count, [lines = std::move(lines)](RelicsItemGroup& item, int index) {
            const Line& line = lines.at(static_cast<size_t>(index));
            const auto& icons = BaseSettingConfig::Instance->Get("RelicsEffectTypeIcon")->Value2;
            const auto icon = static_cast<size_t>(line.relicsEffectType);
            item.titleObj->SetActive(line.attrData.empty());
            item.titleText->text =
                Utils::GetTranslationSafely(Text("RelicsEffectType_{0}", line.relicsEffectType));
            if (icon < icons.size()) item.titleIcon->SetSprite(icons[icon]);
            item.attr.Fill(line.attrData, [](RelicsAttrItem& attr, const AttrData& data, int) {
                constexpr int percent = 2;
                attr.nameText->text = data.attrName;
                attr.valueText->text = Text("{0}{1}", std::nearbyint(data.attrNum * 100) / 100,
                                            data.propertySuffix == percent ? "%" : "");
                attr.valueText->alpha = data.attrNum == 0 ? 0.5f : 1;
            });
        });
    }
};

static const PanelClass<RelicsAttrNotification> registered;

}  // namespace vobrk
