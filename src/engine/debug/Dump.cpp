#include "engine/debug/Dump.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Player.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Walk.h"
#include "engine/layout/Rect.h"
#include "engine/run/Frame.h"
#include "engine/run/Routine.h"
#include "engine/scene/Clone.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Tween.h"

#include <cmath>
#include <map>
#include <unordered_map>

namespace engine {

namespace {

class FieldTexts final : public Visitor {
public:
    std::vector<std::pair<std::string, std::string>> All;
    void OnField(std::string_view name, const ValueType& type, void* field) override {
        All.emplace_back(name, Text(type, field));
    }

private:
    static std::string Text(const ValueType& type, const void* field) {
        if (type.Kind != ValueKind::Reference) return ValueToText(type, field);
        const Node* target = type.As<ReferenceValue>().TargetNode(field);
        return target ? "@" + target->Path() : "";
    }
};

std::string Rounded(Vec2 v) {
    const Vec2 rounded{std::round(v.X * 10) / 10, std::round(v.Y * 10) / 10};
    return ValueToText(TypeOfValue<Vec2>(), &rounded);
}

class TreeWriter {
public:
    TreeWriter() {
        int place = 0;
        for (const WalkedVisual& drawn : WalkInterface()) {
            _order.try_emplace(&drawn.Graphic->GetNode(), ++place);
        }
    }

    void Write(const Node& node, std::size_t depth) {
        const std::string indent(2 * depth, ' ');
        _text += indent + node.Name;
        if (!node.Active()) _text += " (off)";
        if (const auto place = _order.find(&node); place != _order.end()) {
            _text += " #" + std::to_string(place->second);
        }
        if (const Rect* rect = node.Get<Rect>()) {
            _text += "  " + Rounded(rect->Size()) + " at " + Rounded(MiddleOf(node));
        }
        _text += '\n';
        for (const auto& component : node.Components()) WriteComponent(*component, indent + "  - ");
        for (const auto& child : node.Children()) Write(*child, depth + 1);
    }

    std::string Take() { return std::move(_text); }

private:
    void WriteComponent(const Component& component, const std::string& indent) {
        const ComponentClass& type = ComponentClass::Of(component);
        _text += indent + Types().NameOf(type.Type) + (component.Enabled() ? "" : " (off)");
        FieldTexts fields;
        VisitFields(component, fields);
        const auto& usual = UsualOf(type);
        for (std::size_t i = 0; i < fields.All.size(); ++i) {
            if (fields.All[i] != usual[i])
                _text += " " + fields.All[i].first + "=\"" + fields.All[i].second + "\"";
        }
        _text += '\n';
    }

    const std::vector<std::pair<std::string, std::string>>& UsualOf(const ComponentClass& type) {
        const auto [at, isNew] = _usual.try_emplace(&type);
        if (isNew) {
            const auto fresh = type.MakeOne();
            FieldTexts fields;
            VisitFields(*fresh, fields);
            at->second = std::move(fields.All);
        }
        return at->second;
    }

    std::string _text;
    std::unordered_map<const Node*, int> _order;
    std::map<const ComponentClass*, std::vector<std::pair<std::string, std::string>>> _usual;
};

std::string DescribeRoutines() {
    std::string text;
    for (const RoutineFacts& routine : RunningRoutines()) {
        text += routine.Owner + " waits for " + routine.Waiting + '\n';
    }
    return text;
}

std::string DescribeTweens() {
    std::string text;
    for (const TweenFacts& tween : RunningTweens()) {
        text += Format("{0}: {1:0.00} of {2:0.00} s, {3} parts{4}\n",
            tween.Owner,
            tween.Time,
            tween.Length,
            tween.Parts,
            tween.IsPaused ? ", paused" : "");
    }
    return text;
}

}  // namespace

ReportBook& Reports() {
    return Singleton<ReportBook>();
}

std::string ReportBook::All() const {
    std::string all;
    for (const auto& [name, write] : _reports) {
        std::string text = "failed; see the log\n";
        Guarded("report " + name, [&text, &write = write] { text = write(); });
        if (!text.empty() && text.back() != '\n') text += '\n';
        all += "== " + name + "\n" + text;
    }
    return all;
}

std::string Dump() {
    TreeWriter writer;
    for (const Node* top : Scenes().Tops()) writer.Write(*top, 0);
    return writer.Take() + Reports().All();
}

void StartDebug() {
    // The seconds after the start at which an empty screen is a fault. The log then gets the reports in which
    // modules describe their state. This is checked only in frames that are drawn.
    constexpr double patience = 5;
    Frames().Attach(
        Step::Canvases,
        "watch over the start",
        [isOver = false]() mutable {
            if (isOver || Clock().UnscaledTime < patience) return;
            isOver = true;
            if (WalkInterface().empty()) Log().Error("nothing is shown yet\n" + Reports().All());
        },
        [] { return Clock().UnscaledTime < patience ? patience - Clock().UnscaledTime : Forever; });
    Reports().Add("drawing", [] {
        return Format("{0} draws, {1} vertices in the last picture", Screen().Draws(), Screen().Vertices());
    });
    Reports().Add("wants frames", [] {
        std::string text;
        for (const auto& [name, rest] : Frames().Awake(60)) text += Format("{0} in {1:0.00} s\n", name, rest);
        return text;
    });
    Reports().Add("routines", DescribeRoutines);
    Reports().Add("tweens", DescribeTweens);
}

}  // namespace engine
