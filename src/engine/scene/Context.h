#pragma once

#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/scene/Ref.h"

namespace Kite {

class Context;

/// Converts to whatever a constructor asks for, but never to the class that is being made.
template <class Made>
struct AnyService {
    Context* context;
    template <class S>
        requires(!std::is_same_v<std::remove_cv_t<S>, Made>)
    operator S&() const;
};

/// Calls a method with the services that its parameters name: `Service&` must
/// be there, `Service*` is none where nobody offers it.
template <class Class, class Result, class... Params>
void CallWithServices(Context& context, Class& object, Result (Class::*method)(Params...));

/// Creates the services of a scene or of the whole run, and hands them out. A
/// service is made when it is first asked for; what its constructor takes by
/// reference comes from here or from the parents, whose entries a child's hide.
/// An `Init` method, if there is one, is called the same way before anybody
/// else gets the service; by then the service itself can be resolved, so that
/// two services may know each other.
class Context {
public:
    explicit Context(std::string name, Context* parent = nullptr);
    ~Context();
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    const std::string& Name() const { return _name; }
    Context* Parent() const { return _parent; }

private:
    struct Entry {
        void* instance = nullptr;
        void* (*make)(Context&, Entry&) = nullptr;
        std::vector<void (*)(Context&, void*)> injections;
        Handle tracked;  // of an instance that can be destroyed by others
        std::string typeName;
        bool isBeingMade = false;
    };
    struct Binding {
        std::shared_ptr<Entry> entry;
        void* (*cast)(void*);
    };

public:
    template <class T>
    class Registration {
    public:
        Registration(Context& context, std::shared_ptr<Entry> entry) : _context(context), _entry(std::move(entry)) {}

        /// Also known under another name.
        template <class Interface>
        Registration& As() {
            static_assert(std::is_base_of_v<Interface, T>);
            _context._names[typeid(Interface)] = {
                _entry, [](void* object) -> void* { return static_cast<Interface*>(static_cast<T*>(object)); }};
            return *this;
        }
        /// A further method that receives services once the object is made.
        template <auto Method>
        Registration& Inject() {
            _entry->injections.push_back(
                [](Context& context, void* object) { CallWithServices(context, *static_cast<T*>(object), Method); });
            return *this;
        }
        /// `T::Handle(const E&)` is called for every such event, which creates the service if need be.
        template <class E>
        Registration& Handles();

    private:
        Context& _context;
        std::shared_ptr<Entry> _entry;
    };

    /// One object for this context, made when first asked for.
    template <class T>
    Registration<T> Add() {
        auto entry = std::make_shared<Entry>();
        entry->typeName = TypeName(typeid(T));
        entry->make = [](Context& context, Entry& own) { return context.Make<T>(&own); };
        return Registration<T>(*this, entry).template As<T>();
    }

    /// Something that exists already. The context never disposes it.
    template <class T>
    Registration<T> AddInstance(T& instance) {
        auto entry = std::make_shared<Entry>();
        entry->typeName = TypeName(typeid(T));
        entry->instance = &instance;
        if constexpr (std::is_base_of_v<Tracked, T>) entry->tracked = instance.GetHandle();
        return Registration<T>(*this, entry).template As<T>();
    }

    /// Throws KeyNotFoundError if nobody offers it. Only a class that says
    /// `using MadeOnDemand = ItsName;` needs no registration: each who asks gets one of his own.
    template <class T>
    T& Resolve() {
        if (T* found = TryResolve<T>()) return *found;
        if constexpr (requires { requires std::is_same_v<typename T::MadeOnDemand, T>; }) {
            return *static_cast<T*>(Make<T>(nullptr));
        } else {
            FailMissing(typeid(T));
        }
    }
    /// Makes an object for the caller to keep, with services from here.
    template <class T>
    std::shared_ptr<T> Create();
    template <class T>
    T* TryResolve() {
        if constexpr (std::is_same_v<T, Context>) return this;
        return static_cast<T*>(Find(typeid(T)));
    }
    template <class T>
    bool Has() const {
        return Knows(typeid(T));
    }

    /// Disposes what this context made, last first, and ends its callbacks. Its
    /// memory stays until the context goes. Nothing that it was given is touched.
    void Dispose();
    bool IsDisposed() const { return _isDisposed; }

    /// The names that can be resolved, for a test that resolves them all.
    std::vector<std::string> Names() const;
    void ResolveAll();

private:
    struct Made {
        std::shared_ptr<void> object;
        void (*dispose)(void*);
    };

    /// Names, while it lives, the class whose services are being looked for.
    class Asking {
    public:
        Asking(Context& context, const std::type_info& asker)
            : _context(context), _outer(std::exchange(context._asker, &asker)) {}
        ~Asking() { _context._asker = _outer; }

    private:
        Context& _context;
        const std::type_info* _outer;
    };
    template <class Class, class Result, class... Params>
    friend void CallWithServices(Context&, Class&, Result (Class::*)(Params...));

    template <class T>
    void* Make(Entry* entry);
    template <class T, std::size_t... I>
    std::shared_ptr<T> Construct(std::index_sequence<I...>);
    template <class T, std::size_t Count>
    static constexpr int ArgumentCount();

    static void Silence(Tracked& service) { service.EndCallbacks(); }
    void* Find(std::type_index type);
    bool Knows(std::type_index type) const;
    [[noreturn]] void FailMissing(const std::type_info& type);
    void* FromEntry(Binding& binding);

    std::string _name;
    Context* _parent;
    std::unordered_map<std::type_index, Binding> _names;
    std::vector<Made> _made;
    const std::type_info* _asker = nullptr;
    bool _isDisposed = false;
};

/// Brings an event object to whoever handles its kind: services registered with
/// `Handles<E>()`, which are created for it, and objects that subscribed. There
/// is one for a root context and all below it.
class EventDispatcher : public Tracked {
public:
    template <class E>
    void Dispatch(const E& event) {
        auto handlers = _handlers[typeid(E)];
        for (auto& [context, call] : handlers) {
            if (!context->IsDisposed()) call(*context, &event);
        }
        auto subscribers = _subscribers[typeid(E)];
        for (auto& subscriber : subscribers) subscriber.Guarded(&event);
    }

    template <class Owner, class Class, class E>
    void Subscribe(Owner* owner, void (Class::*method)(const E&)) {
        _subscribers[typeid(E)].push_back(Callback<const void*>(
            owner, [owner, method](const void* event) { (owner->*method)(*static_cast<const E*>(event)); }));
    }

private:
    using Call = void (*)(Context&, const void*);
    std::unordered_map<std::type_index, std::vector<std::pair<Context*, Call>>> _handlers;
    std::unordered_map<std::type_index, std::vector<Callback<const void*>>> _subscribers;

    void Forget(const Context& context);

    friend class Context;
};

// ---- how it works ----

template <class Made>
template <class S>
    requires(!std::is_same_v<std::remove_cv_t<S>, Made>)
AnyService<Made>::operator S&() const {
    return context->Resolve<std::remove_cv_t<S>>();
}

template <class Param>
decltype(auto) ServiceFor(Context& context) {
    if constexpr (std::is_pointer_v<Param>) {
        return context.TryResolve<std::remove_cv_t<std::remove_pointer_t<Param>>>();
    } else {
        return (context.Resolve<std::remove_cvref_t<Param>>());
    }
}

template <class Class, class Result, class... Params>
void CallWithServices(Context& context, Class& object, Result (Class::*method)(Params...)) {
    static_assert(((std::is_reference_v<Params> || std::is_pointer_v<Params>) && ...),
                  "Ask for services by reference, or by pointer where they may be missing");
    Context::Asking asking(context, typeid(Class));
    (object.*method)(ServiceFor<Params>(context)...);
}

/// True if the class itself, not only a base, has exactly one accessible `Init`.
template <class T, class Method>
struct IsInitOf : std::false_type {};
template <class T, class R, class... P>
struct IsInitOf<T, R (T::*)(P...)> : std::true_type {};
template <class T>
constexpr bool HasOwnInit() {
    if constexpr (requires { &T::Init; }) {
        return IsInitOf<T, decltype(&T::Init)>::value;
    } else {
        return false;
    }
}

template <class T, std::size_t>
using AnyServiceAt = AnyService<T>;

inline constexpr std::size_t MostConstructorArguments = 25;

template <class T, std::size_t Count>
constexpr int Context::ArgumentCount() {
    constexpr bool fits = []<std::size_t... I>(std::index_sequence<I...>) {
        return std::is_constructible_v<T, AnyServiceAt<T, I>...>;
    }(std::make_index_sequence<Count>());
    if constexpr (fits) {
        return int(Count);
    } else if constexpr (Count == 0) {
        return -1;
    } else {
        return ArgumentCount<T, Count - 1>();
    }
}

template <class T, std::size_t... I>
std::shared_ptr<T> Context::Construct(std::index_sequence<I...>) {
    return std::make_shared<T>(AnyServiceAt<T, I>{this}...);
}

template <class T>
std::shared_ptr<T> Context::Create() {
    // a plain record has no constructor: its members are not services
    constexpr int count = std::is_aggregate_v<T> ? 0 : ArgumentCount<T, MostConstructorArguments>();
    static_assert(count >= 0,
                  "A service's constructor takes other services by reference, and no two take equally many");
    Asking asking(*this, typeid(T));
    return Construct<T>(std::make_index_sequence<std::size_t(count)>());
}

template <class T>
void* Context::Make(Entry* entry) {
    std::shared_ptr<T> object = Create<T>();
    _made.push_back({object, [](void* made) {
                         T& service = *static_cast<T*>(made);
                         if constexpr (requires { service.Dispose(); }) service.Dispose();
                         if constexpr (std::is_base_of_v<Tracked, T>) Silence(service);
                     }});
    if (entry) entry->instance = object.get();
    if constexpr (HasOwnInit<T>()) {
        CallWithServices(*this, *object, &T::Init);
    }
    if (entry)
        for (auto inject : entry->injections) inject(*this, object.get());
    return object.get();
}

template <class T>
template <class E>
Context::Registration<T>& Context::Registration<T>::Handles() {
    _context.Resolve<EventDispatcher>()._handlers[typeid(E)].push_back(
        {&_context,
         [](Context& context, const void* event) { context.Resolve<T>().Handle(*static_cast<const E*>(event)); }});
    return *this;
}

}  // namespace Kite
