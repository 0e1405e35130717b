#include "game/panels/relics/RelicParts.h"

#include <cmath>
#include <map>

#include "engine/base/Text.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

void RelicStars::Show(int count) {
    for (int i = 0; i < star.Count(); i++) {
        star[i].SetSprite(i < count ? "Signs/star" : "Signs/star_off");
        star[i].alpha = i < count ? 1 : 0.3f;  // the dark sprite alone looks like a full star on paper
    }
}

std::string TextOf(const std::string& name) { return UIUtils::FastGetBaseTxLocalizeConfigLocalize(name, 0); }

std::string Abbreviated(int number) {
    constexpr int thousand = 1000, almostMillion = 999'500;
    if (number < thousand) return std::to_string(number);
    if (number < almostMillion) return Text("{0}K", std::lrint(number / 1000.0));
    return Text("{0:g}M", std::nearbyint(number / 100'000.0) / 10);
}

std::string NamesOf(const RelicPrices::Costs& costs) {
    std::map<int, int> sums;
    for (const RelicPrices::Cost& cost : costs) sums[cost.material] += cost.num;
    std::string names;
    for (auto [material, num] : sums) {
        const auto goods = UIUtils::FindGoods(material, "");
        if (!goods || num == 0) continue;
        if (!names.empty()) names += Utils::GetTranslationSafely("顿号");
        names += Utils::FormatTerm("{0}{1}个", goods->name, num);
    }
    return names;
}

void RelicMaterial::Show(int material, int have, int need, Look look) {
    const char* const onPaper[] = {"C62A1E", "2E6B8F", "8A5A16"};
    const char* const onDark[] = {"FF7A6C", "FFFFFF", "FFB546"};
    const bool isDark = numText->textColor.r > 0.5f;
    goodsItem->InitGoodsItem({material});
    goodsItem->numTxt->SetActive(false);
    goodsItem->SetTipsTextShowOrHide(look == CanBeMade);
    goodsItem->tipsTxt->text = Utils::GetTranslationSafely("可合成");
    numText->text = Text("<color=#{0}>{1}</color>/{2}", (isDark ? onDark : onPaper)[look], Abbreviated(have),
                         Abbreviated(need));
}

void RelicAmount::Set(int least, int most, int newValue) {
    if (!std::exchange(isHearing, true)) {
        slider->wholeNumbers = true;
        slider->onValueChanged.Add(
            Listener<float>([this](float wanted) { Take(static_cast<int>(std::lround(wanted))); }));
        decrease->SetClick([this] { slider->SetValue(static_cast<float>(value - 1)); });
        increase->SetClick([this] { slider->SetValue(static_cast<float>(value + 1)); });
        maxNum->SetClick([this] { slider->SetValue(slider->maxValue); });
    }
    slider->minValue = static_cast<float>(least);
    slider->maxValue = static_cast<float>(most);
    value = newValue;
    slider->SetValue(static_cast<float>(newValue));
    num->text = Text("{0}/{1}", value, most);
}

void RelicAmount::Take(int wanted) {
    const int allowed = allow ? allow(wanted) : wanted;
    if (allowed != wanted) return slider->SetValue(static_cast<float>(allowed));
    if (wanted == value) return;
    value = wanted;
    num->text = Text("{0}/{1}", value, static_cast<int>(slider->maxValue));
    if (onChange) onChange();
}

}  // namespace vobrk
