#pragma once

#include <cstring>
#include <memory>
#include <vector>

#include "engine/scene/Ref.h"

namespace Kite {

void LogFailedCallback(const std::type_info& owner);

/// Something to be called later. It names its owner and falls silent with it.
/// Two are equal if they call the same method of the same object; a lambda
/// equals only its own copies.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class Owner, class Result, class Class, class... Params>
        requires std::is_base_of_v<Class, Owner> && std::is_invocable_v<Result (Class::*)(Params...), Class&, Args...>
    Callback(Owner* owner, Result (Class::*method)(Params...)) {
        BindMethod<Class>(owner, method);
    }
    template <class Owner, class Result, class Class, class... Params>
        requires std::is_base_of_v<Class, Owner> &&
                 std::is_invocable_v<Result (Class::*)(Params...) const, const Class&, Args...>
    Callback(Owner* owner, Result (Class::*method)(Params...) const) {
        BindMethod<const Class>(owner, method);
    }

    template <class Owner, class Function>
        requires std::is_invocable_v<Function&, Args...> && (!std::is_member_pointer_v<Function>)
    Callback(Owner* owner, Function function) {
        static constexpr Operations operations{
            [](const Callback& self, Args... args) { (*static_cast<Function*>(self._function.get()))(args...); },
            &typeid(Owner)};
        SetOwner(owner);
        _function = std::make_shared<Function>(std::move(function));
        _operations = &operations;
    }

    /// There is something to call and its owner still lives.
    explicit operator bool() const { return _operations && Handles::Listens(_owner); }

    /// Calls, unless the owner is gone. Exceptions pass through.
    void operator()(Args... args) const {
        if (*this) _operations->call(*this, args...);
    }

    /// Calls, and logs an exception with the owner's name instead of passing it on.
    void Guarded(Args... args) const {
        try {
            (*this)(args...);
        } catch (...) {
            LogFailedCallback(*_operations->owner);
        }
    }

    bool operator==(const Callback& other) const {
        return _operations == other._operations && _owner == other._owner && _object == other._object &&
               _function == other._function && std::memcmp(_method, other._method, sizeof _method) == 0;
    }

private:
    struct Operations {
        void (*call)(const Callback&, Args...);
        const std::type_info* owner;
    };

    template <class Owner>
    void SetOwner(Owner* owner) {
        static_assert(std::is_base_of_v<Tracked, Owner>, "Who receives callbacks derives from Tracked");
        _owner = owner->GetHandle();
    }

    template <class Class, class Owner, class Method>
    void BindMethod(Owner* owner, Method method) {
        static_assert(sizeof method <= sizeof _method);
        static constexpr Operations operations{[](const Callback& self, Args... args) {
                                                   Method method;
                                                   std::memcpy(&method, self._method, sizeof method);
                                                   (static_cast<Class*>(self._object)->*method)(args...);
                                               },
                                               &typeid(Owner)};
        SetOwner(owner);
        _object = const_cast<void*>(static_cast<const void*>(static_cast<Class*>(owner)));
        std::memcpy(_method, &method, sizeof method);
        _operations = &operations;
    }

    const Operations* _operations = nullptr;
    Handle _owner;
    void* _object = nullptr;
    unsigned char _method[2 * sizeof(void*)] = {};
    std::shared_ptr<void> _function;
};

/// A member that others subscribe to. Handlers run at once, in the order in
/// which they subscribed. The same one may subscribe twice; unsubscribing takes
/// away the last. Raising works on the list as it was at that moment. A failing
/// handler is logged; the others still run.
template <class... Args>
class Event {
public:
    using Handler = Callback<Args...>;

    Event() = default;
    Event(const Event&) {}  // a copied object starts without subscribers
    Event& operator=(const Event&) { return *this; }

    void Subscribe(Handler handler) {
        Own();
        std::erase_if(*_handlers, [](const Handler& old) { return !old; });
        _handlers->push_back(std::move(handler));
    }
    template <class Owner, class Target>
    void Subscribe(Owner* owner, Target target) {
        Subscribe(Handler(owner, target));
    }

    void Unsubscribe(const Handler& handler) {
        if (!_handlers) return;
        for (std::size_t i = _handlers->size(); i-- > 0;) {
            if (!((*_handlers)[i] == handler)) continue;
            Own();
            _handlers->erase(_handlers->begin() + std::ptrdiff_t(i));
            return;
        }
    }
    template <class Owner, class Target>
    void Unsubscribe(Owner* owner, Target target) {
        Unsubscribe(Handler(owner, target));
    }

    void operator()(Args... args) const {
        if (!_handlers) return;
        auto handlers = _handlers;  // whatever a handler does to this event, even destroying it
        for (const Handler& handler : *handlers) handler.Guarded(args...);
    }

    bool HasHandlers() const {
        if (_handlers)
            for (const Handler& handler : *_handlers)
                if (handler) return true;
        return false;
    }
    void Clear() { _handlers = nullptr; }
    /// The other's subscribers become this one's, in place of those that it had.
    void TakeOver(Event& other) { _handlers = std::move(other._handlers); }

private:
    void Own() {
        if (!_handlers) {
            _handlers = std::make_shared<std::vector<Handler>>();
        } else if (_handlers.use_count() > 1) {
            _handlers = std::make_shared<std::vector<Handler>>(*_handlers);
        }
    }

    std::shared_ptr<std::vector<Handler>> _handlers;
};

}  // namespace Kite
