#pragma once

#include <functional>
#include <map>

#include "tutorial/ITutorialStep.h"
#include "tutorial/StepParameters.h"
#include "tutorial/TutorialDependencyResolver.h"

namespace Corvane::Falvora::Tutorial {

/// Which class each type of step has, and how it gets its parameters. Every family of steps adds its own rows:
///
///     table.Add<EmptyTutorialStep>(TutorialStepType::Empty);
///     table.Add<WaitTimeTutorialStep>(TutorialStepType::WaitTime, [](auto& step, const StepParameters& with) {
///         step.Setup(with.Float(TutorialFactory::TUTORIAL_WAIT_TIME_KEY));
///     });
class TutorialStepTable {
public:
    using Row = std::function<std::shared_ptr<ITutorialStep>(const TutorialDependencyResolver&, const StepParameters&)>;

    template <class Step, class Setup>
    void Add(TutorialStepType type, Setup setup) {
        _rows[type] = [setup](const TutorialDependencyResolver& resolver, const StepParameters& parameters) {
            std::shared_ptr<Step> step = resolver.CreateStep<Step>();
            setup(*step, parameters);
            return step;
        };
    }
    template <class Step>
    void Add(TutorialStepType type) {
        Add<Step>(type, [](Step&, const StepParameters&) {});
    }

    const Row* Find(TutorialStepType type) const {
        auto found = _rows.find(type);
        return found == _rows.end() ? nullptr : &found->second;
    }

private:
    std::map<TutorialStepType, Row> _rows;
};

}  // namespace Corvane::Falvora::Tutorial
