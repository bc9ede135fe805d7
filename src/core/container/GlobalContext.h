#pragma once

#include "core/container/ContextBase.h"
#include "engine/base/Ref.h"
#include "engine/run/Routine.h"

#include <stdexcept>
#include <string>
#include <vector>

namespace core {

/// All registered containers, searched in the order of their registration. The project's comes first.
class GlobalContext final : public IContext {
public:
    /// What the context has bound already is announced at once.
    void RegisterContext(ContextBase& context);
    bool UnregisterContext(ContextBase& context);  // whether it was registered
    bool IsContextRegistered(const ContextBase& context) const;
    std::size_t ContextCount() const;

    BoundService Find(TypeKey type) override;

    /// Which services haven't started, and what each still waits for: one line each, none when all run.
    /// With `since`, only those that have waited that many seconds.
    std::string DescribeWaits(double since = 0);

private:
    void OnWaiting(ServiceWait& wait) override;
    engine::Routine ReportLongWaits();

    std::vector<engine::Ref<ContextBase>> _contexts;
    engine::RoutineHandle _report;
};

class VMultipleContextException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

}  // namespace core
