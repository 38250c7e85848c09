#include "presentation/destruction/ExplosionsPool.h"

#include <algorithm>

#include "core/scene/SceneUtility.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Effects {

/// What the pool holds when a battle begins.
struct ExplosionsPoolSettings {
    struct Entry {
        std::shared_ptr<Template> effect;
        int count = 1;
        static void Describe(Type<Entry>& type) { type.Fields<&Entry::effect, &Entry::count>(); }
    };

    std::vector<Entry> Entries;
    static void Describe(Type<ExplosionsPoolSettings>& type) { type.Fields<&ExplosionsPoolSettings::Entries>(); }
};

/// Puts its object back on the shelf when it is over.
class PooledEffect : public Component {
public:
    Ref<SceneObject> Shelf;
    bool IsResting() const { return Object().Parent() == Shelf.Get(); }

    void OnCreate() override {
        _particles = Object().GetAllBelow<ParticleSystem>();
        _sounds = Object().GetAllBelow<AudioSource>();
    }
    void OnFrame() override {
        if (std::ranges::any_of(_particles, &ParticleSystem::IsAlive)) return;
        if (std::ranges::none_of(_sounds, &AudioSource::IsPlaying)) Object().SetParent(Shelf.Get());
    }

private:
    // Parts of the same effect, so they live as long.
    std::vector<ParticleSystem*> _particles;
    std::vector<AudioSource*> _sounds;
};

ExplosionsPool::ExplosionsPool() : _shelf(&World::Current().Create("Explosions")) {
    _shelf->SetActive(false);
    const auto settings = World::Current().GetAssets().Load<ExplosionsPoolSettings>("settings/Explosions");
    if (!settings) return;
    for (const ExplosionsPoolSettings::Entry& entry : settings->Entries)
        for (int i = 0; i < entry.count; ++i) Make(*entry.effect);
}

PooledEffect& ExplosionsPool::Make(const Template& effect) {
    auto& made = _shelf->GetWorld().Instantiate(effect, {.parent = _shelf.Get()}).Add<PooledEffect>();
    made.Shelf = _shelf;
    _effects[effect.Path()].push_back(&made);
    return made;
}

SceneObject& ExplosionsPool::Spawn(const Template& effect, const Pose& pose, SceneObject* parent) {
    std::vector<Ref<PooledEffect>>& copies = _effects[effect.Path()];
    std::erase_if(copies, [](const Ref<PooledEffect>& copy) { return copy.IsDestroyed(); });
    const auto resting = std::ranges::find_if(copies, [](const Ref<PooledEffect>& copy) { return copy->IsResting(); });
    SceneObject& object = (resting == copies.end() ? Make(effect) : **resting).Object();
    object.SetPose(pose.position, pose.rotation);
    object.SetParent(parent);
    return object;
}

void ExplosionsPool::SpawnIfSeen(const std::shared_ptr<Template>& effect, const SceneObject& place) {
    if (effect && Utility::ObjectInVew(place)) Spawn(*effect, {place.Position(), place.Rotation()});
}

}  // namespace Corvane::Falvora::Effects
