#include <benchmark/benchmark.h>

#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"

using namespace Kite;

namespace {

struct WidgetPage {
    WidgetPage() {
        AddWidgetTypes();
        canvas = &world.Create("Canvas").Add<Canvas>();
        Frame();
    }
    void Frame() {
        clock->seconds += 0.016;
        world.Frame();
    }
    /// Rows with a background, an icon, a caption and a button with its own caption: five objects each.
    SceneObject& AddPanel(int rows) {
        SceneObject& panel = world.Create("Panel", &canvas->Object());
        panel.Add<Image>();
        panel.Add<VerticalLayout>().SetFills(true, false);
        for (int i = 0; i < rows; ++i) {
            SceneObject& row = world.Create("Row", &panel);
            row.Add<Rect>().SetSize({0, 30});
            row.Add<Image>();
            row.Add<HorizontalLayout>().SetSpacing(4);
            auto add = [&](const char* name, SceneObject& parent) -> SceneObject& {
                SceneObject& object = world.Create(name, &parent);
                object.Add<Rect>().SetSize({100, 28});
                return object;
            };
            add("Icon", row).Add<CircleGraphic>();
            texts.push_back(&add("Caption", row).Add<Text>());
            texts.back()->SetText("Aircraft " + std::to_string(i));
            SceneObject& button = add("Button", row);
            button.Add<Image>();
            button.Add<Button>();
            add("ButtonCaption", button).Add<Text>().SetText("Select");
        }
        return panel;
    }

    std::shared_ptr<ManualClock> clock = std::make_shared<ManualClock>();
    World world{clock};
    Canvas* canvas;
    std::vector<Text*> texts;
};

/// Aim: next to nothing.
void InterfaceFrameWithoutChanges(benchmark::State& state) {
    WidgetPage page;
    page.AddPanel(12);
    page.Frame();
    for (auto _ : state) page.Frame();
}
BENCHMARK(InterfaceFrameWithoutChanges)->Unit(benchmark::kMicrosecond);

void InterfaceFrameWithChangingNumbers(benchmark::State& state) {
    WidgetPage page;
    page.AddPanel(12);
    int number = 0;
    for (auto _ : state) {
        for (int i = 0; i < 4; ++i) page.texts[std::size_t(i)]->SetText(std::to_string(1000 + number++ % 500));
        page.Frame();
    }
}
BENCHMARK(InterfaceFrameWithChangingNumbers)->Unit(benchmark::kMicrosecond);

/// Aim: under 2 ms, with its layout and its first picture.
void InterfacePanelOfTwoHundredObjects(benchmark::State& state) {
    WidgetPage page;
    SceneObject& panel = page.AddPanel(40);
    page.Frame();
    panel.SetActive(false);
    for (auto _ : state) {
        SceneObject& copy = page.world.Instantiate(panel, {.parent = &page.canvas->Object()});
        copy.SetActive(true);
        page.Frame();
        state.PauseTiming();
        copy.Destroy();
        page.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(InterfacePanelOfTwoHundredObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
