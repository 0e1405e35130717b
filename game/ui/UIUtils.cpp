#include "game/ui/UIUtils.h"

#include "engine/ui/MyDropdown.h"
#include "engine/view/Sprite.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Texts.h"
#include "game/core/AudioClipManager.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

void UIUtils::SetTipsBtn(Widget& btn, std::function<Tip()> tip, TipsPosition tipsPosition,
                         TipsAlign tipsAlign) {
    btn.catchesPointer = true;
    for (Listeners* all : {&btn.onDown, &btn.onUp, &btn.onExit}) all->Clear();
    btn.onDown.Add(Listener<PointerEvent>([=, button = btn.Owner()](auto&) {
        const Tip shown = tip();
        UIPanelManager::ShowTips(button, shown.title, shown.content, tipsPosition, tipsAlign,
                                 TipsCloseType::CustomClose);
    }));
    const auto hide = Listener<PointerEvent>([](auto&) { UIPanelManager::HidePanel("TipsNotification"); });
    btn.onUp.Add(hide);
    btn.onExit.Add(hide);
}

void UIUtils::FastSetTipsBtn(Widget& btn, const std::string& contentLocalizeKey,
                             const std::string& tipsTitleLocalizeKey, TipsPosition tipsPosition,
                             TipsAlign tipsAlign) {
    auto tip = [=] {
        return Tip{Utils::GetTranslationSafely(tipsTitleLocalizeKey),
                   Utils::GetTranslationSafely(contentLocalizeKey)};
    };
    SetTipsBtn(btn, tip, tipsPosition, tipsAlign);
}

std::string UIUtils::FastGetBaseTxLocalizeConfigLocalize(const std::string& config, int index) {
    auto* row = BaseTxLocalizeConfig::Instance->Get(config);
    return row->Translate(row->value1_TxLocalize.at(index));
}

void UIUtils::PlaySound(const std::string& config) {
    auto* row = BaseSettingConfig::Instance->Get(config);
    if (!row->Value2.empty()) AudioClipManager::PlayEffectSound(row->Value2[0]);
}

void UIUtils::UpdateToggleBtn(Widget& image, bool isOn, const std::string& atlasName) {
    const std::string now = image.sprite ? image.sprite->name : "";
    image.SetSprite(atlasName + "/" + now.substr(0, now.rfind('_') + 1) + (isOn ? "1" : "0"));
}

void UIUtils::FastSetMyDropDownImage(MyDropdown& dropdown, Widget& image, const std::string& showSprite,
                                     const std::string& hideSprite) {
    auto show = [&image](const std::string& path) {
        return Listener<SceneObject*>([&image, path](SceneObject*) { image.SetSprite(path); });
    };
    dropdown.onCreateBlocker.Add(show(showSprite));
    dropdown.onDestroyBlocker.Add(show(hideSprite));
}

}  // namespace vobrk
