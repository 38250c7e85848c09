#pragma once

#include "core/Initializable.h"
#include "data/IStaticDataAccessor.h"
#include "data/rewards/ChestRecords.h"

namespace Corvane::Falvora {

inline namespace Model {

/// One kind of chest, with the looks of which it borrows from another.
class Chest {
public:
    static constexpr std::string_view TRANSLATION_PREFIX = "Chests/";
    static constexpr std::string_view TUTORIAL_CHEST_NAME = "TutorialChest";
    static constexpr std::string_view STANDART_CHEST_NAME = "StandartChest";

    explicit Chest(std::shared_ptr<const ChestTemplate> chestTemplate) : _template(std::move(chestTemplate)) {}

    int Key() const { return _template->Key; }
    ChestType Type() const { return _template->Type; }
    const ChestRewardList& Rewards() const { return _template->ItemTemplates; }
    /// The tutorial's chest goes as a standard one.
    std::string Name() const;
    std::string ResourcesName() const { return Name(); }
    std::string LocalizedName() const;

private:
    std::shared_ptr<const ChestTemplate> _template;
};

}  // namespace Model

inline namespace Services {

/// Who has the chests that wait to be opened.
class IChestOwner {
public:
    virtual ~IChestOwner() = default;
    /// In the server's order, by which it knows them.
    virtual const ChestProfileList& UnlimitedChests() const = 0;
};

/// The kinds of chests, what they cost and which of them the player has.
class ChestsTable : public Initializable {
public:
    ChestsTable(IChestOwner& playerProfile, IStaticDataAccessor& staticServer)
        : _playerProfile(playerProfile), _staticServer(staticServer) {}
    void Initialize() override;

    const std::vector<std::shared_ptr<const ChestTemplate>>& ChestsList() const;
    /// Throws KeyNotFoundError.
    const Chest& GetChest(int key) const { return _chestsPerKey.At(key); }
    /// None if there is no such chest.
    const Chest* TryGetChest(int key) const { return _chestsPerKey.Find(key); }
    const Chest* GetChest(std::string_view chestName) const;

    std::shared_ptr<const ShopOffer> GetChestOffer(const ChestTemplate& chest) const;

    /// The last that the player has of that kind, or none.
    std::shared_ptr<ChestProfile> GetChestAnyProfile(const ChestTemplate& chest) const;
    ChestProfileList GetChestAnyProfiles(const ChestTemplate& chest) const;
    /// By this number the server opens just this chest. 0 if the player hasn't got it.
    int GetChestOpenId(const std::shared_ptr<ChestProfile>& chestProfile) const;

private:
    Dictionary<int, Chest> _chestsPerKey;

    IChestOwner& _playerProfile;
    IStaticDataAccessor& _staticServer;
};

}  // namespace Services
}  // namespace Corvane::Falvora
