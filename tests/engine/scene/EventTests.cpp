/*
 * Checks the order, equality and lifetime rules of events and callbacks, and how promises pass
 * success and failure along. Listeners record what they hear and can run a hook in the middle of a
 * raise, which lets a test change or destroy the event while it works. The promise tests append to
 * a string from their continuations, so the final text shows what ran and in which order.
 */
#include <gtest/gtest.h>

#include "engine/scene/Promise.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

struct Listener : Tracked {
    void Hear(int value) {
        heard.push_back(value);
        if (onHear) onHear();
    }
    void Fail(int) { throw InvalidOperationError("deaf"); }
    std::vector<int> heard;
    std::function<void()> onHear;
};

TEST(Event, HandlersAreCalledInOrderAndTheSameOneMaySubscribeTwice) {
    Event<int> event;
    Listener a, b;
    event.Subscribe(&a, &Listener::Hear);
    event.Subscribe(&a, &Listener::Hear);
    event.Subscribe(&b, &Listener::Hear);
    event(1);
    EXPECT_EQ(a.heard.size(), 2u);
    // Takes away one of the two equal subscriptions, so a hears 1 twice but 2 once.
    event.Unsubscribe(&a, &Listener::Hear);
    event.Unsubscribe(&a, &Listener::Fail);  // never subscribed
    event(2);
    EXPECT_EQ(a.heard, (std::vector{1, 1, 2}));
    EXPECT_EQ(b.heard, (std::vector{1, 2}));
}

TEST(Event, ARaiseWorksOnTheListAsItWas) {
    Event<int> event;
    Listener first, late;
    // The hook changes the subscriptions during the first raise: first hears 1 but not 2, and late
    // hears 2 but not 1.
    first.onHear = [&] {
        event.Unsubscribe(&first, &Listener::Hear);
        event.Subscribe(&late, &Listener::Hear);
    };
    event.Subscribe(&first, &Listener::Hear);
    event(1);
    EXPECT_TRUE(late.heard.empty());
    event(2);
    EXPECT_EQ(first.heard, std::vector{1});
    EXPECT_EQ(late.heard, std::vector{2});
}

TEST(Event, OutlivesItsSubscribersAndItsOwnEnd) {
    ExpectExceptions();
    auto event = std::make_unique<Event<int>>();
    Listener last;
    {
        Listener gone;
        event->Subscribe(&gone, &Listener::Hear);
    }
    // The handler destroys the event that is calling it, so the raise must not touch the event
    // after this call. The listener gone ended without unsubscribing, and the raise has to pass it
    // over.
    last.onHear = [&] { event.reset(); };
    LogCapture log;
    event->Subscribe(&last, &Listener::Fail);
    event->Subscribe(&last, &Listener::Hear);
    (*event)(3);
    EXPECT_EQ(last.heard, std::vector{3}) << "a failing handler stops nobody else";
    EXPECT_TRUE(log.Has(LogLevel::Error, "Listener: InvalidOperationException: deaf"));
}

TEST(Callback, IsTheSameIfObjectAndMethodAre) {
    Listener a, b;
    Callback<int> hearA(&a, &Listener::Hear);
    EXPECT_EQ(hearA, Callback<int>(&a, &Listener::Hear));
    EXPECT_FALSE(hearA == Callback<int>(&b, &Listener::Hear));
    EXPECT_FALSE(hearA == Callback<int>(&a, &Listener::Fail));
    Callback<int> lambda(&a, [](int) {});
    Callback<int> copy = lambda;
    EXPECT_EQ(lambda, copy);
    // The same text written twice makes two different lambdas; a copy of the callback is what
    // compares equal.
    EXPECT_FALSE(lambda == Callback<int>(&a, [](int) {}));
}

TEST(Promise, ContinuationsRunAtOnceInTheirOrderAndOnlyOnce) {
    Tracked owner;
    std::string said;
    Promise promise;
    // b hangs on the promise that the first Then returned, which is done as soon as a has run, so
    // b comes before c.
    promise.Then(&owner, [&] { said += "a"; }).Then(&owner, [&] { said += "b"; });
    promise.Then(&owner, [&] { said += "c"; });
    promise.Catch(&owner, [&](const Failure&) { said += "x"; });
    promise.Resolve();
    EXPECT_EQ(said, "abc");
    promise.Resolve();
    promise.Reject({});
    promise.Then(&owner, [&] { said += "d"; });
    EXPECT_EQ(said, "abcd");
}

TEST(Promise, AFailureGoesDownTheChainToWhoCatchesIt) {
    Tracked owner;
    std::string said;
    Promise inner;
    // Copies of a promise share one state, so resolving inner moves this chain on. The throw then
    // skips the next Then, passes through Finally and stops at Catch, after which last counts as
    // resolved.
    Promise last = Promise::Resolved()
                       .Then(&owner, [&] { return inner; })
                       .Then(&owner, [&] { throw InvalidOperationError("lost"); })
                       .Then(&owner, [&] { said += "never"; })
                       .Finally(&owner, [&] { said += "finally "; })
                       .Catch(&owner, [&](const Failure& failure) { said += failure.kind + ":" + failure.message; });
    EXPECT_FALSE(last.IsDone()) << "waits for the promise that a continuation returned";
    inner.Resolve();
    EXPECT_EQ(said, "finally InvalidOperationException:lost");
    EXPECT_TRUE(last.IsResolved());
}

TEST(Promise, ASequenceBeginsEachStepAfterTheOneBefore) {
    std::string said;
    Promise wait;
    Promise all = Promise::Sequence({[&] {
                                         said += "1";
                                         return Promise::Resolved();
                                     },
                                     [&] {
                                         said += "2";
                                         return wait;
                                     },
                                     [&] {
                                         said += "3";
                                         return Promise::Resolved();
                                     }});
    EXPECT_EQ(said, "12");
    wait.Resolve();
    EXPECT_EQ(said, "123");
    EXPECT_TRUE(all.IsResolved());

    // Steps that are done at once must not nest one call inside another, or 100,000 of them could
    // exhaust the stack.
    std::vector<std::function<Promise()>> many(100'000, [] { return Promise::Resolved(); });
    EXPECT_TRUE(Promise::Sequence(many).IsResolved());
}

}  // namespace
}  // namespace Kite
