#pragma once

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "events/core/config/MasterConfig.h"
#include "events/core/life/EventType.h"
#include "tests/chance/Dice.h"

#include <cstdint>
#include <functional>
#include <set>
#include <string>

namespace platform {
class RPKPackageParser;
}

namespace chance {

/// The game's makers, who do what they like between two starts, and sometimes while somebody plays: they
/// change remote settings, events and packages, and let their plugins be late. Faults of theirs are part of
/// it.
class Makers {
public:
    /// Fills a folder with all files that the servers send, as they ship. The makers change them there. Its
    /// folder "update" has those files that are newer in the game of this run.
    static void Furnish(const engine::Path& project, const engine::Path& folder, int run);

    /// `tell` is called with each deed before the deed is done.
    Makers(engine::Path folder, std::uint64_t seed, std::function<void(const std::string&)> tell)
        : _folder(std::move(folder)), _seed(seed), _tell(std::move(tell)) {}

    /// Does what the makers have done before this start of the game. It stays so for a few starts.
    void Begin();
    /// Does one thing now.
    void Act();

    struct Event {
        const char* Name;
        const events::EventTypeInfo& (*Kind)();
    };
    /// The event in which this life begins. The makers mostly change that one.
    const Event& FirstEvent() const;
    /// Each event comes for this time at least, in seconds.
    static constexpr long ShortestEvent = 7 * 24 * 3600;
    /// Whether the makers have taken this event away in this run.
    bool MayHaveEnded(const std::string& event) const;
    /// Whether the packages of an event may lack something in this run.
    bool HaveSpoilt() const { return _haveSpoilt; }
    /// The number of an event's level, as its id says it: "12", or "3 as 12" if the makers have moved it.
    static std::uint32_t NumberOf(const std::string& levelId);

private:
    const Event& AnyEvent();
    void SwitchOff();
    void ChangeNumber();
    void BeLate();
    void SendLink();
    void ChangeTerms();
    void TakeEvent();
    void RenewPackages();
    void ShareLevels();
    void AddThing(const std::string& party, const platform::RPKPackageParser& levels);
    void SpoilPackage();

    void Set(const std::string& key, int value);
    std::string Read(const std::string& file) const;
    void Write(const std::string& file, const std::string& bytes) const;
    void Publish(const std::string& event, events::EventPackageType type, const std::string& bytes) const;

    const engine::Path _folder;
    const std::uint64_t _seed;
    const std::function<void(const std::string&)> _tell;
    Dice _dice;
    engine::Json _settings;
    std::set<std::string> _endedKinds;
    bool _haveSpoilt = false;
};

}  // namespace chance
