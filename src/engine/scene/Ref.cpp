#include "engine/scene/Ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <vector>

namespace Kite {

namespace {

struct HandleSlot {
    std::uint32_t generation = 1;
    bool listens = false;
};

struct HandleTable {
    std::vector<HandleSlot> slots{1};  // slot 0 stands for nothing
    std::vector<std::uint32_t> free;
};

HandleTable& TheHandles() {
    static HandleTable* table = new HandleTable;  // outlives every static that refers to something
    return *table;
}

}  // namespace

Handle Tracked::GetHandle() const {
    if (_handle.slot) return _handle;

    HandleTable& table = TheHandles();
    if (table.free.empty()) {
        _handle.slot = std::uint32_t(table.slots.size());
        table.slots.emplace_back();
    } else {
        _handle.slot = table.free.back();
        table.free.pop_back();
    }
    HandleSlot& slot = table.slots[_handle.slot];
    slot.listens = !_isEnded;
    _handle.generation = slot.generation;
    return _handle;
}

void Tracked::EndCallbacks() {
    _isEnded = true;
    if (_handle.slot) TheHandles().slots[_handle.slot].listens = false;
}

Tracked::~Tracked() {
    if (!_handle.slot) return;
    HandleTable& table = TheHandles();
    HandleSlot& slot = table.slots[_handle.slot];
    slot.listens = false;
    if (++slot.generation != 0) table.free.push_back(_handle.slot);  // a slot that has wrapped round retires
}

bool Handles::Exists(Handle handle) {
    return handle.slot && TheHandles().slots[handle.slot].generation == handle.generation;
}

bool Handles::Listens(Handle handle) {
    if (!handle.slot) return false;
    const HandleSlot& slot = TheHandles().slots[handle.slot];
    return slot.generation == handle.generation && slot.listens;
}

std::string TypeName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                     &std::free);
    std::string name = text ? text.get() : type.name();
    std::size_t end = name.find('<');  // keep the arguments of a template, drop the namespaces before its name
    std::size_t start = name.rfind("::", end);
    return start == std::string::npos ? name : name.substr(start + 2);
}

}  // namespace Kite
