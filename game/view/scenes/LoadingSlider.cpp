#include "game/view/scenes/LoadingSlider.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/base/LocalRandom.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Elements.h"
#include "engine/ui/parts/AutoSetTextSize.h"
#include "engine/view/parts/Tilemap.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Scenes.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Texts.h"
#include "game/core/EventName.h"
#include "game/core/ParceloManager.h"
#include "game/core/Raise.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/map/RandomTile.h"

namespace vobrk {

namespace {

// Most scenes load within a few frames. This picture would only flash up, so the last frame of the old scene
// stays on the screen for this many seconds. If the last scene took longer to load, this picture appears at
// once.
constexpr double unnoticed = 0.2;
struct Change {
    double began = 0;
    bool isLong = true;  // whether the last scene took long; the first one unpacks most pictures
};
Kept<Change> change{Lifetime::Process};

// The first player who has loaded a battle must wait for all others. Nothing moves there yet.
bool IsAwaitingOthers() {
    return CustomLockvaneManager::IsInRoomPlay() && ReplayRecord::replayMode == ReplayMode::NO_REPLAY &&
           MyLockvaneManager::TrueTicks() <= 0;
}

// In the gathering room nobody can be seen yet.
bool IsGatheringEmpty() {
    return SceneName::IsRoomScene() && QuillonNetwork::inRoom() && MyLockvaneManager::TrueTicks() <= 0;
}

// Nobody is in the right place yet, and the camera looks elsewhere. The town, too, waits like this until it
// knows what a run has brought.
bool IsUnbegun() { return MyLockvaneManager::instance() && !MyLockvaneManager::play->IsGameStart; }

class LoadingSlider : public Component, public Elements {
public:
    EL(Image, mapImage);
    EL(Label, stateText);
    EL(Box, tipsTextBG);
    EL(Label, tipsText);

protected:
    void Awake() override { BindElements(Owner()); }

    void OnEnable() override {
        patience = std::min(patience + Clock::Seconds() - changedAt, longest);
        changedAt = Clock::Seconds();
        Say("载入中");
        if (mapImage->sprite) return;  // still there, since missed ticks were caught up on
        mapImage->SetSprite(Picture());
        tipsText->text = Tip();
        tipsText->GetComponent<AutoSetTextSize>()->AutoSet(true);
        tipsTextBG->SetActive(!tipsText->text.empty());
    }

    void OnDisable() override {
        patience = std::max(patience - (Clock::Seconds() - changedAt), 0.0);
        changedAt = Clock::Seconds();
        if (!LockvaneManager::IsReconnecting()) mapImage->sprite = nullptr;
    }

private:
    // How many seconds players wait for others: after that they can see the scene, and leave. Another player
    // may start one scene after the other before anything begins. So used time comes back only while this
    // picture is hidden.
    static constexpr double longest = 20;
    double patience = longest, changedAt = 0;

    void Update() override {
        if (SceneLoader::IsLoading()) return;
        if (MyLockvaneManager::IsLoadSingleRecord) return Say("读取存档中");  // its ticks are caught up on
        const double left = patience - (Clock::Seconds() - changedAt);
        if (IsAwaitingOthers() && left > 0) return Say("等待其他玩家");
        if (IsGatheringEmpty() && left > longest / 2) return;
        if (IsUnbegun() && left > 0) return;
        Owner()->SetActive(false);
    }
    void Say(const char* state) { stateText->text = Utils::GetTranslationSafely(state); }

    static std::string Picture() {
        auto* row =
            BaseSettingConfig::Instance ? BaseSettingConfig::Instance->TryGet("loadingPicSet") : nullptr;
        if (!row || row->Value2.empty()) return "Loading/mapBg_sp_1";
        return Text("Loading/loadingChange_{0}",
                    LocalRandom::Range(1, static_cast<int>(row->Value2.size()) + 1));
    }

    static std::string Tip() {
        auto* tips = LoadingTipsConfig::Instance;
        if (!tips || tips->rowList().empty()) return "";
        const int index = LocalRandom::Range(0, static_cast<int>(tips->rowList().size()));
        return Utils::GetTranslationSafely(tips->rowList()[index].Introduce_TxLocalize);
    }
};
const Kinds<Component>::Of<LoadingSlider> registered;

std::shared_ptr<Tile> TileFor(const Tile& old, int difficulty) {
    auto* row = TileChangeBaseConfig::Instance->TryGet(old.name);
    if (!row) return nullptr;
    const std::string& path = difficulty == 3 ? row->ChangeTilePath2 : row->ChangeTilePath;
    auto tile = ParceloManager::Instance()->TryLoadSync<Tile>(path, UnloadChoice::UnloadWhenSceneChange);
    return tile && tile->name != old.name ? tile : nullptr;
}

}  // namespace

void LoadingScreen::Init() {
    SceneObject* screen = ParceloManager::Instance()->LoadAndInstantiateSync(
        "^^LoadingSlider.prefab", UnloadChoice::NeverUnLoad, Canvas::Master().Owner());
    screen->SetActive(false);
    SceneLoader::On().beforeLoad.Add(Listener<>([screen] {
        screen->SetSiblingIndex(INT32_MAX);  // later notices lie above it
        if (!change->isLong || SceneName::IsDriver()) return;  // it shows the same picture as the login
        screen->SetActive(true);
        SceneLoader::ShowBeforeLoad();
    }));
    SceneLoader::On().afterUnload.Add(Listener<std::string>([screen](const std::string&) {
        change->began = Clock::Seconds();
        if (!SceneName::IsLogin()) screen->SetActive(true);  // the login waits for nobody
    }));
    SceneLoader::On().afterLoad.Add(Listener<>([] {
        // Half of `unnoticed` is too long already, since the first drawing takes several times as long as
        // loading. The login doesn't count: it has almost nothing to load.
        if (!SceneName::IsLogin()) change->isLong = Clock::Seconds() - change->began > unnoticed / 2;
        ChangeTile();
    }));
    SceneLoader::SetHold(
        [screen] { return screen->IsActiveSelf() && Clock::Seconds() - change->began < unnoticed; });
}

void LoadingScreen::ChangeTile() {
    const int difficulty = RoomCustomDataManager::Instance()->difficulty;
    if (SceneName::IsRoomScene() || SceneName::IsLobby() || difficulty < 2) return;
    Raise(EventName::RoomDataEvent::OnSpriteChange, difficulty);

    for (auto* map : World::FindComponents<Tilemap>(true)) {
        for (Cell cell : map->Cells()) {
            std::shared_ptr<Tile> old = map->GetTile(cell);
            std::shared_ptr<Tile> tile = TileFor(*old, difficulty);
            if (!tile) continue;
            if (auto* random = dynamic_cast<RandomTile*>(tile.get())) random->SetRandom();
            map->SwapTile(old, tile);
        }
    }
}

}  // namespace vobrk
