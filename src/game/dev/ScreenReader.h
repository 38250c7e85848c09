#pragma once

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/Namespaces.h"
#include "engine/ui/Box2D.h"

namespace Corvane::Falvora {

/// The interface as a player finds it in this frame: what he can press, and what he can't read.
class ScreenReader {
public:
    explicit ScreenReader(World& world);

    /// The middles of all controls that a finger reaches.
    std::vector<Vector2> Controls() const;
    /// In words: texts that outgrow their place or lie on each other, texts and controls that leave the screen, and
    /// texts with one of the foreign words.
    std::vector<std::string> Flaws(const std::set<std::string>& foreignWords = {}) const;

    /// In capitals.
    static std::set<std::string> WordsOf(std::string_view text);

private:
    struct Writing {
        SceneObject* object;
        Box2D letters;  // in pixels, as far as masks show them
        bool isMasked, isTooLarge;
    };
    struct Handle {
        SceneObject* object;
        Box2D box;
        bool isMasked;
    };

    void Read(SceneObject& object, float alpha, const Box2D* mask);
    void ReadText(Text& text, const Box2D* mask);
    bool IsCovered(const SceneObject& object, Vector2 point) const;
    bool LeavesScreen(const Box2D& box) const;

    UserInterface& _interface;
    std::unordered_map<const SceneObject*, int> _drawOrder;
    std::vector<Writing> _writings;
    std::vector<Handle> _handles;
};

}  // namespace Corvane::Falvora
