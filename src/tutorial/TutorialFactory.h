#pragma once

#include "services/analytics/AnalyticsService.h"
#include "tutorial/TutorialSequence.h"
#include "tutorial/TutorialStepTable.h"

namespace Corvane::Falvora::Tutorial {

/// Makes what the script says: sequences, and each of their steps when its turn has come.
class TutorialFactory {
public:
    static constexpr const char* TUTORIAL_TIMESCALE_KEY = "timescale";
    static constexpr const char* TUTORIAL_WAIT_TIME_KEY = "wait_time";
    static constexpr const char* TUTORIAL_WAIT_TRIGGER_KEY = "trigger_name";
    static constexpr const char* TUTORIAL_WAIT_TRIGGER_PARAMETER_KEY = "trigger_parameter";
    static constexpr const char* TUTORIAL_MESSAGE_KEY = "message_key";
    static constexpr const char* TUTORIAL_MAP_NAME_KEY = "map_name";
    static constexpr const char* TUTORIAL_IS_ACTIVE_KEY = "is_active";
    static constexpr const char* TUTORIAL_BUTTON_ID_KEY = "button_id";
    static constexpr const char* TUTORIAL_ADDITIONAL_MASK_SIZE_KEY = "mask_size_increase";
    static constexpr const char* TUTORIAL_PANEL_NAME_KEY = "panel_name";
    static constexpr const char* TUTORIAL_PLANE_ID_KEY = "plane_id";
    static constexpr const char* TUTORIAL_OFFER_ID_KEY = "offer_id";
    static constexpr const char* TUTORIAL_REWARD_FILTER_KEY = "reward_source";
    static constexpr const char* TUTORIAL_FORMAT_ARGUMENT = "format_args";
    static constexpr const char* TUTORIAL_ROUND_TIME = "round_time";
    static constexpr const char* TUTORIAL_WEAPON_SLOT_ID = "weapon_slot_id";
    static constexpr const char* TUTORIAL_MASK_SPRITE = "mask_sprite";
    static constexpr const char* TUTORIAL_MASK_POSITION_OFFSET = "mask_offset";
    static constexpr const char* TUTORIAL_ENABLE_LOCKER = "locker_active";
    static constexpr const char* TUTORIAL_ANALYTICS_LOADING_STEP = "analytics_loading_step";

    explicit TutorialFactory(TutorialDependencyResolver& dependencyResolver);

    std::shared_ptr<TutorialSequence> CreateTutorialSequence(const TutorialSequenceData& data,
                                                             AnalyticsService& analyticsService);
    /// Throws if a parameter or a service is missing or doesn't fit. A step of an unknown type does nothing.
    std::shared_ptr<ITutorialStep> CreateTutorialStep(const TutorialStepData& data) const;

private:
    TutorialDependencyResolver& _dependencyResolver;
    TutorialStepTable _table;
};

}  // namespace Corvane::Falvora::Tutorial
