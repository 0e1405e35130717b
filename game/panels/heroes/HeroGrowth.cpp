/*
 * Draws how a hero has grown: stars, card slots, attribute points and the worn talent page. Show
 * draws it all from the role it is given, while the button handlers read the current role from
 * HeroScreen() when pressed, so they are set once in Awake and suit any hero. In the editor,
 * adding and resetting points changes the role directly and redraws it. Elsewhere both are
 * requests to the server. ShowPoint and ShowStar add animations on top of what Show has drawn.
 */
#include "game/panels/heroes/HeroGrowth.h"

#include "engine/ui/Animate.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/heroes/NewCharacterNotification.h"
#include "game/run/loadouts/HeroAttributes.h"
#include "game/run/loadouts/TalentUtil.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

constexpr float longestBar = 204;

// Half of Highest gives a bar of 102, and values above Highest get the full 204.
float BarOf(int value) {
    return longestBar * static_cast<float>(std::min(value, HeroAttributes::Highest)) /
           HeroAttributes::Highest;
}

void SetTip(Widget& button, const char* row, int index) {
    UIUtils::SetTipsBtn(button, [row, index] {
        return UIUtils::Tip{Utils::GetTranslationSafely("提示"),
                            UIUtils::FastGetBaseTxLocalizeConfigLocalize(row, index)};
    });
}

}  // namespace

void HeroGrowth::Awake() {
    for (int i = 0; i < attribute.Count(); i++) {
        SetTip(*attribute[i].tipsBtn, "BasePropertyIntroduce", i);
        attribute[i].addBtn->SetClick([this, i] { Add(i); });
    }
    SetTip(*propertyTipsBtn, "PropertyNumIntroduce", 0);
    SetTip(*starTipsBtn, "StarIntroduce", 0);
    UIUtils::FastSetTipsBtn(*cardTipsBtn, "卡牌介绍", "提示");
    resetPropertyBtn->SetClick([this] { Reset(); });
    talentPage->SetClick([] { HeroScreen().OnTapBtnClick(1, true); });
    // The request is built when the button is pressed, so it fits the role of that moment. A role
    // at level 2 asks for level 3.
    starLevelUpBtn->Buys<S2C_Powerup>([]() -> std::optional<C2S_Powerup> {
        const MyRoleData& role = HeroScreen().Role();
        C2S_Powerup request;
        request.role = role.role;
        request.power = role.roleLevel + 1;
        return request;
    });
}

void HeroGrowth::Show(const MyRoleData& role) {
    // At level 3 the first three stars are lit. A negative level lights none.
    for (int i = 0; i < star.Count(); i++)
        star[i].SetSprite(i < role.roleLevel ? "Signs/star" : "Signs/star_off");
    const int slots = MyRoleData::GetPropertyConfig(role)->CardCapacity;
    for (int i = 0; i < cardSlot.Count(); i++) {
        cardSlot[i].lockImage->SetActive(i >= slots);
        cardSlot[i].Root()->GetComponent<Widget>()->SetSprite(i < slots ? "Panels/slot_1" : "Panels/slot_0");
        // Removes the highlight that ShowStar may have left, so ShowStar has to run after Show for
        // its effect to be seen.
        cardSlot[i].opened->SetActive(false);
    }
    ShowNextStar(role);
    ShowAttributes(role);
    ShowTalents(role);
}

// The price of the next star, and what it brings.
void HeroGrowth::ShowNextStar(const MyRoleData& role) {
    const auto* next =
        Heroes::GetPropertyConfig(Heroes::characterNameIndexDic.at(role.role), role.roleLevel + 1);
    // There is no next row after the highest star, so `next` may be null and is tested here before
    // the lines below use it.
    const bool canRise = role.roleLevel >= 0 && next && !HeroScreen().isEditor;
    const int slots = MyRoleData::GetPropertyConfig(role)->CardCapacity;
    starLevelUpBtn->SetActive(canRise);
    starLevelUpBtnRed->SetActive(canRise && Utils::IsMoneyEnough(next->moneyType, next->UnlockNeedDiamond));
    nextPointsText->SetActive(canRise);
    // The plain count stands for a hero who can't rise. Otherwise it is replaced at the end.
    cardNumText->text = Text("{0}/{1}", slots, cardSlot.Count());
    if (!canRise) return;
    starLevelUpBtn->Show(next->moneyType, next->UnlockNeedDiamond, Utils::GetTranslationSafely("升星"));
    // A copy with one more star tells how many points the star brings, without touching the real
    // role. If 5 points could be added now and 8 after it, the text says 3.
    MyRoleData risen(role.ToRoleData());
    risen.roleLevel++;
    nextPointsText->text =
        Utils::FormatTerm("升星加点", risen.GetCanAddPropertyNum() - role.GetCanAddPropertyNum());
    cardNumText->text =
        Text("{0} <color=#9CF070>→ {1}</color>/{2}", slots, next->CardCapacity, cardSlot.Count());
}

// --- Attribute points

void HeroGrowth::ShowAttributes(const MyRoleData& role) {
    // A role with a negative level has no points to give, whatever its data says.
    const int left = role.roleLevel < 0 ? 0 : role.GetCanAddPropertyNum();
    propertyText->text = Utils::FormatTerm("剩余点数", left);
    resetPropertyBtn->SetActive(!role.myStrengthenIdList.empty());
    const PropertyConfigRow grown = role.GetPropertyRowWithStrengthen();
    for (int i = 0; i < attribute.Count(); i++) {
        Attribute& one = attribute[i];
        const int value = HeroAttributes::All[i].value(grown);
        const auto* point = PropertyStrengthenConfig::Instance->TryGet(HeroAttributes::PointOf(role.role, i));
        // `point` is null if the config has no such point for this hero and attribute. The gain is
        // looked up just when canAdd holds, as it reads through that pointer.
        const bool canAdd = left > 0 && value < HeroAttributes::Highest && point;
        const int gain = canAdd ? HeroAttributes::All[i].gain(*PropertyAdditionConfig::Instance->Get(
                                      point->PropertyAdditionConfig.at(0)))
                                : 0;
        one.numText->text = std::to_string(value);
        one.baseImage->SetActive(value > 0);
        one.baseImage->sizeDelta.x = BarOf(value);
        one.nextImage->SetActive(canAdd);
        // Both bars use the same scale, so the gain is the part by which this one is longer. It is
        // cut off at Highest.
        one.nextImage->sizeDelta.x = BarOf(value + gain);
        one.addText->text = canAdd ? Text("+{0}", gain) : "";
        one.addBtn->SetActive(canAdd);
    }
}

void HeroGrowth::Add(int index) {
    MyRoleData& role = HeroScreen().Role();
    C2S_AddPropertyPoint request;
    request.role = role.role;
    request.strengthenId = HeroAttributes::PointOf(role.role, index);
    // Outside the editor the role is left as it is here, and the server decides whether the point
    // is added.
    if (!HeroScreen().isEditor) return adding.Ask<S2C_AddPropertyPoint>(request);
    // The point has to be in the list before Show counts it, and ShowPoint then animates the new
    // number.
    role.myStrengthenIdList.push_back(request.strengthenId);
    Show(role);
    ShowPoint(request.strengthenId);
}

void HeroGrowth::Reset() {
    if (HeroScreen().isEditor) {
        HeroScreen().Role().myStrengthenIdList.clear();
        return Show(HeroScreen().Role());
    }
    // A reset in the editor has returned by now. Elsewhere it costs money, and the player is asked
    // first.
    const BaseSettingConfigRow& price = *BaseSettingConfig::Instance->Get("ResetPropertyPoint");
    UIUtils::ShowToastToBuy(
        price.Value3.at(0), price.Value4.at(0),
        [this, hero = std::string(HeroScreen().Role().role), here = Ref<SceneObject>(Root())] {
            // The question can outlast this screen, so `here` is tested before anything of `this`
            // is used. The hero's name was copied when the question was asked, so the reset goes
            // to that hero even if another is chosen meanwhile.
            if (!here) return;
            C2S_ResetPropertyPoint request;
            request.role = hero;
            resetting.Ask<S2C_ResetPropertyPoint>(request);
        },
        Utils::GetTranslationSafely("重置属性点"));
}

void HeroGrowth::ShowPoint(int strengthenId) {
    // Turns the point back into the place of its attribute. A negative result means there is
    // nothing to animate.
    const int index = HeroAttributes::Of(HeroScreen().Role().role, strengthenId);
    if (index >= 0) Animate::PunchScale(*attribute[index].numText.Object(), {0.6f, 0.6f}, 0.5f);
}

// --- Stars

void HeroGrowth::ShowStar(const MyRoleData& role) {
    // The level serves as an index for its star and for the level before it, so it has to lie
    // between 1 and the number of stars.
    if (role.roleLevel < 1 || role.roleLevel > star.Count()) return;
    Animate::Pop(*star[role.roleLevel - 1].Owner(), 0.6f);
    const int index = Heroes::characterNameIndexDic.at(role.role);
    const int before = Heroes::GetPropertyConfig(index, role.roleLevel - 1)->CardCapacity;
    const int now = Heroes::GetPropertyConfig(index, role.roleLevel)->CardCapacity;
    // Just the newly opened slots light up: from a capacity of 2 to 4 these are the slots at 2 and
    // 3. The upper limit guards against a capacity greater than the slots on the screen.
    for (int i = before; i < std::min(now, cardSlot.Count()); i++) {
        cardSlot[i].opened->SetActive(true);
        // The last fade ended at 0, so without this a second star would show no highlight.
        cardSlot[i].opened->alpha = 1;
        Animate::Fade(*cardSlot[i].opened.Object(), 0, 1.2f);
    }
    LogManager::LogEventToServer(30005, {"0", role.role, std::to_string(role.roleLevel)});
}

// --- Talents

void HeroGrowth::ShowTalents(const MyRoleData& role) {
    // MakePages fills in the talent pages, so it works on a copy and the given role stays
    // unchanged.
    MyRoleData shown(role.ToRoleData());
    TalentUtil::MakePages(shown);
    const auto& pages = shown.myTalentPageDataList;
    talentPage->SetActive(!pages.empty());
    if (pages.empty()) return;
    auto worn = std::ranges::find_if(pages, [](auto& page) { return page->isWear; });
    // If no page is worn, the first one is shown.
    const int place = worn == pages.end() ? 0 : static_cast<int>(worn - pages.begin());
    const TalentPageConfigRow& row = *pages[static_cast<size_t>(place)]->row;
    const int spent = pages[static_cast<size_t>(place)]->GetTotalLevel();
    // Levels spent out of all that could be spent: 12 spent with 3 more possible reads 12/15.
    talentNumTxt->text = Text("{0}/{1}", spent, spent + shown.GetTalentPageCanLevelUpNum(place));
    flowerImg->SetSprite(row.TalentSpritePath.at(1));
    talentNameTxt->text = row.Translate(row.Name_TxLocalize);
    talentIntroTxt->text = row.Translate(row.Introduce_TxLocalize);
}

}  // namespace vobrk
