#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Kite {

/// A scene, template or settings file as it was read.
struct AuthoredFile {
    std::string file;  // for messages
    Element root;

    /// The templates that it uses directly.
    std::vector<std::string> Uses() const;
};

template <>
struct AssetKind<AuthoredFile> {
    static constexpr std::string_view Extensions = ".xml";
    static std::shared_ptr<AuthoredFile> Read(const AssetFile& file);
};

/// Makes object trees out of authored files. Their callbacks are not run here.
///
///     <Object name="RespawnMenu" active="false">
///         <RespawnMenuPanel respawnTimerText="Seconds"/>     a component; its fields
///         <Object name="Seconds"> ... </Object>               a child
///         <Use template="ui/parts/TextButton" name="Launch" text="UILaunch"/>
///     </Object>
///
/// A template may begin with `<Param name="text" default="..."/>`; `{text}` in
/// its values then stands for what `Use` gives. Components within a `Use` set
/// fields of those that the template's root has, or join them.
class TemplateBuilder {
public:
    explicit TemplateBuilder(Assets& assets, World* world = nullptr) : _assets(assets), _world(world) {}

    std::unique_ptr<SceneObject> BuildTemplate(const AuthoredFile& file);
    std::vector<std::unique_ptr<SceneObject>> BuildScene(const AuthoredFile& file);

private:
    using Params = std::vector<std::pair<std::string, std::string>>;

    void BuildObject(const Element& element, SceneObject& object);
    void BuildContent(const Element& element, SceneObject& object);
    void BuildUse(const Element& element, SceneObject& object);
    void BuildComponent(const Element& element, SceneObject& object);
    bool SetObjectAttribute(SceneObject& object, const std::string& name, const std::string& value);
    std::unique_ptr<SceneObject> MakeObject(SceneObject* parent);
    SceneObject& AddChild(SceneObject& parent);
    Element Filled(const Element& element, const Params& params);
    std::string FilledText(const std::string& text, const Params& params, int line);
    void Finish(SceneObject& root);
    void Validate(SceneObject& object);

    Assets& _assets;
    World* _world;
    FieldReader _reader{nullptr, ""};
    std::vector<std::string> _using;  // templates being built, outermost first
};

}  // namespace Kite
