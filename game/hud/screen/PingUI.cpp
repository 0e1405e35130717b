#include "engine/base/Kinds.h"
#include "engine/ui/Elements.h"
#include "engine/world/World.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

// How long an answer of the server takes.
class PingUI : public Component, public Elements {
protected:
    void Awake() override { BindElements(Owner()); }

    void Update() override {
        const double now = World::Time().unscaledTime;
        if (now < nextUpdatePingTime) return;
        nextUpdatePingTime = now + 1;
        const int ping = QuillonNetwork::GetPing();
        pingText->text = Text("{0}ms", ping);
        pingImage->SetSprite(Text("Signs/signal_{0}", ping < 80 ? 2 : ping < 120 ? 1 : 0));
    }

private:
    EL(Image, pingImage);
    EL(Label, pingText);
    double nextUpdatePingTime = 0;
};
const Kinds<Component>::Of<PingUI> registered;

}  // namespace

}  // namespace vobrk
