#include "engine/assets/AssetPackage.h"
#include "game/account/TownPlaces.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/level/flow/Later.h"
#include "game/level/talks/NPCTalker.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {

namespace {

using Event = EventName::GameEvent;

// What the account hasn't got to yet isn't on the town's map: its people put the player off, its doors are
// shut.
class ClosedPlaces : public Component {
    void Awake() override {
        EventDispatcher& events = EventDispatcher::Instance();
        events.AddListener(Event::OnCharacterCreate, On(this, &ClosedPlaces::OnCharacterCreate));
        events.AddListener(Event::OnMiniMapItemRegsiter, On(this, &ClosedPlaces::OnMiniMapItemRegsiter));
    }

    static const TownPlace* Closed(const IMiniMapItem& item) {
        const TownPlace* place = TownPlace::Of(item.GetMiniMapSprite());
        return place && !place->IsOpen() ? place : nullptr;
    }

    // Once all that belongs to them has started.
    void OnCharacterCreate(PropertyHolder* person) {
        const TownPlace* place = Closed(*person);
        if (!place) return;
        person->miniMapShowType = MiniMapShowType::Hide;
        if (!AssetPackage::Default().ContainsLocation(place->closedTalk)) return;
        Later(0, [person = LifeRef(person), talk = std::string(place->closedTalk)] {
            if (person && person->npcTalker) person->npcTalker->SetTalkTree(talk);
        });
    }
    void OnMiniMapItemRegsiter(IMiniMapItem* item) {
        auto* door = dynamic_cast<BaseTrigger*>(item);
        if (!door || !Closed(*door)) return;
        Later(0, [door = LifeRef(door)] {
            if (door) door->SetTriggerEnable(false);
        });
    }
};
const Kinds<Component>::Of<ClosedPlaces> registered;

struct OfTown : SceneCompanion {
    void Awake(CustomLockvaneManager& lead) override {
        if (SceneName::IsLobby()) lead.Owner()->AddComponent<ClosedPlaces>();
    }
};
const Kinds<SceneCompanion>::Of<OfTown> companion;

}  // namespace

}  // namespace vobrk
