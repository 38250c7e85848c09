#pragma once

#include <memory>
#include <vector>

#include "data/tables/TablesManager.h"
#include "presentation/dolls/DollsManager.h"

namespace Corvane::Falvora::Effects {

/// The model of a chest: it rattles, opens, and shows what was in it. It begins closed.
class ChestInstance : public Component {
public:
    static void Describe(Type<ChestInstance>& type);
    void Initialize(const Model::Chest& chest, DollsManager& dollsManager, TablesManager& tablesManager);

    Model::Rarity Rarity() const { return _rarity; }
    const Model::Chest& Chest() const { return *_chest; }

    void Preopen();
    void Open();
    void Close();
    /// Its model appears over the chest as soon as it is loaded, in place of the one before.
    void SpawnItem(const ChestReward& reward);
    void DestroyItem();

    void OnValidate() override;

private:
    void OnItemLoaded(const Template& model, float scale);
    void StopParticles();

    Model::Rarity _rarity = Model::Rarity::Standart;
    Ref<SceneObject> _itemSpawnPoint;
    std::vector<Ref<ParticleSystem>> _particles;
    Ref<Animator> _animator;
    Ref<AudioSource> _audioSource;
    std::shared_ptr<SoundClip> _openChestSound, _closeChestSound;

    std::optional<Model::Chest> _chest;
    DollsManager* _dollsManager = nullptr;
    TablesManager* _tablesManager = nullptr;
    Ref<SceneObject> _item;
    bool _isOpen = false;
    int _closings = 0;  // what was to appear before the last one comes too late
};

}  // namespace Corvane::Falvora::Effects
