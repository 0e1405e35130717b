#include "game/panels/relics/RelicList.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/tables/Relics.h"

namespace vobrk {

void RelicItem::ShowFace(const MyRelicsData& relic) {
    const RelicsConfigRow& row = *relic.relicsRow;
    Root()->GetComponent<Widget>()->SetSprite(Text("Panels/card_{0}", row.Rarity));
    iconImage->SetSprite(row.UISpriteBig);
    nameText->text = row.Translate(row.Name_TxLocalize);
    canvasGroup->alpha = relic.complete ? 1 : 0.5f;
    for (SceneObject* mark : {starContainer.Object(), awakenedMark.Object(), levelText.Object(),
                              upgradeBadge.Object(), assembleMark.Object(), badge.Object()})
        mark->SetActive(false);
}

void RelicItem::Show(const MyRelicsData& relic) {
    ShowFace(relic);
    const bool isAwake = relic.star >= RelicPrices::mostStars;
    awakenedMark->SetActive(isAwake);
    starContainer->SetActive(!isAwake);
    for (int i = 0; i < star.Count(); i++)
        star[i].SetSprite(i < relic.star ? "Signs/star" : "Signs/star_off");
    levelText->SetActive(relic.level > 0);
    levelText->text = Text("+{0}", relic.level);
    upgradeBadge->SetActive(relic.CanEnhance());
    assembleMark->SetActive(relic.CanComplete());
    badge->SetActive(relic.CanUpStar());
}

std::vector<RelicLine> LinesOf(const std::vector<std::string>& relics, const SectionOf& sectionOf) {
    constexpr size_t inALine = 6;
    std::vector<std::pair<std::string, std::vector<std::string>>> sections;
    for (const std::string& id : relics) {
        const std::string section = sectionOf(*RelicsConfig::Instance->Get(id));
        if (section.empty()) continue;
        auto found = std::ranges::find(sections, section, [](auto& one) { return one.first; });
        if (found == sections.end()) found = sections.insert(found, {section, {}});
        found->second.push_back(id);
    }
    std::vector<RelicLine> lines;
    for (auto& [section, ids] : sections) {
        lines.push_back({section, {}});
        for (const std::string& id : ids) {
            if (lines.back().IsTitle() || lines.back().ids.size() == inALine) lines.push_back({section, {}});
            lines.back().ids.push_back(id);
        }
    }
    return lines;
}

}  // namespace vobrk
