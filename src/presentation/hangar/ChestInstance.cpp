#include "presentation/hangar/ChestInstance.h"

#include "data/rewards/RewardTypeMethods.h"
#include "engine/anim/Animator.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/sound/AudioSource.h"
#include "presentation/hangar/Showpiece.h"

namespace Corvane::Falvora::Effects {

static const NameId PreopenParameter("Preopen"), OpenedParameter("Opened");

void ChestInstance::Describe(Type<ChestInstance>& type) {
    using Self = ChestInstance;
    type.Fields<&Self::_rarity, &Self::_itemSpawnPoint, &Self::_particles, &Self::_animator, &Self::_audioSource,
                &Self::_openChestSound, &Self::_closeChestSound>();
}

void ChestInstance::OnValidate() {
    if (!_animator) _animator = Get<Animator>();
    if (!_audioSource) _audioSource = Get<AudioSource>();
}

void ChestInstance::Initialize(const Model::Chest& chest, DollsManager& dollsManager, TablesManager& tablesManager) {
    _chest = chest;
    _dollsManager = &dollsManager;
    _tablesManager = &tablesManager;
}

void ChestInstance::Preopen() {
    _animator->SetBool(PreopenParameter, true);
    for (auto& particles : _particles) particles->Play();
}

void ChestInstance::Open() {
    _animator->SetBool(OpenedParameter, true);
    StopParticles();
    if (!std::exchange(_isOpen, true) && _openChestSound) _audioSource->PlayOnce(_openChestSound);
}

void ChestInstance::Close() {
    ++_closings;
    DestroyItem();
    _animator->SetBool(PreopenParameter, false);
    _animator->SetBool(OpenedParameter, false);
    StopParticles();
    if (std::exchange(_isOpen, false) && _closeChestSound) _audioSource->PlayOnce(_closeChestSound);
}

void ChestInstance::StopParticles() {
    for (auto& particles : _particles) particles->Stop();
}

void ChestInstance::SpawnItem(const ChestReward& reward) {
    constexpr float AircraftScale = 1.0f / 9;
    bool isAircraft = RewardTypeMethods::GetItemType(reward, *_tablesManager) == OfferItemType::Aircraft;
    auto show = [this, scale = isAircraft ? AircraftScale : 1, closings = _closings](const DollsManager::Doll& model) {
        if (model && closings == _closings) OnItemLoaded(*model, scale);
    };
    RewardTypeMethods::GetDoll(reward, *_dollsManager, *_tablesManager, {this, show});
}

void ChestInstance::OnItemLoaded(const Template& model, float scale) {
    DestroyItem();
    if (!_itemSpawnPoint) return;
    _item = &GetWorld().Instantiate(model, {.parent = _itemSpawnPoint.Get(), .local = Pose()});
    _item->SetLocalScale(Vector3(scale));
    Showpiece::Prepare(*_item);
}

void ChestInstance::DestroyItem() {
    if (_item) _item->Destroy();
    _item = nullptr;
}

}  // namespace Corvane::Falvora::Effects
