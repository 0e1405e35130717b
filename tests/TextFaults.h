#pragma once
#include <algorithm>
#include <string>

#include "engine/assets/Localisation.h"
#include "engine/base/Text.h"
#include "engine/ui/FittingText.h"
#include "engine/ui/Widget.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

inline bool HasChinese(std::string_view text) {
    return std::ranges::any_of(text, [](char byte) { return byte >= '\xe4' && byte <= '\xe9'; });
}

// Why players can't read what it says; empty: they can.
inline std::string TextFaultOf(const Widget& widget) {
    const std::string& text = widget.text;
    const SceneObject& object = *widget.Owner();
    const std::string place = (object.Parent() ? object.Parent()->name + "/" : "") + object.name;
    if (!widget.style.isRich && text.find("<color") != std::string::npos) return "shows marks: " + text;
    if (text.find("Config/") != std::string::npos || text.find("{0}") != std::string::npos)
        return "has no text for " + text;
    // These are for players who can't read English.
    const bool isAboutLanguage = text == "中文" || text == "下次打开游戏时使用新的语言";
    if (Localisation::Language() == "English" && HasChinese(text) && !isAboutLanguage)
        return "isn't translated: " + text;
    TextStyle smallest = widget.style;
    smallest.size = std::min(smallest.size, SmallestLetters);
    smallest.width = widget.wraps ? widget.Size().x : 0;
    if (!HasRoom(widget.Size().y, LayOutText(text, smallest)) && !object.name.ends_with("Input"))
        return Text("cuts off {0}: {1}", place, text);
    constexpr float rounding = 3;
    if (!widget.wraps && widget.PreferredWidth() > widget.Size().x + rounding)
        return Text("has no room for the end of {0}: {1}", place, text);
    constexpr float borders = 12;  // of a button, which its words must not touch
    if (widget.wraps && !text.empty() && BreaksWords(text, smallest))
        return Text("breaks words of {0}: {1}", place, text);
    const float shrinks = widget.wraps ? smallest.size / widget.style.size : 1;
    if (widget.onClick.Count() > 0 && widget.PreferredWidth() * shrinks > widget.Size().x - borders)
        return Text("is too narrow for its words: {0} {1}", place, text);
    return {};
}

}  // namespace vobrk
