/*
 * Checks how a context turns registered types into services: it finds what a constructor or Init
 * asks for, makes those services on demand and disposes what it made in reverse order. The small
 * types at the top depend on each other in different ways, through an interface, in a circle or
 * through a base component. Two tests share the text that Dispose writes to, and clear it first.
 */
#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

std::string disposed;

struct IRadio {
    virtual ~IRadio() = default;
    virtual int Channel() const = 0;
};
struct Radio : IRadio, Tracked {
    int Channel() const override { return 7; }
    void Dispose() { disposed += "Radio "; }
};
struct Tower {
    explicit Tower(IRadio& radio) : radio(radio) {}
    void Dispose() { disposed += "Tower "; }
    IRadio& radio;
};
struct Pilot;
struct Mechanic {
    // Pilot needs a Mechanic in its constructor, so the way back goes through Init, which runs
    // once the Mechanic exists.
    void Init(Pilot& pilot) { this->pilot = &pilot; }
    Pilot* pilot = nullptr;
};
struct Pilot {
    explicit Pilot(Mechanic& mechanic) : mechanic(mechanic) {}
    Mechanic& mechanic;
};
struct NeedsItself {
    explicit NeedsItself(struct NeedsBack& other);
};
struct NeedsBack {
    explicit NeedsBack(NeedsItself&) {}
};
NeedsItself::NeedsItself(NeedsBack&) {}

struct TakeOff {
    int runway;
};
struct Controller {
    void Handle(const TakeOff& event) { lastRunway = event.runway; }
    static inline int lastRunway = 0;
};

TEST(Context, MakesServicesWhenAskedAndDisposesThemLastFirst) {
    disposed.clear();
    Context main("MAIN");
    main.Add<Radio>().As<IRadio>();
    main.Add<Tower>();
    EXPECT_EQ(&main.Resolve<Tower>().radio, &main.Resolve<IRadio>());
    EXPECT_EQ(&main.Resolve<IRadio>(), &main.Resolve<Radio>());

    struct Loud : IRadio {
        int Channel() const override { return 11; }
    } loud;
    {
        Context scene("MENU", &main);
        scene.AddInstance<IRadio>(loud);
        EXPECT_EQ(scene.Resolve<IRadio>().Channel(), 11) << "a child's entry hides its parent's";
        EXPECT_EQ(scene.Resolve<Tower>().radio.Channel(), 7) << "the parent's service keeps the parent's";
    }
    EXPECT_EQ(disposed, "") << "a child ends only what it made";
    main.Dispose();
    // The second call finds nothing left to end. Tower goes before Radio because it was made later
    // and holds a reference to it.
    main.Dispose();
    EXPECT_EQ(disposed, "Tower Radio ");
}

TEST(Context, LeavesTheMembersOfAPlainRecordAlone) {
    struct Settings {
        std::string name = "calm";
        int wind = 3;
    };
    Context context("MAIN");
    context.Add<Settings>();
    EXPECT_EQ(context.Resolve<Settings>().name, "calm");
    EXPECT_EQ(context.Resolve<Settings>().wind, 3);
}

TEST(Context, LetsTwoServicesKnowEachOtherThroughInit) {
    Context context("MAIN");
    context.Add<Mechanic>();
    context.Add<Pilot>();
    Mechanic& mechanic = context.Resolve<Mechanic>();
    EXPECT_EQ(&mechanic.pilot->mechanic, &mechanic);
}

TEST(Context, MakesObjectsForOthersToKeep) {
    disposed.clear();
    std::shared_ptr<Tower> kept;
    {
        Context main("MAIN");
        main.Add<Radio>().As<IRadio>();
        // Tower is not registered here; Create builds it with its radio filled in, and the context
        // does not dispose it.
        kept = main.Create<Tower>();
        EXPECT_EQ(&kept->radio, &main.Resolve<Radio>());
    }
    EXPECT_EQ(disposed, "Radio ") << "the other is its owner's business";
}

TEST(Context, SaysWhatIsWrong) {
    Context context("MAIN");
    context.Add<NeedsItself>();
    context.Add<NeedsBack>();
    // Each constructor asks for the other, which ends in an exception instead of endless
    // recursion.
    EXPECT_THROW(context.Resolve<NeedsBack>(), InvalidOperationError);
    try {
        context.Resolve<IRadio>();
        FAIL();
    } catch (const KeyNotFoundError& error) {
        EXPECT_STREQ(error.what(), "Nobody offers IRadio in MAIN");
    }
}

TEST(Context, AnEventCreatesTheServiceThatHandlesIt) {
    Context context("MAIN");
    context.Add<Controller>().Handles<TakeOff>();
    Context scene("START", &context);
    // Nothing has resolved a Controller before this, so a dispatch from the child context has to
    // make the one registered in the parent.
    scene.Resolve<EventDispatcher>().Dispatch(TakeOff{27});
    EXPECT_EQ(Controller::lastRunway, 27);
}

struct Display : Component {
    // A reference asks for a service that must exist, a pointer for one that may be missing: with
    // no Tower registered it is null. hasTower starts as true, so false proves that Init ran.
    void Init(IRadio& radio, Tower* tower) {
        channel = radio.Channel();
        hasTower = tower;
    }
    void OnCreate() override { channelWhenCreated = channel; }
    int channel = 0, channelWhenCreated = 0;
    bool hasTower = true;
};
struct BigDisplay : Display {
    using Base = Display;
    // This hides Display's Init by name, so the base is reached through the alias Base. Its Init
    // runs first, which is why channel is already 7 here.
    void Init(Radio& radio) { seenBefore = channel, own = &radio; }
    int seenBefore = 0;
    Radio* own = nullptr;
};
// Inherits the alias Base from BigDisplay, where it means Display and so skips BigDisplay itself.
struct Forgetful : BigDisplay {};

TEST(Context, ComponentsGetTheirServicesBaseFirstAndBeforeTheyAreCreated) {
    TestWorld world;
    Context context("MAIN");
    context.Add<Radio>().As<IRadio>();
    world.rootContext = &context;
    auto& display = world.Create("display").Add<BigDisplay>();
    EXPECT_EQ(display.seenBefore, 7);
    EXPECT_EQ(display.channelWhenCreated, 7);
    EXPECT_FALSE(display.hasTower);
    EXPECT_EQ(display.own, &context.Resolve<Radio>());
    EXPECT_THROW(TypeOf<Forgetful>(), InvalidOperationError) << "it does not say `using Base = BigDisplay`";
}

}  // namespace
}  // namespace Kite
