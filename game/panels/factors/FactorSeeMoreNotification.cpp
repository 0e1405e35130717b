#include "engine/ui/ScrollRect.h"
#include "game/config/tables/Difficulty.h"
#include "game/core/TextUtils.h"
#include "game/panels/factors/Factors.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// A list that explains factors, one in each line: either the given ones, or the effects and rewards of the
// nightmare that so many light factors cause.
class FactorSeeMoreNotification : public BaseUIPanel {
public:
    enum Content { Light, Nightmare, Dark = 3 };

    EL(Button, blankbg);
    EL(Label, titleText);
    EL(ScrollRect, scrollRect);
    Rows<FactorLine> BaseIcon{*this, "BaseIcon"};

    void ShowWithParams(const std::vector<int>& factors, int content) {
        MaterialIDlist = factors;
        OpenState = content;
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        blankbg->AddClick([this] { Hide(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        titleText->text = Utils::GetTranslationSafely(OpenState == Nightmare ? "噩梦详情"
                                                      : OpenState == Dark    ? "黑暗因子"
                                                                             : "光明因子");
        constexpr size_t leastLines = 6;
        std::vector<const FactorConfigRow*> rows = Lines();
        rows.resize(std::max(rows.size(), leastLines));
        BaseIcon.Fill(rows, [&](FactorLine& line, const FactorConfigRow* row, int) {
            row ? line.Show(*row) : line.ShowEmpty(EmptyLine());
        });
        scrollRect->SetNormalizedPosition({0, 1});
    }

private:
    std::vector<const FactorConfigRow*> Lines() const {
        if (OpenState == Nightmare)
            return Factors::NightmareRows(Factors::NightmareTier(MaterialIDlist.size()), SIZE_MAX);
        std::vector<const FactorConfigRow*> rows;
        for (int id : MaterialIDlist) rows.push_back(FactorConfig::Instance->TryGet(id));
        return rows;
    }
    const char* EmptyLine() const {
        return OpenState == Nightmare ? "FactorNotification/factorLongTextBarBar_levelDetail"
                                      : "FactorNotification/factorLongTextBarBar_bright";
    }

    std::vector<int> MaterialIDlist;
    int OpenState = Light;
};
const auto registered = PanelClass<FactorSeeMoreNotification>().Sample(std::vector<int>{}, 0);

}  // namespace

}  // namespace vobrk
