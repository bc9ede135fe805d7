#include "engine/plugins/Notifications.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Paths.h"
#include "engine/run/Posted.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace engine {

namespace {

Path File() {
    return Paths().Persistent.parent_path() / "notifications.json";
}

Json Write(const NotificationCenter::Scheduled& entry) {
    Json json;
    json.Set("id", entry.Id);
    json.Set("channel", entry.Channel);
    json.Set("at", entry.What.At.Format("yyyy-MM-ddTHH:mm:ss"));
    json.Set("title", entry.What.Title);
    json.Set("text", entry.What.Text);
    json.Set("smallIcon", entry.What.SmallIcon);
    json.Set("largeIcon", entry.What.LargeIcon);
    json.Set("intent", entry.What.Intent);
    json.Set("number", entry.What.Number);
    return json;
}

NotificationCenter::Scheduled Read(const Json& json) {
    Notification what;
    what.At = Date::Parse(json["at"].Text()).value_or(Date()).As(DateKind::Local);
    what.Title = json["title"].Text();
    what.Text = json["text"].Text();
    what.SmallIcon = json["smallIcon"].Text();
    what.LargeIcon = json["largeIcon"].Text();
    what.Intent = json["intent"].Text();
    what.Number = static_cast<int>(json["number"].Whole(1));
    return {static_cast<int>(json["id"].Whole()), json["channel"].Text(), std::move(what)};
}

}  // namespace

NotificationCenter& Notifications() {
    return Singleton<NotificationCenter>();
}

void NotificationCenter::Channel(NotificationChannel channel) {
    const std::string id = channel.Id;
    _channels[id] = std::move(channel);
}

int NotificationCenter::Send(std::string_view channel, Notification notification) {
    if (!_channels.contains(channel)) {
        throw std::invalid_argument("there is no notification channel " + std::string(channel));
    }
    Load();
    _waiting.push_back({++_lastId, std::string(channel), std::move(notification)});
    Save();
    return _lastId;
}

void NotificationCenter::Cancel(int id) {
    Load();
    if (std::erase_if(_waiting, [id](const Scheduled& entry) { return entry.Id == id; })) Save();
}

void NotificationCenter::CancelAll() {
    Load();
    if (_waiting.empty()) return;
    _waiting.clear();
    Save();
}

void NotificationCenter::RequestPermission(std::function<void(bool)> answer) {
    Post([this, answer = std::move(answer)] { answer(IsAllowed); });
}

const std::vector<NotificationCenter::Scheduled>& NotificationCenter::Waiting() {
    Load();
    return _waiting;
}

std::vector<Notification> NotificationCenter::TakeDue() {
    Load();
    const Date now = Clock().Now();
    const auto due = std::stable_partition(
        _waiting.begin(), _waiting.end(), [now](const Scheduled& entry) { return entry.What.At > now; });
    if (due == _waiting.end()) return {};
    std::vector<Notification> taken;
    for (auto entry = due; entry != _waiting.end(); ++entry) {
        Log().Info("notification: " + entry->What.Title + " - " + entry->What.Text);
        taken.push_back(std::move(entry->What));
    }
    _waiting.erase(due, _waiting.end());
    Save();
    return taken;
}

double NotificationCenter::SecondsToNext() {
    double shortest = std::numeric_limits<double>::infinity();
    const Date now = Clock().Now();
    for (const Scheduled& entry : Waiting()) {
        shortest = std::min(shortest, (entry.What.At - now).TotalSeconds());
    }
    return shortest;
}

void NotificationCenter::Load() {
    if (_isLoaded) return;
    _isLoaded = true;
    const auto text = Files().Read(File());
    if (!text) return;  // there were no notifications yet
    const auto json = Json::Parse(*text);
    if (!json) return Log().Warning("notifications.json: " + json.Fault());
    for (const Json& entry : json->Items()) {
        _waiting.push_back(Read(entry));
        _lastId = std::max(_lastId, _waiting.back().Id);
    }
}

void NotificationCenter::Save() const {
    Json json{Json::List()};
    for (const Scheduled& entry : _waiting) json.Append(Write(entry));
    if (const auto written = Files().Write(File(), json.Write(2)); !written) Log().Error(written.Fault());
}

}  // namespace engine
