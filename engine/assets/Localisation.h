#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace vobrk {

// Texts in the player's language, found by their term. They come from the ".texts" files
// in the package's folder "texts":
//     {"languages": ["Chinese", "English"],
//      "terms": {"ApiMessage/2001": ["成功", "Success"]}}
// Main thread only.
class Localisation {
public:
    static void SetLanguage(std::string language);  // "Chinese" until then
    static const std::string& Language();

    // None when the term has no text in this language.
    static std::optional<std::string> Translate(std::string_view term);
    static std::optional<std::string> TranslateInto(std::string language, std::string_view term);

    // For texts that the game itself puts together, until the language or the files change.
    static void SetText(const std::string& term, std::string text);

    // Reads the files again when the next text is needed. For a package that has changed.
    static void RefreshSources();
};

}  // namespace vobrk
