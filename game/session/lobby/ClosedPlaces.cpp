#include "game/account/TownPlaces.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/level/talks/NPCTalker.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

namespace {

using Event = EventName::GameEvent;

// Places that the account hasn't unlocked yet aren't on the town's map. Their people put the player off, and
// their doors are shut. A promotion opens them, or the next login, since the answer to a promotion may be
// lost.
class ClosedPlaces : public Component {
    void Awake() override {
        EventDispatcher& events = EventDispatcher::Instance();
        events.AddListener(Event::OnCharacterCreate, On(this, &ClosedPlaces::OnCharacterCreate));
        events.AddListener(Event::OnMiniMapItemRegsiter, On(this, &ClosedPlaces::OnMiniMapItemRegsiter));
        for (std::string_view news : {Event::OnHunterLevelUp, EventName::UserDataEvent::OnS2CLogin})
            events.AddListener(news, On(this, &ClosedPlaces::OnHunterLevelUp));
    }

    static const TownPlace* Closed(const IMiniMapItem& item) {
        const TownPlace* place = TownPlace::Of(item.GetMiniMapSprite());
        return place && !place->IsOpen() ? place : nullptr;
    }

    // Waits until all parts of the person have started.
    void OnCharacterCreate(PropertyHolder* person) {
        const TownPlace* place = Closed(*person);
        if (!place) return;
        person->miniMapShowType = MiniMapShowType::Hide;
        Later(0, [this, place, person = LifeRef(person)] {
            auto* talker = person ? dynamic_cast<NPCTalker*>(person->npcTalker) : nullptr;
            if (!talker) return;
            closed.push_back({place, [person, own = talker->behaviorResource] {
                                  if (!person) return;
                                  person->miniMapShowType = MiniMapShowType::AlwaysShow;
                                  static_cast<NPCTalker&>(*person->npcTalker).behaviorResource = own;
                                  IMiniMapItem* mark = person.Get();  // something may wait there
                                  Raise(Event::OnMiniMapItemRemove, mark);
                                  Raise(Event::OnMiniMapItemRegsiter, mark);
                              }});
            if (!place->closedTalk.empty()) talker->SetTalkTree(std::string(place->closedTalk));
        });
    }
    void OnMiniMapItemRegsiter(IMiniMapItem* item) {
        auto* door = dynamic_cast<BaseTrigger*>(item);
        const TownPlace* place = door ? Closed(*door) : nullptr;
        if (!place) return;
        Later(0, [this, place, door = LifeRef(door)] {
            if (!door) return;
            door->SetTriggerEnable(false);
            closed.push_back({place, [door] {
                                  if (door) door->SetTriggerEnable(true);
                              }});
        });
    }
    void OnHunterLevelUp() {
        if (closed.empty()) return;  // or the town hasn't begun
        MyLockvaneManager::EnterTick([this] {
            std::erase_if(closed, [](const ClosedPlace& one) {
                if (one.place->IsOpen()) one.open();
                return one.place->IsOpen();
            });
        });
    }

    struct ClosedPlace {
        const TownPlace* place;
        std::function<void()> open;
    };
    std::vector<ClosedPlace> closed;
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
