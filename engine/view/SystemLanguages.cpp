#include "engine/view/SystemLanguages.h"

#include <SDL2/SDL.h>

namespace vobrk {

std::vector<std::string> SystemLanguages() {
    std::vector<std::string> languages;
    SDL_Locale* preferred = SDL_GetPreferredLocales();
    for (const SDL_Locale* one = preferred; one && one->language; one++) languages.push_back(one->language);
    SDL_free(preferred);
    return languages;
}

}  // namespace vobrk
