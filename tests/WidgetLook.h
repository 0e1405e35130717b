#pragma once
#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Ui.h"
#include "engine/view/Sprite.h"

namespace vobrk {

// What a screen looks like, element by element: for comparing what came from a pool or was opened again with
// what is new.
class WidgetLook {
public:
    using Picture = std::map<std::string, std::string>;  // by the element's path

    // All that is switched on below this object.
    static Picture Of(const SceneObject& root) {
        Picture picture;
        Add(root, "", picture);
        return picture;
    }

private:
    static void Add(const SceneObject& object, const std::string& path, Picture& picture) {
        const Widget* widget = object.GetComponent<Widget>();
        if (widget && IsSeen(*widget)) picture[path] = Look(*widget);
        std::map<std::string, int> count;
        for (const SceneObject* child : Children(object)) {
            const int number = count[child->name]++;
            Add(*child, Text("{0}/{1}{2}", path, child->name, number ? std::to_string(number) : ""), picture);
        }
    }
    // A list's rows as they stand: it may use any of them for any line.
    static std::vector<const SceneObject*> Children(const SceneObject& object) {
        std::vector<const SceneObject*> children;
        for (int i = 0; i < object.ChildCount(); i++)
            if (object.Child(i)->IsActiveSelf()) children.push_back(object.Child(i));
        if (object.Parent() && object.Parent()->GetComponent<RecyclingList>())
            std::ranges::stable_sort(children, {}, [](const SceneObject* row) {
                const auto* widget = row->GetComponent<Widget>();
                const Vector2 place = widget ? widget->anchoredPosition : Vector2();
                return std::pair(-place.y, place.x);
            });
        return children;
    }

    static bool IsSeen(const Widget& widget) {
        const auto place = Ui::ToScreen(widget);
        return ((widget.showsPicture && widget.dissolve < 1) || !widget.text.empty() ||
                widget.onClick.Count() > 0) &&
               place && place->right != Vector2();
    }

    static long Round(float value) { return std::lround(value); }
    static std::string In255(Color color) {
        return Text("{0} {1} {2} {3}", Round(color.r * 255), Round(color.g * 255), Round(color.b * 255),
                    Round(color.a * 255));
    }

    static std::string Look(const Widget& widget) {
        const Affine place = Ui::ToScreen(widget).value();
        const Vector2 size = widget.Size();
        std::string look = Text("at {0} {1} x{2}", Round(place.origin.x), Round(place.origin.y),
                                Round(100 * std::hypot(place.right.x, place.right.y)));
        look += Text(" {0} x {1} alpha {2}", Round(size.x), Round(size.y), Round(100 * widget.alpha));
        if (widget.showsPicture)
            look += Text(" [{0}] {1} filled {2}", widget.sprite ? widget.sprite->name : "",
                         In255(widget.color), Round(100 * widget.fillAmount));
        if (!widget.text.empty()) look += Text(" \"{0}\" {1}", widget.text, In255(widget.textColor));
        if (!widget.interactable) look += " off";
        if (widget.isGrey) look += " grey";
        if (const auto clicks = widget.onClick.Count(); clicks > 0) look += Text(" {0} clicks", clicks);
        return look;
    }
};

}  // namespace vobrk
