#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>

#include "core/ICoroutineRunner.h"
#include "data/items/AirDefence.h"
#include "data/items/Aircraft.h"
#include "data/items/Mothership.h"
#include "data/tables/ChestsTable.h"
#include "engine/scene/Template.h"
#include "presentation/dolls/MothershipModel.h"

namespace Corvane::Falvora {

inline namespace Battle {
class Projectile;
}

inline namespace Effects {

/// Loads the visual models ("dolls") of everything that the player sees in hangar and battle: one at a time, in the
/// order in which they are asked for, and each only once for a scene. A callback never comes within the call. It gets
/// the template itself, to be copied and never changed, or none if there is no such model. Who still waits when a scene
/// is unloaded is forgotten.
class DollsManager : public Tracked {
public:
    using Doll = std::shared_ptr<Template>;
    using DollCallback = Callback<const Doll&>;

    explicit DollsManager(ICoroutineRunner& coroutineRunner);

    /// 0 is the soft currency, all others are the hard one.
    void LoadDoll(int currency, DollCallback callback);
    void LoadDoll(const Aircraft& aircraft, DollCallback callback);
    void LoadDoll(const AirDefence& airDefence, DollCallback callback);
    void LoadDoll(const Structure& structure, DollCallback callback);
    void LoadDoll(const Weapon& weapon, DollCallback callback);
    /// Whichever model of a mothership comes first is all that this mothership will have in the scene.
    void LoadDoll(const Mothership& mothership, MothershipModel model, DollCallback callback);
    void LoadDoll(const Projectile& projectile, DollCallback callback);
    void LoadDoll(const Chest& chest, DollCallback callback);

private:
    /// Items have keys of their own, but not everything here is an item. Air defence goes as structures.
    enum class Kind { Currency, Plane, Structure, Mothership, Weapon, Projectile, Chest };
    struct DollRequest {
        DollsManager::Kind Kind;
        int Key;
        std::string Path;
        DollCallback Callback;
    };

    void Enqueue(DollRequest request);
    void LoadNextDoll();
    Routine Load(Kind kind, int key, std::string path);
    void OnDollLoaded(const Doll& doll);
    void OnSceneUnloaded(const std::string&);
    /// It has ended the load under way, perhaps one that the new scene itself has asked for.
    void OnSceneLoaded(const std::string&) { LoadNextDoll(); }

    std::array<Dictionary<int, Doll>, 7> _loaded;  // by kind and key; none for what isn't there
    std::deque<DollRequest> _requestsQueue;        // the first one is being served
    ICoroutineRunner& _coroutineRunner;
    RoutineHandle _currentCoroutine;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
