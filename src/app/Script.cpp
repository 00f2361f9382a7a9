/*
 * Plays a text file of commands against the running game, one line after another, with injected
 * touches and keys in place of a user's. Script::Play hangs a ScriptPlayer into the scene, whose
 * coroutine reads the file and hands each line to the command named by its first word. Commands
 * look things up by name on the canvas or in the world and wait, frame by frame, until these are
 * ready. Whatever goes wrong is thrown as an exception and ends up in ScriptPlayer::Play, which
 * reports the line, takes a picture and quits with 1. A script that reaches its end quits with 0.
 */
#include "app/Script.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "actors/GamePlayerManager.h"
#include "actors/TestNpcController.h"
#include "app/SeenWorld.h"
#include "engine/App.h"
#include "engine/FrameTimes.h"
#include "engine/Http.h"
#include "engine/Numbers.h"
#include "engine/Widgets.h"

namespace {

// The steps of `begin`, written as script lines, with {0} standing for the username. The password
// registered in the first step and the one typed later must be the same. The numbers at the end
// are seconds to wait.
constexpr const char* Opening[] = {
    R"(post /auth/register {{"username":"{0}","password":"secret12"}})",
    "gone versioncheck 30",
    "tap server",
    "tap sv-practice",
    "type username {0}",
    "type password secret12",
    "tap submit",
    "wait Joystick 60",
    "gone LoadingProgressUI 60",
};

// Meanwhile the game sees every frame come in time: a busy machine would draw out a tap and part a double one.
class Smoothly {
public:
    ~Smoothly() { Clock::LimitFrame(_before); }

private:
    // LimitFrame hands back the limit it replaces, and the destructor restores it. Objects may
    // therefore nest: in Tap, the one inside PressAt goes back to 1/60, and Tap's own goes back to
    // what was there before.
    std::optional<double> _before = Clock::LimitFrame(1.0 / 60);
};

class ScriptPlayer : public Component {
public:
    ScriptPlayer(std::string file, std::string pictures, std::string server)
        : _file(std::move(file)), _pictures(std::move(pictures)), _server(std::move(server)) {}

    // Only starts the script and does not wait for it. Enabling the component again would play the
    // file from its first line.
    void OnEnable() override { Run(Play()); }

private:
    // What is left of a script line. Every reader takes its part off the front, so a command has
    // to ask in the order in which the words are written.
    struct Line {
        int number;
        std::istringstream rest;

        std::string Word() {
            std::string word;
            if (!(rest >> word)) throw std::runtime_error("a word is missing");
            return word;
        }
        double Number() {
            double number = 0;
            if (!(rest >> number)) throw std::runtime_error("a number is missing");
            return number;
        }
        Vec2 XAndY() {
            const float x = float(Number());
            return {x, float(Number())};
        }
        // A missing number leaves the stream failed, so later calls give their defaults too: "tap
        // shop" means one tap, with 0 seconds between taps.
        double NumberOr(double otherwise) {
            double number = 0;
            return rest >> number ? number : otherwise;
        }
        // Everything up to the end of the line, inner spaces included; empty if nothing is left.
        std::string Remainder() {
            std::string text;
            std::getline(rest >> std::ws, text);
            return text;
        }
    };

    Task<> Play() {
        std::ifstream file(_file);
        if (!file) co_return Fail("there is no script " + _file);
        int number = 0;
        for (std::string text; std::getline(file, text);) {
            // Counted before empty lines and remarks are skipped, so a reported number is the one
            // an editor shows.
            ++number;
            if (text.empty() || text[0] == '#') continue;
            FrameTimes::Note(text);
            // Carried out of the handler, because C++ allows no co_await inside a catch block and
            // the picture below needs one.
            std::string fault;
            try {
                co_await PlayLine(number, text);
            } catch (const std::exception& error) {
                fault = error.what();
            }
            if (fault.empty()) continue;
            std::fprintf(stderr, "line %d: %s\n    %s\n%s", number, text.c_str(), fault.c_str(),
                         Canvas::Describe().c_str());
            // Awaited before quitting, so the picture shows the screen as the failed line left it.
            co_await Device::TakeShot(_pictures + "/failed.png");
            App::Quit(1);
            co_return;
        }
        App::Quit(0);
    }

    void Fail(const std::string& why) {
        std::fprintf(stderr, "%s\n", why.c_str());
        App::Quit(1);
    }

    using Command = Task<> (ScriptPlayer::*)(Line&);

    static Command CommandOf(std::string_view name) {
        using Player = ScriptPlayer;
        static const std::map<std::string_view, Command> commands{
            {"begin", &Player::Begin},    {"wait", &Player::AwaitShown},
            {"gone", &Player::AwaitGone}, {"tap", &Player::Tap},
            {"twice", &Player::TapTwice}, {"hold", &Player::Hold},
            {"press", &Player::Press},    {"lift", &Player::Lift},
            {"drag", &Player::DragAway},  {"type", &Player::Type},
            {"enter", &Player::Enter},    {"walk", &Player::Walk},
            {"go", &Player::Go},          {"meet", &Player::Meet},
            {"spar", &Player::Spar},      {"expect", &Player::Expect},
            {"sleep", &Player::Sleep},    {"patience", &Player::SetPatience},
            {"post", &Player::Post},      {"compare", &Player::Compare},
            {"hear", &Player::Hear},      {"silence", &Player::HearNothing},
            {"shot", &Player::Shoot},     {"size", &Player::Resize},
            {"film", &Player::StartFilm}, {"tree", &Player::PrintTree},
            {"kill", &Player::Kill},      {"quit", &Player::Quit}};
        // Looked up only when the line's turn comes, so a misspelt command shows up after all the
        // lines before it have been played.
        const auto found = commands.find(name);
        if (found == commands.end()) throw std::runtime_error("there is no such command");
        return found->second;
    }

    // The command gets a reference to `line`, which lives in this coroutine. That holds because
    // the command is awaited here; work that goes on afterwards must take copies.
    Task<> PlayLine(int number, std::string text) {
        Line line{number, std::istringstream(text)};
        const Command command = CommandOf(line.Word());
        co_await (this->*command)(line);
    }

    // ---- the commands, in the order of Script.h

    Task<> Begin(Line& line) {
        const std::string username = line.Word();
        // The steps run under the number of the `begin` line, so a fault in any of them is
        // reported there, with the step's own message.
        for (const char* step : Opening) co_await PlayLine(line.number, Filled(step, username));
    }

    Task<> AwaitShown(Line& line) {
        // The name is taken while the function is being made, before the seconds are read below.
        // Being found is enough here; unlike Reach, this does not ask whether it could be pressed.
        const auto fault = [name = line.Word()] {
            return Canvas::Find(name) ? "" : "nothing on the screen is called that";
        };
        co_await UntilRight(line.NumberOr(_patience), fault);
    }
    Task<> AwaitGone(Line& line) {
        const auto fault = [name = line.Word()] { return Canvas::Find(name) ? "it is still there" : ""; };
        co_await UntilRight(line.NumberOr(_patience), fault);
    }

    Task<> Tap(Line& line) {
        constexpr double Press = 0.05;
        const Vec2 at = co_await Spot(line);
        const int times = int(line.NumberOr(1));
        const double apart = line.NumberOr(0);
        // Covers the pauses between the taps as well, which the one in PressAt does not.
        const Smoothly isSeen;
        const double first = Clock::RealTime();
        for (int tap = 0; tap < times; ++tap) {
            // Measured from the first tap and not from the one before, so delays do not add up:
            // with 0.5 seconds apart, the third tap is due 1 second after the first.
            if (tap > 0) co_await WaitReal(first + tap * apart - Clock::RealTime());
            co_await PressAt(at, Press);
        }
    }
    // All in one frame: on a busy machine the second tap would come too late.
    Task<> TapTwice(Line& line) {
        const Vec2 at = co_await Spot(line);
        for (int tap = 0; tap < 2; ++tap) {
            Touch(PointerSample::Phase::Down, at);
            Touch(PointerSample::Phase::Up, at);
        }
        co_await Settle();
    }
    Task<> Hold(Line& line) {
        const Vec2 at = co_await Spot(line);
        co_await PressAt(at, line.Number());
    }
    Task<> Press(Line& line) {
        _pressed = co_await Spot(line);
        Touch(PointerSample::Phase::Down, _pressed);
        // Kept because every later touch counts _finger on: if `press` put down finger 1 and a tap
        // was finger 2, `lift` must still raise finger 1. There is room for one such press at a
        // time.
        _pressedBy = _finger;
        co_await NextFrame();
    }
    Task<> Lift(Line&) {
        Touch(PointerSample::Phase::Up, _pressed, _pressedBy);
        co_await NextFrame();
    }
    Task<> DragAway(Line& line) {
        const Vec2 from = co_await Spot(line);
        // The two numbers are a distance from the starting point, not a goal.
        co_await Drag(from, from + line.XAndY(), 0.3, 0);
    }

    Task<> Type(Line& line) {
        // The tap puts the cursor into the field. What stands there is then selected and deleted,
        // so the new text replaces it instead of being added to it.
        co_await PressAt(co_await Reach(line.Word()), 0.05);
        Device::Inject(KeySample{Key::SelectAll});
        Device::Inject(KeySample{Key::Delete});
        Device::Inject(KeySample{Key::None, line.Remainder()});
        co_await Settle();
    }
    Task<> Enter(Line&) {
        Device::Inject(KeySample{Key::Enter});
        co_await NextFrame();
    }

    Task<> Walk(Line& line) {
        const Vec2 middle = co_await Reach("Joystick"), way = line.XAndY();
        // In a script, up is positive, while the canvas counts downwards, hence the minus. "walk 1
        // 0 2" holds the stick 160 units to the right for 2 seconds.
        co_await Drag(middle, middle + Vec2{way.x, -way.y} * FullPush, 0.05, line.Number());
    }
    Task<> Go(Line& line) {
        co_await WalkTo([place = line.XAndY()](const Node&) { return place; });
    }
    Task<> Meet(Line& line) {
        co_await WalkTo([name = line.Word()](const Node& player) {
            // Searched for again in every frame, so a figure that moves is followed, and one that
            // disappears ends the walk with a fault.
            if (const Node* found = FindBelow(TopOf(player), name)) return found->Position();
            throw std::runtime_error("nothing in the world is called that");
        });
    }
    Task<> Spar(Line&) {
        TestNpcSpawner::ToggleNpc();
        // Makes this a coroutine; without any co_ keyword the function would have to return a Task
        // by itself.
        co_return;
    }

    Task<> Expect(Line& line) {
        const std::string name = line.Word(), text = line.Remainder();
        // `shown` lives as long as the function does, so the fault can still quote the words last
        // seen when the element is gone by the end.
        co_await UntilRight(_patience, [name, text, shown = std::string()]() mutable {
            const Element* element = Canvas::Find(name);
            if (element) shown = WordsOf(*element);
            if (shown.find(text) == shown.npos) return "it says '" + shown + "'";
            return element && IsCutOff(*element, text) ? "there is no room for '" + shown + "'" : "";
        });
    }
    Task<> Sleep(Line& line) { co_await WaitReal(line.Number()); }
    Task<> SetPatience(Line& line) {
        _patience = line.Number();
        co_return;
    }

    Task<> Post(Line& line) {
        const std::string path = line.Word(), body = line.Remainder();
        co_await UntilAccepted(path, [body] { return body; }, _patience);
    }
    Task<> Compare(Line& line) {
        // Written anew for every attempt, so the server gets what is seen at that moment. `post`
        // sends the same body each time.
        const auto seen = [] { return Json::Write(DescribeSeenWorld()); };
        co_await UntilAccepted("/controls/compare", seen, line.NumberOr(_patience));
    }

    Task<> Hear(Line& line) { co_await AwaitSound(true, line.NumberOr(_patience)); }
    Task<> HearNothing(Line& line) { co_await AwaitSound(false, line.NumberOr(_patience)); }

    Task<> Shoot(Line& line) {
        if (!co_await Device::TakeShot(_pictures + "/" + line.Word())) throw std::runtime_error("no picture");
    }
    Task<> Resize(Line& line) {
        const Vec2 size = line.XAndY();
        Device::Resize(int(size.x), int(size.y));
        co_await Settle();
    }
    Task<> StartFilm(Line& line) {
        const std::string name = line.Word();
        // Not awaited: the film runs beside the lines that follow. It takes the name by value,
        // because the line is gone by then.
        Run(Film(name, line.Number()));
        co_return;
    }
    Task<> PrintTree(Line&) {
        std::printf("%s", Canvas::Describe().c_str());
        std::fflush(stdout);
        co_return;
    }

    Task<> Kill(Line& line) {
        std::printf("killed in line %d\n", line.number);
        // SIGKILL cannot be caught and leaves no time to empty buffers, so without this the
        // message could be lost.
        std::fflush(stdout);
        std::raise(SIGKILL);
        co_return;
    }
    Task<> Quit(Line&) {
        App::Quit(0);
        // Keeps the script from going on to its next line while the app is closing.
        co_await WaitReal(_patience);
    }

    // ---- how they are done

    // Until what was pressed has shown what it does.
    static Task<> Settle() {
        co_await NextFrame();
        co_await NextFrame();
    }

    // Looks in every frame, until there is no fault or the time is over.
    static Task<> UntilRight(double seconds, std::function<std::string()> faultNow) {
        // The look comes before the check of the time, so there is at least one, even with 0
        // seconds. The fault thrown is that of the last look.
        const double end = Clock::RealTime() + seconds;
        while (true) {
            const std::string fault = faultNow();
            if (fault.empty()) co_return;
            if (Clock::RealTime() > end) throw std::runtime_error(fault);
            co_await NextFrame();
        }
    }

    Task<> Film(std::string name, double seconds) {
        constexpr double Between = 0.06;
        const double end = Clock::RealTime() + seconds;
        // Starting at 100 keeps the names in order when sorted, up to 999. Those 900 pictures last
        // for at least 900 * 0.06 = 54 seconds.
        for (int number = 100; Clock::RealTime() < end; ++number) {
            co_await Device::TakeShot(_pictures + "/" + name + "-" + std::to_string(number) + ".png");
            co_await WaitReal(Between);
        }
    }

    // Its own words, or else those of all that is in it.
    static std::string WordsOf(const Element& element) {
        std::string words = element.ShownText();
        if (!words.empty()) return words;
        // Each level adds a space after each child: a button with the texts "Buy" and "5" gives
        // "Buy 5 ", so `expect` can look for "Buy 5". Hidden children do not count.
        for (auto& child : element.node.Children())
            if (child->element && child->IsActive()) words += WordsOf(*child->element) + " ";
        return words;
    }

    // Whether a text in it that says so ends in "…".
    static bool IsCutOff(const Element& element, const std::string& words) {
        const auto* text = dynamic_cast<const Text*>(&element);
        // Only a text that holds the words by itself counts, so a shortened neighbour in the same
        // element does no harm. Words that are spread over two texts are held by neither.
        if (text && text->IsCutOff() && text->ShownText().find(words) != std::string::npos) return true;
        return std::ranges::any_of(element.node.Children(), [&](auto& child) {
            return child->element && child->IsActive() && IsCutOff(*child->element, words);
        });
    }

    // What the loudspeaker has played in the last second; the runner makes it a file.
    static bool IsHeard() {
        constexpr int Threshold = 300;
        // One second of two channels with 48000 samples each, which makes 192000 bytes.
        std::vector<int16_t> samples(size_t(2 * 48000));
        const char* name = std::getenv("SDL_DISKAUDIOFILE");
        std::ifstream file(name ? name : "", std::ios::binary);
        // Fails if the file could not be opened or holds less than a second. The read below then
        // fails as well, and both cases end in the same exception.
        file.seekg(-std::streamoff(samples.size() * sizeof(int16_t)), std::ios::end);
        if (!file.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t))))
            throw std::runtime_error("this journey has no loudspeaker");
        return std::ranges::any_of(samples, [](int16_t sample) { return std::abs(sample) > Threshold; });
    }

    Task<> AwaitSound(bool heard, double seconds) {
        const double end = Clock::RealTime() + seconds;
        // A sound stays in the last second for that long, so silence is noticed about a second
        // after the last tone. A missing sound file throws at once, without using up the time.
        while (IsHeard() != heard) {
            if (Clock::RealTime() > end) throw std::runtime_error(heard ? "it is silent" : "it is not silent");
            co_await WaitReal(0.1);
        }
    }

    // What is on its way meanwhile may be a difference for a moment, and a player who comes back is gone for one.
    Task<> UntilAccepted(std::string path, std::function<std::string()> body, double seconds) {
        const double end = Clock::RealTime() + seconds;
        while (true) {
            const HttpResponse answer =
                co_await Http::Post(_server + path, body(), {{"Content-Type", "application/json"}});
            // Any other answer is tried again until the time is over, then the last one is
            // reported. There is always at least one attempt.
            if (answer.IsSuccess()) co_return;
            if (Clock::RealTime() > end) throw std::runtime_error("the server says: " + answer.error + answer.body);
            co_await WaitReal(0.3);
        }
    }

    static bool IsInSight(const Element& element, Vec2 at) {
        // Checks every box around the element that clips: a row scrolled out of its list may lie
        // within the screen and still not be visible.
        for (const Element* box = &element; box; box = box->Parent())
            if (box->clips && !box->Contains(at)) return false;
        return Rect{0, 0, Canvas::ScreenSize().x, Canvas::ScreenSize().y}.Contains(at);
    }

    // Why a finger would not press it there; empty if it would.
    static std::string Hindrance(const Element& element, Vec2 at) {
        if (!IsInSight(element, at)) return "it is out of sight";
        const auto& hits = Canvas::HitsAt(at);
        const Node* front = hits.empty() ? nullptr : &hits.front()->node;
        // Either may contain the other. Pressing a button may hit the label in it, and a name may
        // belong to a label whose button takes the press.
        if (front && !front->IsBelow(element.node) && !element.node.IsBelow(*front))
            return "'" + front->name + "' lies in front of it";
        if (!Pointer::IsMeant(at)) return "it has only just come there";
        return element.Reacts() ? "" : "it is switched off";
    }

    // Where to press it, once that leads to something.
    Task<Vec2> Reach(std::string name) {
        constexpr double Still = 0.05;  // seconds; two frames may follow each other too fast to show a movement
        const double end = Clock::RealTime() + _patience;
        std::optional<Vec2> before;
        double since = 0;
        // Replaced by every later look, so the exception at the end tells what stood in the way
        // last.
        std::string hindrance = "nothing on the screen is called that";
        while (true) {
            if (const Element* element = Canvas::Find(name)) {
                const Vec2 middle = element->ScreenArea().Centre();
                // Also true at first sight, when `before` is still empty, so a new element has to
                // stand still for the full time. Every movement starts the time again.
                if (before != middle) since = Clock::RealTime();
                before = middle;
                const bool isStill = Clock::RealTime() - since >= Still;
                hindrance = isStill ? Hindrance(*element, middle) : "it does not stand still";
                if (hindrance.empty()) co_return middle;
            }
            if (Clock::RealTime() > end) throw std::runtime_error(hindrance);
            co_await NextFrame();
        }
    }

    // Where a press goes: "NAME", "RemotePlayer_NAME" in the world, or "50% 20%" of the screen.
    Task<Vec2> Spot(Line& line) {
        const std::string name = line.Word();
        // Such a figure is a node of the world, not an element of the canvas, so Reach would not
        // find it.
        if (name.starts_with("RemotePlayer_")) co_return co_await Body(name);
        if (name.back() != '%') co_return co_await Reach(name);
        const std::string down = line.Word();
        // stof stops at the percent sign. On a screen of 1000 by 500 units, "50% 20%" is the point
        // 500, 100. Nothing is waited for or checked here.
        co_return Canvas::ScreenSize() * Vec2{std::stof(name) / 100, std::stof(down) / 100};
    }

    Task<Vec2> Body(std::string name) {
        constexpr Vec2 Chest{0, 0.7f};
        const Node* figure = nullptr;
        co_await UntilRight(_patience, [&figure, name] {
            // Null as long as there is no player, which counts as not found, so the wait covers
            // entering the world too.
            const Node* player = GamePlayerManager::LocalPlayerTransform();
            figure = player ? FindBelow(TopOf(*player), name) : nullptr;
            return figure ? "" : "nobody in the world is called that";
        });
        co_return Canvas::FromWorld(figure->Position() + Chest);
    }

    // Each touch is another finger, as on a phone.
    void Touch(PointerSample::Phase phase, Vec2 at) {
        // Only Down counts on, so a Move or Up without a finger's number belongs to the latest one
        // put down.
        if (phase == PointerSample::Phase::Down) ++_finger;
        Touch(phase, at, _finger);
    }
    static void Touch(PointerSample::Phase phase, Vec2 at, int64_t finger) {
        PointerSample sample;
        sample.id = finger;
        sample.phase = phase;
        // Positions here are in canvas units, while the device takes pixels.
        sample.position = at / UnitsPerPixel;
        Device::Inject(sample);
    }

    Task<> PressAt(Vec2 at, double seconds) {
        const Smoothly isSeen;
        Touch(PointerSample::Phase::Down, at);
        co_await WaitReal(seconds);
        Touch(PointerSample::Phase::Up, at);
        co_await Settle();
    }

    Task<> Drag(Vec2 from, Vec2 to, double seconds, double rest) {
        Touch(PointerSample::Phase::Down, from);
        const double start = Clock::RealTime();
        for (double way = 0; way < 1;) {
            co_await NextFrame();
            // The share of the time that has passed, so the speed does not depend on the frame
            // rate: 0.15 of 0.3 seconds is half the way. The cap makes the last move land exactly
            // on `to`, even after a slow frame. `seconds` must be above 0.
            way = std::min(1.0, (Clock::RealTime() - start) / seconds);
            Touch(PointerSample::Phase::Move, Lerp(from, to, float(way)));
        }
        co_await WaitReal(rest);
        Touch(PointerSample::Phase::Up, to);
        co_await Settle();
    }

    static const Node& TopOf(const Node& node) { return node.Parent() ? TopOf(*node.Parent()) : node; }

    // Depth first, beginning with the node itself. If several have the name, the first one met is
    // taken; null if there is none.
    static const Node* FindBelow(const Node& node, const std::string& name) {
        if (node.name == name) return &node;
        for (const auto& child : node.Children())
            if (const Node* found = FindBelow(*child, name)) return found;
        return nullptr;
    }

    // Straight on: nothing stands in anybody's way. The goal may move.
    Task<> WalkTo(std::function<Vec2(const Node& player)> goal) {
        constexpr double LongestWalk = 90;
        constexpr float Near = 0.2f;
        const Vec2 thumb = co_await Reach("Joystick");
        const double end = Clock::RealTime() + LongestWalk;
        bool isThere = false;
        Touch(PointerSample::Phase::Down, thumb);
        while (!isThere && Clock::RealTime() < end) {
            const Node* player = GamePlayerManager::LocalPlayerTransform();
            // Without a player the way is zero: the thumb rests in the middle, and the goal is not
            // asked.
            const Vec2 way = player ? goal(*player) - player->Position() : Vec2();
            isThere = player && way.Length() < Near;
            // Full push from a distance of 1 on, and less below that, so that the player slows
            // down before the goal: at 0.5 it is 80 of the 160 units.
            const Vec2 push = way.Normalized() * FullPush * std::min(way.Length(), 1.0f);
            Touch(PointerSample::Phase::Move, thumb + Vec2{push.x, -push.y});
            co_await NextFrame();
        }
        // Lifted before the fault is thrown, so the stick is let go even when the time ran out.
        Touch(PointerSample::Phase::Up, thumb);
        co_await NextFrame();
        if (!isThere) throw std::runtime_error("the player did not get there");
    }

    static constexpr float FullPush = 160;  // of the joystick, in canvas units

    std::string _file, _pictures, _server;
    double _patience = 60;  // seconds until what a line waits for must be there
    Vec2 _pressed;
    int64_t _finger = 0, _pressedBy = 0;  // the latest one, and the one that `press` put down
};

}  // namespace

void Script::Play(Component& owner, const std::string& file, const std::string& pictureFolder,
                  const std::string& server) {
    // Returns while the script is still to be played over the coming frames. Its outcome reaches
    // the caller only as the exit code given to App::Quit.
    owner.node.AddChild("Script").Add<ScriptPlayer>(file, pictureFolder, server);
}
