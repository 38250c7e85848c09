#include "engine/scene/Context.h"

#include <algorithm>

namespace Kite {

Context::Context(std::string name, Context* parent) : _name(std::move(name)), _parent(parent) {
    if (parent) return;
    Add<EventDispatcher>();
    Resolve<EventDispatcher>();  // children ask for it when they end, even after this one
}

Context::~Context() {
    Dispose();
    if (_parent) {
        _parent->Resolve<EventDispatcher>().Forget(*this);
    }
    while (!_made.empty()) _made.pop_back();  // last first, as it was disposed
}

void Context::Dispose() {
    if (_isDisposed) return;
    _isDisposed = true;
    for (std::size_t i = _made.size(); i-- > 0;) {
        auto made = _made[i];
        try {
            made.dispose(made.object.get());
        } catch (...) {
            LogFailedCallback(typeid(Context));
        }
    }
}

void* Context::Find(std::type_index type) {
    for (Context* context = this; context; context = context->_parent) {
        auto found = context->_names.find(type);
        if (found != context->_names.end()) return context->FromEntry(found->second);
    }
    return nullptr;
}

bool Context::Knows(std::type_index type) const {
    for (const Context* context = this; context; context = context->_parent)
        if (context->_names.count(type)) return true;
    return false;
}

void* Context::FromEntry(Binding& binding) {
    auto entry = binding.entry;  // the map may grow while the service is made
    auto cast = binding.cast;
    if (!entry->instance) {
        if (_isDisposed) throw InvalidOperationError(entry->typeName + " was asked for after " + _name + " had ended");
        if (entry->isBeingMade) throw InvalidOperationError(entry->typeName + " needs itself to be made");
        entry->isBeingMade = true;
        try {
            entry->instance = entry->make(*this, *entry);
        } catch (...) {
            entry->instance = nullptr;
            entry->isBeingMade = false;
            throw;
        }
        entry->isBeingMade = false;
    }
    if (entry->tracked.slot && !Handles::Exists(entry->tracked))
        throw InvalidOperationError(entry->typeName + " has been destroyed, but " + _name + " still offers it");
    return cast(entry->instance);
}

void Context::FailMissing(const std::type_info& type) {
    std::string asker = _asker ? ", which " + TypeName(*_asker) + " asks for" : "";
    throw KeyNotFoundError("Nobody offers " + TypeName(type) + " in " + _name + asker);
}

std::vector<std::string> Context::Names() const {
    std::vector<std::string> names;
    for (auto& [type, binding] : _names) names.push_back(binding.entry->typeName);
    std::sort(names.begin(), names.end());
    return names;
}

void Context::ResolveAll() {
    std::vector<std::type_index> types;
    for (auto& [type, binding] : _names) types.push_back(type);
    for (auto type : types) Find(type);
}

void EventDispatcher::Forget(const Context& context) {
    for (auto& [type, handlers] : _handlers)
        std::erase_if(handlers, [&](auto& handler) { return handler.first == &context; });
}

}  // namespace Kite
