#include "game/ui/PanelClass.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

template <class... Integers>
std::optional<int64_t> OneOf(const std::any& value) {
    std::optional<int64_t> found;
    auto look = [&](auto* integer) {
        if (integer && std::in_range<int64_t>(*integer)) found = static_cast<int64_t>(*integer);
    };
    (look(std::any_cast<Integers>(&value)), ...);
    return found;
}

std::string NameOf(const std::type_info& type) {
    if (type == typeid(std::string)) return "std::string";
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                std::free);
    return name ? name.get() : type.name();
}

}  // namespace

void CheckPanelArgs(std::string_view panel, size_t taken, size_t given) {
    if (given != taken)
        throw std::invalid_argument(Text("{0} takes {1} parameters, not {2}", panel, taken, given));
}

std::map<std::string, PanelInfo>& PanelInfo::All() {
    static std::map<std::string, PanelInfo> all;
    return all;
}

void PanelInfo::Add(std::string_view panel, Methods shows, NamedMethods methods, const char* frame) {
    All()[std::string(panel)] = {shows, methods, {}, frame};
}

void PanelInfo::SetSample(std::string_view panel, PanelArgs sample) {
    All()[std::string(panel)].sample = std::move(sample);
}

std::optional<int64_t> PanelArgument::IntegerIn(const std::any& value) {
    return OneOf<int, unsigned, long, unsigned long, long long, unsigned long long, short, unsigned short,
                 signed char, unsigned char>(value);
}

void PanelArgument::Refuse(const std::any& value, const std::type_info& wanted) const {
    std::string given = NameOf(value.type());
    if (auto integer = IntegerIn(value)) given += " " + std::to_string(*integer);
    throw std::invalid_argument(
        Text("{0}: parameter {1} takes {2}, not {3}", panel, place + 1, NameOf(wanted), given));
}

}  // namespace vobrk
