#include <algorithm>
#include <cmath>

#include "engine/ui/Animate.h"
#include "engine/world/World.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/EchoDream.h"
#include "game/core/TextUtils.h"
#include "game/level/modes/EchoDreamLevel.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// An echo dream: how many levels are done, the time of this one, and what makes it hard.
class UIGameEchoDream : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        openPlace = factorPanel->anchoredPosition;
        Open(false);
        openBtn->AddClick([this] { Open(true); });
        closeBtn->SetClick([this] { Open(false); });
    }
    void Update() override {
        if (const EchoDreamNodeConfigRow* node = EchoDreamLevel::GetNodeConfig()) {
            if (!std::exchange(isFilled, true)) Fill(*node);
            ShowLevel();
        }
    }

private:
    struct LevelItem : Elements {
        EL(Image, point);
    };
    EL(Label, timeText);
    Rows<LevelItem> levelItem{*this, "levelItem"};
    EL(Box, factorPanel);
    EL(Button, openBtn);
    EL(Button, closeBtn);
    Numbered<Button> Factor{*this, "Factor", 3};
    Numbered<Label> FactorSmall{*this, "FactorSmall", 6};

    void Fill(const EchoDreamNodeConfigRow& node) {
        const int reached = RoomCustomDataManager::Instance()->level;
        levelItem.Fill(node.LevelID, [reached](LevelItem& item, int, int index) {
            if (index < reached) item.point->SetSprite("EchoDream/EchoDream_gameUI_levelPoint_success");
        });
        const size_t factors = std::min({node.Factor_Icon.size(), node.Factor_TxLocalize.size(),
                                         node.FactorName_TxLocalize.size(), size_t(Factor.Count())});
        for (int i = 0; i < Factor.Count(); i++) {
            Factor[i].SetActive(i < static_cast<int>(factors));
            if (i >= static_cast<int>(factors)) continue;
            Factor[i].SetSprite(node.Factor_Icon[i]);
            UIUtils::SetTipsBtn(Factor[i], [&node, i] {
                return UIUtils::Tip{node.Translate(node.FactorName_TxLocalize[i]),
                                    node.Translate(node.Factor_TxLocalize[i])};
            });
        }
        ShowLines(node);
    }
    // What the signs above mean, what this level's cards add, and the layer's rules.
    void ShowLines(const EchoDreamNodeConfigRow& node) {
        int line = 0;
        auto add = [&](const std::string& text) {
            if (!text.empty() && line < FactorSmall.Count()) FactorSmall[line++].text = "·  " + text;
        };
        for (const std::string& factor : node.Factor_TxLocalize) add(node.Translate(factor));
        if (const EchoDreamLevelConfigRow* level = EchoDreamLevel::GetLevelConfig()) {
            for (const auto* cards : {&level->CardConfig, &level->PlayerCardConfig})
                for (const std::string& id : *cards) {
                    const CardConfigRow* card = CardConfig::Instance->TryGet(id);
                    if (card && !card->Introduction_TxLocalize.empty())
                        add(card->Translate(card->Introduction_TxLocalize));
                }
        }
        constexpr size_t rules = 4;  // a card type may stand behind them
        for (size_t i = 0; i < std::min(node.SmallFactor_TxLocalize.size(), rules); i++)
            add(node.Translate(node.SmallFactor_TxLocalize[i]));
    }

    void ShowLevel() {
        const EchoDreamLevel& level = *EchoDreamLevel::Instance();
        const bool isOpen = level.levelStatus == EchoDreamLevel::Status::Running ||
                            level.levelStatus == EchoDreamLevel::Status::GateOpen;
        if (isOpen && EchoDreamLevel::GetLevelConfig())
            timeText->text = Utils::DeltaTimeCountdown(static_cast<float>(level.SecondsLeft()), false);
        const int current = RoomCustomDataManager::Instance()->level - 1;
        if (current < 0 || current >= levelItem.Count()) return;
        // From white to grey and back, a second each, as long as the level isn't passed.
        const float time = std::fmod(static_cast<float>(World::Time().time), 2.0f);
        const float shade = isOpen ? 0.5f + 0.5f * std::abs(time - 1) : 1;
        levelItem[current].point->color = {shade, shade, shade, 1};
    }

    // Moves the panel in from the edge, or back.
    void Open(bool isOpen) {
        constexpr float Seconds = 0.4f, Width = 360;
        this->isOpen = isOpen;
        openBtn->SetActive(!isOpen);
        if (isOpen) factorPanel->SetActive(true);
        Animate::Move(*factorPanel.Object(), openPlace - Vector2{isOpen ? 0 : Width, 0}, Seconds);
        After(Seconds, [this] { factorPanel->SetActive(this->isOpen); });
    }

    Vector2 openPlace;
    bool isOpen = false;
    bool isFilled = false;
};

const PanelClass<UIGameEchoDream> registered;

}  // namespace

}  // namespace vobrk
