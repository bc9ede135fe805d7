#pragma once

#include "engine/input/Button.h"
#include "tournaments/ui/StandingsWindow.h"

namespace tournaments {

/// The standings on tablets after a level: a panel over the solved board. A tap beside the panel closes it.
class StandingsPanel final : public StandingsWindow {
public:
    void Fields(engine::Visitor& visit);

protected:
    void OnInit() override;
    std::shared_ptr<ui::IWindowTransition> WayBack() const override;
    bool HasPodiumBeside() const override { return false; }

private:
    engine::Ref<engine::Button> _outside;
};

}  // namespace tournaments
