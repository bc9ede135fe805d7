#pragma once

#include "engine/base/Event.h"
#include "engine/base/Singletons.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

/// A running engine with all its state. A test can make several, one after another.
class App final : public Tracked {
public:
    App();
    ~App() override;
    static App& Current();

    /// An event for each exception that a callback didn't catch itself, with its place and its text. The game
    /// goes on.
    Event<const std::string&, const std::string&> Failed;

    /// Runs a function when the app ends, while all singletons still work. Such a function destroys the
    /// scenes.
    void AtEnd(std::function<void()> function) { _atEnd.push_back(std::move(function)); }

private:
    Singletons _singletons;
    std::vector<std::function<void()>> _atEnd;
};

}  // namespace engine
