#pragma once
#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/base/TypeName.h"

namespace vobrk {

// All classes below Base that can be made by name. Each says so with one line beside its code:
//     static const Kinds<BaseSkill>::Of<MoveSkill> registered;
template <class Base>
class Kinds {
public:
    struct Kind {
        std::string_view name;
        const std::type_info* type;
        std::unique_ptr<Base> (*make)();
    };

    template <class T>
    struct Of {
        explicit Of(std::string_view name = TypeName<T>()) {
            Add({name, &typeid(T), [] { return std::unique_ptr<Base>(new T); }});
        }
    };

    // Sorted by name, since C++ leaves the order in which registering lines run open.
    static const std::vector<Kind>& All() { return List(); }

    static const Kind* Find(std::string_view name) {
        auto place = std::lower_bound(List().begin(), List().end(), name, Before);
        return place != List().end() && place->name == name ? &*place : nullptr;
    }

    // The name under which the object's class is registered; empty when it is not.
    static std::string_view NameOf(const Base& object) {
        for (const Kind& kind : List()) {
            if (*kind.type == typeid(object)) return kind.name;
        }
        return {};
    }

    static std::unique_ptr<Base> Make(std::string_view name) {
        if (const Kind* kind = Find(name)) return kind->make();
        throw std::runtime_error("unknown class: " + std::string(name));
    }

private:
    static void Add(const Kind& kind);
    static bool Before(const Kind& kind, std::string_view name) { return kind.name < name; }
    static std::vector<Kind>& List() {
        static std::vector<Kind> list;
        return list;
    }
};

template <class Base>
void Kinds<Base>::Add(const Kind& kind) {
    auto& all = List();
    auto place = std::lower_bound(all.begin(), all.end(), kind.name, Before);
    if (place != all.end() && place->name == kind.name) {
        throw std::logic_error("registered twice: " + std::string(kind.name));
    }
    all.insert(place, kind);
}

}  // namespace vobrk
