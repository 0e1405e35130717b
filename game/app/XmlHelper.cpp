#include "game/app/XmlHelper.h"

#include <sstream>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk::XMLHelper {

namespace {

void Require(const pugi::xml_parse_result& result) {
    if (!result) throw std::runtime_error(Text("XML: {0} at byte {1}", result.description(), result.offset));
}

}  // namespace

void XmlHelperWriter::CreateElement(const std::string& name) {
    if (doc.document_element()) throw std::logic_error("an XML document has only one element at the top");
    doc.append_child(name.c_str());
}

void XmlHelperWriter::CreateElementsInElement(const std::vector<std::string>& keys,
                                              const std::vector<std::string>& values,
                                              const std::string& inElementName) {
    if (keys.size() != values.size()) {
        char relation = keys.size() < values.size() ? '<' : '>';
        throw std::invalid_argument(
            Text("CreateElementsInElement {0}{1}{2}", keys.size(), relation, values.size()));
    }
    pugi::xml_node container = FindOrCreate(inElementName);
    for (size_t i = 0; i < keys.size(); i++) {
        pugi::xml_node node = container.append_child("Node");
        node.append_attribute("key") = keys[i].c_str();
        node.append_attribute("value") = values[i].c_str();
    }
}

void XmlHelperWriter::CreateElementsInElement(const std::string& key, const std::string& value,
                                              const std::string& inElementName) {
    FindOrCreate(inElementName).append_child("Node").append_attribute(key.c_str()) = value.c_str();
}

pugi::xml_node XmlHelperWriter::FindOrCreate(const std::string& path) {
    if (!doc.first_element_by_path(path.c_str())) CreateElement(path);
    return doc.first_element_by_path(path.c_str());
}

void XmlHelperWriter::Save() const {
    std::ostringstream text;
    doc.save(text);
    // Names are written as they were given. An invalid one must not destroy the file that is there.
    pugi::xml_document check;
    Require(check.load_string(text.str().c_str()));
    SaveFiles::Save(filePath, text.str());
}

XmlHelperReader::XmlHelperReader(const std::string& filePath) {
    auto text = SaveFiles::Load(filePath);
    if (!text) throw std::runtime_error("no file " + filePath);
    Require(doc.load_buffer(text->data(), text->size()));
}

XmlHelperReader::XmlHelperReader(std::istream& stream) { Require(doc.load(stream)); }

pugi::xml_node XmlHelperReader::Find(const std::string& path) const {
    pugi::xml_node node = doc.first_element_by_path(path.c_str());
    if (!node) throw std::runtime_error("no XML element " + path);
    return node;
}

}  // namespace vobrk::XMLHelper
