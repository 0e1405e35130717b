#pragma once
#include "tests/WidgetLook.h"
#include "tests/every_panel/PressedPanel.h"

namespace vobrk {

// Compares what a panel shows with what it should.
class ComparedPanel : public PressedPanel {
protected:
    using Picture = WidgetLook::Picture;

    void Open(const PanelArgs& args) {
        UIPanelManager::ShowPanelWith(panel, args);
        hand.Wait(0.7);
    }
    void Close(bool forGood) {
        for (BaseUIPanel* shown : World::FindComponents<BaseUIPanel>())
            if (shown->IsShow() && shown->GetNotification()) shown->Hide(forGood);
        hand.Wait(0.3);
    }

    Picture Look() {
        auto look = [this] {
            const BaseUIPanel* shown = UIPanelManager::GetPanel(panel);
            return shown ? WidgetLook::Of(*shown->Owner()) : Picture();
        };
        Picture picture = look();
        hand.Wait(0.2);
        const Picture later = look();
        for (auto& [path, one] : picture) {
            const auto place = later.find(path);
            if (place == later.end() || place->second != one) one = moving;
        }
        return picture;
    }

    // `again` is a second picture of what is expected. Where the two differ, they depend on chance or time,
    // so nothing is compared.
    void Compare(const Picture& expected, const Picture& seen, const Picture& again,
                 const std::string& when = "") {
        std::set<std::string> paths;
        for (const Picture* one : {&expected, &seen})
            for (auto& [path, look] : *one) paths.insert(path);
        auto at = [](const Picture& picture, const std::string& path) {
            const auto place = picture.find(path);
            return place == picture.end() ? std::string(nothing) : place->second;
        };
        std::string lines, missing = "?";
        for (const std::string& path : paths) {
            const std::string wanted = at(expected, path), is = at(seen, path);
            if (path.starts_with(missing)) continue;
            if ((wanted == nothing) != (is == nothing)) missing = path + "/";
            const bool isSteady = wanted != moving && is != moving && at(again, path) == wanted;
            if (isSteady && WithoutTime(wanted) != WithoutTime(is))
                lines += Text("    {0}\n        {1}\n        {2}\n", path, wanted, is);
        }
        if (!lines.empty()) ADD_FAILURE() << panel << when << "\n" << lines;
    }

    // Compares the open panel with a new one that gets the same values, and closes it.
    void CompareWithNew(const PanelArgs& args, const std::string& when = "") {
        const Picture seen = Look();
        Picture made[2];
        for (Picture& picture : made) {
            Close(true);
            Open(args);
            picture = Look();
        }
        Close(true);
        Compare(made[0], seen, made[1], when);
    }

private:
    // The time left may change by minutes between two pictures.
    static std::string WithoutTime(std::string look) {
        if (look.find("分") != look.npos)
            std::erase_if(look, [](char letter) { return std::isdigit(letter); });
        return look;
    }

    static constexpr const char *moving = "moves", *nothing = "nothing";
};

}  // namespace vobrk
