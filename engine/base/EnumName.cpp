#include "engine/base/EnumName.h"

namespace vobrk::detail {

static std::string_view CutOut(std::string_view text) {
    text.remove_prefix(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.starts_with("(anonymous")) text.remove_prefix(text.find("::"));  // clang's, before a name
    if (text.front() == '(' || text.front() == '-' || (text.front() >= '0' && text.front() <= '9')) return {};
    const size_t scope = text.rfind("::");
    return scope == text.npos ? text : text.substr(scope + 2);
}

std::vector<std::string_view> CutOutEnumNames(std::span<const char* const> texts) {
    std::vector<std::string_view> names;
    for (const char* text : texts) names.push_back(CutOut(text));
    return names;
}

}  // namespace vobrk::detail
