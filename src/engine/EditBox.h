// A line that the player types. Chinese comes from his input method.
//
//   name->placeholder = "最长7个汉字";
//   name->most = 7;
//   name->done = [this] { WS_Role_Create_Req(name->text); };
//
// In a layout it is <edit name="name" at="200,300" size="300,50" hint="最长7个汉字" most="7" password="yes" digits="yes" whole="yes"/>.
#pragma once
#include "Font.h"
#include "Node.h"

class EditBox : public Node {
public:
    explicit EditBox(float width = 0, float height = 0) : Node(width, height) { ticks = true; }
    void show(std::string_view text);  // may be longer than what can be typed
    void add(std::string_view text);   // at the end, whole or not at all: a picked face
    using Node::add;
    void edit();              // as a tap on it does
    void chooseAll();         // what is typed next takes the place of the whole text
    void editNext();          // the next line of the same window, and after the last one the first
    static void editFirst();  // of the window in front
    bool editing() const;
    std::string chosen() const { return all && !password ? text : ""; }  // what can be copied

    std::string text, placeholder, ground;  // ground: the picture that it lies on
    int most = 0;                           // signs that can be typed; 0: any number
    bool password = false, digits = false, enabled = true;
    bool whole = false;              // the first tap chooses the whole text, as one that will rather be replaced than changed
    Function<void()> changed, done;  // done: the player pressed Enter
    TextStyle style;
    Color faint = rgb(0x77716A);  // of the placeholder
    float rim = 18;               // free at both sides
    float beside = 0;             // free at the end too, where a button lies on it

    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    void tick(float dt) override { since += dt; }
    bool press(const Touch& touch) override;
    void lift(const Touch& touch) override;
    void type(std::string_view typed) override;
    void key(KeyPress key) override;
private:
    void lay();
    void place(int sign);
    size_t byteOf(int sign) const;
    float room() const { return width - 2 * rim - beside; }
    void change(int from, int count, std::string_view typed);
    Ref<TextLines> lines;
    bool all = false;           // the whole text is chosen
    int caret = 0;              // the sign that it stands before
    float slid = 0, since = 0;  // how far a long text has moved; since the caret moved
};
