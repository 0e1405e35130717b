#pragma once
#include <string>
#include <vector>

#include "game/ui/BaseUIPanel.h"

namespace vobrk {

enum class TipsPosition { Up = 0, Down = 1, Middle = 2 };
enum class TipsAlign { Right = 0, Left = 1, Middle = 2, RightMiddle = 3, LeftMiddle = 4 };
enum class TipsCloseType { CustomClose = 0, ClickOutSideClose = 1 };

// A bubble with a title and a text beside the widget that it explains.
class TipsNotification : public BaseUIPanel {
public:
    static TipsNotification* Instance() { return instance.Get(); }

    // Id of a real-time timer that the next tip cancels.
    inline static int32_t orvelTimerIndex = -1;
    inline static bool dontResetOrvelTimerIndex = false;

    EL(Label, tipsTitleText);
    EL(Label, tipsText);
    EL(Image, bgRect);

    void ShowWithParams(SceneObject* targetObj, const std::string& title, const std::string& tips,
                        TipsPosition anchorPoint, TipsAlign tipsAlign, TipsCloseType tipsCloseType);

protected:
    void Awake() override;
    void ReadFields(FieldReader& reader) override;
    void Update() override;
    void OnShow() override;
    void OnHide() override { checkTipsClose = false; }

    // Derived tips override these: to set up their own elements, to name the areas that count as inside, and
    // to fill the bubble each time.
    virtual void SetComponent() {}
    virtual void CreateRectArray() { rectArray.resize(1); }
    virtual void OnInAnimationsStart();

    std::vector<Rect> rectArray;  // in the canvas's units; the first is the bubble

    // The bubble's size if it shouldn't depend on its text.
    static constexpr float NoHookSize = 2147483648.0f;
    Vector2 hookTipsSizeDelta{NoHookSize, 0};

private:
    void BeforeSceneLoad() { Hide(); }

    inline static Ref<TipsNotification> instance;
    float textMaxWidth = 220;
    float offsetWidth = 0, offsetHeight = 0;  // how much larger the bubble is than its text
    Ref<SceneObject> targetObj;
    bool hasTarget = false;
    std::string title, tips;
    TipsPosition anchorPoint = TipsPosition::Up;
    TipsAlign align = TipsAlign::Middle;
    TipsCloseType closeType = TipsCloseType::CustomClose;
    bool checkTipsClose = false;
};

}  // namespace vobrk
