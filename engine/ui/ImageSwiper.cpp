#include "engine/ui/ImageSwiper.h"

#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

static const Kinds<Component>::Of<ImageSwiper> registered;

void ImageSwiper::ReadFields(FieldReader& reader) {
    Widget::ReadFields(reader);
    reader.Read("swipeDir", swipeDir);
    reader.Read("enbaleAuto", enbaleAuto);
    reader.Read("enbaleDrag", enbaleDrag);
    reader.Read("enbaleNodeTips", enbaleNodeTips);
    reader.Read("swipeDura", swipeDura);
    reader.Read("swipeTime", swipeTime);
}

void ImageSwiper::Awake() {
    pictures.BindElements(Owner());
    if (enbaleNodeTips) tips.BindElements(Owner());
    onTouch.Add(Listener<>([this] {
        if (untilNext) StartAutoSwiper();
    }));
    if (!enbaleDrag) return;
    (IsVertical() ? dragsSideways : dragsUpright) = false;
    onBeginDrag.Add(Listener<PointerEvent>([this](PointerEvent) {
        if (move) move->Kill();
        untilNext.reset();
    }));
    onDrag.Add(Listener<PointerEvent>([this](PointerEvent event) {
        if (pictures.item.Count() < 2) return;
        const Vector2 size = pictures.item->Size();
        strip += IsVertical() ? event.moved.y / size.y : -event.moved.x / size.x;
    }));
    onEndDrag.Add(Listener<PointerEvent>([this](PointerEvent) {
        MoveTo(static_cast<int>(std::lround(strip)));
        StartAutoSwiper();
    }));
}

void ImageSwiper::InitItem(const std::vector<std::string>& spritePaths) {
    Wake();
    pictures.item.Fill(spritePaths,
                       [](SpriteItem& item, const std::string& path, int) { item.postImg->SetSprite(path); });
    if (enbaleNodeTips) {
        tips.tipNode.Fill(spritePaths, [this](TipNode& tip, const std::string&, int index) {
            tip.SetClick([this, index] { ClickTips(index); });
        });
    }
    const int first = IsForward() ? 0 : pictures.item.Count() - 1;
    strip = static_cast<float>(first);
    MoveTo(first);
    StartAutoSwiper();
}

void ImageSwiper::LocalizeSprite(const std::vector<std::string>& spritePaths) {
    if (std::ssize(spritePaths) != pictures.item.Count()) return Log::Error("轮播图片数量不一致");
    for (int i = 0; i < pictures.item.Count(); i++) pictures.item[i].postImg->SetSprite(spritePaths[i]);
}

void ImageSwiper::StartAutoSwiper() {
    if (enbaleAuto) untilNext = swipeDura;
}

void ImageSwiper::Update() {
    if (!untilNext || (*untilNext -= World::Time().delta) > 0) return;
    StartAutoSwiper();
    if (pictures.item.Count() > 1) MoveTo(shown + (IsForward() ? 1 : -1));
}

int ImageSwiper::CurIndex() const {
    const int count = pictures.item.Count();
    return count ? (shown % count + count) % count : 0;
}

void ImageSwiper::ClickTips(int index) {
    MoveTo(shown + index - CurIndex());
    if (untilNext) StartAutoSwiper();
}

void ImageSwiper::MoveTo(int newShown) {
    if (pictures.item.Count() == 0) return;
    shown = newShown;
    if (move) move->Kill();
    move = Tween::To<float>(
        this, [this] { return strip; }, [this](float place) { strip = place; }, static_cast<float>(shown),
        swipeTime);
    for (int i = 0; i < tips.tipNode.Count(); i++) {
        const float selected = i == CurIndex() ? 1 : 0;
        Animate::Scale(*tips.tipNode[i].selImg.Object(), {selected, selected}, swipeTime);
        Animate::Scale(*tips.tipNode[i].unselImg.Object(), {1 - selected, 1 - selected}, swipeTime);
    }
    if (OnSwipe) OnSwipe(CurIndex());
}

// Each picture lies where it is nearest to the window, so that the first one comes after the last.
void ImageSwiper::Arrange() {
    const Widget& model = *pictures.item;
    const Vector2 size = model.Size();
    const int count = pictures.item.Count();
    for (int i = 0; i < count; i++) {
        const float way = std::remainder(static_cast<float>(i) - strip, static_cast<float>(count));
        pictures.item[i].Root()->GetComponent<Widget>()->anchoredPosition =
            model.anchoredPosition + (IsVertical() ? Vector2{0, -way * size.y} : Vector2{way * size.x, 0});
    }
}

}  // namespace vobrk
