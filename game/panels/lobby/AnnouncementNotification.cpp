#include <algorithm>

#include "engine/assets/Json.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollRect.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Tabs.h"
#include "game/ui/dialogs/AnswerByKeys.h"

namespace vobrk {

// The notice board of the login, with a tab for each notice of the channel.
class AnnouncementNotification : public BaseUIPanel {
public:
    struct ViewContent {
        std::string BtnName, Title, Content;
    };
    struct Tab : Elements {
        EL(Label, nameText);
    };
    EL(Button, closebtn);
    Rows<Tab> rootbtn{*this, "rootbtn"};
    EL(Label, title);
    EL(ScrollRect, contentScroll);
    EL(Label, Content);

    // Takes the board's text from the web: [{"btn": …, "title": …, "content": …}, …]. Any other text isn't
    // shown.
    void ShowWithParams(const std::string& data) {
        if (!ReadJsonData(data)) return;
        std::vector<Widget*> buttons;
        rootbtn.Fill(viewContents, [&](Tab& tab, const ViewContent& notice, int) {
            tab.nameText->text = notice.BtnName;
            buttons.push_back(tab.Root()->GetComponent<Widget>());
        });
        tabs.SetButtons(buttons);
        tabs.onSelect = [this](int index) { UpdateAnnouncement(index); };
        UpdateAnnouncement(0);
        Show();
        HearOnlyLater(*this, secondsOfDoubleTap);
    }

private:
    void Update() override { AnswerByKeys(closebtn.Get(), closebtn.Get()); }
    bool ReadJsonData(const std::string& data) {
        std::vector<ViewContent> notices;
        try {
            const Json board = Json::Parse(data, "notice board");
            for (const Json& notice : board.Items())
                notices.push_back({notice["btn"].Text(), notice["title"].Text(), notice["content"].Text()});
        } catch (const std::exception& error) {
            Log::Error("The notice board can't be read: {0}", error.what());
            return false;
        }
        if (notices.empty()) return false;
        viewContents = std::move(notices);
        return true;
    }
    void UpdateAnnouncement(int index) {
        const ViewContent& notice = viewContents.at(static_cast<size_t>(index));
        tabs.ShowSelected(index);
        title->text = notice.Title;
        Content->text = notice.Content;
        Content->sizeDelta.y = std::max(contentScroll->Size().y, Content->PreferredHeight());
        contentScroll->SetNormalizedPosition({0, 1});
    }

    std::vector<ViewContent> viewContents;
    Tabs tabs;
};

namespace {
const auto registered = PanelClass<AnnouncementNotification>().Sample(
    R"([{"btn": "News", "title": "Welcome", "content": "The gates are open."}])");
}

}  // namespace vobrk
