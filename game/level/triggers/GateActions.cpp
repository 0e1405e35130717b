#include "game/level/triggers/GateActions.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "engine/world/SerializeData.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/drops/DropPlaces.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Drops.h"
#include "game/core/AudioClipManager.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

const Kinds<ITriggerAction>::Of<CreateWarpGateAction> crystals;
const Kinds<ITriggerAction>::Of<SpecialCreateWarpGateAction> switches;
const Kinds<ITriggerAction>::Of<SurviveAction> survival;

constexpr LvVector2 gateSize{2, 2};

void ShowBanner(BannerColor color, const std::string& text, const std::string& sound = "") {
    Raise(EventName::GameEvent::OnShowBanner, int(color), text, sound);
}

// A switch with the value "1" must be on, any other one off.
bool IsRight(BaseTrigger& trigger) {
    auto* toggle = dynamic_cast<SwitchTrigger*>(&trigger);
    const bool isOn = toggle && toggle->isOn;
    return isOn == (trigger.FindValue(SerializeDataKey::IntKey) == "1");
}

// Counts the waves of a survival. All monsters that come in the same tick belong to one wave.
struct Waves {
    int wave = 1, left = -1, lastTick = 0;

    void OnMore() {
        if (LockvaneManager::Ticks() <= lastTick) return;
        lastTick = LockvaneManager::Ticks();
        ShowBanner(BannerColor::Red, Utils::FormatTerm("生存波次", wave++));
        if (left != -1) Raise(EventName::GameEvent::OnSurviveCount, --left);
    }
};

}  // namespace

void CreateWarpGateAction::RegisterTrigger(BaseTrigger&) { triggerNum++; }

void CreateWarpGateAction::Execute(BaseTrigger&, PropertyHolder& holder) {
    if (++triggeredNum == triggerNum) TriggerManager::CreateWarpGate(holder.pos(), gateSize, false);
    Raise(EventName::GameEvent::OnUpdateMission);
    CountedEvent::TriggerCrystal.Raise();
}

void SpecialCreateWarpGateAction::RegisterTrigger(BaseTrigger& trigger) {
    if (trigger.FindValue(SerializeDataKey::IntKey) == "1") triggerNum++;
    if (specialCreateWarpGateRewardTime != 0) return;
    const std::string time = SceneSerializeData::Value(SerializeDataKey::RewardTimeKey);
    if (time.empty()) Log::Error("请在SceneSerializeData配置RewardTime，规定时间内解密奖励，单位毫秒");
    specialCreateWarpGateRewardTime =
        time.empty() ? FP(1000) : LockvaneManager::Time() + Utils::ToMilliFP(BaseTypeTranslate::ToInt(time));
    Later(specialCreateWarpGateRewardTime - LockvaneManager::Time(),
          [level = Ref(TriggerManager::instance()), place = trigger.lvTransform2D()->position()] {
              if (level)
                  level->GetAction<SpecialCreateWarpGateAction>().SpecialCreateWarpGate(nullptr, place);
          });
}

void SpecialCreateWarpGateAction::Execute(BaseTrigger& trigger, PropertyHolder& holder) {
    triggeredNum += IsRight(trigger) ? 1 : -1;
    if (IsRight(trigger) && triggeredNum == triggerNum) SpecialCreateWarpGate(&holder, holder.pos());
}

void SpecialCreateWarpGateAction::SpecialCreateWarpGate(PropertyHolder* holder, const LvVector2& place) {
    auto* named = SceneSerializeData::Instance()->FindObj<LvFollowTransform2D>("WarpGatePos");
    if (!named) Log::Error("没有设置传送门生成位置");
    TriggerManager::CreateWarpGate(named ? named->position() : place, gateSize, false);
    if (holder && LockvaneManager::Time() < specialCreateWarpGateRewardTime) {
        specialCreateWarpGateRewardTime = 0;
        Reward(*holder);
    }
    Raise(EventName::GameEvent::OnUpdateMission);
}

void SpecialCreateWarpGateAction::Reward(PropertyHolder& holder) {
    const std::string treasure = SceneSerializeData::Value(SerializeDataKey::RewardTreasureKey);
    if (treasure.empty()) return Log::Error("没有配置解密奖励");
    const TreasureConfigRow* row = TreasureConfig::Instance->Get(treasure);
    const LvVector2 from = holder.pos();
    Utils::GetItemPositionFromTreasure(from, 1, [=](const std::vector<LvVector2>& places) {
        if (!places.empty()) Utils::ItemFlyTo(Utils::CreateTreasure(*row, places[0]), from, 1);
    });
    CountedEvent::SpecialTriggerReward.Raise();
}

void SurviveAction::Execute(BaseTrigger& trigger, PropertyHolder&) {
    isSurvive = true;
    BuilderCreateSerializeData* data = trigger.builderCreateSerializeData();
    TriggerManager::HandleCreateAndDestroyObj(data);
    const std::string* music = data ? data->FindValue(SerializeDataKey::SurviveBGM) : nullptr;
    if (!music || !music->empty()) AudioClipManager::PlayBGM(music ? *music : "Survive", true);

    const std::string type = trigger.FindValue(SerializeDataKey::SurviveTypeKey);
    if (type.empty() || type == "0") return HoldOut(trigger);
    DefeatWaves(trigger);
}

void SurviveAction::HoldOut(BaseTrigger& trigger) {
    const FP time =
        Utils::ToMilliFP(BaseTypeTranslate::ToInt(trigger.FindValue(SerializeDataKey::LastTimeKey)));
    Later(time, [place = trigger.lvTransform2D()->position()] {
        AudioClipManager::PauseBGM();
        ShowBanner(BannerColor::Green, "Victory");
        TriggerManager::CreateWarpGate(place, false);
    });
    ShowBanner(BannerColor::Yellow, "Warning", "Room/warning");
    Raise(EventName::GameEvent::OnSurviveCountDown,
          (LockvaneManager::Time() + time).AsFloat());  // allowed: for the screen
}

void SurviveAction::DefeatWaves(BaseTrigger& trigger) {
    BuilderCreateSerializeData* data = trigger.builderCreateSerializeData();
    const auto objects =
        data ? data->FindObjArray<SceneObject>(SerializeDataKey::CreateObjKey) : std::vector<SceneObject*>();
    if (objects.empty()) return Log::Error("生存触发器消灭模式，没有配置生成物体");

    Waves waves;
    const std::string count = trigger.FindValue(SerializeDataKey::SurviveCountKey);
    if (count.empty()) {
        Log::Error("生成模式消灭模式没有配置总波次");
    } else {
        waves.left = BaseTypeTranslate::ToInt(count);
    }
    auto group = std::make_unique<CheckObjDestroy>([](const LvVector2& lastDestroyPos) {
        AudioClipManager::PauseBGM();
        ShowBanner(BannerColor::Green, "Victory");
        TriggerManager::CreateWarpGate(lastDestroyPos, false);
        Raise(EventName::GameEvent::OnSurviveCountVictory);
    });
    group->AddObjects(objects);
    group->onAddCheckDestroyObj = [waves](IListenDestroy&) mutable { waves.OnMore(); };
    groups.push_back(std::move(group));
}

}  // namespace vobrk
