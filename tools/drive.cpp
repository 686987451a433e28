// drive SCRIPT [1480x720]: plays the game as a finger does, without a display. A command a line; the first that fails ends it.
//
//   visit                         into the game at once, without a login
//   show Arena                    opens a window by its name in the table of windows; whoever isn't in the game yet visits it
//   fight record.json             a battle without a server: of that BattleInfo, or of the test line-ups
//   tap rivals/1/fight            a control of the window in front, or a place: tap 740,360
//   drag 700,300 700,500          from place to place
//   press 700,300                 and the finger stays; move 700,500 moves it, lift lets go
//   type 曹操                     into the edit box that was tapped; key enter, back, delete, escape
//   realtime                      from here on waiting takes its time: for a server in another process
//   wait 1.5                      seconds
//   until rivals/0/name 10        waits until that control can be seen, at most so long
//   see rank 128                  fails unless the control shows that text
//   shot /tmp/arena.png           a picture
//   film /tmp/blow.png 12 0.1     so many on one sheet, so many seconds apart: how something moves
//   robot 3 /tmp/run              the robot plays from the first start to the end of that chapter; a folder gets a picture of each touch
#include "Robot.h"
#include "app/Client.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "features/battle/qoCombatTest.h"
#include "rules/campaign/qoForceTables.h"
#include "tools/samples/samples.h"
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>

static Node* find(const std::string& path) {
    qoBaseWnd* window = frontWindow();
    return window ? findNode(window, path).get() : nullptr;
}

static std::string textOf(Node* node) {
    if (auto* label = dynamic_cast<Label*>(node)) return label->text;
    if (auto* digits = dynamic_cast<Digits*>(node)) return digits->text;
    if (auto* edit = dynamic_cast<EditBox*>(node)) return edit->text;
    if (auto* button = dynamic_cast<Button*>(node)) return button->title ? button->title->text : "";
    return "";
}

static bool readPoint(std::istream& from, Point& point) {
    char comma;
    return bool(from >> point.x >> comma >> point.y) && comma == ',';
}

static Picture film(Client& client, int count, double seconds) {  // half as large, four in a row
    Picture shot = client.screen.shot(client.stage);
    int columns = std::min(count, 4), width = shot.width() / 2, height = shot.height() / 2;
    Picture sheet(columns * width, (count + columns - 1) / columns * height);
    for (int i = 0; i < count; i++, client.pass(seconds)) {
        shot = client.screen.shot(client.stage);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) sheet.row(i / columns * height + y)[i % columns * width + x] = shot.row(2 * y)[2 * x];
    }
    return sheet;
}

static void moveFinger(Client& client, Point from, Point to) {
    for (int i = 1; i <= 12; i++) {
        client.stage.drag(0, {std::lerp(from.x, to.x, float(i) / 12), std::lerp(from.y, to.y, float(i) / 12)});
        client.pass(1 / 60.0);
    }
}
static Point finger;  // that press has put down

static bool playRobot(Client& client, int chapters, const std::string& folder) {
    Robot robot([&](double seconds) { client.pass(seconds); });
    if (!folder.empty())
        robot.beforeTouch = [&, count = 0]() mutable {
            client.screen.shot(client.stage)
                .save(fmt::format("{}/{:04}_{}.png", folder, ++count, frontWindow() ? frontWindow()->name : ""));
        };
    for (int chapter = 1; chapter <= chapters; chapter++) {
        robot.playTo(qoForceSetTable.getLastLevelId(chapter));
        std::printf("chapter %d: %s\n", chapter, robot.report().c_str());
        std::fflush(stdout);
    }
    return true;
}

struct Command {
    const char* name;
    bool (*run)(Client& client, std::istream& rest);
};

static const Command commands[] = {
    {"visit",
     [](Client& client, std::istream&) {
         client.visit();
         return true;
     }},
    {"show",
     [](Client& client, std::istream& rest) {
         if (g_GameStateMachine.getCurrStateId() != GameState_Scene) client.visit();
         std::string name;
         rest >> name;
         return lookAt(name);
     }},
    {"fight",
     [](Client& client, std::istream& rest) {
         if (g_GameStateMachine.getCurrStateId() != GameState_Scene) client.visit();
         std::string file, record;
         if (!(rest >> file)) return qoCombatTest::play();
         return readFile(file, record) && startCombatTest({{"BattleInfo", Value::parse(record)}});
     }},
    {"tap",
     [](Client& client, std::istream& rest) {
         auto at = rest.tellg();
         Point point;
         std::string path;
         if (readPoint(rest, point)) {
             client.stage.tap(point);
             return true;
         }
         rest.clear();
         rest.seekg(at);
         return bool(rest >> path) && tap(path);
     }},
    {"drag",
     [](Client& client, std::istream& rest) {
         Point from, to;
         if (!readPoint(rest, from) || !readPoint(rest, to)) return false;
         client.stage.press(0, from);
         moveFinger(client, from, to);
         client.stage.lift(0, to);
         return true;
     }},
    {"press",
     [](Client& client, std::istream& rest) {
         if (!readPoint(rest, finger)) return false;
         client.stage.press(0, finger);
         return true;
     }},
    {"move",
     [](Client& client, std::istream& rest) {
         Point from = finger;
         if (!readPoint(rest, finger)) return false;
         moveFinger(client, from, finger);
         return true;
     }},
    {"lift",
     [](Client& client, std::istream&) {
         client.stage.lift(0, finger);
         return true;
     }},
    {"type",
     [](Client& client, std::istream& rest) {
         std::string text;
         std::getline(rest >> std::ws, text);
         if (!client.stage.focused()) return false;
         client.stage.type(text);
         return true;
     }},
    {"key",
     [](Client& client, std::istream& rest) {
         std::string name;
         rest >> name;
         for (auto& [word, key] :
              {std::pair{"enter", KeyPress::Enter}, {"back", KeyPress::Back}, {"delete", KeyPress::Delete}, {"escape", KeyPress::Escape}})
             if (name == word) {
                 client.stage.key(key);
                 return true;
             }
         return false;
     }},
    {"realtime", [](Client& client, std::istream&) { return client.inRealTime = true; }},
    {"wait",
     [](Client& client, std::istream& rest) {
         double seconds;
         if (!(rest >> seconds)) return false;
         client.pass(seconds);
         return true;
     }},
    {"until",
     [](Client& client, std::istream& rest) {
         std::string path;
         double seconds = 10;
         rest >> path >> seconds;
         for (double waited = 0; waited < seconds; waited += 0.1, client.pass(0.1))
             if (Node* node = find(path); node && node->shown()) return true;
         return false;
     }},
    {"see",
     [](Client&, std::istream& rest) {
         std::string path, text;
         std::getline(rest >> path >> std::ws, text);
         Node* node = find(path);
         if (node && node->shown() && textOf(node) == text) return true;
         std::fprintf(stderr, "it shows: %s\n", node ? textOf(node).c_str() : "nothing");
         return false;
     }},
    {"film",
     [](Client& client, std::istream& rest) {
         std::string file;
         int count;
         double seconds;
         return rest >> file >> count >> seconds && film(client, count, seconds).save(file);
     }},
    {"robot",
     [](Client& client, std::istream& rest) {
         int chapters = 0;
         std::string folder;
         rest >> chapters >> folder;
         return qoForceTable.find(chapters) && playRobot(client, chapters, folder);
     }},
    {"shot",
     [](Client& client, std::istream& rest) {
         std::string file;
         return rest >> file && client.screen.shot(client.stage).save(file);
     }},
};

static bool run(Client& client, const std::string& line) {
    std::istringstream words(line);
    std::string name;
    if (!(words >> name) || name[0] == '#') return true;
    client.pass(0.5);  // what opens or closes has done so, and a question can be answered
    for (auto& command : commands)
        if (name == command.name) return command.run(client, words);
    return false;
}

int main(int count, char** arguments) {
    std::ifstream file;
    Screen::Options options{.hidden = true};
    if (count > 1) file.open(arguments[1]);
    bool sized = count < 3 || std::sscanf(arguments[2], "%dx%d", &options.width, &options.height) == 2;
    if (count < 2 || !sized || (!file && std::string(arguments[1]) != "-")) {
        std::fprintf(stderr, "drive SCRIPT [1480x720], or - to read it from the input\n");
        return 2;
    }
    try {
        moveClock(0);  // from here on only pass() moves it
        Client client(options);
        std::string line;
        for (int number = 1; std::getline(file.is_open() ? file : std::cin, line); number++)
            if (!run(client, line)) {
                std::fprintf(stderr, "line %d failed: %s\n", number, line.c_str());
                return 1;
            }
        return 0;
    } catch (const std::exception& fault) {
        echoError(std::string("error: ") + fault.what());
        return 1;
    }
}
