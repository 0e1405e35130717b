#include "game/panels/season/RelicShowcase.h"

#include "game/core/TextUtils.h"

namespace vobrk {

void RelicShowcase::Show() {
    leftBtn->SetClick([this] { Turn(-1); });
    rightBtn->SetClick([this] { Turn(1); });
    Turn(0);
}

void RelicShowcase::Turn(int by) {
    const SeasonConfigRow* row = SeasonSystemUtils::Row();
    Root()->SetActive(row && !row->BattlePassRelicsImg.empty());
    if (!Root()->IsActive()) return;
    const auto count = static_cast<int>(row->BattlePassRelicsImg.size());
    shown = (shown + by + count) % count;
    const auto place = static_cast<size_t>(shown);
    auto text = [&](const char* table, const std::vector<std::string>& names) {
        return Utils::GetTranslationSafely(Text("Config/{0}/{1}", table, names.at(place)));
    };
    relicsIcon->SetSprite(row->BattlePassRelicsImg[place]);
    relicsName->text = text("RelicsConfig", row->BattlePassRelicsName);
    describtion->text = text("SeasonConfig", row->BattlePassRelicsIntro);
    effectText->text = text("SeasonConfig", row->BattlePassRelicsEffect);
    page.Fill(row->BattlePassRelicsImg,
              [](Page& dot, const std::string&, int index) { dot.Select->SetActive(index == shown); });
}

}  // namespace vobrk
