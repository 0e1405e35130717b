#include "game/battle/drops/GoldItem.h"
#include "game/config/tables/Drops.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

struct Soul : SoulItem {
    using SoulItem::HolderPickUp;
};

TEST_F(HudTest, APlayerWhoComesBackSeesTheEnergyOfTheMissedTicks) {
    int told = 0;
    const std::string event(EventName::GameEvent::OnCardPackageEnergyChange);
    const Delegate count = Listener<PropertyHolder*, bool>([&](PropertyHolder*, bool) { told++; });
    EventDispatcher::Instance().AddListener(event, count);
    MyLockvaneManager::SetReconnectState(true);
    Soul().HolderPickUp(*GoldConfig::Instance->Get("Soul"), *hero);
    MyLockvaneManager::SetReconnectState(false);
    EventDispatcher::Instance().RemoveListener(event, count);
    EXPECT_EQ(told, 1);
}

}  // namespace
