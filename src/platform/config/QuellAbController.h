#pragma once

#include "core/container/VInitializeBase.h"
#include "platform/config/IQuellAbController.h"

namespace platform {

/// Keeps the player's group in each A/B test until the game is closed, even if the test ends meanwhile.
class QuellAbController final : public core::VInitializeBase, public IQuellAbController {
public:
    using IQuellAbController::TryGetGroup;

    engine::Wait Arrival() const override;
    std::vector<std::string> ActualGroups() const override;
    const Groups& TestsAndGroups() const override { return _groups; }
    std::optional<std::string> TryGetGroup(std::string_view test) const override;

private:
    void OnInitialize() override;
    void OnAbTestsUpdated(const std::string& json);
    bool Update(const std::string& test, const std::string& group);

    Groups _groups;
    double _askedAt = 0;  // by the game's time, which rests in the background
};

}  // namespace platform
