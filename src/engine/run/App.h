#pragma once

#include "engine/base/Event.h"
#include "engine/base/Singletons.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// One running engine with all its state. A test makes and drops as many as it likes, one after the other.
class App final : public Tracked {
public:
    App();
    ~App() override;
    static App& Current();

    /// Where a callback failed, and with what text. The game goes on.
    Event<const std::string&, const std::string&> Failed;

    /// Runs when the app ends, while all singletons still answer: the scenes are destroyed there.
    void AtEnd(std::function<void()> function) { _atEnd.push_back(std::move(function)); }

private:
    Singletons _singletons;
    std::vector<std::function<void()>> _atEnd;
};

}  // namespace engine
