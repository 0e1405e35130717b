#pragma once
#include <deque>
#include <functional>
#include <string>

#include "engine/ui/ScrollRect.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The game's message box: a title, a message, one button. Messages that come while one is
// on screen wait and follow one after another.
class WarningNotification : public BaseUIPanel {
public:
    struct Data {
        std::string title, message;
        bool canClickHide = true;  // without it the button does nothing
        bool cannotHide = false;   // stays until somebody takes the notification's mark away
        std::function<void()> clickAction;
    };

    static WarningNotification* Instance() { return instance.Get(); }
    static bool IsShown(const std::string& message);

    EL(Label, titleText);
    EL(Label, messageText);
    EL(Button, closeBtn);
    EL(ScrollRect, scrollRect);

    std::deque<Data> dataList;  // waiting, oldest first

    using BaseUIPanel::Show;
    void Show(const std::string& title, const std::string& message, bool canClickHide, bool cannotHide,
              std::function<void()> clickAction);

protected:
    void Awake() override;
    void Update() override;

private:
    void UpdateView(const Data& data);
    void OnOutAnimationsStart();

    inline static Ref<WarningNotification> instance;
    Vector2 baseTextSize;
    bool isFirst = true;
};

}  // namespace vobrk
