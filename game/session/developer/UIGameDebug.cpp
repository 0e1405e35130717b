#include "engine/base/AsyncUpdate.h"
#include "engine/base/Kinds.h"
#include "engine/ui/Elements.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/core/SceneName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

// What the local player is and has, a line each.
class State {
public:
    explicit State(const PropertyHolder& hero) {
        const EquipmentManager& pack = *hero.equipmentManager;
        const CustomLockvaneManager& scene = *CustomLockvaneManager::instance();
        const RoomState& run = *RoomCustomDataManager::Instance();
        const int id = hero.owner->id;
        const BaseWeapon* weapon = pack.weapon.Get();
        const SkillHolder* skills = hero.skillController->skillHolder.get();
        Say("角色当前武器", weapon ? weapon->weaponRow->WeaponName : "");
        Say("角色当前技能", skills ? skills->row->Id : "");
        Say("角色金币", hero.money());
        Say("角色星星", hero.star());
        Say("角色天赋卡牌", Ids(pack.talentCardList));
        Say("角色自带卡牌", Ids(pack.baseCardList));
        Say("角色拥有卡牌", Ids(pack.pickUpCardList));
        Say("当前关卡", Text("Level：{0} Name：{1}", run.level, SceneName::current()));
        if (const auto* process = ProcessManager::Instance()) Say("统计信息", process->GetDebugCountDic());
        Say("单机模式", CustomLockvaneManager::IsSingleMode);
        Say("多线程", IsAsyncUpdate);
        Say("物理检测框架多线程", LvPhysics2D::IsLockvaneAsync);
        Say("卡牌适合组合", Ids(pack.cardSuitableList));
        Say("当前卡牌组合", Ids(pack.holderCardComboList));
        Say("当前卡包随机type", scene.GetRandomType());
        Say("基础卡包", Ids(scene.GetBaseCardPackage()));
        Say("随机卡包", Ids(scene.GetRandomCardPackage(id)));
        Say("当前随机卡包", Ids(scene.GetSelectRandomCardPackage(id)));
        std::vector<const CardConfigRow*> selected;
        for (int card : RoomState::Of(run.playerSelectedCardPackageCardDic, id))
            selected.push_back(CardConfig::Instance->GetAt(card));
        Say("当前已选卡牌", Ids(selected));
        Say("光辉因子", Join(scene.GetRoomCustomDataFactor(0), "  "));
        Say("恶魔因子", Join(scene.GetRoomCustomDataFactor(1), "  "));
        Say("激活卡牌", Ids(pack.cardPackageList));
        Say("宠物给角色增加的卡牌", Ids(pack.PetCardList));
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isPet) Say("宠物给自身增加的卡牌", Ids(holder->equipmentManager->PetCardList));
        }
        Say("多回合药水", Join(hero.bottleManager->DebugToString(), "  "));
        Say("角色当前带有Buff", Buffs(*hero.skillController->buffSkillContainer));
    }
    std::string text;

private:
    template <class Value>
    void Say(const char* what, const Value& value) {
        text += Text("{0}：{1}\n", what, value);
    }
    template <class List>
    static std::string Ids(const List& list) {
        std::vector<std::string> ids;
        for (auto& one : list) {
            if constexpr (requires { one->row; }) {
                ids.push_back(one->row->ID);
            } else {
                ids.push_back(one->ID);
            }
        }
        return Join(ids, "  ");
    }
    static std::string Buffs(const BuffSkillContainer& container) {
        std::map<std::string, int> counts;
        for (auto& buff : container.buffSkillDataList) counts[buff->buffSkillConfig]++;
        std::vector<std::string> buffs;
        for (auto& [id, count] : counts) buffs.push_back(count > 1 ? Text("{0} {1}层", id, count) : id);
        return Join(buffs, ";  ");
    }
};

}  // namespace

// In a battle: what the hero is made of, and the log.
class UIGameDebug : public Component, public Elements {
protected:
    void Awake() override {
        BindElements(Owner());
        debugBtn->AddClick([] {
            const PropertyHolder* hero = PropertyManager::LocalPlayer();
            if (hero) UINotificationUtil::ShowDebugLabelNotification("角色调试信息", State(*hero).text);
        });
        consoleBtn->AddClick([] { UINotificationUtil::ShowConsoleNotification(); });
    }

private:
    void Update() override { debugBtn->SetActive(bool{PropertyManager::Instance()->localPlayer}); }

    EL(Button, debugBtn);
    EL(Button, consoleBtn);
};

static const Kinds<Component>::Of<UIGameDebug> registered;

}  // namespace vobrk
