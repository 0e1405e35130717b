#include "game/ui/UIPanelManager.h"

#include <set>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"
#include "engine/ui/Canvas.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/core/ParceloManager.h"
#include "game/core/SystemStateManager.h"

namespace vobrk {

struct UIPanelManager::State {
    State() {
        SceneLoader::On().beforeLoad.Add(Listener<>(&UIPanelManager::BeforeSceneLoad));
        SceneLoader::On().afterLoad.Add(Listener<>(&UIPanelManager::OnSceneLoad));
    }

    std::map<std::string, PanelInfo> panelInfoCache;
    std::map<std::string, Ref<Notification>> notificationKeepCacheDic, notificationSceneCacheDic;
    std::map<std::string, Ref<BaseUIPanel>> panelDic;
    int making = 0;
};

namespace {

const std::set<std::string> panelKeepCacheSet = {
    "LabelNotification", "BaseNotification",  "CommonRuleNotification",  "BaseInputFieldConfirmNotification",
    "TipsNotification",  "ToastNotification", "BaseConfirmNotification", "NewSettingNotification"};

std::string AddressOf(const std::string& panelName) { return "^^" + panelName + ".prefab"; }

}  // namespace

UIPanelManager::State& UIPanelManager::TheState() {
    static Kept<State> state{Lifetime::Process};
    return *state;
}

void UIPanelManager::Init() {
    TheState().panelInfoCache = PanelInfo::All();
    for (auto& [name, info] : PanelInfo::All()) {
        AssetPackage::Default().AddMade(
            AddressOf(name), [name = name, frame = info.frame]() -> std::shared_ptr<Asset> {
                return std::make_shared<Template>(name,
                                                  Text(R"({{"use": "{0}", "parts": ["{1}"]}})", frame, name));
            });
    }
}

bool UIPanelManager::IsMaking() { return TheState().making > 0; }

Notification* UIPanelManager::Create(const std::string& address, bool keepLoaded) {
    struct Making {
        Making() { TheState().making++; }
        ~Making() { TheState().making--; }
    } making;
    auto choice = keepLoaded ? UnloadChoice::NeverUnLoad : UnloadChoice::UnloadWhenSceneChange;
    SceneObject* object =
        ParceloManager::Instance()->LoadAndInstantiateSync(address, choice, Canvas::Master().Owner());
    auto* notification = object->GetComponent<Notification>();
    if (!notification) throw std::runtime_error("a panel's template has no Notification: " + address);
    // A new panel must not count as shown yet: several panels do nothing if they are shown already.
    notification->startHidden = true;
    object->SetActive(false);
    return notification;
}

Notification* UIPanelManager::GetFromCacheDic(const std::string& panelName) {
    bool keep = panelKeepCacheSet.contains(panelName);
    auto& cached =
        (keep ? TheState().notificationKeepCacheDic : TheState().notificationSceneCacheDic)[panelName];
    if (!cached && keep) {
        if (BaseUIPanel* alive = GetPanel(panelName)) cached = alive->GetNotification();
    }
    if (!cached) cached = Create(AddressOf(panelName), keep);
    return cached.Get();
}

void UIPanelManager::ShowPanelWith(const std::string& panelName, const PanelArgs& args) {
    auto info = TheState().panelInfoCache.find(panelName);
    if (info == TheState().panelInfoCache.end()) return;
    Ref<Notification> notification = GetFromCacheDic(panelName);
    auto& panel = dynamic_cast<BaseUIPanel&>(*notification->customData);
    if (args.empty()) return panel.Show();

    auto& shows = info->second.showWithParamsMethodInfo;
    auto fits = [&](const PanelMethod& method) {
        return std::equal(method.types.begin(), method.types.end(), args.begin(), args.end(),
                          [](auto& type, auto& value) { return type == value.type(); });
    };
    auto chosen = shows.size() == 1 ? shows.begin() : std::find_if(shows.begin(), shows.end(), fits);
    if (shows.empty()) Log::Error("{0}不存在方法ShowWithParams", panelName);
    if (chosen != shows.end()) return void(chosen->call(panel, args));
    if (notification && !notification->IsVisible()) notification->Show();  // without the values
}

void UIPanelManager::HidePanel(const std::string& panelName, bool hideAndDestroy) {
    for (auto* cache : {&TheState().notificationSceneCacheDic, &TheState().notificationKeepCacheDic}) {
        auto cached = cache->find(panelName);
        if (cached == cache->end()) continue;
        if (cached->second) cached->second->Hide(hideAndDestroy);
        if (hideAndDestroy) cache->erase(cached);
        return;
    }
}

BaseUIPanel* UIPanelManager::GetPanel(const std::string& panelName) {
    auto place = TheState().panelDic.find(panelName);
    return place == TheState().panelDic.end() ? nullptr : place->second.Get();
}

void UIPanelManager::ShowToast(const std::string& str, const std::string& sprite1Path,
                               const std::string& sprite2Path) {
    if (!SystemStateManager::IsReconnecting()) ShowPanel("ToastNotification", str, sprite1Path, sprite2Path);
}

void UIPanelManager::ShowTips(SceneObject* target, const std::string& title, const std::string& tipsStr,
                              TipsPosition anchorPoint, TipsAlign tipsAlign, TipsCloseType tipsCloseType) {
    ShowPanel("TipsNotification", target, title, tipsStr, anchorPoint, tipsAlign, tipsCloseType);
}

void UIPanelManager::ShowCommonRule(const std::string& ruleID) {
    ShowPanel("CommonRuleNotification", ruleID);
}

std::any UIPanelManager::InvokePanelMethod(const std::string& panelName, const std::string& methodName,
                                           const PanelArgs& args) {
    BaseUIPanel* panel = GetPanel(panelName);
    auto info = TheState().panelInfoCache.find(panelName);
    if (!panel || info == TheState().panelInfoCache.end()) return {};
    auto method = info->second.methodCache.find(methodName);
    if (method == info->second.methodCache.end()) {
        Log::Error("{0}不存在方法{1}", panelName, methodName);
        return {};
    }
    return method->second.call(*panel, args);
}

void UIPanelManager::AddPanel(BaseUIPanel* panel) { TheState().panelDic[panel->GetSpecialName()] = panel; }

void UIPanelManager::RemovePanel(BaseUIPanel* panel) {
    auto place = TheState().panelDic.find(panel->GetSpecialName());
    if (place != TheState().panelDic.end() && place->second == panel) TheState().panelDic.erase(place);
}

void UIPanelManager::BeforeSceneLoad() {
    for (auto& [name, notification] : std::exchange(TheState().notificationSceneCacheDic, {})) {
        if (notification) notification->Hide(true);
    }
}

void UIPanelManager::OnSceneLoad() {
    for (auto& [name, panel] : std::map(TheState().panelDic)) {
        if (panel) panel->OnLevelChange();
    }
    // Panels that are still fading out would cover the new scene.
    for (auto* notification : Canvas::Master().Owner()->GetComponentsInChildren<Notification>())
        if (!notification->IsVisible()) notification->Owner()->SetActive(false);
}

}  // namespace vobrk
