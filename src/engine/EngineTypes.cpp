/*
 * Registers the engine's component types with KnownTypes, the graphics and widget ones through
 * their own functions. A new component has to join one of these lists before a scene or template
 * can name it.
 */
#include "engine/EngineTypes.h"

#include "engine/anim/Animator.h"
#include "engine/anim/SplinePath.h"
#include "engine/graphics/Graphics.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Widgets.h"

namespace Kite {

void AddEngineTypes() {
    Graphics::AddTypes();
    AddWidgetTypes();
    KnownTypes::Add<RigidBody, BoxCollider, SphereCollider, CapsuleCollider, MeshCollider, TerrainCollider>();
    KnownTypes::Add<Animator, SplinePath, AudioSource, AudioListener>();
}

}  // namespace Kite
