// The land of a maze on a map: roads, woods and fog, what stands on its cells, and the sea of clouds over all that isn't known.
// Whoever owns it says what each cell shows; a cell keeps the tiles that it has once drawn. Only what lies in view is painted.
//
//   auto earth = make<qoMazeEarthManager>();
//   map->content->add(earth);
//   earth->show({1, 0}, MazeTile::Road);
//   earth->loop({1, 0}, "baoxiang_loop");
#pragma once
#include "client/ui/qoUIAnimation.h"
#include "engine/Texture.h"
#include "rules/maze/grid.h"
#include <array>

struct qoMazeFashionRecord;
enum class MazeTile : char { None, Road, Block, Shade };

class qoMazeEarthManager : public Node {
public:
    static constexpr int Reach = 40;  // cells from the entry that can show something
    static constexpr float Pitch = 160, Size = 12500;
    static Point placeOf(MazeSpot at) { return {Size / 2 + Pitch * float(at.x), Size / 2 + Pitch * float(at.y)}; }
    static MazeSpot spotAt(Point place);

    qoMazeEarthManager();
    void changeImage(int theme);                    // an unknown one changes nothing
    void resetGrid(MazeTile all = MazeTile::None);  // and hides what stands on the cells
    void show(MazeSpot at, MazeTile tile);
    MazeTile tileAt(MazeSpot at) const;
    void showWalls(const MazeGrid& grid, MazeSpot around);
    void showDesign(const MazeGrid& grid);  // its roads, entry, exit and traps
    void darkenWoods();                     // where no road comes near, so that the eye finds the maze

    // What stands on a cell: one thing at a time
    qoUIAnimation& loop(MazeSpot at, const std::string& motion);  // goes on where it plays already
    qoUIAnimation& stand(MazeSpot at, int hero);

    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    void tick(float dt) override { time += dt; }
private:
    struct Piece {
        std::string path;
        Point size;
        mutable Ref<Texture> near, far;
    };
    struct Cell {
        MazeTile tile = MazeTile::None;
        const Piece *road = nullptr, *block = nullptr;
        float light = 1;
    };
    struct Brush;
    const Piece* piece(const std::string& name, Point size = {240, 240});
    qoUIAnimation& mark(MazeSpot at);
    int waysFrom(MazeSpot at) const;
    float daylight(MazeSpot at) const;
    void drawClouds(const Brush& brush) const;

    const qoMazeFashionRecord* theme = nullptr;
    std::vector<Cell> cells;
    std::map<std::string, Piece> pieces;
    const Piece *sky = nullptr, *rim = nullptr, *ground = nullptr, *shade = nullptr;
    std::array<const Piece*, 16> ways{};  // by the sides that they lead to, a bit for each
    std::array<const Piece*, 3> clouds{};
    std::map<MazeSpot, Ref<qoUIAnimation>> marks;
    double time = 0;
};
