#include "engine/ui/Animate.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/Heroes.h"
#include "game/config/tables/Properties.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/ui/PanelClass.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

// The players against a boss who has just come. Bosses that come together share it.
class VSNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    EL(Box, playerSide);
    EL(Box, bossSide);
    EL(Label, vs);
    EL(Label, playerText);
    EL(Label, bossText);
    Numbered<Image> playerImageArray{*this, "Player", 4};
    Numbered<Image> bossImageArray{*this, "BossImage", 3};

    void ShowWithParams(const PropertyConfigRow* bossRow) {
        if (!bossRow) return;
        if (!GetNotification()->IsVisible()) bossRowList.clear();
        if (bossRowList.empty()) GetNotification()->Show();
        bossRowList.push_back(bossRow);
        ShowBosses();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        ShowPlayers();
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        Owner()->SetSiblingIndex(0);  // behind the bag, or whatever else the player has open
        MoveIn(*playerSide, {-700, 0});
        MoveIn(*bossSide, {700, 0});
        Animate::Pop(*vs.Object(), 0.4f);
        OrvelTimerManager::Instance()->RemoveTimer(end);
        end = After(2.2, [this] { Hide(); });
    }

private:
    static void MoveIn(Widget& side, Vector2 from) {
        side.anchoredPosition = from;
        Animate::Move(*side.Owner(), {0, 0}, 0.3f)->SetEase(Ease::OutCubic);
    }

    // The local one first.
    void ShowPlayers() {
        const auto local = LockvaneManager::LocalPlayer();
        std::vector<int> ids;
        if (local) ids.push_back(local->id);
        for (auto& player : LockvaneManager::Players()) {
            if (player != local) ids.push_back(player->id);
        }
        for (int i = 0; i < playerImageArray.Count(); i++) {
            const bool isThere = i < std::ssize(ids);
            playerImageArray[i].SetActive(isThere);
            if (isThere) playerImageArray[i].SetSprite(PortraitOf(ids[i]));
        }
        if (SceneName::IsBeginnerGuide1() || SceneName::IsBeginnerGuide2()) {
            playerText->text = Utils::GetTranslationSafely("传说中的英雄");
        } else if (local) {
            playerText->text = WithoutMarks(local->name);
            if (ids.size() > 1) playerText->text += Utils::GetTranslationSafely("和冒险伙伴");
        }
    }

    static std::string PortraitOf(int playerId) {
        CustomLockvaneManager* scene = CustomLockvaneManager::instance();
        const std::string hero = scene ? scene->GetPlayerPrefabName(playerId) : "";
        const bool isKnown = Heroes::characterNameIndexDic.contains(hero);
        return "Portraits/" + (isKnown ? hero : Heroes::characterIndexConfigDic.at(0));
    }

    void ShowBosses() {
        std::string names;
        for (const PropertyConfigRow* row : bossRowList) {
            if (!names.empty()) names += Utils::GetTranslationSafely("顿号");
            names += row->Translate(row->Name_TxLocalize);
        }
        bossText->text = names;
        for (int i = 0; i < bossImageArray.Count(); i++) {
            const bool isThere = i < std::ssize(bossRowList);
            bossImageArray[i].SetActive(isThere);
            if (!isThere) continue;
            const std::string& path = bossRowList[i]->BossVSSpritePath;
            bossImageArray[i].SetSprite(path.empty() ? "VSNotification/BossSamael" : path);
        }
    }

    std::vector<const PropertyConfigRow*> bossRowList;
    int32_t end = -1;
};

const PanelClass<VSNotification> registered;

}  // namespace

}  // namespace vobrk
