#include "game/GameWorld.h"

#include "engine/EngineTypes.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/DeviceInput.h"
#include "engine/ui/UserInterface.h"
#include "game/KnownGameTypes.h"

namespace Corvane::Falvora {

namespace {

const std::filesystem::path& WithKnownTypes(const std::filesystem::path& assets) {
    AddEngineTypes();
    AddKnownGameTypes();
    return assets;
}

/// The standard ones if the file is missing or broken, which the log then tells.
template <class Settings>
Settings ReadSettings(Assets& assets, std::string_view path) {
    auto settings = assets.Load<Settings>(path);
    return settings ? *settings : Settings();
}

SystemInformation InformationOf(const Renderer::Card& card) {
    return {.shaderLevel = card.shaderLevel,
            .graphicsMemory = card.memory,
            .maxTextureSize = card.maxTextureSize,
            .maxCubemapSize = card.maxCubemapSize};
}

/// A map and its models are the bulk of what is read, and the next battle seldom has the same.
void ForgetMapsAndModels(Assets& assets) {
    for (const std::string& path : assets.Paths())
        for (const char* folder : {"Scenes/Maps/", "Maps/", "Props/", "Dolls/"})
            if (path.starts_with(folder)) assets.Forget(path);
}

}  // namespace

GameWorld::GameWorld(Setup setup)
    : assets(WithKnownTypes(setup.assets)),
      preferences(setup.data),
      secrets(setup.data),
      texts(setup.assets / "texts"),
      window(std::move(setup.window)),
      world(std::move(setup.clock), &assets),
      input(world.AddPart<Input>(setup.hasDeviceInput ? std::make_unique<DeviceInput>() : nullptr)),
      sound(world.AddPart<SoundOutput>(setup.hasSound ? SoundOutput::Device::Speakers : SoundOutput::Device::Silent)),
      platform(world.AddPart<DesktopPlatform>(ReadSettings<PlatformSettings>(assets, "settings/Platform"))),
      graphics(world.AddPart<Graphics>(window.get())) {
    world.Provide(preferences);
    world.Provide(secrets);
    world.Provide(texts);
    sound.mixer = SoundMixer(ReadSettings<MixerLayout>(assets, "settings/Mixer"));
    world.Provide(sound.mixer);
    world.Provide(platform);
    world.Provide<IDevice>(platform.device);
    if (const Renderer* renderer = graphics.GetRenderer())
        platform.device.graphics = InformationOf(renderer->GetCard());

    input.SetControls(ReadSettings<ControlMap>(assets, "settings/Controls"));
    if (window) input.Resize(Vector2(window->Width(), window->Height()));
    UserInterface& interface = UserInterface::Of(world);
    interface.localization = &texts;
    graphics.canvases = &interface.Pictures();
    world.application.OnPause.Subscribe(this, [this](bool isPaused) {
        if (isPaused) preferences.WriteAll();  // the device may end the game while it is away
    });
    world.scenes->OnUnloaded.Subscribe(this, [this](const std::string&) { ForgetMapsAndModels(assets); });
}

}  // namespace Corvane::Falvora
