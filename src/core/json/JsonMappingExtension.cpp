#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora {

namespace {

/// One step on the way from the record asked for down to the value being mapped. The steps form a chain on the
/// stack, which is only read when something fails.
class JSONDeserializeComponent {
public:
    JSONDeserializeComponent(std::string (*type)(bool), const JsonFieldNameAttribute* attribute,
                             const JsonMember* member = nullptr, const JsonRecordInfo* declaringType = nullptr)
        : _parent(Cursor), _type(type), _attribute(attribute), _member(member), _declaringType(declaringType) {
        Cursor = this;
    }
    ~JSONDeserializeComponent() { Cursor = _parent; }
    JSONDeserializeComponent(const JSONDeserializeComponent&) = delete;
    JSONDeserializeComponent& operator=(const JSONDeserializeComponent&) = delete;

    /// Empty outside of a mapping.
    static std::string GetStackTrace() {
        if (!Cursor) return {};
        std::string text = "\n\nDeserialize stacktrace: ";
        int number = 1;
        for (auto* step = Cursor; step; step = step->_parent) {
            text += "\n" + std::to_string(number++) + ") " + step->GetInfo();
        }
        return text + "\n\n";
    }

private:
    std::string GetInfo() const {
        std::string text;
        if (_member) {
            std::string declaringName = _declaringType->name(true);
            if (!_parent || _parent->_type(true) != declaringName) text += declaringName + " --> ";
        }
        text += _type(true);
        if (_attribute && !_attribute->Name().empty()) text += ",  [json field: \"" + _attribute->Name() + "\"]";
        if (_member) {
            text += std::string(",  [") + (_member->isProperty ? "property" : "field") + " name: \"";
            text.append(_member->name).append("\"]");
        }
        return text;
    }

    static thread_local JSONDeserializeComponent* Cursor;

    JSONDeserializeComponent* _parent;
    std::string (*_type)(bool);
    const JsonFieldNameAttribute* _attribute;
    const JsonMember* _member;
    const JsonRecordInfo* _declaringType;
};

thread_local JSONDeserializeComponent* JSONDeserializeComponent::Cursor = nullptr;

template <class Reason, class... Arguments>
[[noreturn]] void RaiseMappingFailure(const Arguments&... arguments) {
    throw DeserializeException(std::make_shared<Reason>(arguments...), JSONDeserializeComponent::GetStackTrace());
}

const char* KindNameInMessages(JsonKind kind) {
    switch (kind) {
        case JsonKind::Text:
            return "String";
        case JsonKind::Number:
            return "Single";
        case JsonKind::Boolean:
            return "Boolean";
        default:
            return "";
    }
}

/// None if the key path is missing.
const Json* FindMemberNode(const Json& node, const JsonRecordInfo& record, const JsonMember& member) {
    auto& hierarchy = member.attribute.Hierarchy();
    if (hierarchy[0].empty()) {
        RaiseMappingFailure<JsonParseException>(
            10, "Name hierarchy length == 0 in " + record.name(true) + "." + std::string(member.name), node);
    }
    const Json* current = &node;
    for (const std::string& segment : hierarchy) {
        const Json& next = (*current)[segment];
        if (next.Kind() == JsonKind::Absent) {
            RaiseMappingFailure<JsonParseException>(11,
                                                    std::string("Invalid type! json type: ") +
                                                        KindNameInMessages(current->Kind()) +
                                                        ", member type: " + member.type->name(true),
                                                    node);
        }
        if (next.Kind() == JsonKind::Missing) {
            if (member.attribute.IsOptional) return nullptr;
            RaiseMappingFailure<JsonParseException>(
                12, "Error parsing " + record.name(true) + ". Can not find field: \"" + segment + "\"!", node);
        }
        current = &next;
    }
    return current;
}

/// How many members the record and its bases declare.
size_t MapRecordMembers(const Json& node, const JsonRecordInfo& record, void* target) {
    for (const JsonMember& member : record.members) {
        JSONDeserializeComponent step(member.type->name, &member.attribute, &member, &record);
        if (const Json* child = FindMemberNode(node, record, member)) member.assign(target, *child, member);
    }
    size_t count = record.members.size();
    for (auto& base : record.bases) count += MapRecordMembers(node, *base.info, base.convert(target));
    return count;
}

}  // namespace

namespace JsonMapping {

void Map(const Json& node, const JsonValueType& type, void* target, const JsonFieldNameAttribute* attribute) {
    if (node.IsNone()) RaiseMappingFailure<JsonParseException>(1, "JSONNode can not be null!");
    if (node.Is("null")) return type.clear(target);
    if (attribute && attribute->CanBeNull && node.Count() == 0) return type.clear(target);
    try {
        if (attribute && attribute->CustomSerializer) {
            JSONDeserializeComponent step(attribute->CustomSerializer->name, attribute);
            attribute->CustomSerializer->read(node, target);
        } else {
            type.read(node, target, attribute);
        }
    } catch (const InvalidCastError&) {
        RaiseMappingFailure<JsonParseException>(
            2, "Can not parse " + EnumToText(node.Kind()) + " as " + type.name(false) + ", Node value: " + node.Text(),
            node);
    }
}

void MapRecord(const Json& node, const JsonRecordInfo& record, void* target) {
    if (node.IsArray()) {
        if (record.fromList) return record.fromList(node, target);
        RaiseMappingFailure<JsonParseException>(9, "No appropriate constructor found for type " + record.name(true),
                                                node);
    }
    size_t memberCount = MapRecordMembers(node, record, target);
    if (record.onDataSerialized) record.onDataSerialized(target);
    if (memberCount == 0) {
        RaiseMappingFailure<JsonParseException>(
            8,
            "tried to deserialize object with no specified fields or properties. instanceType: " + record.name(false),
            node);
    }
}

std::span<const Json> NeedArray(const Json& node) {
    if (!node.IsArray()) {
        RaiseMappingFailure<ArgumentError>("Value cannot be null. Parameter name: Json array");
    }
    return node.Items();
}

const Json& FindKey(const Json& element, const JsonFieldNameAttribute* attribute, bool isValueInteger,
                    std::string (*dictionaryName)(bool)) {
    std::string_view ownName = attribute ? std::string_view(attribute->KeyPropertyName) : std::string_view();
    for (std::string_view name : {ownName, std::string_view("id"), std::string_view("key")}) {
        if (element.Has(name)) return element[name];
    }
    if (isValueInteger) {
        RaiseMappingFailure<JsonParseException>(3, "Unable to read int-int dictionary: 'key' not found", element);
    }
    RaiseMappingFailure<JsonParseException>(5,
                                            "Unable to find proper key(key property name: " + std::string(ownName) +
                                                ") and value. propertyType=" + dictionaryName(false),
                                            element);
}

void FailToAdd(const std::string& key, const std::string& value) {
    RaiseMappingFailure<JsonParseException>(6, "Dictionary adding error. Key: " + key + ", Value: " + value);
}

}  // namespace JsonMapping

std::vector<Json> JsonMappingExtension::ToList(const Json& array) {
    std::vector<Json> objects;
    for (const Json& element : JsonMapping::NeedArray(array)) objects.push_back(element.IsObject() ? element : Json());
    return objects;
}

void JsonMappingExtension::MapTo(const Json& node, const JsonValueType& type, void* target,
                                 const JsonFieldNameAttribute* attribute) {
    if (node.IsNone()) RaiseMappingFailure<JsonParseException>(1, "JSONNode can not be null!");
    JSONDeserializeComponent step(type.name, attribute);
    JsonMapping::Map(node, type, target, attribute);
}

}  // namespace Corvane::Falvora
