#include "game/battle/rules/PropertyLimitManager.h"

#include "engine/base/Log.h"
#include "game/config/tables/Settings.h"
#include "game/core/Conversions.h"

namespace vobrk {

namespace {

FP Whole(int value) { return value; }
int AsItIs(int value) { return value; }

template <class T>
void Read(std::string_view name, T& limit, T (*convert)(int)) {
    if (const auto* row = BaseSettingConfig::Instance->TryGet(name)) {
        limit = convert(row->Value1);
    } else {
        Log::Error("不存在基础上限配置{0}", name);
    }
}

}  // namespace

void PropertyLimitManager::Init() {
#define READ(limit, convert) Read(#limit, limit, convert)
    READ(BulletScaleLimit, Utils::ToMilliFP);
    READ(CharacterScaleLimit, Utils::ToMilliFP);
    READ(DodgeLimit, AsItIs);
    READ(CriticalDamageMulLimit, AsItIs);
    READ(DamageMulLimit, AsItIs);
    READ(MoveSpeedLimit, Utils::ToMilliFP);
    READ(MoveSpeedLimitMin, Utils::ToMilliFP);
    READ(AttackIntervalLimit, Utils::ToMilliFP);
    READ(CoolingTimeReducePercentLimit, Utils::ToMilliFP);
    READ(ReduceReloadTimePercentLimit, AsItIs);
    READ(ReduceDamageLimit, Whole);
    READ(PercentDamageHPLimit, AsItIs);
    READ(LootLimit, AsItIs);
    READ(SafeLootLimit, AsItIs);
    READ(SafeLootPrivilegeLimit, AsItIs);
#undef READ
}

}  // namespace vobrk
