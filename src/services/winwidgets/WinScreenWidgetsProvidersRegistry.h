#pragma once

#include "core/container/VInitializeBase.h"
#include "engine/scene/Template.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace services {

/// Which card of which feature.
struct QuellWidgetId {
    std::uint32_t SystemId = 0;
    std::uint32_t SubsystemId = 0;
    std::uint32_t ItemId = 0;

    bool operator==(const QuellWidgetId&) const = default;
};

/// What a card shows. Features derive their own.
struct QuellAbstractWidgetControllerData {
    virtual ~QuellAbstractWidgetControllerData() = default;
    QuellWidgetId Id;
};

/// One card for the win screen.
struct WidgetData {
    int Priority = 0;  // the smallest comes first
    std::shared_ptr<const engine::Template> Widget;
    std::shared_ptr<QuellAbstractWidgetControllerData> Data;
};

/// The cards of one feature.
class IWidgetsProvider : public engine::Tracked {
public:
    virtual std::vector<WidgetData> GetWidgetsData(gameplay::GameMode mode) = 0;
    engine::Event<const QuellWidgetId&> TerminationRequest;  // the card has no sense any more
};

/// Through which features put cards on the win screen.
class WinScreenWidgetsProvidersRegistry final : public core::VInitializeBase, public core::IVUnload {
public:
    void Register(IWidgetsProvider& provider);
    void Unregister(IWidgetsProvider& provider);
    /// By priority; equal ones in the order of their features.
    std::vector<WidgetData> GetWinScreenWidgetsList(gameplay::GameMode mode) const;
    /// An open win screen removes that card. Nobody remembers it for a later one.
    engine::Event<const QuellWidgetId&> TerminationRequest;

    bool IsUnloaded() const override { return _isUnloaded; }
    void Unload() override;

private:
    void OnInitialize() override { SetInitialized(); }

    std::vector<IWidgetsProvider*> _providers;
    bool _isUnloaded = false;
};

}  // namespace services
