#include <gtest/gtest.h>

#include <fstream>

#include "engine/scene/Template.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

std::string order;

struct Service {
    void Dispose() { order += "dispose "; }
    ~Service() { order += "free "; }
};

struct TestInitiator : SceneInitiator {
    using Base = SceneInitiator;
    void OnCreate() override {
        order += "initiator ";
        Context& context = BuildContext(Object().Name(), GetWorld().rootContext);
        context.Add<Service>();
        context.Resolve<Service>();
    }
    void OnSceneCreated() override { order += "ready "; }
    void OnDestroy() override { order += "-initiator "; }
};

struct Resident : Component {
    void Init(Service&) { order += "init "; }
    void OnCreate() override { order += "create "; }
    void OnDestroy() override { order += "-resident "; }
};

enum class Mood { Calm, Wild };

struct Seat {
    static void Describe(Type<Seat>& type) { type.Fields<&Seat::row, &Seat::mood>(); }
    int row = 0;
    Mood mood = Mood::Calm;
};

struct Cabin : Component {
    static void Describe(Type<Cabin>& type) {
        type.Fields<&Cabin::_seats, &Cabin::_door, &Cabin::_size, &Cabin::_tint, &Cabin::_onClose, &Cabin::_panels,
                    &Cabin::_spare>();
        type.Operations<&Cabin::Close, &Cabin::Lock>();
    }
    void Close() { ++closed; }
    void Lock(int code) { lockedWith = code; }

    std::vector<Seat> _seats;
    Ref<Resident> _door;
    Vector2 _size{0.0f};
    Color _tint;
    Operation _onClose;
    std::vector<Ref<SceneObject>> _panels;
    std::shared_ptr<Template> _spare;
    int closed = 0, lockedWith = 0;
};

class SceneFiles : public FolderTest {
protected:
    SceneFiles() {
        KnownTypes::Add<TestInitiator, Resident, Cabin>();
        order.clear();
        Write("Scenes/Hangar.xml",
              "<Scene><Object name='door'><Resident/></Object><Object name='root'><TestInitiator/></Object></Scene>");
        Write("Scenes/Loader.xml", "<Scene><Object name='overlay'/></Scene>");
    }
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << text;
    }
    Assets& TheAssets() {
        if (!assets) assets = std::make_unique<Assets>(folder);
        return *assets;
    }

    std::unique_ptr<Assets> assets;
};

TEST_F(SceneFiles, ASceneChangeEndsTheOldBeforeItMakesTheNew) {
    Context main("MAIN");
    TestWorld world(&TheAssets());
    world.rootContext = &main;
    struct Notices : Tracked {
        void Loaded(const std::string& name) { order += "loaded:" + name + " "; }
        void Unloaded(const std::string& name) { order += "unloaded:" + name + " "; }
    } notices;
    world.scenes->OnLoaded.Subscribe(&notices, &Notices::Loaded);
    world.scenes->OnUnloaded.Subscribe(&notices, &Notices::Unloaded);

    world.scenes->Load("Scenes/Hangar");
    EXPECT_EQ(order, "");
    world.Frame();
    EXPECT_EQ(std::exchange(order, ""), "initiator init create loaded:Hangar ready ");

    world.scenes->Load("Scenes/Loader", Scenes::Mode::Additive);
    world.Frame();
    EXPECT_EQ(std::exchange(order, ""), "loaded:Loader ");
    EXPECT_EQ(world.scenes->Active().Name(), "Hangar");

    auto load = world.scenes->LoadLater("Scenes/Hangar");
    float last = -1;
    while (!load->IsDone()) {
        EXPECT_GE(load->Progress(), last);
        last = load->Progress();
        world.Frame();
    }
    EXPECT_GT(last, 0);
    EXPECT_EQ(
        std::exchange(order, ""),
        "dispose -resident -initiator free unloaded:Hangar unloaded:Loader initiator init create loaded:Hangar ready ");
    EXPECT_EQ(world.scenes->All().size(), 1u);
}

TEST_F(SceneFiles, AnUnknownSceneChangesNothing) {
    TestWorld world(&TheAssets());
    world.scenes->Load("Scenes/Hangar");
    world.Frame();
    LogCapture log;
    auto load = world.scenes->Load("../../etc/passwd");
    world.Frame();
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(world.scenes->Active().Name(), "Hangar");
    EXPECT_TRUE(log.Has(LogLevel::Error, "There is no scene"));

    auto first = world.scenes->Unload(world.scenes->Active());
    auto second = world.scenes->Unload(world.scenes->Active());
    world.Frame();
    EXPECT_TRUE(first->IsDone() && second->IsDone());
}

TEST_F(SceneFiles, TemplatesFillFieldsListsReferencesAndOperations) {
    Write("Cabin.xml", R"xml(
        <Object name="Cabin" layer="Water">
            <Cabin door="Door" size="3 4" tint="#FF000080" panels="Left, Right" onClose="Close; Lock(42)">
                <seats row="1"/>
                <seats row="2" mood="Wild"/>
            </Cabin>
            <Use template="Part" name="Left" label="port"/>
            <Use template="Part" name="Right" label="starboard"><Resident/></Use>
            <Object name="Door" active="false"><Resident/></Object>
        </Object>)xml");
    Write("Part.xml", "<Object name='Part'><Param name='label'/><Object name='{label}'/></Object>");
    TestWorld world(&TheAssets());
    auto model = assets->Load<Template>("Cabin");
    ASSERT_TRUE(model);
    auto& cabin = world.Instantiate<Cabin>(*model);
    ASSERT_EQ(cabin._seats.size(), 2u);
    EXPECT_EQ(cabin._seats[1].mood, Mood::Wild);
    EXPECT_EQ(cabin._size, Vector2(3, 4));
    EXPECT_EQ(cabin._tint, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(&cabin._door->Object(), cabin.Object().FindChild("Door"));
    EXPECT_EQ(cabin._panels[1].Get(), cabin.Object().FindChild("Right"));
    EXPECT_TRUE(cabin.Object().FindChild("Right/starboard"));
    cabin._onClose();
    EXPECT_EQ(cabin.closed, 1);
    EXPECT_EQ(cabin.lockedWith, 42);
    EXPECT_EQ(model->Get<Cabin>()->closed, 0) << "the template itself is never called";
}

TEST_F(SceneFiles, AFaultInAFileIsToldWithItsPlace) {
    struct Case {
        const char* text;
        const char* message;
    };
    Case cases[] = {
        {"<Object>\n<Cabbin/></Object>", "T.xml:2: There is no component Cabbin; did you mean Cabin?"},
        {"<Object><Cabin\n color='1'/></Object>", "T.xml:1: Cabin has no field \"color\"; it has: seats, door"},
        {"<Object><Cabin size='wide'/></Object>", "T.xml:1: Cabin.size: \"wide\" is not 2 numbers"},
        {"<Object><Cabin><seats mood='Sad'/></Cabin></Object>", "\"Sad\" is not one of Calm, Wild"},
        {"<Object>\n\n<Cabin door='Gate'/></Object>", "T.xml:3: Cabin.door: There is no object \"Gate\""},
        {"<Object name='x'><Cabin door='x'/></Object>", "The object \"x\" has no Resident"},
        {"<Object><Cabin onClose='Open'/></Object>", "No component above has the operation \"Open\""},
        {"<Object><Use template='U'/></Object>", "U.xml:1: Templates use each other in a circle: U -> U"},
        {"<Object><Cabin spare='T'/></Object>", "T.xml needs itself to be read"},
        {"<Object>\n<Use template='Lid' close='Opn'/></Object>",
         "T.xml:2 > Lid.xml:1: Cabin.onClose: No component above"},
        {"<Object><Use template='None'/></Object>", "T.xml:1: There is no template \"None\""},
        {"<Object>\n<Object></Object>", "T.xml:2: "},
    };
    Write("U.xml", "<Object><Use template='U'/></Object>");
    Write("Lid.xml", "<Object><Param name='close'/><Cabin onClose='{close}'/></Object>");
    Write("T.xml", "");
    for (const Case& c : cases) {
        Write("T.xml", c.text);
        TheAssets().Forget("T");
        LogCapture log;
        EXPECT_FALSE(assets->Load<Template>("T"));
        EXPECT_TRUE(log.Has(LogLevel::Error, c.message))
            << c.message << "\ngot: " << (log.Lines().empty() ? "" : log.Lines()[0].text);
    }
}

TEST_F(SceneFiles, RecordsAreReadFromFilesToo) {
    Write("Seat.xml", "<Seat row='4' mood='Wild'/>");
    auto seat = TheAssets().Load<Seat>("Seat");
    ASSERT_TRUE(seat);
    EXPECT_EQ(seat->row, 4);
    EXPECT_EQ(assets->Load<Seat>("Seat"), seat);
    EXPECT_FALSE(assets->Load<Seat>("Nothing"));

    auto request = assets->LoadLater<Seat>("Seat");
    EXPECT_FALSE(request.IsDone());
    TestWorld world(assets.get());
    world.Frame();
    EXPECT_EQ(request.Get(), seat);
}

TEST_F(SceneFiles, ARootEndsBeforeTheNewOneIsMade) {
    Write("Initial.xml", "<Scene><Object name='MAIN'><TestInitiator/></Object></Scene>");
    TestWorld world(&TheAssets());
    world.scenes->Load("Initial");
    world.Frame();
    auto* root = &world.scenes->Active().Find("MAIN")->Root();
    root->KeepOnSceneLoads();
    EXPECT_TRUE(world.rootContext);

    for (int i = 0; i < 3; ++i) {
        order.clear();
        Ref<SceneObject> old = world.scenes->Keeper().Objects()[0].get();
        old->Destroy();
        world.scenes->Load("Initial");
        world.Frame();
        EXPECT_EQ(order, "-initiator dispose free initiator ready ");
        EXPECT_FALSE(old);
        world.scenes->Active().Find("MAIN")->KeepOnSceneLoads();
        EXPECT_EQ(world.scenes->Keeper().Objects().size(), 1u);
    }
}

}  // namespace
}  // namespace Kite
