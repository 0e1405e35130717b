#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>

#include "engine/ui/ScrollRect.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Asks a question with the answers yes and no. Questions that come while it is on screen wait and follow one
// after another. If the same question is asked again, it is shown only once, and the newest callbacks count.
// Questions that nobody has answered are dropped when the scene changes.
class ConfirmNotification : public BaseUIPanel {
public:
    struct Data {
        virtual ~Data() = default;
        std::string title, content, confirmText;
        std::function<void()> onDone, onCancel;
    };

    EL(Label, titleText);
    EL(Label, messageText);
    EL(Button, confirmBtn);
    EL(Button, cancelBtn);
    EL(Label, confirmBtnText);
    EL(ScrollRect, scrollRect);

    using BaseUIPanel::Show;
    void Show(const std::string& title, const std::string& content, std::function<void()> onDone,
              std::function<void()> onCancel, const std::string& confirmText = "");

    // Puts an open question in front again, after something else has opened by itself.
    static void StayOnTop();

protected:
    void Awake() override;
    void Update() override;
    void AddToQueue(std::shared_ptr<Data> data);
    virtual void UpdateView(const Data& data);

    // Makes a click call `answer` and then hide the dialog.
    void SetAnswer(Widget& button, std::function<void()> answer);

private:
    void OnOutAnimationsStart();
    void BeforeSceneLoad();

    Vector2 baseContentSizeDelta;
    std::shared_ptr<Data> shown;  // until it is answered
    std::deque<std::shared_ptr<Data>> dataQueue;
    bool isFirst = true;
};

// Offers up to four choices and passes on the number of the one that was pressed, counted from 0.
class MultiConfirmNotification : public ConfirmNotification {
public:
    struct MultiData : Data {
        int btnLength = 0;
        std::function<void(int)> indexAction;
        std::vector<std::string> confirmTextArray;
    };

    EL(Button, ConfirmBtn1);
    EL(Button, ConfirmBtn2);
    EL(Button, ConfirmBtn3);
    EL(Button, ConfirmBtn4);

    void Show2(const std::string& title, const std::string& content, std::function<void(int)> onDone,
               int btnLength, std::function<void()> onCancel, std::vector<std::string> confirmText);

protected:
    void UpdateView(const Data& data) override;
};

}  // namespace vobrk
