#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/battle/rules/LevelManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Scenes.h"
#include "game/config/tables/Settings.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/hud/boss/BossHpGrid.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

struct Devilitem : Elements {
    EL(Image, insert);
    EL(Label, exLevel);
    EL(Label, explain);
};

// Names the level when it begins, with the cards that it gives to everybody, and fades away.
class SceneBannerNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    EL(Box, all);
    EL(Label, place);
    EL(Label, scenename);
    EL(Box, devil);
    Rows<Devilitem> item{*this, "item"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(
            EventName::GameEvent::OnShowBanner,
            Listener<int, std::string, std::string>([this](auto...) { Hide(); }));  // it takes its place
        ShowGameType();
        const SceneConfigRow* row = SceneConfig::Instance->TryGet(SceneName::current());
        if (row) scenename->text = row->Translate(row->Name_TxLocalize);
        ShowCards();
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        Update();  // in its place from the first picture on
        all->alpha = 1;
        if (fade) fade->Kill();
        fade = Animate::Fade(*all.Object(), 0, 1);
        fade->SetDelay(2)->OnComplete([this] { Hide(); });
    }
    // Below the bosses' health.
    void Update() override {
        const auto* bosses = UIPanelManager::GetPanel<BossHpGrid>();
        const float height = bosses ? bosses->GetComponent<Widget>()->Size().y : 0;
        all->anchoredPosition.y = height > 0 ? -height - 10 : 0;
    }

private:
    void ShowGameType() {
        static constexpr const char* difficulties[] = {"普通难度", "噩梦难度", "深渊难度", "末日难度"};
        const RoomState& run = *RoomCustomDataManager::Instance();
        const bool isChapter = run.gameType == GameType::LongMap;
        std::string text;
        if (run.gameType == GameType::Tower) text = "历练秘境";
        if (isChapter && run.difficulty >= 0 && run.difficulty < std::ssize(difficulties))
            text = difficulties[run.difficulty];
        place->SetActive(!text.empty());
        place->text = Utils::GetTranslationSafely(text);
        devil->SetActive(!isChapter || run.difficulty != 0);
    }

    void ShowCards() {
        std::vector<const CardConfigRow*> cards;
        const BaseSettingConfigRow* materials = BaseSettingConfig::Instance->TryGet("LevelMaterialCard");
        auto isMaterial = [&](const std::string& card) {
            return std::ranges::any_of(materials->Value2,
                                       [&](auto& begin) { return card.starts_with(begin); });
        };
        for (const std::string& card : LevelManager::GetAddBaseCard()) {
            const CardConfigRow* row = CardConfig::Instance->TryGet(card);
            const bool isLeftOut = materials && !materials->Value2.empty() &&
                                   (isMaterial(card) || Utils::ArrayContain(cards, row));
            if (row && !isLeftOut) cards.push_back(row);
        }
        item.Fill(cards, [](Devilitem& one, const CardConfigRow* row, int) {
            one.insert->SetSprite(row->Sprite);
            one.exLevel->text = row->Translate(row->Name_TxLocalize);
            one.explain->text = row->Translate(row->Introduction_TxLocalize);
        });
    }

    TweenPtr fade;
};

const PanelClass<SceneBannerNotification> registered;

}  // namespace

}  // namespace vobrk
