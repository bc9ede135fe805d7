#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

/// Reports in which modules describe their state: what is loaded, what runs, and what waits for what.
class ReportBook {
public:
    void Add(std::string name, std::function<std::string()> report) {
        _reports.emplace_back(std::move(name), std::move(report));
    }
    /// The reports of all modules in one text, each with its name. If a report throws, the fault is written
    /// in its place.
    std::string All() const;

private:
    std::vector<std::pair<std::string, std::function<std::string()>>> _reports;
};

ReportBook& Reports();

/// The tree of live nodes and all reports. The line of a node shows whether it is inactive, its order of
/// drawing, its size, and its middle on the screen in units. Below it are its components, with those fields
/// that differ from their defaults.
std::string Dump();

/// Adds the engine's own reports. If the screen is still empty some seconds after the start, the log gets all
/// reports.
void StartDebug();

}  // namespace engine
