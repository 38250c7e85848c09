#include "engine/base/Xml.h"

#include <algorithm>
#include <pugixml.hpp>

namespace Kite {

const std::string* Element::Find(std::string_view attribute) const {
    for (auto& [key, value] : attributes)
        if (key == attribute) return &value;
    return nullptr;
}

AssetError::AssetError(std::string_view file, int line, std::string_view text)
    : Error(std::string(file) + (line > 0 ? ":" + std::to_string(line) : "") + ": " + std::string(text)) {}

namespace {

class XmlLines {
public:
    explicit XmlLines(std::string_view text) {
        for (std::size_t i = 0; i < text.size(); ++i)
            if (text[i] == '\n') _ends.push_back(std::ptrdiff_t(i));
    }
    int At(std::ptrdiff_t offset) const {
        return int(std::lower_bound(_ends.begin(), _ends.end(), offset) - _ends.begin()) + 1;
    }

private:
    std::vector<std::ptrdiff_t> _ends;
};

Element ConvertXml(const pugi::xml_node& node, const XmlLines& lines) {
    Element element;
    element.name = node.name();
    element.line = lines.At(node.offset_debug());
    for (auto attribute : node.attributes()) element.attributes.emplace_back(attribute.name(), attribute.value());
    for (auto child : node.children()) {
        if (child.type() == pugi::node_element) {
            element.children.push_back(ConvertXml(child, lines));
        } else if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) {
            element.text += child.value();
        }
    }
    return element;
}

}  // namespace

Element ParseXml(std::string_view text, std::string_view file) {
    XmlLines lines(text);
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) throw AssetError(file, lines.At(result.offset), result.description());
    pugi::xml_node root = document.document_element();
    if (!root) throw AssetError(file, 1, "The file holds no element");
    return ConvertXml(root, lines);
}

}  // namespace Kite
