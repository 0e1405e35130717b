#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/PlayableDirector.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

namespace {

// Moves its target evenly from where it is to another place beside its siblings.
class MoveClip : public TargetPlayableAsset {
public:
    // target, to ([x, y] in thousandths)
    void ReadFields(FieldReader& reader) override {
        TargetPlayableAsset::ReadFields(reader);
        Vector2 thousandths;
        if (reader.Read("to", thousandths)) to = thousandths * 0.001f;
    }
    std::unique_ptr<PlayableBehaviour> CreatePlayable(const PlayableDirector& director) const override {
        return std::make_unique<Move>(director.GetReference(target), to);
    }

private:
    class Move : public PlayableBehaviour {
    public:
        Move(SceneObject* object, Vector2 to) : object(object), to(to) {}
        void OnBehaviourPlay() override {
            if (object) from = object->localPosition;
        }
        void ProcessFrame(FP share) override {
            if (object) object->localPosition = from + (to - from) * share.AsFloat();
        }

    private:
        Ref<SceneObject> object;
        Vector2 from, to;
    };

    Vector2 to;
};
const Kinds<PlayableAsset>::Of<MoveClip> registered;

}  // namespace

}  // namespace vobrk
