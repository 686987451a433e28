// Places on the screen: y goes up, a unit is a 1480th of the design's width.
#pragma once
#include <cmath>

struct Point {
    float x = 0, y = 0;
    bool operator==(const Point&) const = default;
};
struct Box {
    float x = 0, y = 0, width = 0, height = 0;  // from the lower left corner
    bool has(Point p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool meets(const Box& b) const { return x < b.x + b.width && b.x < x + width && y < b.y + b.height && b.y < y + height; }
    bool operator==(const Box&) const = default;
};

struct Matrix {  // x' = a x + c y + tx, y' = b x + d y + ty
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Point at(float x, float y) const { return {a * x + c * y + tx, b * x + d * y + ty}; }
    Point at(Point p) const { return at(p.x, p.y); }
    Matrix operator*(const Matrix& m) const {  // first m, then this
        return {a * m.a + c * m.b, b * m.a + d * m.b,        a * m.c + c * m.d,
                b * m.c + d * m.d, a * m.tx + c * m.ty + tx, b * m.tx + d * m.ty + ty};
    }
    Matrix back() const {  // the way back; a flat one leads to where it began
        float det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        Matrix m{d / det, -b / det, -c / det, a / det, 0, 0};
        m.tx = -(m.a * tx + m.c * ty);
        m.ty = -(m.b * tx + m.d * ty);
        return m;
    }
    static Matrix place(float x, float y, float angle, float sx, float sy) {  // degrees, clockwise as on a clock
        if (angle == 0) return {sx, 0, 0, sy, x, y};
        float turn = -angle * 0.01745329252f, cos = std::cos(turn), sin = std::sin(turn);
        return {cos * sx, sin * sx, -sin * sy, cos * sy, x, y};
    }
};
