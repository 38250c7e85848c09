#include "engine/scene/Template.h"

#include <algorithm>
#include <map>

#include "engine/scene/TemplateBuilder.h"

namespace Kite {

Template::~Template() = default;

std::shared_ptr<Template> AssetKind<Template>::Read(const AssetFile& file) {
    auto authored = file.assets.Load<AuthoredFile>(file.path);
    if (!authored) return nullptr;  // reported already
    auto made = std::make_shared<Template>();
    made->_path = file.path;
    made->_root = TemplateBuilder(file.assets).BuildTemplate(*authored);
    return made;
}

// ---- the list of classes ----

static std::map<std::string, const TypeInfo*, std::less<>>& TheKnownTypes() {
    static std::map<std::string, const TypeInfo*, std::less<>> types;
    return types;
}

void KnownTypes::AddOne(const TypeInfo& type) {
    auto [place, isNew] = TheKnownTypes().emplace(type.name, &type);
    if (!isNew && place->second != &type) throw ArgumentError("Two classes are called " + type.name);
}

const TypeInfo* KnownTypes::Find(std::string_view name) {
    auto found = TheKnownTypes().find(name);
    return found == TheKnownTypes().end() ? nullptr : found->second;
}

static int EditDistance(std::string_view a, std::string_view b) {
    std::vector<int> row(b.size() + 1);
    for (std::size_t j = 0; j <= b.size(); ++j) row[j] = int(j);
    for (std::size_t i = 0; i < a.size(); ++i) {
        int diagonal = std::exchange(row[0], int(i) + 1);
        for (std::size_t j = 0; j < b.size(); ++j) {
            int change = diagonal + (a[i] != b[j]);
            diagonal = row[j + 1];
            row[j + 1] = std::min({change, row[j] + 1, diagonal + 1});
        }
    }
    return row.back();
}

std::string KnownTypes::Suggest(std::string_view name) {
    std::string_view nearest;
    int distance = int(name.size()) / 3 + 2;
    for (auto& [known, type] : TheKnownTypes()) {
        int candidate = EditDistance(name, known);
        if (candidate < distance) {
            distance = candidate;
            nearest = known;
        }
    }
    return nearest.empty() ? "" : "; did you mean " + std::string(nearest) + "?";
}

// ---- bound operations ----

void Operation::Describe(Type<Operation>& type) {
    type.Fields<&Operation::_calls>();
}
void Operation::Call::Describe(Type<Call>& type) {
    type.Fields<&Call::target>();
}

void Operation::operator()(std::string_view reported) const {
    auto calls = _calls;  // an operation may destroy the widget that holds this
    for (const Call& call : calls) {
        Component* target = call.target.Get();
        if (!target || target->IsDestroyed()) continue;
        // the class that declares the operation decides what address it takes
        const TypeInfo* type = &target->GetType();
        while (type && std::none_of(type->operations.begin(), type->operations.end(),
                                    [&](const OperationInfo& own) { return &own == call.operation; }))
            type = type->base;
        if (type)
            call.operation->call(type->toOwner(*target), call.hasArgument ? std::string_view(call.argument) : reported);
    }
}

static Component* FindOperationOwner(SceneObject& object, std::string_view className, std::string_view operation) {
    for (auto& component : object.Components()) {
        const TypeInfo* type = &component->GetType();
        bool isNamed = className.empty();
        for (const TypeInfo* base = type; base; base = base->base) isNamed |= base->name == className;
        if (isNamed && type->FindOperation(operation)) return component.get();
    }
    return nullptr;
}

void Operation::ReadFrom(std::string_view text, FieldReader& reader) {
    _calls.clear();
    while (!text.empty()) {
        std::size_t end = text.find(';');
        std::string one(text.substr(0, end));
        text.remove_prefix(end == std::string_view::npos ? text.size() : end + 1);
        std::erase(one, ' ');
        if (one.empty()) continue;

        reader.AtEnd([this, one](SceneObject& own, SceneObject& root, const FieldReader& at) {
            std::string_view rest = one;
            Call call;
            if (std::size_t open = rest.find('('); open != std::string_view::npos) {
                if (rest.back() != ')') at.Fail("\"" + one + "\" lacks a closing bracket");
                call.argument = rest.substr(open + 1, rest.size() - open - 2);
                call.hasArgument = true;
                rest = rest.substr(0, open);
            }
            SceneObject* from = &own;
            if (std::size_t slash = rest.rfind('/'); slash != std::string_view::npos) {
                std::string_view name = rest.substr(0, slash);
                from = own.FindBelow(name);
                for (SceneObject* above = own.Parent(); above && !from; above = above->Parent())
                    from = above->FindBelow(name);
                if (!from) at.Fail("There is no object \"" + std::string(name) + "\"");
                rest = rest.substr(slash + 1);
            }
            std::size_t dot = rest.find('.');
            std::string_view className = dot == std::string_view::npos ? "" : rest.substr(0, dot);
            std::string_view operation = dot == std::string_view::npos ? rest : rest.substr(dot + 1);

            Component* owner = nullptr;
            for (SceneObject* above = from; above && !owner; above = above->Parent())
                owner = FindOperationOwner(*above, className, operation);
            for (std::size_t i = 0; i < root.Children().size() && !owner && !className.empty(); ++i)
                owner = FindOperationOwner(*root.Children()[i], className, operation);  // elsewhere in the scene
            if (!owner) at.Fail("No component above has the operation \"" + std::string(rest) + "\"");
            call.target = owner;
            call.operation = owner->GetType().FindOperation(operation);
            _calls.push_back(call);
        });
    }
}

}  // namespace Kite
