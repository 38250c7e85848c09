#include "engine/scene/Type.h"

#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/scene/Component.h"

namespace Kite {

void FieldReader::Fail(std::string_view text) const {
    throw AssetError(file, line, fieldName.empty() ? std::string(text) : fieldName + ": " + std::string(text));
}

void FieldReader::FailValue(std::string_view text, std::string_view expected) const {
    Fail("\"" + std::string(text) + "\" is not " + std::string(expected));
}

void FieldReader::AtEnd(Resolver resolver) {
    if (!component) Fail("Objects can be named only on components");
    pending.push_back({file, fieldName, line, component, std::move(resolver)});
}

void FieldReader::ResolveObject(std::string_view name, std::string expected, std::function<bool(SceneObject&)> assign) {
    if (name.empty()) return;
    AtEnd([name = std::string(name), expected = std::move(expected), assign = std::move(assign)](
              SceneObject& own, SceneObject& root, const FieldReader& reader) {
        SceneObject* found = name == "self" ? &own : nullptr;
        std::string_view first = std::string_view(name).substr(0, name.find('/'));
        for (SceneObject* from = &own; from && !found; from = from->Parent()) found = from->FindBelow(first);
        if (!found) found = root.FindBelow(first);
        if (found && first.size() < name.size())
            found = found->FindChild(std::string_view(name).substr(first.size() + 1));
        if (!found) reader.Fail("There is no object \"" + name + "\"");
        if (!assign(*found)) reader.Fail("The object \"" + name + "\" has no " + expected);
    });
}

const FieldInfo* TypeInfo::FindField(std::string_view wanted) const {
    for (const TypeInfo* type = this; type; type = type->base)
        for (const FieldInfo& field : type->fields)
            if (field.name == wanted) return &field;
    return nullptr;
}

const OperationInfo* TypeInfo::FindOperation(std::string_view wanted) const {
    for (const TypeInfo* type = this; type; type = type->base)
        for (const OperationInfo& operation : type->operations)
            if (operation.name == wanted) return &operation;
    return nullptr;
}

bool TypeInfo::Is(const TypeInfo& other) const {
    for (const TypeInfo* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

std::string TypeInfo::FieldNames() const {
    std::string names;
    for (const TypeInfo* type = this; type; type = type->base)
        for (const FieldInfo& field : type->fields) names += (names.empty() ? "" : ", ") + field.name;
    return names;
}

void CheckType(const TypeInfo& info, const std::type_info& id) {
    if (!info.base) return;
    const std::type_info* actual = nullptr;
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&id)) {
        actual = single->__base_type;
    } else if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&id)) {
        for (unsigned i = 0; i < several->__base_count; ++i) {
            actual = several->__base_info[i].__base_type;
            if (info.base->id == *actual) return;
        }
    }
    if (actual && info.base->id != *actual)
        throw InvalidOperationError(info.name + " must say `using Base = " + TypeName(*actual) + ";`");
}

void ReadFields(const TypeInfo& type, void* owner, const Element& element, FieldReader& reader,
                const std::function<bool(const Element&)>& isOther) {
    auto find = [&](const std::string& name) -> const FieldInfo& {
        if (const FieldInfo* field = type.FindField(name)) return *field;
        reader.fieldName.clear();
        reader.Fail(type.name + " has no field \"" + name + "\"; it has: " + type.FieldNames());
    };

    reader.line = element.line;
    for (auto& [name, text] : element.attributes) {
        const FieldInfo& field = find(name);
        reader.fieldName = type.name + "." + name;
        field.read(field.address(owner), text, reader);
    }
    std::vector<const FieldInfo*> lists;  // that have their room
    for (const Element& child : element.children) {
        if (isOther && isOther(child)) continue;
        reader.line = child.line;
        const FieldInfo& field = find(child.name);
        reader.fieldName = type.name + "." + child.name;
        void* value = field.address(owner);
        if (field.makeRoom && std::find(lists.begin(), lists.end(), &field) == lists.end()) {
            int count = 0;
            for (const Element& same : element.children) count += same.name == child.name;
            field.makeRoom(value, count);
            lists.push_back(&field);
        }
        field.readElement(value, child, reader);
    }
    reader.fieldName.clear();
    reader.line = element.line;
}

void ReadNumbers(float* values, int count, std::string_view text, FieldReader& reader) {
    std::string copy(text);  // strtof needs an end
    const char* at = copy.c_str();
    for (int i = 0; i < count; ++i) {
        char* end = nullptr;
        values[i] = std::strtof(at, &end);
        if (end == at && FieldReader::namedNumber) {  // perhaps a length of the style
            std::string_view word(at);
            word = word.substr(0, word.find_first_of(" ,"));
            if (auto named = FieldReader::namedNumber(word, reader)) {
                values[i] = *named;
                end = const_cast<char*>(word.data() + word.size());
            }
        }
        if (end == at || !std::isfinite(values[i])) break;
        at = end;
        while (*at == ' ' || *at == ',') ++at;
        if (i == 0 && !*at && count > 1) {  // one number for all
            for (int k = 1; k < count; ++k) values[k] = values[0];
            return;
        }
        if (i == count - 1 && !*at) return;
    }
    reader.FailValue(text, count == 1 ? "a number" : std::to_string(count) + " numbers");
}

Color ReadColorText(std::string_view text, FieldReader& reader) {
    unsigned value = 0;
    if (text.size() == 7 || text.size() == 9) {
        auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        if (text[0] == '#' && error == std::errc() && end == text.data() + text.size()) {
            if (text.size() == 7) value = value << 8 | 0xFF;
            auto part = [&](int shift) { return float(value >> shift & 0xFF) / 255.0f; };
            return {part(24), part(16), part(8), part(0)};
        }
    }
    if (reader.namedColor) {
        if (auto named = reader.namedColor(text, reader)) return *named;
    }
    reader.FailValue(text, "a colour like #FF8800 or #FF880080");
}

std::vector<std::string_view> SplitList(std::string_view text) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        std::size_t comma = text.find(',');
        std::string_view part = text.substr(0, comma);
        while (!part.empty() && part.front() <= ' ') part.remove_prefix(1);
        while (!part.empty() && part.back() <= ' ') part.remove_suffix(1);
        parts.push_back(part);
        if (comma == std::string_view::npos) break;
        text.remove_prefix(comma + 1);
    }
    return parts;
}

}  // namespace Kite
