#pragma once

#include "units/IEntitiesCreator.h"
#include "units/motherships/MothershipController.h"

namespace Corvane::Falvora::Units {

/// On the client that controls a mothership: puts its guns and launchers on deck, and weakens it when the last one has
/// fallen. Of a mothership that was taken over from another client it keeps those that still stand, and makes only
/// those that the other hadn't got round to.
class MothershipMasterController : public MothershipController {
public:
    using Base = MothershipController;

    void Init(IEntitiesCreator& entitiesCreator) { _entitiesCreator = &entitiesCreator; }

    /// The structures stay on deck, but the new master counts them.
    void Clear() override { Cannons().clear(); }

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void Mount(const std::shared_ptr<Structure>& item, SceneObject& mountPoint);
    Units::Unit& CreateStructure(const std::shared_ptr<Structure>& item);
    void OnStructureDie(Units::Unit& structure);
    SceneObject* FindMountPoint(const std::string& slotId) const;
    std::vector<Ref<Units::Unit>>& Cannons() const { return Unit()->MothershipData()->Cannons(); }

    IEntitiesCreator* _entitiesCreator = nullptr;
};

}  // namespace Corvane::Falvora::Units
