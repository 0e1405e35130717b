// Triggers that only show something.
#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Routine.h"
#include "game/battle/Notices.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {

class ShowBannerAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::ShowBanner; }
    void Execute(BaseTrigger& trigger, PropertyHolder&) override {
        TriggerManager::ShowBanner(trigger.builderCreateSerializeData());
        trigger.Destroy();
    }
};
const Kinds<ITriggerAction>::Of<ShowBannerAction> banner;

class ShowPlayerTitleAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::ShowPlayerTitle; }
    void Execute(BaseTrigger&, PropertyHolder&) override { Raise(EventName::GameEvent::OnShowPlayerTitle); }
};
const Kinds<ITriggerAction>::Of<ShowPlayerTitleAction> playerTitle;

// Shows a line of the tutorial's guide.
class GuideAliceTalkAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::GuideAliceTalk; }
    void Execute(BaseTrigger& trigger, PropertyHolder&) override {
        const std::string head = trigger.FindValue(SerializeDataKey::GuideAliceTalkHeadIconPath),
                          content = trigger.FindValue(SerializeDataKey::GuideAliceTalkContent),
                          index = trigger.FindValue(SerializeDataKey::GuideAliceTalkIndex),
                          duration = trigger.FindValue(SerializeDataKey::GuideAliceTalkDuration);
        Later(Seconds(trigger.FindValue(SerializeDataKey::GuideAliceTalkDelay)), [=] {
            Notices::OpenPanel("GuideNotification",
                               Text("{0}\n{1}\n{2}\n{3}", head, content, index, duration));
        });
    }

    // Rounds to whole milliseconds, halves to the even one. A text that isn't a number gives 0.
    static FP Seconds(const std::string& text) try {
        const float seconds = BaseTypeTranslate::ToFloat(text);  // allowed: a level's text, read alike by all
        return Utils::ToMilliFP(FP::Round(FP::FromFloat(seconds * 1000)).AsInt());
    } catch (const std::exception&) {
        return 0;
    }
};
const Kinds<ITriggerAction>::Of<GuideAliceTalkAction> guideTalk;

}  // namespace

}  // namespace vobrk
