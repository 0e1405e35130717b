#include <cmath>
#include <deque>

#include "engine/world/World.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Tabs.h"
#include "game/ui/UIColors.h"

namespace vobrk {

class PropertyHolder;

namespace {

// In the training room: how much damage the player does in some seconds, and the last three results.
class UIGameDamageTest : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        resetBtn->AddClick([this] { OnResetBtnClick(); });
        AddListener(EventName::GameEvent::OnPlayerHurtEnemy,
                    On(this, &UIGameDamageTest::OnShowTotalDamageTest));
        std::vector<Widget*> buttons;
        for (int i = 0; i < Btn.Count(); i++) {
            Btn[i].text = Text("{0}s", timeArray[i]);
            buttons.push_back(&Btn[i]);
        }
        tabs.showTab = [this](int index, bool isChosen) {
            Btn[index].SetSprite(Text("TrainingRoom/commonDateBarSmallT_{0}", int{isChosen}));
            Btn[index].textColor =
                isChosen ? Utils::RGBAInt2Color(193, 255, 137) : Utils::RGBAInt2Color(161, 124, 47);
        };
        tabs.onSelect = [this](int index) {
            setTime = timeArray[index];
            SetResetInfo();
        };
        tabs.SetButtons(buttons);
        tabs.Select(0);
        for (int i = 0; i < RecordItem.Count(); i++) RecordItem[i].SetActive(false);
    }
    void Update() override {
        if (!isRecordStart || totalDamage == 0) return;
        tipsTxt->text = Utils::GetTranslationSafely("计时测试中");
        if (elapsed >= setTime) return File();
        if (!MyLockvaneManager::play->IsSinglePlayerPause) elapsed += World::Time().delta;
        ShowResult();
    }

private:
    static constexpr int timeArray[] = {5, 10, 30, 60};
    static constexpr const char* second = "<color=#63EE41>s</color>";

    struct Record : Elements {
        EL(Label, timeTxt);
        EL(Label, damageTxt);
        EL(Label, secondArrtTxt);
        EL(Image, hightLightImg);
    };
    EL(Label, timeTxt);
    EL(Label, damageTxt);
    EL(Label, secondTxt);
    EL(Button, resetBtn);
    EL(Label, tipsTxt);
    Numbered<Button> Btn{*this, "Btn", 4};
    Numbered<Record> RecordItem{*this, "RecordItem", 3};

    void SetResetInfo() {
        isRecordStart = false;
        elapsed = 0;
        totalDamage = 0;
        ShowResult();
        resetBtn->SetActive(true);
        tipsTxt->SetActive(false);
    }
    void OnResetBtnClick() {
        isRecordStart = true;
        resetBtn->SetActive(false);
        tipsTxt->SetActive(true);
        tipsTxt->text = Utils::GetTranslationSafely("造成伤害后开始计时");
    }
    // The first hit starts the time.
    void OnShowTotalDamageTest(PropertyHolder*, PropertyHolder*, int damage) {
        if (isRecordStart) totalDamage += damage;
    }
    void ShowResult() {
        const int seconds = std::max(1, static_cast<int>(std::nearbyint(elapsed)));
        timeTxt->text = Text("{0:.1f}", elapsed) + second;
        damageTxt->text = std::to_string(totalDamage);
        secondTxt->text = std::to_string(totalDamage / seconds);
    }

    void File() {
        records.push_back(
            {std::to_string(static_cast<int>(elapsed)) + second, damageTxt->text, secondTxt->text});
        if (std::ssize(records) > RecordItem.Count()) records.pop_front();
        for (size_t i = 0; i < records.size(); i++) {
            Record& item = RecordItem[static_cast<int>(i)];
            item.SetActive(true);
            item.timeTxt->text = records[i].time;
            item.damageTxt->text = records[i].damage;
            item.secondArrtTxt->text = records[i].perSecond;
            item.hightLightImg->SetActive(i + 1 == records.size());
        }
        SetResetInfo();
    }

    struct Result {
        std::string time, damage, perSecond;
    };
    std::deque<Result> records;  // the oldest first
    Tabs tabs;
    int setTime = 0;
    double elapsed = 0;
    int totalDamage = 0;
    bool isRecordStart = false;  // the next hit counts
};

const PanelClass<UIGameDamageTest> registered;

}  // namespace

}  // namespace vobrk
