#include "game/ui/dialogs/ToastNotification.h"

#include <algorithm>

#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<ToastNotification>().Sample("你好", "CommonUI/gem", "");

constexpr float iconWidth = 342.3f;  // room for the icons beside the text
constexpr float highestIcon = 44;
constexpr float padding = 60, oneLine = 52, margin = 10;  // margin: above and below several lines

bool ShowIcon(Image& image, const std::string& path) {
    image.Owner()->SetActive(!path.empty());
    if (!path.empty()) {
        image.SetSprite(path);
        image.SetNativeSize();
        image.sizeDelta = image.sizeDelta * std::min(1.0f, highestIcon / image.sizeDelta.y);
    }
    return !path.empty();
}

}  // namespace

void ToastNotification::Awake() {
    BaseUIPanel::Awake();
    itemObj->SetActive(false);
}

void ToastNotification::ShowWithParams(const std::string& str, const std::string& sprite1Path,
                                       const std::string& sprite2Path) {
    if (curShowNum >= Most) return;
    Show();
    if (unusedItemList.empty()) unusedItemList.push_back(MakeItem());
    ItemData* item = unusedItemList.back();
    unusedItemList.pop_back();

    SceneObject* object = item->Root();
    object->SetActive(true);
    object->SetSiblingIndex(INT32_MAX);
    item->title->text = str;
    auto* box = object->GetComponent<Widget>();
    box->sizeDelta.x = std::min(item->title->PreferredWidth(), Widget::DesignSize.x * 0.7f) + padding;
    bool hasFirst = ShowIcon(*item->Image1, sprite1Path), hasSecond = ShowIcon(*item->Image2, sprite2Path);
    if (hasFirst || hasSecond) box->sizeDelta.x += iconWidth;
    box->sizeDelta.y = std::max(oneLine, item->title->PreferredHeight() + 2 * margin);
    curShowNum++;

    // Fades in, stays long enough to be read, and fades out.
    auto fade = [this, box](float to, float seconds) {
        return Tween::To<float>(
            this, [box] { return box->alpha; }, [box](float alpha) { box->alpha = alpha; }, to, seconds);
    };
    box->alpha = 0;
    item->sequence = Tween::Sequence(this);
    item->sequence->Append(fade(1, 0.2f))->AppendInterval(1.5f)->Append(fade(0, 0.3f))->SetUnscaled(true);
    item->sequence->OnComplete([this, item] { Finish(item); });
}

ToastNotification::ItemData* ToastNotification::MakeItem() {
    items.push_back(std::make_unique<ItemData>());
    items.back()->BindElements(CloneWidget(*itemObj.Object()));
    return items.back().get();
}

void ToastNotification::Finish(ItemData* item) {
    curShowNum--;
    unusedItemList.push_back(item);
    item->SetActive(false);
}

}  // namespace vobrk
