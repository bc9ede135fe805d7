#include "tests/chance/Makers.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Bytes.h"
#include "core/serializer/Records.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Format.h"
#include "engine/data/Zip.h"
#include "engine/net/LocalServers.h"
#include "events/core/life/StagesBalance.h"
#include "events/map/MapEvent.h"
#include "events/postcard/PostcardEvent.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/balance/Balance.h"
#include "platform/packed/HashValue.h"
#include "platform/packed/RPKDataPacker.h"
#include "platform/packed/RPKPackageParser.h"
#include "tests/chance/Disk.h"
#include "tests/chance/Run.h"
#include "tests/shell/StartedGame.h"

#include <algorithm>
#include <cstring>
#include <filesystem>

namespace chance {

namespace {

using engine::Format;
using events::EventPackageType;
using platform::AndroidModule;

constexpr Makers::Event Events[] = {{"lantern_road", &events::map::MapInfo},
    {"sea_mail", &events::postcard::PostcardInfo},
    {"garden_party", &events::preparation::PreparationInfo}};
/// The makers' deeds stay for so many starts of the game.
constexpr int Starts = 2;
constexpr const char* Calendar = "content/events/calendar.xml";
const std::string Networks = "servers/liveops/";  // the packages' files are there, by their addresses

std::string OfferOf(const std::string& event) {
    return Networks + event + "/offer";
}

/// The package with other content in one of its files.
std::string With(const engine::ZipReader& package, const std::string& changed, const std::string& content) {
    engine::ZipWriter whole;
    for (const std::string& name : package.Names())
        whole.Add(name, name == changed ? content : *package.Read(name));
    return whole.Finish();
}

/// Everything else that the game lets its makers set from afar: first what switches whole features off, with
/// 0.
constexpr const char* Switches[] = {"events_core_enabled", "proverb_enabled", "tournaments_enabled"};
constexpr const char* Numbers[] = {"gsinter_crosspromo",
    "gsinter_delay",
    "gsinter_inters",
    "gsinter_rewarded",
    "immediate_cash_attempt",
    "inter_start_delay",
    "lds_limit_logs",
    "rate_us_actual_level_error",
    "rate_us_custom_ui",
    "rate_us_days_after_anr",
    "rate_us_days_after_crash",
    "rate_us_days_after_rate",
    "rate_us_enabled",
    "rate_us_impression",
    "rate_us_interval",
    "rate_us_no_button_mode",
    "rate_us_prev_level_counted",
    "rate_us_prev_level_error",
    "sequence_wharf_link",
    "tournaments_change_nickname_enabled",
    "tournaments_next_update_h",
    "tournaments_rank_on_banner_enabled",
    "vnetwork_settings",
    "wharf_dev_analytics_enabled",
    "zendesk_days_after_ticket",
    "zendesk_requests_interval_sec",
    "zoom"};

}  // namespace

void Makers::Furnish(const engine::Path& project, const engine::Path& folder, int run) {
    std::filesystem::remove_all(folder);
    const auto link = [&](const engine::Path& shipped) {
        const engine::Path file = folder / shipped.lexically_relative(project);
        std::filesystem::create_directories(file.parent_path());
        std::filesystem::create_symlink(shipped, file);
    };
    for (const char* part : {"assets", "content/awards"}) link(project / part);
    for (const auto& file : std::filesystem::directory_iterator(project / "content/events")) link(file);
    for (const engine::Path& sent : {project / Networks, project / "servers/resources"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(sent)) {
            if (!file.is_directory()) link(file);
        }
    }
    // Each third start has a newer game, with newer levels. A player who has the same version of their order
    // from the server is in a test group, and keeps that order. The newer order is always the longer one.
    constexpr int starts = 3;
    const int edition = run / starts;
    const struct {
        const char *Order, *Pack;
        int Newer, Longer;
    } editions[] = {{"update/levels/levels.order", "update/levels/levels.pack", edition, 2 * edition},
        {"servers/resources/core_sequence", "servers/resources/core_levels", edition + 1, 2 * edition + 3}};
    const auto shipped = [&](const char* file) { return *engine::Files().Read(project / "assets" / file); };
    const auto publish = [&](const engine::Path& file, const std::string& bytes) {
        if (const auto written = engine::Files().Write(folder / file, bytes); !written)
            throw std::runtime_error(written.Fault());
    };
    for (const auto& [orderFile, packFile, newer, longer] : editions) {
        std::string order = shipped("levels/levels.order"), pack = shipped("levels/levels.pack");
        for (std::string* file : {&order, &pack}) {
            const std::int32_t version = core::ByteReader(*file).Int32() + newer;
            std::memcpy(file->data(), &version, sizeof(version));
        }
        const std::string last = order.substr(order.size() - sizeof(std::int32_t));
        for (int i = 0; i < longer; ++i) order += last;
        pack.resize(pack.size() - sizeof(std::uint32_t));
        core::Crc32Algorithm::ComputeAndWriteToEnd(pack);
        publish(orderFile, order);
        publish(packFile, pack);
    }
    auto days = *core::ReadRecord<dailychallenge::DailyCatalog>(shipped("dailychallenge/packs/catalog"));
    for (auto& file : days.Files) file.UpdatedAt += static_cast<std::uint32_t>(edition);
    for (auto& month : days.Content) month.UpdatedAt += static_cast<std::uint32_t>(edition);
    publish("update/dailychallenge/packs/catalog", *core::WriteRecord(days));
}

void Makers::Begin() {
    constexpr int most = 6;
    _dice.Seed(_seed / Starts);
    (void)engine::TellLocalServers("/liveops all");
    for (int deeds = _dice.Int(-1, most); deeds > 0; --deeds) Act();
    _dice.Seed(_dice.Next() ^ _seed);
    if (_dice.Happens(0.3f)) SendLink();  // it starts the game
}

void Makers::Act() {
    struct Deed {
        int Weight;
        void (Makers::*Do)();
    };
    constexpr Deed deeds[] = {
        {8, &Makers::SwitchOff},
        {3, &Makers::ChangeNumber},
        {3, &Makers::BeLate},
        {2, &Makers::SendLink},
        {2, &Makers::ChangeTerms},
        {1, &Makers::TakeEvent},
        {1, &Makers::RenewPackages},
        {6, &Makers::ShareLevels},
        {2, &Makers::SpoilPackage},
    };
    (this->*_dice.ByWeight(deeds).Do)();
}

bool Makers::MayHaveEnded(const std::string& event) const {
    return std::ranges::any_of(
        _endedKinds, [&](const std::string& kind) { return event.starts_with("event " + kind); });
}

std::uint32_t Makers::NumberOf(const std::string& levelId) {
    return static_cast<std::uint32_t>(std::stoul(levelId.substr(levelId.rfind(' ') + 1)));
}

const Makers::Event& Makers::FirstEvent() const {
    return Events[_seed / RunsInLife % std::size(Events)];
}

const Makers::Event& Makers::AnyEvent() {
    return _dice.Happens(0.7f) ? FirstEvent() : _dice.OneOf(Events);
}

// ---- Settings and plugins

void Makers::SwitchOff() {
    Set(std::string(_dice.Happens(0.3f) ? AnyEvent().Kind().Switch : _dice.OneOf(Switches)), 0);
}

void Makers::ChangeNumber() {
    constexpr int values[] = {0, 1, 2, 30, -1, 2'000'000'000};
    const int value = _dice.OneOf(values);
    Set(_dice.OneOf(Numbers), value);
}

void Makers::Set(const std::string& key, int value) {
    _tell(Format("the makers set {0} to {1}", key, value));
    _settings.Set(key, value);
    engine::Json answers;
    answers.Set("config", _settings);
    shell::StartedGame::Answer(AndroidModule::Config, answers.Write());
}

void Makers::BeLate() {
    constexpr struct {
        AndroidModule Plugin;
        const char* Message;
    } messages[] = {{AndroidModule::Ab, "VABTestUpdated"},
        {AndroidModule::Ads, "VASdkInitialized"},
        {AndroidModule::Config, "VConfigReceived"},
        {AndroidModule::Consent, "VConsent"}};
    constexpr const char* delays[] = {"0", "4", "20", R"("never")"};
    const auto& [plugin, message] = _dice.OneOf(messages);
    const char* delay = _dice.OneOf(delays);
    if (plugin == AndroidModule::Consent) delay = "4";  // without an answer of the player, nothing begins
    const std::string answer = Format(R"({"delays": {"{0}": {1}}})", message, delay);
    _tell("the makers' answers: " + answer);
    shell::StartedGame::Answer(plugin, answer);
}

void Makers::SendLink() {
    constexpr const char* targets[] = {
        "tournaments", "universal", "map", "postcard", "preparation", "nowhere"};
    const std::string link = std::string("fletchwork://") + _dice.OneOf(targets);
    _tell("a link: " + link);
    shell::StartedGame::Answer(AndroidModule::QuellUtils, R"({"deeplink": ")" + link + "\"}");
}

// ---- Events and their packages

std::string Makers::Read(const std::string& file) const {
    return *engine::Files().Read(_folder / file);
}

void Makers::Write(const std::string& file, const std::string& bytes) const {
    const disk::Elsewhere atTheMakers;
    // Replaces a link to the file that ships. Its server always finds one of the two.
    if (const auto written = engine::Files().Write(_folder / file, bytes); !written)
        throw std::runtime_error(written.Fault());
}

void Makers::Publish(const std::string& event, EventPackageType type, const std::string& bytes) const {
    auto offers = *core::ReadRecord<events::MasterConfig>(Read(OfferOf(event)));
    for (auto& package : offers.Content.front().Packages) {
        if (package.PackageType != type) continue;
        package.Crc = package.UpdatedAtUnix = core::Crc32Algorithm::Compute(bytes);
        package.SizeBytes = static_cast<std::uint32_t>(bytes.size());
        Write(Networks + package.Url, bytes);
    }
    Write(OfferOf(event), *core::WriteRecord(offers));
}

/// An event comes for a longer or shorter time, or under other conditions.
void Makers::ChangeTerms() {
    constexpr std::pair<const char*, const char*> terms[] = {
        {"days", "30"}, {"days", "7"}, {"after", "levels 5000"}, {"locked", "levels 5000"}};
    const char* event = AnyEvent().Name;
    const auto& [name, value] = _dice.OneOf(terms);
    _tell(Format("the makers offer {0} with {1}={2}", event, name, value));
    std::string calendar = Read(Calendar);
    const std::size_t row = calendar.find(Format("event=\"{0}\"", event)), rowEnd = calendar.find("/>", row);
    const std::size_t old = calendar.find(Format(" {0}=", name), row);
    if (old < rowEnd) calendar.erase(old, calendar.find('"', calendar.find('"', old) + 1) + 1 - old);
    Write(Calendar, calendar.insert(calendar.find("/>", row), Format(" {0}=\"{1}\"", name, value)));
}

/// An event is missing in the next answer, or comes back.
void Makers::TakeEvent() {
    const Event& event = AnyEvent();
    const std::string words = _dice.Happens(0.5f) ? "all" : std::string("remove ") + event.Name;
    _tell("the makers' events: " + words);
    if (words != "all") _endedKinds.emplace(event.Kind().Target);
    (void)engine::TellLocalServers("/liveops " + words);
}

/// The same packages come with a newer date.
void Makers::RenewPackages() {
    const std::string words = std::string("newer ") + AnyEvent().Name;
    _tell("the makers' packages: " + words);
    (void)engine::TellLocalServers("/liveops " + words);
}

/// The levels of an event come in other stages. Some have words as names.
void Makers::ShareLevels() {
    const auto& [name, kind] = AnyEvent();
    const std::string event = name, balanceName(kind().Balance);
    platform::RPKPackageParser package;
    if (!package.Initialize(Read(Networks + event + "/levels"))) return;
    if (balanceName.empty()) return AddThing(event, package);
    const auto read = [&](const std::string& file) {
        return *package.ResourceBytes(platform::HashValue::Hash(file));
    };
    auto balance = *core::ReadRecord<events::StagesBalance>(read(balanceName));
    std::vector<events::StagesBalance::Level> levels;
    for (const auto& stage : balance.Stages) std::ranges::copy(stage.Levels, std::back_inserter(levels));
    const int most = _dice.Happens(0.5f) ? 4 : 16;
    const bool isMap = kind == &events::map::MapInfo, areAllLeft = _dice.Happens(0.5f);
    const bool hasWords = _dice.Happens(0.5f);
    std::vector<platform::RpkResource> resources;
    std::string lengths;
    std::size_t stages = balance.Awards.size();  // a running event keeps its number of postcards
    if (isMap) stages = static_cast<std::size_t>(_dice.Int(1, static_cast<int>(stages) + 1));
    balance.Stages.assign(stages, {});
    balance.Awards.resize(stages);
    for (std::size_t i = 0; i < stages; ++i) {
        constexpr int squares[] = {9, 9, 16, 25};
        int count = isMap ? _dice.Int(1, most) : _dice.OneOf(squares);
        if (isMap && areAllLeft && i + 1 == stages)
            count = std::max(count, static_cast<int>(levels.size()) - static_cast<int>(resources.size()));
        lengths += Format(" {0}", count);
        for (int n = 0; n < count; ++n) {
            const std::size_t number = resources.size();
            auto level = levels[number % levels.size()];
            const std::string content = read(level.LevelId);
            if (hasWords || number >= levels.size()) level.LevelId += Format(" as {0}", number + 1);
            resources.push_back({level.LevelId, content});
            balance.Stages[i].Levels.push_back(level);
        }
        balance.Awards[i].Level = static_cast<std::uint32_t>(resources.size());
    }
    _tell("the makers share out the levels of " + event + ":" + lengths + (hasWords ? ", in words" : ""));
    resources.push_back({balanceName, *core::WriteRecord(balance)});
    Publish(event, EventPackageType::Levels, *platform::WritePackage(resources));
}

/// The last level of a party brings one thing more. The networks may have the field with this thing only at
/// the next start.
void Makers::AddThing(const std::string& party, const platform::RPKPackageParser& levels) {
    const auto read = [&](const std::string& name) {
        return platform::RpkResource{name, *levels.ResourceBytes(platform::HashValue::Hash(name))};
    };
    auto segment = *core::ReadRecord<events::preparation::SegmentBalance>(read("segment0").Bytes);
    auto& things = segment.Levels.back().ShowItemIds;
    const auto thing = static_cast<std::uint32_t>(100 + things.size());
    things.push_back(thing);
    std::vector<platform::RpkResource> resources{read("balance"), {"segment0", *core::WriteRecord(segment)}};
    for (const auto& level : segment.Levels) resources.push_back(read(level.LevelId));
    const bool isWhole = _seed % Starts != 0;
    _tell(Format("the makers' {0} has {1} more{2}", party, thing, isWhole ? "" : ", but its field is late"));
    Publish(party, EventPackageType::Levels, *platform::WritePackage(resources));

    const auto package = engine::ZipReader::Open(Read(Networks + party + "/resources"));
    if (!package) return;  // it is late
    std::string field = *package->Read("screen.xml");
    field.insert(field.find("</items>"), Format(R"(<item id="{0}" picture="art/cake.svg"/>)", thing));
    Publish(party, EventPackageType::Resources, With(*package, "screen.xml", field));
    if (isWhole) return;
    Write(Networks + party + "/resources", "");
    _haveSpoilt = true;
}

/// One element or one value is missing in a package of an event.
void Makers::SpoilPackage() {
    const std::string event = AnyEvent().Name;
    const auto offers = *core::ReadRecord<events::MasterConfig>(Read(OfferOf(event)));
    const auto& packages = offers.Content.front().Packages;
    const auto& offered = _dice.OneOf(packages);
    const auto package = engine::ZipReader::Open(Read(Networks + offered.Url));
    if (!package) return;  // these are levels
    const auto names = package->Names();
    const auto& name = _dice.OneOf(names);
    std::string content = *package->Read(name);
    const std::size_t start = content.find('<', _dice.Next() % content.size());
    const std::size_t end = content.find("/>", start);
    const bool isElement = content.find('>', start) == end + 1;
    if (start != content.npos && end != content.npos && isElement) {
        _tell("the makers' " + event + " lacks " + content.substr(start, end + 2 - start) + " in " + name);
        content.erase(start, end + 2 - start);
        _haveSpoilt = true;
    }
    Publish(event, offered.PackageType, With(*package, name, content));
}

}  // namespace chance
