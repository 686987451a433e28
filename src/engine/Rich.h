// A text with coloured parts and small faces in it:
//
//   auto note = make<Rich>(TextStyle{.size = 24, .color = FORCE_COLOR_ACTIVITY, .width = 600});
//   note->show("[color=0xFF0000]关羽[/color]斩颜良[face=3]");
//
// In a layout it is <rich name="note" at="40,60" size="600,90" font="hand,24"/>, found by ui.get<Rich>("note").
#pragma once
#include "Font.h"
#include "Node.h"
#include "Texture.h"

struct RichPart {            // of a text, between two marks
    std::string text, face;  // face: the path of a picture, then there is no text
    bool colored = false;
    Color color;
    bool operator==(const RichPart&) const = default;
};
std::vector<RichPart> richParts(std::string_view text);  // "[color=0xFF0000]..[/color]" and "[face=3]"; other marks are text
std::vector<RichPart> chatParts(std::string_view text);  // what players write: "[color=..]" and faces "#001"
std::string plainText(std::string_view text);            // without the marks of colours

class Rich : public Node {
public:
    explicit Rich(const TextStyle& style = {}) : style(style) {}
    void show(std::string_view text);      // wraps at the style's width; a height of 0 becomes the text's
    void showLine(std::string_view text);  // of a chat: one line, as wide as it gets, about the node's place
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    bool cuts() const override { return text.y > height + 1 && height > 0; }
    std::string shown;
    TextStyle style;
    Point text;  // how much room it takes
    int lines = 0;
private:
    struct Face {
        Ref<Texture> texture;
        Box box;
    };
    struct Pen;
    void finish(Pen& pen);
    std::vector<Ref<TextLines>> letters;  // by colour
    std::vector<Face> faces;
    friend Point richSize(std::string_view text, const TextStyle& style);
};
Point richSize(std::string_view text, const TextStyle& style);  // as show() will draw it; works without a screen
