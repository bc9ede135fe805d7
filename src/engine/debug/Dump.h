#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

/// Modules explain themselves: what waits for what, what is loaded, what runs.
class ReportBook {
public:
    void Add(std::string name, std::function<std::string()> report) {
        _reports.emplace_back(std::move(name), std::move(report));
    }
    /// Each under its name. One that fails says so and spoils none of the others.
    std::string All() const;

private:
    std::vector<std::pair<std::string, std::function<std::string()>>> _reports;
};

ReportBook& Reports();

/// The live tree, then all reports. A node's line tells whether it is off, its place in the drawing order,
/// its size and its middle on the screen in units; below stand its components with the fields that differ
/// from a new one's.
std::string Dump();

/// Adds the engine's own reports, and the verbs of scripts.
void StartDebug();

}  // namespace engine
