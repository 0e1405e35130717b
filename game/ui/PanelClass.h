#pragma once
#include <algorithm>
#include <any>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/base/Kinds.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

using PanelArgs = std::vector<std::any>;

// Packs values as ShowPanel passes them on: every text becomes a std::string.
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

// Reads one parameter of a method. Any integer that fits is accepted for another integer type. An empty value
// stands for an empty text, a null pointer or 0.
struct PanelArgument {
    std::string_view panel;
    size_t place;

    template <class T>
    T Take(const std::any& value) const {
        if (!value.has_value()) return T{};
        if (auto* same = std::any_cast<T>(&value)) return *same;
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
            auto integer = IntegerIn(value);
            if (integer && std::in_range<T>(*integer)) return static_cast<T>(*integer);
        }
        Refuse(value, typeid(T));
    }

private:
    static std::optional<int64_t> IntegerIn(const std::any& value);
    [[noreturn]] void Refuse(const std::any& value, const std::type_info& wanted) const;
};

// Throws unless the number of values is the one that the panel's method takes.
void CheckPanelArgs(std::string_view panel, size_t taken, size_t given);

template <class Panel, class Class, class Result, class... Params>
PanelMethod MethodOf(Result (Class::*method)(Params...)) {
    PanelMethod made;
    made.types = {typeid(std::decay_t<Params>)...};
    made.call = [method](BaseUIPanel& panel, const PanelArgs& args) -> std::any {
        CheckPanelArgs(TypeName<Panel>(), sizeof...(Params), args.size());
        return [&]<size_t... i>(std::index_sequence<i...>)->std::any {
            auto call = [&] {
                return (static_cast<Panel&>(panel).*method)(
                    PanelArgument{TypeName<Panel>(), i}.template Take<std::decay_t<Params>>(args[i])...);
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
    PanelArgs sample;                                // values that tests open it with
    std::string frame;                               // the template for a panel without a layout of its own

    static std::map<std::string, PanelInfo>& All();
    using Methods = std::initializer_list<PanelMethod>;
    using NamedMethods = std::initializer_list<std::pair<const std::string, PanelMethod>>;
    static void Add(std::string_view panel, Methods shows, NamedMethods methods, const char* frame);
    static void SetSample(std::string_view panel, PanelArgs sample);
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
    explicit PanelClass(PanelInfo::Methods shows = {}, PanelInfo::NamedMethods methods = {}) {
        const auto add = [&](PanelInfo::Methods all) {
            PanelInfo::Add(TypeName<Panel>(), all, methods, Panel::Frame);
        };
        if constexpr (requires { MethodOf<Panel>(&Panel::ShowWithParams); }) {
            shows.size() > 0 ? add(shows) : add({MethodOf<Panel>(&Panel::ShowWithParams)});
        } else {
            add(shows);
        }
    }

    // For a panel that needs values to show anything:
    //     static const auto registered = PanelClass<RuleNotification>().Sample("Rule_01");
    template <class... Args>
    PanelClass Sample(Args&&... args) const {
        PanelInfo::SetSample(TypeName<Panel>(), PackPanelArgs(std::forward<Args>(args)...));
        return *this;
    }

private:
    Kinds<Component>::Of<Panel> component;
};

}  // namespace vobrk
