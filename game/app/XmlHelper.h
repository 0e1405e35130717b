#pragma once
#include <map>
#include <pugixml.hpp>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/BaseTypeTranslate.h"

namespace vobrk::XMLHelper {

// Pairs of key and value as XML: <container><Node key="…" value="…"/>…</container>.
// Files lie in the game's folder on the device.
class XmlHelperWriter {
public:
    explicit XmlHelperWriter(std::string filePath) : filePath(std::move(filePath)) {}

    // A document has one element at the top; a second one fails.
    void CreateElement(const std::string& name);

    // Into the element at the path, which is made at the top when there is none.
    void CreateElementsInElement(const std::vector<std::string>& keys, const std::vector<std::string>& values,
                                 const std::string& inElementName);
    // The other form: <Node key="value"/>, where `key` must be good as a name.
    void CreateElementsInElement(const std::string& key, const std::string& value,
                                 const std::string& inElementName);

    void Save() const;

private:
    pugi::xml_node FindOrCreate(const std::string& path);

    pugi::xml_document doc;
    std::string filePath;
};

// A missing path and a malformed file fail.
class XmlHelperReader {
public:
    explicit XmlHelperReader(const std::string& filePath);
    explicit XmlHelperReader(std::istream& stream);

    // The first element of this name in the container. K and V: int or std::string.
    template <class K, class V>
    std::pair<K, V> ReadElement(const std::string& name, const std::string& inElementName) const {
        return Pair<K, V>(Find(inElementName + "/" + name));
    }

    // All of the container; the last of equal keys counts.
    template <class K, class V>
    std::map<K, V> ReadElements(const std::string& inElementName) const {
        std::map<K, V> pairs;
        for (pugi::xml_node node : Find(inElementName).children()) {
            auto [key, value] = Pair<K, V>(node);
            pairs.insert_or_assign(key, value);
        }
        return pairs;
    }

private:
    template <class T>
    static T TranslateTo(const char* text) {
        static_assert(std::is_same_v<T, int> || std::is_same_v<T, std::string>);
        if constexpr (std::is_same_v<T, int>)
            return BaseTypeTranslate::ToInt(text);
        else
            return text;
    }
    template <class K, class V>
    static std::pair<K, V> Pair(pugi::xml_node node) {
        return {TranslateTo<K>(node.attribute("key").value()),
                TranslateTo<V>(node.attribute("value").value())};
    }
    pugi::xml_node Find(const std::string& path) const;

    pugi::xml_document doc;
};

}  // namespace vobrk::XMLHelper
