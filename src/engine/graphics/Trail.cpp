#include "engine/graphics/Trail.h"

#include <algorithm>

#include "engine/base/Jump.h"
#include "engine/graphics/Colors.h"

namespace Kite {

void Trail::Clear() {
    _points.clear();
    _wasEmitting = false;
}

void Trail::Step(float seconds, const Vector3& head, bool isEmitting, const TrailSettings& settings) {
    for (Point& point : _points) point.age += seconds;
    auto alive =
        std::find_if(_points.begin(), _points.end(), [&](const Point& p) { return p.age <= settings.lifetime; });
    _points.erase(_points.begin(), alive);

    if (isEmitting) {
        if (!_wasEmitting || _points.size() < 2 || IsJump(head - _points.back().position, seconds)) {
            // The head moves on by itself; a second point stays where the trail began.
            _points.push_back({head, 0, true});
            _points.push_back({head, 0, false});
        } else {
            _points.back().position = head;
            _points.back().age = 0;
            float way = Distance(head, _points[_points.size() - 2].position);
            if (way >= settings.pointDistance) _points.push_back({head, 0, false});
        }
    }
    _wasEmitting = isEmitting;
}

void Trail::Show(std::vector<Ribbon>& ribbons, std::vector<RibbonPoint>& points, const TrailSettings& settings,
                 int layer) const {
    Ribbon ribbon{std::uint32_t(points.size()), 0, settings.isAdditive, std::uint8_t(layer)};
    auto finish = [&] {
        if (ribbon.pointCount > 1) {
            ribbons.push_back(ribbon);
        } else {
            points.resize(ribbon.firstPoint);
        }
        ribbon.firstPoint = std::uint32_t(points.size());
        ribbon.pointCount = 0;
    };
    for (auto at = _points.rbegin(); at != _points.rend(); ++at) {
        const Point& point = *at;
        float life = std::min(point.age / settings.lifetime, 1.0f);
        Color color = settings.colorOverLife.At(life);
        float width = settings.width * (settings.widthOverLife.Keys().empty() ? 1 : settings.widthOverLife.At(life));
        float fade = settings.colorOverLife.keys.empty() ? 1 - life : 1;
        color = {color.r * settings.color.r, color.g * settings.color.g, color.b * settings.color.b,
                 color.a * settings.color.a * fade};
        points.push_back({point.position, width, PackColor(color)});
        ++ribbon.pointCount;
        if (point.isBreak) finish();
    }
    finish();
}

}  // namespace Kite
