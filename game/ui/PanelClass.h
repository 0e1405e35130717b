#pragma once
#include <algorithm>
#include <any>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/base/Kinds.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

using PanelArgs = std::vector<std::any>;

// Values as ShowPanel hands them on: every text is a std::string.
template <class... Args>
PanelArgs PackPanelArgs(Args&&... args) {
    [[maybe_unused]] auto pack = []<class T>(T&& value) -> std::any {
        if constexpr (std::is_convertible_v<T, std::string> &&
                      !std::is_same_v<std::decay_t<T>, std::string>) {
            return std::string(std::forward<T>(value));
        } else {
            return std::forward<T>(value);
        }
    };
    return {pack(std::forward<Args>(args))...};
}

// A method that can be called with values whose types only the caller knows.
struct PanelMethod {
    std::vector<std::type_index> types;
    std::function<std::any(BaseUIPanel&, const PanelArgs&)> call;
};

template <class Panel, class Class, class Result, class... Params>
PanelMethod MethodOf(Result (Class::*method)(Params...)) {
    PanelMethod made;
    made.types = {typeid(std::decay_t<Params>)...};
    made.call = [method](BaseUIPanel& panel, const PanelArgs& args) -> std::any {
        if (args.size() != sizeof...(Params))
            throw std::invalid_argument("wrong number of arguments for a panel");
        return [&]<size_t... i>(std::index_sequence<i...>)->std::any {
            // An empty value stands for null: an empty text, no pointer, 0.
            auto value = [&]<class T>(const std::any& arg, std::type_identity<T>) {
                return arg.has_value() ? std::any_cast<T>(arg) : T{};
            };
            auto call = [&] {
                return (static_cast<Panel&>(panel).*
                        method)(value(args[i], std::type_identity<std::decay_t<Params>>())...);
            };
            if constexpr (std::is_void_v<Result>) {
                call();
                return {};
            } else {
                return call();
            }
        }
        (std::index_sequence_for<Params...>());
    };
    return made;
}

struct PanelInfo {
    std::vector<PanelMethod> showWithParamsMethodInfo;
    std::map<std::string, PanelMethod> methodCache;  // those that others call by name
    PanelArgs sample;                                // values that a trial run opens it with
    std::string frame;  // the template that a panel without a layout of its own begins as

    static std::map<std::string, PanelInfo>& All() {
        static std::map<std::string, PanelInfo> all;
        return all;
    }
};

// Makes a panel known by its class name. One line beside its code:
//     static const PanelClass<ToastNotification> registered;
// Several ShowWithParams are listed by hand, and so are methods that others call by name:
//     static const PanelClass<GuideNotification> registered(
//         {MethodOf<GuideNotification, GuideNotification, void, int>(&GuideNotification::ShowWithParams), …},
//         {{"ClickWeeklyBtn", MethodOf<GuideNotification>(&GuideNotification::ClickWeeklyBtn)}});
template <class Panel>
class PanelClass {
public:
    explicit PanelClass(std::vector<PanelMethod> shows = {},
                        std::map<std::string, PanelMethod> methods = {}) {
        if constexpr (requires { MethodOf<Panel>(&Panel::ShowWithParams); }) {
            if (shows.empty()) shows = {MethodOf<Panel>(&Panel::ShowWithParams)};
        }
        PanelInfo::All()[std::string(TypeName<Panel>())] = {
            std::move(shows), std::move(methods), {}, Panel::Frame};
    }

    // For a panel that needs values to show anything:
    //     static const auto registered = PanelClass<RuleNotification>().Sample("Rule_01");
    template <class... Args>
    PanelClass Sample(Args&&... args) const {
        PanelInfo::All()[std::string(TypeName<Panel>())].sample = PackPanelArgs(std::forward<Args>(args)...);
        return *this;
    }

private:
    Kinds<Component>::Of<Panel> component;
};

}  // namespace vobrk
