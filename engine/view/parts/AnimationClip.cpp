#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "engine/world/PlayableDirector.h"

namespace vobrk {

namespace {

// Has the animator on or beneath its target play a clip of its own.
class AnimationClip : public TargetPlayableAsset {
public:
    // target, clip
    void ReadFields(FieldReader& reader) override {
        TargetPlayableAsset::ReadFields(reader);
        reader.Read("clip", clip);
    }
    std::unique_ptr<PlayableBehaviour> CreatePlayable(const PlayableDirector& director) const override {
        SceneObject* object = director.GetReference(target);
        return std::make_unique<Playing>(object ? object->GetComponentInChildren<Animator>() : nullptr, clip);
    }

private:
    class Playing : public PlayableBehaviour {
    public:
        Playing(Animator* animator, std::string clip) : animator(animator), clip(std::move(clip)) {}
        void OnBehaviourPlay() override {
            if (animator) animator->Play(clip);
        }

    private:
        Ref<Animator> animator;
        std::string clip;
    };

    std::string clip;
};
const Kinds<PlayableAsset>::Of<AnimationClip> registered;

}  // namespace

}  // namespace vobrk
