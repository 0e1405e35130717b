#pragma once
#include "game/battle/control/BaseAIController.h"
#include "game/level/talks/NPCTalker.h"

namespace vobrk {

// Lets a player talk. A player who stands next to somebody hears a greeting and can still walk away. The
// first answer begins the talk, and from then on the player stands still until it is over.
class BaseTalkController : public GameBehaviour, public ITalker {
public:
    bool isEnterTalk() const override { return _isEnterTalk; }
    NPCTalker* npcTalker() const override { return curTalker.Get(); }
    bool IsTalk(FastPhysicsItem* item) const override;
    void Talk(FastPhysicsItem*) override {}
    void AutoTalk(FastPhysicsItem* item) override;
    void EndAutoTalk() override;
    void SetTalkSelect(int index) override;
    void SetOtherMessage(const std::string& data) override;

    void OnSyncedUpdate() override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    bool BeginAnswer();
    void EndAnswer();
    void EnterTalk();
    void ExitTalk();
    void Forget();
    void Raise(std::string_view event) const;

    TalkBehaviorTree* talkTree = nullptr;
    LifeRef<NPCTalker> curTalker;
    bool isListening = false;  // to `curTalker`, who may be gone by now
    bool _isEnterTalk = false;
};

}  // namespace vobrk
