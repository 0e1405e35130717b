#include "game/level/cutscenes/BaseTimelineItem.h"

#include "engine/base/AlsoCall.h"
#include "engine/base/Kinds.h"
#include "engine/world/PlayableDirector.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/core/MilliFields.h"
#include "game/level/spawn/ObjChange.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<BaseTimelineItem> registered;
}

void BaseTimelineItem::ReadFields(FieldReader& reader) {
    ReadMilli(reader, "duration", duration);
    ReadMilli(reader, "delayPlayTime", delayPlayTime);
}

void BaseTimelineItem::Awake() {
    playableDirector = GetComponent<PlayableDirector>();
    if (playableDirector) FollowMadeObjects();
}

// A clip may refer to somebody whom a placeholder creates only when play begins. The director then gets the
// created object.
void BaseTimelineItem::FollowMadeObjects() {
    std::vector<std::string> names;
    for (const PlayableDirector::Track& track : playableDirector->Tracks()) {
        for (const PlayableDirector::Clip& clip : track) {
            if (auto* named = dynamic_cast<const IGetExposedName*>(clip.asset.get()))
                named->GetExposedName(names);
        }
    }
    for (const std::string& name : names) {
        SceneObject* object = playableDirector->GetReference(name);
        auto* place = object ? object->GetComponent<IObjChangeForTimeline>() : nullptr;
        if (!place) continue;
        AlsoCall(place->onCreateObj, [director = Ref(playableDirector), name](SceneObject& made) {
            if (director) director->SetReference(name, &made);
        });
    }
}

void BaseTimelineItem::OnSyncedStart() {
    if (!playableDirector || playableDirector->Tracks().empty()) {
        Later(FP::EN1, [self = LifeRef(this)] {
            if (self) GameResourceManager::SyncDestroy(self->Owner());
        });
        return;
    }
    if (delayPlayTime == 0) return Play();
    Later(delayPlayTime, [self = LifeRef(this)] {
        if (self) self->Play();
    });
}

void BaseTimelineItem::Play() {
    *TimeLineTime = 0;
    playableDirector->Play();
    MyLockvaneManager::play->TimelineItem = static_cast<ITimelineItem*>(this);
}

bool BaseTimelineItem::Tick() {
    const FP tick = LockvaneManager::DeltaTime();
    if (playableDirector->IsPlaying()) {
        playableDirector->Evaluate(tick);
        *TimeLineTime += tick;
    }
    duration -= tick;
    return duration > 0;
}

}  // namespace vobrk
