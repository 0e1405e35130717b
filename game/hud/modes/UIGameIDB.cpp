#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/FP.h"
#include "engine/world/SerializeData.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/modes/KillScores.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

// The battle between immortals and demons: the score, how many of each kind were killed, and the time left.
class UIGameIDB : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        const std::string limit = SceneSerializeData::Value(SerializeDataKey::IdbLimitTimeKey);
        if (!limit.empty()) limitTime = BaseTypeTranslate::ToInt(limit);
        nameObj->SetActive(RoomCustomDataManager::Instance()->difficulty == 1);
    }
    void Update() override {
        if (!ModeScore::Of<IDBScore>() || LockvaneManager::Ticks() == 0) return;
        const IDBScore::Scores scores = IDBScore::GetIDBScore();
        score->text = std::to_string(scores[0]);
        for (int i = 0; i < imm.Count(); i++) {
            imm[i].text = std::to_string(scores[1 + i]);
            devil[i].text = std::to_string(scores[1 + imm.Count() + i]);
        }
        ShowTime(limitTime - LockvaneManager::Time().AsInt());
    }

private:
    EL(Label, score);
    EL(Label, time_);
    Numbered<Label> imm{*this, "imm", 5}, devil{*this, "devil", 5};
    EL(Label, timeInfo);
    EL(Box, nameObj);

    void ShowTime(int left) {
        constexpr int Warning = 30;
        if (left == Warning && !std::exchange(warn_, true)) Toast("灵气将尽");
        timeInfo->SetActive(left >= 1);
        time_->text = left < 1 ? Utils::GetTranslationSafely("灵气已失")
                               : Utils::DeltaTimeCountdown(static_cast<float>(left), false);
    }

    int limitTime = 0;
    bool warn_ = false;
};

const PanelClass<UIGameIDB> registered;

}  // namespace

}  // namespace vobrk
