#include "game/level/talks/NPCTalker.h"

#include "engine/base/Kinds.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Talks.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

static const Kinds<Component>::Of<NPCTalker> registered;

// A value that the level sets counts more than the template's.
std::string NPCTalker::FindValue(std::string_view key) const {
    for (SerializeData* data : {static_cast<SerializeData*>(GetComponent<BuilderCreateSerializeData>()),
                                GetComponent<SerializeData>()}) {
        const std::string* value = data ? data->FindValue(key) : nullptr;
        if (value && !value->empty()) return *value;
    }
    return "";
}

void NPCTalker::OnSyncedStart() {
    const std::string row = FindValue(SerializeDataKey::NPCTalkConfigKey);
    if (!row.empty()) npcTalkConfigRow = NPCTalkConfig::Instance->Get(row);
    if (!canNotTalkingAnyMore) {
        const std::string tree = FindValue(SerializeDataKey::TalkAITreeKey);
        if (!tree.empty()) behaviorResource = BehaviorTreeAsset::Load(tree);
        if (propertyHolder) propertyHolder->InvincibleState(true);
        canNotTalkingAnyMore = FindValue(SerializeDataKey::CannotTalkKey) == "1";
    }
    if (auto* item = GetComponent<FastPhysicsItem>()) item->customData2 = this;
}

void NPCTalker::SetTalkTree(const std::string& talkTreePath) {
    behaviorResource = BehaviorTreeAsset::Load(talkTreePath);
    canNotTalkingAnyMore = false;
    CleanTalkData();
}

void NPCTalker::EnterTalk() {
    if (propertyHolder) propertyHolder->InvincibleState(true);
    exitTimer.Remove();
    _isTalking = true;
}

void NPCTalker::ExitTalk() {
    exitTimer.Set([this] { _isTalking = false; }, 1);
}

void NPCTalker::CleanTalkData() {
    talkTimeDic.clear();
    talkTimeDic2.clear();
    payDic.clear();
    talkedHolderList.clear();
    shopConfig.clear();
}

void NPCTalker::Serialize(CarriedData& dic) {
    using enum SerializeKey;
    if (PlayerDataSerializeUtil::CheckNeedSerialize(NPCTalker)) {
        dic[NPCTalker] = canNotTalkingAnyMore ? "1" : "";
    }
}

void NPCTalker::DeSerialize(const CarriedData& dic) {
    std::string data;
    if (PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey::NPCTalker, dic, data) && data == "1") {
        canNotTalkingAnyMore = true;
    }
}

void NPCTalker::ResetObj() {
    behaviorResource = nullptr;
    _isTalking = canNotTalkingAnyMore = isDontSerialize = false;
    npcTalkConfigRow = nullptr;
    exitTimer.Remove();
    CleanTalkData();
    talkNameDic.clear();
}

}  // namespace vobrk
