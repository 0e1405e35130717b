#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/ai/talks/BaseTalk.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/Later.h"
#include "game/session/lobby/LobbyTriggerManager.h"

namespace vobrk {

namespace {

// The player becomes the hero of this talk. A player who doesn't own that hero sees its page instead, and the
// talk goes on with the next step.
class ChangeHeroTalk : public BaseTalk {
public:
    void ReadFields(FieldReader& reader) override { ReadNeeded(reader, "characterName", characterName); }

protected:
    int OnTalk() override {
        if (UserDataManager::Instance()->GetRoleLevel(characterName) < 0) {
            UIUtils::OpenHero(characterName);
            return 0;
        }
        // The talk ends first, since neither of them will be there for its end.
        Later(0, [player = LifeRef(holder), npc = LifeRef(Npc().Holder()), hero = characterName] {
            auto* town = TriggerManager::GetInstance<LobbyTriggerManager>();
            if (!town || !player || !npc) return;
            player->talkController->EndAutoTalk();
            town->ChangePlayer(hero, *npc.Get());
        });
        return Wait;
    }

private:
    std::string characterName;
};
const Kinds<Task>::Of<ChangeHeroTalk> registered;

}  // namespace

}  // namespace vobrk
