#include "engine/scene/TemplateBuilder.h"

#include <algorithm>
#include <cctype>
#include <glm/trigonometric.hpp>

#include "engine/base/Math.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Template.h"

namespace Kite {

static void CollectUses(const Element& element, std::vector<std::string>& uses) {
    if (element.name == "Use") {
        if (const std::string* path = element.Find("template")) uses.push_back(*path);
    }
    for (const Element& child : element.children) CollectUses(child, uses);
}

std::vector<std::string> AuthoredFile::Uses() const {
    std::vector<std::string> uses;
    CollectUses(root, uses);
    return uses;
}

std::shared_ptr<AuthoredFile> AssetKind<AuthoredFile>::Read(const AssetFile& file) {
    auto authored = std::make_shared<AuthoredFile>();
    authored->file = file.path + ".xml";
    authored->root = ParseXml(file.ReadAll(), authored->file);
    return authored;
}

std::unique_ptr<SceneObject> TemplateBuilder::BuildTemplate(const AuthoredFile& file) {
    _reader.assets = &_assets;
    _reader.file = file.file;
    _reader.line = file.root.line;
    if (file.root.name != "Object") _reader.Fail("A template begins with <Object>, not <" + file.root.name + ">");
    Params defaults;
    for (const Element& child : file.root.children) {
        if (child.name != "Param") continue;
        const std::string* name = child.Find("name");
        const std::string* value = child.Find("default");
        if (name) defaults.emplace_back(*name, value ? *value : "");
    }
    auto root = MakeObject(nullptr);
    BuildObject(defaults.empty() ? file.root : Filled(file.root, defaults), *root);
    Finish(*root);
    return root;
}

std::vector<std::unique_ptr<SceneObject>> TemplateBuilder::BuildScene(const AuthoredFile& file) {
    _reader.assets = &_assets;
    _reader.file = file.file;
    // one tree while names are looked up, so that objects may refer to each other
    auto holder = MakeObject(nullptr);
    BuildContent(file.root, *holder);
    Finish(*holder);
    auto objects = std::move(holder->_children);
    for (auto& object : objects) object->_parent = nullptr;
    return objects;
}

std::unique_ptr<SceneObject> TemplateBuilder::MakeObject(SceneObject* parent) {
    std::unique_ptr<SceneObject> object(new SceneObject(_world));
    object->_parent = parent;
    return object;
}

SceneObject& TemplateBuilder::AddChild(SceneObject& parent) {
    parent._children.push_back(MakeObject(&parent));
    return *parent._children.back();
}

void TemplateBuilder::BuildObject(const Element& element, SceneObject& object) {
    _reader.line = element.line;
    _reader.fieldName.clear();
    for (auto& [name, value] : element.attributes) {
        if (!SetObjectAttribute(object, name, value))
            _reader.Fail("An object has no \"" + name +
                         "\"; it has: name, tag, layer, active, position, rotation, scale");
    }
    BuildContent(element, object);
}

void TemplateBuilder::BuildContent(const Element& element, SceneObject& object) {
    for (const Element& child : element.children) {
        if (child.name == "Object") {
            BuildObject(child, AddChild(object));
        } else if (child.name == "Use") {
            BuildUse(child, AddChild(object));
        } else if (child.name != "Param") {
            BuildComponent(child, object);
        }
    }
}

void TemplateBuilder::BuildUse(const Element& element, SceneObject& object) {
    _reader.line = element.line;
    _reader.fieldName.clear();
    const std::string* path = element.Find("template");
    if (!path) _reader.Fail("<Use> names its template");
    if (std::find(_using.begin(), _using.end(), *path) != _using.end()) {
        std::string way;
        for (const std::string& outer : _using) way += outer + " -> ";
        _reader.Fail("Templates use each other in a circle: " + way + *path);
    }
    auto used = _assets.Load<AuthoredFile>(*path);
    if (!used) _reader.Fail("There is no template \"" + *path + "\"");
    if (used->root.name != "Object") _reader.Fail("\"" + *path + "\" is not a template");

    Params params;
    for (const Element& child : used->root.children) {
        if (child.name != "Param") continue;
        const std::string* name = child.Find("name");
        const std::string* standard = child.Find("default");
        const std::string* given = name ? element.Find(*name) : nullptr;
        if (!name) _reader.Fail("A <Param> of \"" + *path + "\" has no name");
        if (!given && !standard) _reader.Fail("\"" + *path + "\" needs " + *name);
        params.emplace_back(*name, given ? *given : *standard);
    }

    // A wrong value may come from here, though it shows there.
    std::string outerFile = _reader.file;
    _reader.file += ":" + std::to_string(element.line) + " > " + used->file;
    _using.push_back(*path);
    BuildObject(params.empty() ? used->root : Filled(used->root, params), object);
    _using.pop_back();
    _reader.file = outerFile;

    _reader.line = element.line;
    _reader.fieldName.clear();
    for (auto& [name, value] : element.attributes) {
        bool isParam = std::any_of(params.begin(), params.end(), [&](auto& param) { return param.first == name; });
        if (name == "template" || isParam || SetObjectAttribute(object, name, value)) continue;
        std::string known;
        for (auto& param : params) known += ", " + param.first;
        _reader.Fail("\"" + *path + "\" takes no \"" + name +
                     "\"; it takes: name, tag, layer, active, position, rotation, scale" + known);
    }
    BuildContent(element, object);
}

void TemplateBuilder::BuildComponent(const Element& element, SceneObject& object) {
    _reader.line = element.line;
    _reader.fieldName.clear();
    const TypeInfo* type = KnownTypes::Find(element.name);
    if (!type || !type->create)
        _reader.Fail("There is no component " + element.name + KnownTypes::Suggest(element.name));

    Component* component = nullptr;
    for (auto& existing : object._components)
        if (existing->_type == type) component = existing.get();  // a `Use` changes what its template brought
    if (!component) component = &object.Add(*type);

    Element fields = element;
    std::erase_if(fields.attributes, [&](auto& attribute) {
        if (attribute.first != "enabled" || type->FindField("enabled")) return false;
        ReadText(component->_isEnabled, attribute.second, _reader);
        return true;
    });
    _reader.component = component;
    ReadFields(*type, type->toOwner(*component), fields, _reader);
    _reader.component = nullptr;
}

bool TemplateBuilder::SetObjectAttribute(SceneObject& object, const std::string& name, const std::string& value) {
    if (name == "name") {
        object._name = value;
    } else if (name == "tag") {
        object._tag = value;
    } else if (name == "active") {
        ReadText(object._isActiveSelf, value, _reader);
    } else if (name == "layer") {
        int layer = Layers::Find(value);
        if (layer < 0) _reader.FailValue(value, "the name of a layer");
        object._layer = layer;
    } else if (name == "position") {
        ReadText(object._localPosition, value, _reader);
    } else if (name == "rotation") {
        Vector3 degrees{0.0f};
        ReadText(degrees, value, _reader);
        object._localRotation = FromEulerDegrees(degrees);
    } else if (name == "scale") {
        ReadText(object._localScale, value, _reader);
    } else {
        return false;
    }
    return true;
}

Element TemplateBuilder::Filled(const Element& element, const Params& params) {
    Element filled = element;
    for (auto& [name, value] : filled.attributes) value = FilledText(value, params, element.line);
    filled.text = FilledText(element.text, params, element.line);
    for (Element& child : filled.children)
        if (child.name != "Param") child = Filled(child, params);
    return filled;
}

/// `{name}` stands for a parameter; `{0}` belongs to translated texts and stays.
std::string TemplateBuilder::FilledText(const std::string& text, const Params& params, int line) {
    std::string filled;
    std::size_t at = 0;
    while (true) {
        std::size_t open = text.find('{', at);
        std::size_t close = open == std::string::npos ? open : text.find('}', open);
        if (close == std::string::npos) return filled + text.substr(at);
        filled.append(text, at, open - at);
        std::string name = text.substr(open + 1, close - open - 1);
        at = close + 1;
        auto param =
            std::find_if(params.begin(), params.end(), [&](auto& candidate) { return candidate.first == name; });
        if (param != params.end()) {
            filled += param->second;
        } else if (!name.empty() && std::isalpha(static_cast<unsigned char>(name[0]))) {
            _reader.line = line;
            _reader.Fail("{" + name + "} is no <Param> of this template");
        } else {
            filled += "{" + name + "}";
        }
    }
}

void TemplateBuilder::Finish(SceneObject& root) {
    auto pending = std::move(_reader.pending);
    _reader.pending.clear();
    for (auto& item : pending) {
        FieldReader at(&_assets, item.file);
        at.line = item.line;
        at.fieldName = item.fieldName;
        item.resolver(item.component->Object(), root, at);
    }
    Validate(root);
}

void TemplateBuilder::Validate(SceneObject& object) {
    for (std::size_t i = 0; i < object._components.size(); ++i) object._components[i]->OnValidate();
    for (std::size_t i = 0; i < object._children.size(); ++i) Validate(*object._children[i]);
}

}  // namespace Kite
