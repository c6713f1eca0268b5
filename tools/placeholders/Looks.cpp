/*
 * Paints a picture from its description: `draw` finds the function that belongs to `look` in a
 * table, runs it on the canvas and darkens the result for a pressed state. The functions lay
 * shapes from back to front, so the order of their calls decides what is covered. Symbols are
 * drawn in units around their middle; `symbol` sets the canvas's place for them and puts it back
 * to pixels afterwards. That place is shared state, so shapes given in pixels need it at the
 * origin with scale 1. Variety comes from hashes of the path, which makes a picture repeatable.
 */
#include "Looks.h"

#include "Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <functional>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace {

constexpr float pi = std::numbers::pi_v<float>;
const Color gold{0.86f, 0.69f, 0.38f}, darkGold{0.45f, 0.32f, 0.16f}, ink{0.13f, 0.1f, 0.14f},
    night{0.2f, 0.17f, 0.24f};
const Color cream{0.97f, 0.92f, 0.8f}, steel{0.8f, 0.85f, 0.92f}, wood{0.45f, 0.29f, 0.18f}, skin{0.96f, 0.8f, 0.66f};
const Color clear{0, 0, 0, 0};

std::string stemOf(const std::string& path) {
    return std::filesystem::path(path).stem().string();
}

// Depends on nothing but the bytes of the text, so a path gives the same picture on every run,
// which `std::hash` doesn't promise. The product wraps round, as unsigned numbers may. The last
// step folds high bits into the low ones, because callers take small remainders.
unsigned hashOf(const std::string& text) {
    unsigned hash = 2166136261u;
    for (unsigned char letter : text) hash = (hash ^ letter) * 16777619u;
    return hash ^ hash >> 15;
}

/// The same for all frames of an animation and for both states of a button.
unsigned seedOf(const Picture& picture) {
    if (picture.frames > 1) return hashOf(std::filesystem::path(picture.path).parent_path().string());
    // Without its ending, ui/ok.png gives ui/ok, and so does ui/okdown.png once the four letters
    // of "down" are cut off. `isPressed` is true just for stems longer than that, so some of the
    // name remains.
    std::string path = picture.path.substr(0, picture.path.rfind('.'));
    return hashOf(picture.isPressed() ? path.substr(0, path.size() - 4) : path);
}

// Looks for the words anywhere in the whole path, folders and ending included, and inside longer
// words as well: "red" is found in hundred.png. Callers that ask several times let the first hit
// decide.
bool mentions(const Picture& picture, std::initializer_list<const char*> words) {
    return std::any_of(words.begin(), words.end(),
                       [&](const char* word) { return picture.path.find(word) != std::string::npos; });
}

/// One of a card's own pictures, such as cards/1/52/3/head.png: the third grade of series 1/52.
bool isOfCard(const Picture& picture) {
    return picture.path.starts_with("cards/") && std::count(picture.path.begin(), picture.path.end(), '/') == 4;
}

/// From common to precious; the number stands in the name of the picture or of its folder.
Color gradeOf(const std::string& name) {
    static const Color metals[]{
        darkGold.lighter(0.25f), {0.55f, 0.75f, 0.5f}, {0.45f, 0.62f, 0.9f}, {0.72f, 0.45f, 0.9f}, {1, 0.72f, 0.25f}};
    // An empty name has no last letter to read, so it counts as '0'. That and any ending outside 1
    // to 4 gives the first metal: "frame3" takes the fourth entry, "frame9" the first.
    char last = name.empty() ? '0' : name.back();
    return last >= '1' && last <= '4' ? metals[last - '0'] : metals[0];
}

std::string folderOf(const Picture& picture) {
    return std::filesystem::path(picture.path).parent_path().filename().string();
}

// --- symbols: one unit reaches from the middle to the edge ---

std::vector<Point> star(int points, float inner, float turn = 0) {
    // Corners lie at equal angles, those with even numbers on the unit circle and the odd ones at
    // `inner`. Starting at -pi / 2 puts the first point at the top, as y runs down. A star of 5
    // has 10 corners, 36 degrees apart.
    std::vector<Point> corners;
    for (int i = 0; i < points * 2; ++i) {
        float angle = pi * i / points - pi / 2 + turn, radius = i % 2 ? inner : 1;
        corners.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return corners;
}

// Follows a closed curve in 40 steps. The minus turns it upright for a y that runs down: t = 0
// gives y = -0.3, the notch, and t = pi gives 0.8, the tip.
std::vector<Point> heart() {
    std::vector<Point> corners;
    for (int i = 0; i < 40; ++i) {
        float t = 2 * pi * i / 40, s = std::sin(t);
        corners.push_back(
            {s * s * s * 0.85f,
             -(13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t)) / 20 - 0.05f});
    }
    return corners;
}

/// A shape with a dark rim and a shine on its upper half.
void solid(Canvas& canvas, const std::vector<Point>& corners, Color color, float rounding = 0.06f) {
    // Both polygons have the same corners, so the rim comes from the 0.07 of extra rounding alone
    // and must be laid down first.
    canvas.polygon(corners, ink, rounding + 0.07f);
    canvas.polygon(corners, {color.lighter(0.35f), color.lighter(-0.3f)}, rounding);
}

void disc(Canvas& canvas, Point centre, float radius, Color color) {
    // The rim is taken from the inside here, while `block` and `solid` add it outside; a radius
    // has to be larger than 0.07 for any colour to remain.
    canvas.circle(centre, radius, ink);
    canvas.circle(centre, radius - 0.07f, {color.lighter(0.35f), color.lighter(-0.3f)});
}

void block(Canvas& canvas, Point centre, Point half, Color color, float rounding = 0.1f) {
    canvas.box(centre, {half.x + 0.07f, half.y + 0.07f}, rounding + 0.07f, ink);
    canvas.box(centre, half, rounding, {color.lighter(0.3f), color.lighter(-0.3f)});
}

void stroke(Canvas& canvas, std::vector<Point> through, float width, Color color) {
    // All rims come before all colours. Segment by segment, the rim of the second would cut
    // through the colour of the first where they meet. 0.14 more width is 0.07 on either side, as
    // with `block`.
    for (bool rim : {true, false})
        for (size_t i = 1; i < through.size(); ++i)
            canvas.line(through[i - 1], through[i], rim ? width + 0.14f : width, rim ? ink : color);
}

// Turns an arrow that points right about the middle. With y running down, a positive turn goes
// clockwise: pi / 2 takes the tip from (0.85, 0) to (0, 0.85), so it points down.
void arrow(Canvas& canvas, float turn, Color color) {
    std::vector<Point> corners{{0.85f, 0},     {0, -0.8f}, {0, -0.35f}, {-0.8f, -0.35f},
                               {-0.8f, 0.35f}, {0, 0.35f}, {0, 0.8f}};
    for (Point& p : corners)
        p = {p.x * std::cos(turn) - p.y * std::sin(turn), p.x * std::sin(turn) + p.y * std::cos(turn)};
    solid(canvas, corners, color);
}

void sword(Canvas& canvas, Color blade) {
    stroke(canvas, {{-0.75f, 0.75f}, {-0.45f, 0.45f}}, 0.2f, wood);
    solid(canvas, {{-0.42f, 0.22f}, {0.7f, -0.85f}, {0.88f, -0.88f}, {0.85f, -0.7f}, {-0.22f, 0.42f}}, blade, 0.02f);
    stroke(canvas, {{-0.65f, 0.1f}, {-0.1f, 0.65f}}, 0.16f, gold);
}

void voucher(Canvas& canvas, Color color) {
    solid(canvas, {{-0.45f, -0.85f}, {0.6f, -0.7f}, {0.45f, 0.85f}, {-0.6f, 0.7f}}, color);
    canvas.circle({0, 0}, 0.3f, cream.faded(0.85f));
}

void person(Canvas& canvas, Point at, float size, Color color) {
    solid(canvas,
          {{at.x - 0.55f * size, at.y + 0.75f * size},
           {at.x - 0.35f * size, at.y + 0.1f * size},
           {at.x + 0.35f * size, at.y + 0.1f * size},
           {at.x + 0.55f * size, at.y + 0.75f * size}},
          color);
    disc(canvas, {at.x, at.y - 0.35f * size}, 0.38f * size, skin);
}

using Symbol = std::function<void(Canvas&)>;

// The names in a picture's `shows` are looked up here, and `content` writes a name that isn't
// found as words; a new entry therefore turns that word into a drawing. The table is static and
// outlives this call, so the lambdas copy the colours with [=]; captured by reference they would
// dangle. Drawings keep roughly within -1 to 1, as `symbol` makes one unit the radius.
const std::map<std::string, Symbol>& symbols() {
    const Color red{0.85f, 0.22f, 0.2f}, green{0.35f, 0.72f, 0.3f}, blue{0.3f, 0.55f, 0.9f},
        violet{0.62f, 0.38f, 0.85f};
    static const std::map<std::string, Symbol> all{
        {"arrow-down", [=](Canvas& c) { arrow(c, pi / 2, red); }},
        {"arrow-left", [=](Canvas& c) { arrow(c, pi, gold); }},
        {"arrow-right", [=](Canvas& c) { arrow(c, 0, gold); }},
        {"arrow-up", [=](Canvas& c) { arrow(c, -pi / 2, green); }},
        {"bag",
         [](Canvas& c) {
             solid(c, {{-0.5f, -0.3f}, {0.5f, -0.3f}, {0.8f, 0.5f}, {0.5f, 0.85f}, {-0.5f, 0.85f}, {-0.8f, 0.5f}}, wood,
                   0.1f);
             stroke(c, {{-0.35f, -0.45f}, {0.35f, -0.45f}}, 0.2f, gold);
         }},
        {"bolt",
         [=](Canvas& c) {
             solid(c, {{0.25f, -0.9f}, {-0.6f, 0.15f}, {-0.05f, 0.15f}, {-0.25f, 0.9f}, {0.6f, -0.2f}, {0.05f, -0.2f}},
                   green);
         }},
        {"book",
         [=](Canvas& c) {
             block(c, {0, 0}, {0.7f, 0.8f}, blue);
             c.box({0.1f, 0}, {0.5f, 0.65f}, 0.05f, {cream, cream.lighter(-0.2f)});
             for (float y : {-0.35f, 0.f, 0.35f}) c.line({-0.2f, y}, {0.4f, y}, 0.08f, darkGold);
         }},
        {"calendar",
         [=](Canvas& c) {
             block(c, {0, 0.05f}, {0.75f, 0.75f}, cream);
             c.box({0, -0.5f}, {0.75f, 0.22f}, 0.08f, red);
             // Whole division gives the row and the remainder the column: i = 4 lands at x = 0, y
             // = 0.45, the middle of the second row.
             for (int i = 0; i < 6; ++i) c.circle({-0.4f + i % 3 * 0.4f, 0.05f + i / 3 * 0.4f}, 0.11f, darkGold);
         }},
        {"card", [=](Canvas& c) { voucher(c, violet); }},
        {"card-blue", [=](Canvas& c) { voucher(c, blue); }},
        {"card-gold", [=](Canvas& c) { voucher(c, gold); }},
        {"card-green", [=](Canvas& c) { voucher(c, green); }},
        {"card-red", [=](Canvas& c) { voucher(c, red); }},
        {"check",
         [=](Canvas& c) {
             stroke(c, {{-0.6f, 0}, {-0.15f, 0.5f}, {0.65f, -0.5f}}, 0.26f, green.lighter(0.2f));
         }},
        {"chest",
         [](Canvas& c) {
             block(c, {0, 0.3f}, {0.8f, 0.45f}, wood);
             block(c, {0, -0.35f}, {0.8f, 0.3f}, wood.lighter(0.15f), 0.25f);
             block(c, {0, 0}, {0.15f, 0.2f}, gold);
         }},
        {"close",
         [](Canvas& c) {
             stroke(c, {{-0.45f, -0.45f}, {0.45f, 0.45f}}, 0.24f, cream);
             stroke(c, {{0.45f, -0.45f}, {-0.45f, 0.45f}}, 0.24f, cream);
             // The rim of the second stroke has cut the first one in the middle; this line without
             // a rim closes it again. "plus" does the same.
             c.line({-0.45f, -0.45f}, {0.45f, 0.45f}, 0.24f, cream);
         }},
        {"coin",
         [](Canvas& c) {
             disc(c, {0, 0}, 0.9f, gold.lighter(0.1f));
             c.circle({0, 0}, 0.6f, Paint(darkGold.faded(0.8f)).stroked(0.1f));
             c.box({0, 0}, {0.1f, 0.3f}, 0.05f, darkGold);
         }},
        {"crown",
         [=](Canvas& c) {
             solid(c,
                   {{-0.75f, 0.6f},
                    {-0.85f, -0.45f},
                    {-0.4f, 0.05f},
                    {0, -0.75f},
                    {0.4f, 0.05f},
                    {0.85f, -0.45f},
                    {0.75f, 0.6f}},
                   gold);
             c.circle({0, 0.3f}, 0.14f, red);
         }},
        {"cup",
         [](Canvas& c) {
             // A ring has no rim of its own, so a wider one in ink goes beneath: 0.26 against 0.13
             // leaves 0.065 on either side. The bowl then covers the middle and leaves the
             // handles.
             c.circle({0, -0.3f}, 0.68f, Paint(ink).stroked(0.26f));
             c.circle({0, -0.3f}, 0.68f, Paint(gold).stroked(0.13f));
             solid(c, {{-0.5f, -0.75f}, {0.5f, -0.75f}, {0.35f, 0.1f}, {0, 0.3f}, {-0.35f, 0.1f}}, gold);
             block(c, {0, 0.65f}, {0.4f, 0.14f}, gold);
         }},
        {"flag",
         [=](Canvas& c) {
             stroke(c, {{-0.6f, -0.85f}, {-0.6f, 0.85f}}, 0.14f, wood);
             solid(c, {{-0.5f, -0.75f}, {0.8f, -0.5f}, {0.4f, -0.2f}, {0.8f, 0.15f}, {-0.5f, 0.15f}}, red);
         }},
        {"gear",
         [](Canvas& c) {
             solid(c, star(8, 0.72f), steel.lighter(-0.25f));
             disc(c, {0, 0}, 0.35f, ink);
         }},
        {"gem",
         [=](Canvas& c) {
             solid(c, {{-0.5f, -0.65f}, {0.5f, -0.65f}, {0.9f, -0.15f}, {0, 0.85f}, {-0.9f, -0.15f}}, violet);
             c.polygon({{-0.3f, -0.15f}, {0.3f, -0.15f}, {0, 0.7f}}, cream.faded(0.35f));
             c.polygon({{-0.4f, -0.55f}, {0.1f, -0.55f}, {-0.25f, -0.2f}, {-0.7f, -0.2f}}, cream.faded(0.5f));
         }},
        {"heart",
         [=](Canvas& c) {
             solid(c, heart(), red);
             c.circle({-0.4f, -0.4f}, 0.14f, cream.faded(0.7f));
         }},
        {"help",
         [](Canvas& c) {
             c.text("?", {0, 0}, 1.9f, 2, cream, true);
         }},
        {"lock",
         [](Canvas& c) {
             c.circle({0, -0.25f}, 0.42f, Paint(ink).stroked(0.34f));
             c.circle({0, -0.25f}, 0.42f, Paint(steel).stroked(0.18f));
             block(c, {0, 0.3f}, {0.65f, 0.5f}, gold);
             c.circle({0, 0.25f}, 0.13f, ink);
         }},
        {"mail",
         [](Canvas& c) {
             block(c, {0, 0}, {0.85f, 0.6f}, cream);
             c.line({-0.8f, -0.5f}, {0, 0.15f}, 0.1f, darkGold);
             c.line({0.8f, -0.5f}, {0, 0.15f}, 0.1f, darkGold);
         }},
        {"minus",
         [](Canvas& c) {
             stroke(c, {{-0.5f, 0}, {0.5f, 0}}, 0.3f, cream);
         }},
        {"people",
         [=](Canvas& c) {
             person(c, {-0.38f, -0.05f}, 0.8f, blue);
             person(c, {0.38f, 0.05f}, 0.9f, red);
         }},
        {"plus",
         [=](Canvas& c) {
             stroke(c, {{-0.55f, 0}, {0.55f, 0}}, 0.32f, green.lighter(0.3f));
             stroke(c, {{0, -0.55f}, {0, 0.55f}}, 0.32f, green.lighter(0.3f));
             c.line({-0.55f, 0}, {0.55f, 0}, 0.32f, green.lighter(0.3f));
         }},
        {"potion",
         [=](Canvas& c) {
             block(c, {0, -0.6f}, {0.2f, 0.3f}, steel);
             disc(c, {0, 0.25f}, 0.62f, blue);
             c.circle({-0.2f, 0.05f}, 0.14f, cream.faded(0.7f));
         }},
        {"return",
         [](Canvas& c) {
             stroke(c, {{0.5f, 0.5f}, {0.6f, 0}, {0.3f, -0.3f}, {-0.45f, -0.3f}}, 0.22f, cream);
             solid(c, {{-0.85f, -0.3f}, {-0.35f, -0.7f}, {-0.35f, 0.1f}}, cream);
         }},
        {"scroll",
         [](Canvas& c) {
             block(c, {0, 0}, {0.5f, 0.7f}, cream.lighter(-0.1f));
             for (float y : {-0.3f, 0.f, 0.3f}) c.line({-0.3f, y}, {0.3f, y}, 0.08f, darkGold);
             for (float y : {-0.72f, 0.72f}) block(c, {0, y}, {0.68f, 0.13f}, wood, 0.13f);
         }},
        {"shield",
         [=](Canvas& c) {
             solid(c, {{0, -0.9f}, {0.75f, -0.65f}, {0.7f, 0.15f}, {0, 0.9f}, {-0.7f, 0.15f}, {-0.75f, -0.65f}}, blue);
             c.polygon({{0, -0.65f}, {0.5f, -0.45f}, {0.45f, 0.1f}, {0, 0.6f}}, cream.faded(0.3f));
         }},
        {"speech",
         [](Canvas& c) {
             solid(c, {{-0.2f, 0.3f}, {0.3f, 0.3f}, {-0.4f, 0.85f}}, cream);
             block(c, {0, -0.15f}, {0.85f, 0.55f}, cream, 0.3f);
             for (float x : {-0.4f, 0.f, 0.4f}) c.circle({x, -0.15f}, 0.12f, darkGold);
         }},
        {"star",
         [](Canvas& c) {
             solid(c, star(5, 0.45f), {1, 0.8f, 0.25f});
         }},
        {"star-empty",
         [](Canvas& c) {
             solid(c, star(5, 0.45f), {0.35f, 0.33f, 0.38f});
         }},
        {"sword", [](Canvas& c) { sword(c, steel); }},
        {"swords",
         [](Canvas& c) {
             stroke(c, {{0.7f, 0.7f}, {-0.7f, -0.75f}}, 0.17f, steel.lighter(-0.15f));
             sword(c, steel);
         }},
        {"wing",
         [](Canvas& c) {
             solid(c,
                   {{-0.9f, 0.6f},
                    {-0.65f, -0.25f},
                    {0, -0.75f},
                    {0.9f, -0.85f},
                    {0.3f, -0.35f},
                    {0.8f, -0.3f},
                    {0.05f, 0.1f},
                    {0.55f, 0.25f},
                    {-0.2f, 0.5f}},
                   steel);
         }},
    };
    return all;
}

/// What a picture that shows "any" symbol shows: always the same, but neighbours differ.
const std::string& anySymbol(const Picture& picture) {
    static const std::string emblems[]{"sword",  "shield", "heart", "bolt", "star", "swords",
                                       "potion", "crown",  "book",  "gem",  "flag", "bag"};
    // The seed ignores frame numbers and the pressed state, so the emblem doesn't change between
    // them. The names have to be keys of `symbols`, or `content` would write them as words.
    return emblems[seedOf(picture) % std::size(emblems)];
}

void symbol(Canvas& canvas, const std::string& name, Point centre, float radius) {
    // From here one unit of the symbol is `radius` pixels. The reset below doesn't bring back an
    // earlier place: a caller that had set its own has to set it again. `at` throws for a name
    // that isn't in the table.
    canvas.place(centre, radius);
    symbols().at(name)(canvas);
    canvas.place({0, 0}, 1);
}

/// The picture's symbol or words in its middle, within a part of its size.
void content(const Picture& picture, Canvas& canvas, float part, Color color = cream) {
    // A symbol goes by the shorter side: 100 by 60 with a part of 0.6 gives a radius of 18. Words
    // are limited by the height, by 150 pixels and by 0.86 of the width. `color` applies to words
    // alone, since symbols bring their own, and an empty `shows` draws nothing.
    float w = picture.width, h = picture.height;
    const std::string& shows = picture.shows == "any" ? anySymbol(picture) : picture.shows;
    if (symbols().contains(shows))
        symbol(canvas, shows, {w / 2, h / 2}, std::min(w, h) / 2 * part);
    else if (!shows.empty())
        canvas.text(shows, {w / 2, h / 2}, std::min(h * part, 150.f), w * 0.86f, color, true);
}

/// The file's name, small and faint at the lower edge of a picture that has the room.
void caption(const Picture& picture, Canvas& canvas, Color color) {
    float w = picture.width, h = picture.height;
    if (w < 200 || h < 100) return;
    float length = std::min(w * 0.4f, picture.path.size() * 5.f);
    canvas.text(picture.path, {w / 2, h - 16}, 12, length, color.faded(0.22f), false);
}

// --- surfaces ---

void surface(const Picture& picture, Canvas& canvas, Color top, Color bottom, Color rim, float rounding) {
    // A fortieth of the shorter side, from 1 to 5 pixels. The boxes are laid over one another from
    // the outside in, so that ink and rim stay visible as borders: at 300 by 120 the edge is 3 and
    // the face begins 4.5 pixels inside. The last one is just an outline, which fades downwards to
    // nothing.
    float w = picture.width, h = picture.height, edge = std::clamp(std::min(w, h) / 40, 1.f, 5.f);
    Point centre{w / 2, h / 2};
    canvas.box(centre, {w / 2 - 0.5f, h / 2 - 0.5f}, rounding + edge, ink.faded(0.8f));
    canvas.box(centre, {w / 2 - edge / 2, h / 2 - edge / 2}, rounding + edge / 2,
               {rim.lighter(0.2f), rim.lighter(-0.45f)});
    canvas.box(centre, {w / 2 - edge * 1.5f, h / 2 - edge * 1.5f}, rounding, {top, bottom});
    canvas.box({w / 2, h / 2 + edge / 2}, {w / 2 - edge * 2, h / 2 - edge * 2}, rounding - edge / 2,
               Paint(top.lighter(0.5f).faded(0.35f), clear).stroked(1.2f));
}

/// A JPEG has no clear corners.
float roundingOf(const Picture& picture, float most) {
    // Taking the least of the three keeps small pictures from becoming ovals: 60 by 40 with `most`
    // 14 gives 10, from the height. A .jpg gets square corners, so that its surface reaches into
    // them.
    return picture.path.ends_with(".jpg") ? 0 : std::min({picture.width / 5.f, picture.height / 4.f, most});
}

/// Words on a large one are its heading.
void panel(const Picture& picture, Canvas& canvas) {
    surface(picture, canvas, night.lighter(0.04f), night.lighter(-0.45f), gold.lighter(-0.15f),
            roundingOf(picture, 22));
    float w = picture.width, h = picture.height;
    if (std::min(w, h) > 200)
        for (Point corner : {Point{24, 24}, Point{w - 24, 24}, Point{24, h - 24}, Point{w - 24, h - 24}}) {
            // A unit of 7 pixels makes these lozenges the same size on every large panel. The
            // place has to go back to pixels afterwards, because heading, content and caption
            // count from the picture's corner.
            canvas.place(corner, 7);
            canvas.polygon({{0, -1}, {1, 0}, {0, 1}, {-1, 0}}, {gold, darkGold});
        }
    canvas.place({0, 0}, 1);
    if (h > 200 && !picture.shows.empty() && !symbols().contains(picture.shows))
        canvas.text(picture.shows, {w / 2, 26}, 30, w / 2, {1, 0.8f, 0.4f}, true);
    else
        content(picture, canvas, 0.6f);
    caption(picture, canvas, cream);
}

/// Leaves its left fifth free, for a sign that stands before its beginning.
void sidePanel(const Picture& picture, Canvas& canvas) {
    Picture rest = picture;
    // The surface is drawn for a narrower copy and shifted right by what was cut off: a picture
    // 500 wide gets a surface of 400 that starts at 100.
    rest.width = picture.width * 4 / 5;
    canvas.place({float(picture.width - rest.width), 0}, 1);
    surface(rest, canvas, night.lighter(0.04f), night.lighter(-0.45f), gold.lighter(-0.15f), roundingOf(picture, 22));
    canvas.place({0, 0}, 1);
}

void paper(const Picture& picture, Canvas& canvas) {
    surface(picture, canvas, {0.95f, 0.88f, 0.72f}, {0.84f, 0.73f, 0.54f}, wood, roundingOf(picture, 16));
    content(picture, canvas, 0.6f);
    caption(picture, canvas, ink);
}

void row(const Picture& picture, Canvas& canvas) {
    surface(picture, canvas, {0.34f, 0.27f, 0.3f}, {0.2f, 0.16f, 0.2f}, darkGold, roundingOf(picture, 12));
    content(picture, canvas, 0.6f);
    caption(picture, canvas, cream);
}

void bar(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    canvas.box({w / 2, h / 2}, {w / 2, h / 2}, h / 2, {gold.faded(0.9f), darkGold.faded(0.9f)});
    canvas.box({w / 2, h / 2}, {w / 2 - 2, h / 2 - 2}, h / 2, {ink.faded(0.95f), night});
    content(picture, canvas, 0.7f);
}

void filling(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    // `shows` is a hue in degrees here, not words; text that doesn't begin with a number makes
    // `stof` throw.
    Color color = picture.shows.empty() ? Color{0.95f, 0.65f, 0.2f} : fromHue(std::stof(picture.shows), 0.7f, 0.9f);
    canvas.box({w / 2, h / 2}, {w / 2 - 2, h / 2 - 3}, h / 2, {color.lighter(0.25f), color.lighter(-0.35f)});
    canvas.box({w / 2, h * 0.32f}, {w / 2 - h / 3, h / 12}, h / 12, Color{1, 1, 1, 0.35f});
}

void button(const Picture& picture, Canvas& canvas, Color color) {
    surface(picture, canvas, color.lighter(0.12f), color.lighter(-0.4f), gold, roundingOf(picture, 14));
    float w = picture.width, h = picture.height;
    canvas.box({w / 2, h * 0.3f}, {w / 2 - 9, h * 0.17f}, h * 0.15f, {Color{1, 1, 1, 0.2f}, Color{1, 1, 1, 0.03f}});
    content(picture, canvas, 0.55f);
}

/// Stays pressed while its page is open, and is lit then.
void tab(const Picture& picture, Canvas& canvas) {
    // The state is told by colour, which is why `draw` leaves a tab out when it darkens pressed
    // pictures.
    button(picture, canvas, picture.isPressed() ? Color{0.8f, 0.5f, 0.18f} : Color{0.3f, 0.36f, 0.5f});
}

void medal(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, radius = std::min(w, h) / 2 - 1;
    static const std::map<std::string, Color> places{
        {"first", gold.lighter(0.1f)}, {"second", steel.lighter(-0.3f)}, {"third", {0.7f, 0.42f, 0.25f}}};
    auto place = places.find(stemOf(picture.path));
    Color color = place != places.end() ? place->second : fromHue(seedOf(picture) % 360, 0.45f, 0.5f);
    Point centre{w / 2, h / 2};
    canvas.circle(centre, radius, ink);
    canvas.circle(centre, radius * 0.96f, {gold.lighter(0.3f), darkGold});
    canvas.circle(centre, radius * 0.82f, {color.lighter(0.1f), color.lighter(-0.5f)});
    content(picture, canvas, 0.55f);
}

void frame(const Picture& picture, Canvas& canvas) {
    Color metal = gradeOf(stemOf(picture.path));
    // At least 3, so that the metal line, one narrower, is still 2 pixels wide. The ink below is 3
    // wider than the metal and shows as 1.5 pixels on both sides.
    float w = picture.width, h = picture.height, edge = std::max(3.f, std::min(w, h) / 16);
    Point half{w / 2 - edge / 2 - 1, h / 2 - edge / 2 - 1};
    canvas.box({w / 2, h / 2}, half, edge * 1.5f, Paint(ink).stroked(edge + 2));
    canvas.box({w / 2, h / 2}, half, edge * 1.5f, Paint(metal.lighter(0.35f), metal.lighter(-0.35f)).stroked(edge - 1));
    content(picture, canvas, 0.5f);
}

void highlight(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, edge = std::max(4.f, std::min(w, h) / 12);
    Point half{w / 2 - edge, h / 2 - edge};
    canvas.box({w / 2, h / 2}, half, edge, Paint(Color{1, 0.8f, 0.3f, 0.5f}).stroked(edge / 2).softened(edge));
    canvas.box({w / 2, h / 2}, half, edge, Paint(Color{1, 0.93f, 0.6f}).stroked(edge / 3));
}

void slot(const Picture& picture, Canvas& canvas) {
    surface(picture, canvas, {0.1f, 0.08f, 0.12f, 0.9f}, {0.26f, 0.22f, 0.3f, 0.9f}, darkGold.lighter(0.15f),
            roundingOf(picture, 12));
    content(picture, canvas, 0.6f);
}

/// For a speaker beneath its right end.
void bubble(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, tail = std::min(h * 0.16f, 24.f);
    // Tail and box are painted together in the rim's colour, then together in the inner one, 3
    // pixels further in. That way the second pass wipes out the rim between them, and the two
    // become one outline. `speech` works alike.
    for (bool rim : {true, false}) {
        float edge = rim ? 0 : 3;
        Paint paint = rim ? Paint(wood) : Paint(Color{0.3f, 0.24f, 0.3f}, Color{0.2f, 0.15f, 0.2f});
        canvas.polygon({{w * 0.87f - tail * 1.4f + edge, h - tail - 6},
                        {w * 0.87f - edge, h - tail - 6},
                        {w * 0.94f - edge, h - edge * 1.7f}},
                       paint);
        canvas.box({w / 2, (h - tail) / 2}, {w / 2 - edge, (h - tail) / 2 - edge}, 22, paint);
    }
}

/// A bubble for a speaker on its right.
void speech(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, left = 12, right = w - 50;
    for (bool rim : {true, false}) {
        float edge = rim ? 0 : 3;
        Paint paint = rim ? Paint(wood) : Paint(Color{0.24f, 0.19f, 0.25f});
        canvas.polygon({{right - 6, h / 2 - 16 + edge}, {w - 14 - edge * 3, h / 2 + 8}, {right - 6, h / 2 + 20 - edge}},
                       paint);
        canvas.box({(left + right) / 2, h / 2}, {(right - left) / 2 - edge, h / 2 - 6 - edge}, 22, paint);
    }
}

void words(const Picture& picture, Canvas& canvas) {
    content(picture, canvas, 0.92f, {1, 0.8f, 0.4f});
}

void ribbon(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, tail = std::min(h * 0.6f, w * 0.12f);
    const Color red{0.62f, 0.16f, 0.14f};
    for (float side : {0.f, w}) {
        float in = side == 0 ? 1 : -1;
        canvas.polygon({{side, h * 0.25f},
                        {side + in * tail * 1.5f, h * 0.25f},
                        {side + in * tail * 1.5f, h - 2},
                        {side, h - 2},
                        {side + in * tail * 0.5f, h * 0.62f}},
                       red.lighter(-0.45f));
    }
    canvas.box({w / 2, h * 0.44f}, {w / 2 - tail, h * 0.42f}, 4, {gold, darkGold});
    canvas.box({w / 2, h * 0.44f}, {w / 2 - tail + 2, h * 0.42f - 3}, 3, {red.lighter(0.1f), red.lighter(-0.3f)});
    // `content` centres on the height it is given. 0.88 of it puts the middle at 0.44, which is
    // the middle of the band, not of the picture with its tails.
    Picture upper = picture;
    upper.height = int(h * 0.88f);
    content(upper, canvas, 0.72f);
}

// --- landscapes ---

struct Land {
    Color sky, horizon, far, near;
    float jagged;
};

Land landOf(const Picture& picture) {
    // The first list with a word in the path decides, so a boss in a forest gets the burning land.
    // The order of these tests is their rank; paths without such a word share three lands by seed.
    if (mentions(picture, {"fire", "demon", "boss"}))
        return {{0.16f, 0.06f, 0.1f}, {0.78f, 0.3f, 0.13f}, {0.34f, 0.12f, 0.12f}, {0.13f, 0.06f, 0.08f}, 0.8f};
    if (mentions(picture, {"desert"}))
        return {{0.35f, 0.5f, 0.66f}, {0.95f, 0.8f, 0.55f}, {0.8f, 0.58f, 0.36f}, {0.5f, 0.33f, 0.2f}, 0.1f};
    if (mentions(picture, {"forest", "train"}))
        return {{0.24f, 0.42f, 0.45f}, {0.72f, 0.8f, 0.6f}, {0.24f, 0.42f, 0.3f}, {0.1f, 0.2f, 0.14f}, 0.6f};
    if (mentions(picture, {"hilln", "castle", "tower", "login"}))
        return {{0.07f, 0.09f, 0.22f}, {0.4f, 0.36f, 0.55f}, {0.2f, 0.2f, 0.36f}, {0.07f, 0.08f, 0.16f}, 0.5f};
    static const Land others[]{
        {{0.3f, 0.5f, 0.72f}, {0.9f, 0.85f, 0.72f}, {0.4f, 0.55f, 0.52f}, {0.18f, 0.3f, 0.22f}, 0.3f},
        {{0.28f, 0.24f, 0.45f}, {0.9f, 0.6f, 0.45f}, {0.45f, 0.32f, 0.42f}, {0.2f, 0.14f, 0.22f}, 0.4f},
        {{0.22f, 0.4f, 0.55f}, {0.75f, 0.85f, 0.85f}, {0.35f, 0.5f, 0.6f}, {0.14f, 0.24f, 0.3f}, 0.5f}};
    return others[seedOf(picture) % 3];
}

/// How high hills stand at a place, -1 to 1; x counts in pictures, so that neighbours join.
float ridge(float x, float phase, float jagged) {
    // `round` stays within 0.75 and `peaks` within 0.4, so neither end of the mix goes beyond
    // 0.85. Both follow x without a break; a caller that adds the picture's place in a row gets
    // hills that meet at the seam.
    float round = std::sin(x * 5 + phase) * 0.5f + std::sin(x * 11.3f + phase * 2) * 0.25f;
    float peaks = std::abs(std::sin(x * 23 + phase)) * 0.5f + std::abs(std::sin(x * 57 + phase * 3)) * 0.3f - 0.4f;
    return std::lerp(round, round * 0.6f + peaks, jagged);
}

void landscape(const Picture& picture, Canvas& canvas) {
    Land land = landOf(picture);
    float phase = seedOf(picture) % 100, sun = 0.2f + seedOf(picture) % 60 / 100.f;
    float pixel = 1.f / picture.height;
    canvas.shade([&](float x, float y) {
        float glow = std::exp(-((x - sun) * (x - sun) * 9 + (y - 0.42f) * (y - 0.42f) * 14));
        Color color = mix(land.sky, land.horizon, std::clamp(y * 1.6f + glow * 0.5f, 0.f, 1.f));
        for (int layer = 0; layer < 4; ++layer) {
            // Far to near: `depth` goes from 0 to 1 and the mean crest from 0.45 to 0.78 of the
            // height. Nearer layers run through less of x, which makes their hills broader; the 7
            // per layer keeps the crests from running parallel.
            float depth = layer / 3.f,
                  top = 0.45f + depth * 0.33f - ridge(x * (1 - depth * 0.4f), phase + layer * 7, land.jagged) * 0.11f;
            // Haze: the farthest hills take 0.45 of the horizon's colour, the nearest are pure
            // `near`.
            Color hill = mix(mix(land.far, land.horizon, 0.45f - depth * 0.45f), land.near, depth);
            hill = hill.lighter(std::clamp((top + 0.05f - y) * 1.5f, -0.25f, 0.08f));
            // Distance from the crest in pixels, so the edge is one pixel soft at any size: half a
            // pixel above gives 0, half a pixel below 1.
            color = mix(color, hill, std::clamp((y - top) / pixel + 0.5f, 0.f, 1.f));
        }
        float rim = (x - 0.5f) * (x - 0.5f) + (y - 0.5f) * (y - 0.5f);
        return color.lighter(-std::min(rim * 0.7f, 0.5f));
    });
    caption(picture, canvas, cream);
}

/// The kingdom's last castle at night, with a beacon to be lit above its gate. Laid out for a picture 1136 wide.
void castle(const Picture& picture, Canvas& canvas) {
    landscape(picture, canvas);
    // The landscape had to come first, because it colours every pixel. From here a unit is the
    // 1136th part of the width in both directions, so the castle keeps its proportions whatever
    // the height. The place isn't reset at the end; whatever is drawn in pixels afterwards needs a
    // new one.
    canvas.place({0, 0}, picture.width / 1136.f);
    for (int i = 0; i < 70; ++i) {
        // Steps of 397 and 211, wrapped at the sides of the area, scatter the stars without
        // chance: i = 1 gives (397, 211), i = 3 gives (55, 53). They pale downwards from 0.9; y
        // stays below 290, which keeps the alpha above 0.
        float x = i * 397 % 1136, y = i * 211 % 290;
        canvas.circle({x, y}, 0.7f + i % 5 * 0.25f, Color{1, 0.97f, 0.88f, 0.9f - y / 330});
    }
    canvas.circle({168, 112}, 92, Paint(Color{0.95f, 0.9f, 0.8f, 0.16f}).softened(80));
    canvas.circle({168, 112}, 44, {Color{1, 0.97f, 0.87f}, Color{0.86f, 0.8f, 0.78f}});

    const Color light{0.24f, 0.22f, 0.38f}, dark{0.06f, 0.07f, 0.14f}, roof{0.3f, 0.17f, 0.28f};
    const Paint glass(Color{1, 0.87f, 0.5f}, Color{0.93f, 0.6f, 0.25f});
    canvas.polygon({{-40, 680}, {-40, 520}, {90, 478}, {500, 470}, {640, 540}, {800, 680}}, {dark.lighter(0.05f), dark},
                   12);
    auto wall = [&](float x, float top, float half) {
        canvas.box({x, (top + 520) / 2}, {half, (520 - top) / 2}, 2, {light, dark});
        for (float tooth = -half + 6; tooth < half; tooth += 20) canvas.box({x + tooth, top - 5}, {6, 8}, 1, light);
    };
    auto tower = [&](float x, float top, float half) {
        wall(x, top, half);
        canvas.polygon({{x - half - 9, top}, {x, top - half * 2.6f}, {x + half + 9, top}}, {roof.lighter(0.12f), roof},
                       2);
        // Windows go down every 48 units and end above 470: a tower with its top at 372 gets two,
        // at 398 and 446.
        for (float y = top + 26; y < 470; y += 48) canvas.box({x, y}, {4, 9}, 4, glass);
    };
    tower(196, 372, 25);
    tower(420, 384, 22);
    wall(304, 436, 190);
    tower(112, 398, 30);
    tower(500, 412, 30);
    wall(304, 384, 46);
    canvas.box({304, 498}, {20, 30}, 18, {dark, Color{0.02f, 0.02f, 0.05f}});
    for (float x : {282.f, 326.f}) canvas.box({x, 420}, {5, 11}, 5, glass);
    canvas.box({304, 368}, {5, 14}, 1, darkGold);
    canvas.polygon({{268, 336}, {340, 336}, {322, 358}, {286, 358}}, {gold, darkGold}, 3);
}

/// The demons' land with their tower at its left edge: nine numbered floors. Laid out for a picture 1136 wide.
void demonTower(const Picture& picture, Canvas& canvas) {
    landscape(picture, canvas);
    canvas.place({0, 0}, picture.width / 1136.f);
    const Color stone{0.42f, 0.36f, 0.44f};
    canvas.box({48, 415}, {43, 230}, 2, ink);
    canvas.box({48, 415}, {40, 227}, 2, {stone, stone.lighter(-0.4f)});
    canvas.polygon({{-2, 190}, {48, 140}, {98, 190}}, {Color{0.6f, 0.16f, 0.14f}, Color{0.3f, 0.08f, 0.1f}}, 2);
    for (int floor = 0; floor < 9; ++floor) {
        float y = 587 - 46.7f * floor;
        canvas.box({48, y + 23}, {42, 1.5f}, 0, ink);
        canvas.box({48, y}, {20, 19}, 9, {cream, gold});
        canvas.text(std::to_string(floor + 1), {48, y}, 20, 30, ink, false);
    }
    canvas.place({0, 0}, 1);
}

/// They rise to the left.
void stairs(const Picture& picture, Canvas& canvas) {
    constexpr int steps = 7;
    float w = picture.width, h = picture.height, half = w * 0.2f;
    // One way from upper left to lower right, 0 to 1, that rails and steps share, so they can't
    // part. The ends keep half a step's width and a few pixels off the picture's edges.
    auto middle = [&](float down) {
        return Point{std::lerp(half + 4, w - half - 4, down), std::lerp(8.f, h - 8, down)};
    };
    for (float side : {-half + 3, half - 3})
        for (auto [width, color] : {std::pair{9.f, ink}, {5.f, wood}})
            canvas.line({middle(0).x + side, middle(0).y}, {middle(1).x + side, middle(1).y}, width, color);
    for (int step = 0; step < steps; ++step) {
        Point centre = middle((step + 0.5f) / steps);
        canvas.box(centre, {half + 2, 6}, 4, ink);
        canvas.box(centre, {half, 4}, 3, {gold, darkGold});
    }
}

/// A quiet room behind lists and buttons: dark leather with a lozenge pattern, lit in the middle.
void hall(const Picture& picture, Canvas& canvas) {
    // The cloth's colour comes from the first folder of the path, so rooms of one folder match; a
    // path without a slash counts as a whole.
    Color cloth = mix(night, fromHue(hashOf(picture.path.substr(0, picture.path.find('/'))) % 360, 0.45f, 0.34f), 0.6f);
    float w = picture.width, h = picture.height;
    canvas.shade([&](float x, float y) {
        // Counted in pixels and not in parts of the picture, so the lozenges are equally large
        // everywhere. u and v run along the diagonals, and a seam lies where either is within 0.03
        // of a whole number.
        float u = (x * w + y * h) / 64, v = (x * w - y * h) / 64;
        float seam = std::min(std::abs(u - std::round(u)), std::abs(v - std::round(v)));
        float light = std::exp(-((x - 0.5f) * (x - 0.5f) * 3 + (y - 0.4f) * (y - 0.4f) * 4));
        return cloth.lighter(light * 0.14f - 0.32f - (seam < 0.03f ? 0.12f : 0));
    });
    canvas.box({w / 2, h / 2}, {w / 2 - 5, h / 2 - 5}, 8, Paint(gold.faded(0.5f), darkGold.faded(0.5f)).stroked(3));
    content(picture, canvas, 0.2f);
    caption(picture, canvas, cream);
}

/// A page to read: a title and some lines, with "|" between them.
void page(const Picture& picture, Canvas& canvas) {
    Picture bare = picture;
    // Without this `paper` would write the raw text, bars included, across the middle.
    bare.shows.clear();
    canvas.shade([](float, float) { return night; });
    paper(bare, canvas);
    float w = picture.width, h = picture.height, y = h * 0.2f;
    std::istringstream lines(picture.shows);
    std::string text;
    std::getline(lines, text, '|');
    canvas.text(text, {w / 2, y}, h * 0.15f, w * 0.8f, {0.62f, 0.16f, 0.14f}, false);
    // The title stands at 0.2 of the height and the lines at 0.4, 0.53 and so on, so five of them
    // fit, the fifth at 0.92.
    for (y += h * 0.2f; std::getline(lines, text, '|'); y += h * 0.13f)
        canvas.text(text, {w / 2, y}, h * 0.065f, w * 0.88f, ink, false);
}

/// A page to write on: a name, a title and a long text.
void letter(const Picture& picture, Canvas& canvas) {
    hall(picture, canvas);
    float w = picture.width / 1136, h = picture.height / 640;
    const Paint field{Color{0.05f, 0.05f, 0.08f, 0.55f}, Color{0.12f, 0.11f, 0.15f, 0.55f}};
    canvas.box({360 * w, 156 * h}, {172 * w, 21 * h}, 8, field);
    canvas.box({452 * w, 230 * h}, {264 * w, 21 * h}, 8, field);
    canvas.box({636 * w, 390 * h}, {448 * w, 114 * h}, 8, field);
}

/// Pictures that lie side by side continue each other: the number in the name is their place from the left.
float placeInRow(const Picture& picture) {
    // One digit counts: sky12 stands at 2, and a name that doesn't end in a digit at 0. The path
    // needs a file name, since `back` mustn't be called on an empty text.
    char last = stemOf(picture.path).back();
    return last >= '0' && last <= '9' ? last - '0' : 0;
}

void sky(const Picture& picture, Canvas& canvas) {
    float offset = placeInRow(picture);
    canvas.shade([&](float x, float y) {
        float cloud = std::sin((x + offset) * 9 + std::sin(y * 17) * 1.3f) * std::sin(y * 23 + (x + offset) * 4);
        Color color = mix({0.25f, 0.43f, 0.7f}, {0.98f, 0.82f, 0.66f}, std::clamp(y * 1.5f, 0.f, 1.f));
        color = mix(color, {1, 0.95f, 0.9f}, std::clamp(cloud - 0.35f, 0.f, 0.5f) * (0.8f - y));
        // The phase is fixed and not taken from the seed; with phases of their own, neighbouring
        // mountains would break off at the seam.
        float mountains = 0.5f - ridge(x + offset, 3, 0.45f) * 0.14f;
        Color rock = mix({0.42f, 0.46f, 0.66f}, {0.8f, 0.75f, 0.78f}, std::clamp((y - mountains) * 3, 0.f, 1.f));
        return mix(color, rock, std::clamp((y - mountains) * 300, 0.f, 1.f));
    });
}

void strip(const Picture& picture, Canvas& canvas, float top, Color light, Color dark, float jagged) {
    float offset = placeInRow(picture);
    canvas.shade([&](float x, float y) {
        // `top` gives the phase too, so strips at different heights get different crests: 0.6
        // gives 12, 0.5 gives 10. `ground` repeats these numbers to find where its trees stand.
        float edge = top - ridge(x + offset, top * 20, jagged) * 0.07f;
        Color color = mix(light, dark, std::clamp((y - edge) / (1.05f - edge), 0.f, 1.f));
        float grass = std::sin((x + offset) * 190 + y * 60) * std::sin(y * 130 - (x + offset) * 45);
        color = color.lighter(grass * 0.025f + (y < edge + 0.012f ? 0.2f : 0));
        // Clear above the crest, with an edge one pixel soft, so what was drawn before stays
        // visible there.
        return color.faded(std::clamp((y - edge) * picture.height + 0.5f, 0.f, 1.f));
    });
}

void tree(Canvas& canvas, Point foot, float height, Color leaves) {
    // One unit is half the height, as the crown's top lies about 2 above the foot.
    canvas.place(foot, height / 2);
    stroke(canvas, {{0, 0}, {0, -0.9f}}, 0.16f, wood);
    for (bool rim : {true, false})
        for (Point part : {Point{-0.38f, -1.05f}, Point{0.38f, -1.05f}, Point{0, -1.45f}}) {
            Color color = leaves.lighter(-0.12f * (part.y > -1.2f));
            canvas.circle(part, rim ? 0.56f : 0.49f,
                          rim ? Paint(ink) : Paint(color.lighter(0.2f), color.lighter(-0.2f)));
        }
    canvas.place({0, 0}, 1);
}

/// A meadow with a road along it and trees behind.
void ground(const Picture& picture, Canvas& canvas) {
    float offset = placeInRow(picture), w = picture.width, h = picture.height;
    unsigned seed = seedOf(picture);
    for (int i = 0; i < 7; ++i) {
        // Three bits of the seed for each tree move it by 0 to 0.35 of a gap, so trees spread from
        // about 0.07 to 0.91 of the width without standing in even steps.
        float x = (i + 0.5f + (seed >> i * 3) % 8 / 20.f) / 7.5f;
        // This is the crest that `strip` computes below from its top of 0.6 and its jagged of
        // 0.05; if one call changes, the other must too, or trees float or sink. The 0.02 sets the
        // foot a little below the crest, where the meadow, drawn later, hides it.
        tree(canvas, {x * w, h * (0.6f - ridge(x + offset, 12, 0.05f) * 0.07f + 0.02f)},
             h * (0.12f + (seed >> i * 2) % 4 * 0.02f), fromHue(95 + (seed >> i) % 5 * 12, 0.45f, 0.5f));
    }
    strip(picture, canvas, 0.6f, {0.45f, 0.57f, 0.3f}, {0.22f, 0.3f, 0.17f}, 0.05f);
    canvas.shade([&](float x, float y) {
        // Both waves complete whole turns over one picture, two here and seven in the width, so
        // the road meets its neighbour at the same height and equally wide.
        float along = (x + offset) * 2 * pi, middle = 0.865f + 0.008f * std::sin(along * 2);
        // Distance from the road's nearer side, positive on the road and about 0.045 in its
        // middle. It decides where the dark border lies and, times the height, how soft the edge
        // is in pixels.
        float inside = 0.045f + 0.004f * std::sin(along * 7) - std::abs(y - middle);
        float stones = std::sin((x + offset) * 160) * std::sin(y * 210 + (x + offset) * 25);
        Color earth = Color{0.62f, 0.5f, 0.35f}.lighter(stones * 0.05f - (inside < 0.006f ? 0.25f : 0));
        return earth.faded(std::clamp(inside * h, 0.f, 1.f));
    });
}

/// A map on old paper: sea, coast and mountains. Tiles named 1 to 6 make up one map of three by two.
void chart(const Picture& picture, Canvas& canvas) {
    // Frames count from 1, tiles from 0: the fifth tile gets column 1 of 0 to 2 and row 1 of 0 to
    // 1.
    float tile = picture.frames > 1 ? picture.frame - 1 : 0, across = picture.frames > 1 ? 3 : 1,
          down = picture.frames > 1 ? 2 : 1;
    // A single map shows a stretch of its own, chosen by seed; tiles mustn't be shifted singly, or
    // they wouldn't join.
    float elsewhere = picture.frames > 1 ? 0 : seedOf(picture) % 40;
    canvas.shade([&](float x, float y) {
        float u = (x + std::fmod(tile, across)) / across * 9 + elsewhere,
              v = (y + std::floor(tile / across)) / down * 5;
        // A sum of waves stands for the height: below -0.05 is sea, darker as it falls, up to 0.06
        // a line of coast, above that land. The tiles ask the same function, so coasts go on
        // across their edges.
        float land = std::sin(u * 1.1f + std::sin(v * 1.7f)) + std::sin(v * 1.9f + std::sin(u * 1.3f) * 1.4f) +
                     std::sin(u * 4.1f + v * 3.3f) * 0.25f + std::sin(u * 9 - v * 7) * 0.1f;
        if (land < -0.05f) return mix({0.36f, 0.53f, 0.58f}, {0.24f, 0.37f, 0.45f}, std::min(-land, 1.f));
        if (land < 0.06f) return wood;
        return mix({0.79f, 0.72f, 0.5f}, {0.5f, 0.52f, 0.34f}, std::clamp(land / 1.7f, 0.f, 1.f));
    });
    caption(picture, canvas, ink);
}

// --- people and buildings ---

/// A small hero, one unit from the middle to the feet; `step` from 0 to 1 runs through one stride.
void hero(Canvas& canvas, unsigned seed, float step, bool demon = false) {
    // One sine per stride: the legs swing apart and back, and the body rises twice, by 0.04 at
    // most. The upper points subtract `bob` while the feet keep their y, so the hero doesn't leave
    // the ground.
    float swing = std::sin(step * 2 * pi), bob = std::abs(swing) * 0.04f;
    // Each feature divides the seed by another number before it takes the remainder, so colours,
    // weapon and hat don't change in step. Whoever changes a divisor gives the heroes a new look.
    Color cloth = fromHue(seed % 360, 0.6f, 0.7f), second = fromHue((seed / 7 + 150) % 360, 0.4f, 0.5f);
    Color hair = fromHue((seed / 11) % 50 + 10, 0.65f, 0.25f + seed / 13 % 60 / 100.f);
    // Hat 0 draws nothing, 1 to 3 are chosen by seed, and 4, the horns, is kept for demons.
    unsigned weapon = seed / 3 % 4, hat = demon ? 4 : seed / 5 % 4;
    // Hides the global `skin` within this function, so face and hand follow the demon's colour;
    // heroes take the global one through `::`.
    Color skin = demon ? fromHue(std::array{5.f, 95.f, 275.f}[seed / 17 % 3], 0.45f, 0.8f) : ::skin;

    // From back to front: cloak, legs, weapon, body, arms, head, hat. The cloak's hem follows the
    // swing sideways, its shoulders the bob.
    solid(
        canvas,
        {{-0.22f, -0.25f - bob}, {0.22f, -0.25f - bob}, {0.5f + swing * 0.05f, 0.72f}, {-0.5f + swing * 0.05f, 0.72f}},
        second);
    stroke(canvas, {{-0.14f, 0.4f}, {-0.16f - swing * 0.16f, 0.9f}}, 0.16f, wood);
    stroke(canvas, {{0.14f, 0.4f}, {0.16f + swing * 0.16f, 0.9f}}, 0.16f, wood);
    if (weapon == 0) {
        stroke(canvas, {{0.52f, 0.3f - bob}, {0.78f, -0.75f - bob}}, 0.09f, steel);
        stroke(canvas, {{0.42f, 0.12f - bob}, {0.7f, 0.2f - bob}}, 0.07f, gold);
    } else if (weapon == 1) {
        stroke(canvas, {{0.56f, 0.85f}, {0.56f, -0.7f - bob}}, 0.07f, wood);
        disc(canvas, {0.56f, -0.78f - bob}, 0.15f, fromHue((seed + 90) % 360, 0.7f, 1));
    } else if (weapon == 2) {
        canvas.circle({0.3f, 0.05f - bob}, 0.45f, Paint(wood.lighter(0.2f)).stroked(0.06f));
    } else {
        stroke(canvas, {{0.56f, 0.5f}, {0.56f, -0.6f - bob}}, 0.08f, wood);
        solid(canvas, {{0.5f, -0.75f - bob}, {0.82f, -0.7f - bob}, {0.85f, -0.3f - bob}, {0.5f, -0.4f - bob}}, steel,
              0.02f);
    }
    solid(canvas, {{-0.24f, -0.2f - bob}, {0.24f, -0.2f - bob}, {0.33f, 0.5f}, {-0.33f, 0.5f}}, cloth);
    canvas.box({0, 0.18f - bob}, {0.29f, 0.045f}, 0.02f, {gold, darkGold});
    stroke(canvas, {{-0.25f, -0.1f - bob}, {-0.46f, 0.22f - bob}}, 0.15f, cloth.lighter(-0.15f));
    stroke(canvas, {{0.25f, -0.1f - bob}, {0.53f, 0.1f - bob}}, 0.15f, cloth.lighter(-0.15f));
    canvas.circle({0.53f, 0.1f - bob}, 0.08f, skin);

    disc(canvas, {0, -0.54f - bob}, 0.4f, hair);
    canvas.circle({0, -0.47f - bob}, 0.3f, {skin.lighter(0.15f), skin.lighter(-0.12f)});
    canvas.polygon({{-0.3f, -0.58f - bob},
                    {-0.15f, -0.82f - bob},
                    {0.2f, -0.82f - bob},
                    {0.3f, -0.56f - bob},
                    {0.05f, -0.66f - bob}},
                   hair, 0.04f);
    for (float side : {-0.11f, 0.13f}) {
        canvas.box({side, -0.46f - bob}, {0.032f, 0.06f}, 0.03f, ink);
        canvas.circle({side + 0.01f, -0.49f - bob}, 0.014f, cream);
    }
    canvas.line({-0.03f, -0.31f - bob}, {0.06f, -0.31f - bob}, 0.022f, wood);
    if (hat == 1) {
        solid(canvas,
              {{-0.32f, -0.72f - bob},
               {-0.34f, -1 - bob},
               {-0.14f, -0.84f - bob},
               {0, -1.02f - bob},
               {0.14f, -0.84f - bob},
               {0.34f, -1 - bob},
               {0.32f, -0.72f - bob}},
              gold, 0.02f);
    } else if (hat == 2) {
        solid(canvas, {{-0.4f, -0.62f - bob}, {-0.25f, -0.9f - bob}, {0.25f, -0.9f - bob}, {0.4f, -0.62f - bob}}, steel,
              0.05f);
    } else if (hat == 4) {
        for (float side : {-1.f, 1.f})
            solid(canvas,
                  {{0.14f * side, -0.8f - bob},
                   {0.28f * side, -0.72f - bob},
                   {0.42f * side, -0.82f - bob},
                   {0.4f * side, -1.02f - bob},
                   {0.31f * side, -0.88f - bob}},
                  cream.lighter(-0.2f), 0.02f);
    } else if (hat == 3) {
        solid(canvas,
              {{-0.42f, -0.66f - bob},
               {-0.1f, -0.8f - bob},
               {0.12f, -1.05f - bob},
               {0.16f, -0.8f - bob},
               {0.42f, -0.66f - bob}},
              second, 0.03f);
    }
}

unsigned heroSeed(const Picture& picture) {
    // The first ten letters are "cards/1/52" for cards/1/52/3/head.png and also for
    // cards/1/52s/3/head.png, so a hero stays the same in all grades and after a fight. The cut
    // counts letters: it needs one digit and then two.
    if (isOfCard(picture)) return hashOf(picture.path.substr(0, 10));
    // people/2/run and people/2/wait are the same person.
    if (picture.path.starts_with("people/")) return hashOf(picture.path.substr(0, 8));
    return seedOf(picture);
}

/// The hero of a picture, who may have come out of a fight: cards/1/52s shows series 1/52 in torn clothes.
void heroOf(const Picture& picture, Canvas& canvas) {
    // Dividing by the number of frames, not by one less, keeps the last frame a step before the
    // first: eight frames give 0 to 0.875, and the loop shows no position twice in a row.
    hero(canvas, heroSeed(picture), picture.frames > 1 ? (picture.frame - 1.f) / picture.frames : 0,
         picture.shows == "demon");
    // Index 10 is the letter right after the two digits of the series. The test for a card has to
    // come first, because other paths may be shorter.
    if (!isOfCard(picture) || picture.path[10] != 's') return;
    struct Tear {
        float x, y, turn;
    };
    for (auto [x, y, turn] : {Tear{-0.13f, -0.02f, 1}, Tear{0.15f, 0.08f, -1}, Tear{-0.1f, 0.34f, -1}})
        canvas.polygon({{x - 0.11f, y - 0.06f * turn},
                        {x + 0.02f, y - 0.05f},
                        {x + 0.11f, y + 0.06f * turn},
                        {x - 0.03f, y + 0.04f}},
                       {skin.lighter(0.15f), skin.lighter(-0.15f)}, 0.01f);
    for (float x : {-0.24f, -0.08f, 0.08f, 0.24f})
        canvas.polygon({{x - 0.07f, 0.56f}, {x, 0.36f}, {x + 0.07f, 0.56f}}, ink);
}

void figure(const Picture& picture, Canvas& canvas) {
    // The hero gets 2.2 units in height and 1.8 in width; the tighter side sets the unit. At 100
    // by 220 that is the width, with 55.6 pixels.
    float w = picture.width, h = picture.height, size = std::min(h / 2.2f, w / 1.8f);
    canvas.place({w / 2, h - size * 1.02f}, size);
    canvas.circle({0, 0.98f}, 0.01f, clear);
    // Softness is in pixels, not units, so it is derived from `size` to look alike in large and
    // small pictures.
    canvas.box({0, 0.95f}, {0.45f, 0.04f}, 0.04f, Paint(Color{0, 0, 0, 0.35f}).softened(size / 12));
    heroOf(picture, canvas);
}

void head(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    Color back = fromHue((heroSeed(picture) + 180) % 360, 0.4f, 0.45f);
    canvas.box({w / 2, h / 2}, {w / 2, h / 2}, w / 12, {back.lighter(0.25f), back.lighter(-0.4f)});
    // Far larger than in `figure`: the head, 0.54 above the middle, comes to about half the height
    // of the picture, and most of the body falls outside below.
    canvas.place({w / 2, h * 0.97f}, h * 0.88f);
    heroOf(picture, canvas);
}

void card(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    unsigned seed = heroSeed(picture);
    Color back = fromHue((seed + 180) % 360, 0.35f, 0.5f);
    canvas.shade([&](float x, float y) {
        // `w / h` gives the angle its true proportions. The sine runs through 14 waves round the
        // middle, and its sign alone makes hard-edged rays; the seed turns them a little.
        float angle = std::atan2(y - 0.45f, (x - 0.5f) * w / h), ray = std::sin(angle * 14 + seed % 7) > 0 ? 0.07f : 0;
        float distance = std::hypot(x - 0.5f, y - 0.45f);
        return back.lighter(0.3f + ray - distance * 1.1f);
    });
    canvas.place({w / 2, h * 0.53f}, h * 0.36f);
    if (symbols().contains(picture.shows))
        symbol(canvas, picture.shows, {w / 2, h / 2}, w * 0.34f);
    else
        heroOf(picture, canvas);
    canvas.place({0, 0}, 1);
    canvas.box({w / 2, h * 0.93f}, {w / 2, h * 0.07f}, 0, {ink.faded(0.5f), ink.faded(0.85f)});
    // The folder is the grade: cards/1/52/3 gives "3" and the fourth metal. At a width of 320 the
    // frame is 8 pixels of metal on 13 of ink.
    Color metal = gradeOf(folderOf(picture));
    float edge = w / 32;
    canvas.box({w / 2, h / 2}, {w / 2 - edge / 2, h / 2 - edge / 2}, edge, Paint(ink).stroked(edge + 3));
    canvas.box({w / 2, h / 2}, {w / 2 - edge / 2, h / 2 - edge / 2}, edge,
               Paint(metal.lighter(0.3f), metal.lighter(-0.3f)).stroked(edge - 2));
}

/// A column of the arena, with the symbols of its three numbers: power above, points and gold below.
void opponent(const Picture& picture, Canvas& canvas) {
    surface(picture, canvas, {0.42f, 0.16f, 0.14f}, night.lighter(-0.45f), gold.lighter(-0.15f), 0);
    symbol(canvas, "swords", {72, 36}, 20);
    symbol(canvas, "cup", {82, 328}, 11);
    symbol(canvas, "coin", {82, 353}, 11);
}

/// What lies over a large card under its values: three of them on the left, the level below, the skills on the right,
/// stars and grade above.
void values(const Picture& picture, Canvas& canvas) {
    std::string grade = folderOf(picture);
    Color metal = gradeOf(grade);
    // Grade "3" has four stars. Unlike `gradeOf` this doesn't check the letter, so the folder's
    // name has to end in a digit.
    int stars = grade.empty() ? 1 : grade.back() - '0' + 1;
    auto plate = [&](Point centre, Point half) {
        canvas.box(centre, half, half.y, Paint(ink.faded(0.5f), ink.faded(0.75f)));
        canvas.box(centre, half, half.y,
                   Paint(metal.lighter(0.2f).faded(0.6f), metal.lighter(-0.3f).faded(0.6f)).stroked(2));
    };
    auto disk = [&](Point centre, float radius) {
        canvas.circle(centre, radius + 2, ink);
        canvas.circle(centre, radius, {metal.lighter(0.35f), metal.lighter(-0.35f)});
        canvas.circle(centre, radius - 5, {night.lighter(0.1f), ink});
    };
    float height = picture.height;
    for (auto [y, shows] : {std::pair{288, "heart"}, {234, "sword"}, {180, "bolt"}}) {
        plate({82, height - y}, {66, 22});
        symbol(canvas, shows, {34, height - y}, 17);
    }
    disk({75, height - 76}, 44);
    canvas.box({376, height - 104}, {92, 84}, 14, Paint(ink.faded(0.35f), ink.faded(0.7f)).softened(6));
    // Grows to the right by 34 pixels a star while its left end stays at 71: four stars reach from
    // 71 to 231.
    plate({83 + 17.f * stars, height - 580}, {17.f * stars + 12, 22});
    disk({379, height - 562}, 48);
}

std::vector<Point> oval(Point centre, float halfWidth, float halfHeight) {
    std::vector<Point> corners;
    for (int i = 0; i < 48; ++i)
        corners.push_back(
            {centre.x + halfWidth * std::cos(2 * pi * i / 48), centre.y + halfHeight * std::sin(2 * pi * i / 48)});
    return corners;
}

/// Hangs round the grade of a large card.
void honour(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    canvas.circle({w * 0.6f, h * 0.41f}, h * 0.38f, Paint(gold.lighter(0.3f), gold).stroked(7));
    Picture tail = picture;
    // The ribbon gets a copy with its own size and a shifted place. 0.2 and 0.8 of the width, 0.68
    // and 0.32 of the height add up to the whole, so its area ends at the lower right corner.
    tail.width = int(w * 0.8f), tail.height = int(h * 0.32f);
    canvas.place({w * 0.2f, h * 0.68f}, 1);
    ribbon(tail, canvas);
    canvas.place({0, 0}, 1);
}

/// The stone that a fighter stands on.
void stand(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, thick = h * 0.16f;
    // The upper oval stands `thick` above the lower, and both are lower than the picture by as
    // much, so together they fill its height. What the later ovals leave uncovered at the bottom
    // is the stone's side.
    Point top{w / 2, h / 2 - thick / 2}, foot{w / 2, h / 2 + thick / 2};
    canvas.polygon(oval(foot, w / 2 - 2, h / 2 - thick / 2 - 1), ink);
    canvas.polygon(oval({foot.x, foot.y - 2}, w / 2 - 5, h / 2 - thick / 2 - 3), {darkGold, darkGold.lighter(-0.4f)});
    canvas.polygon(oval(top, w / 2 - 4, h / 2 - thick / 2 - 2), {gold, darkGold});
    canvas.polygon(oval(top, w / 2 - 11, h / 2 - thick / 2 - 7), {night.lighter(0.25f), night.lighter(0.05f)});
}

void shadow(const Picture&, Canvas& canvas) {
    canvas.shade([](float x, float y) {
        // 1 is reached at the middle of each side. The factor 1.8 keeps the shadow full up to
        // about 0.44 and lets it fade to nothing from there.
        float distance = std::hypot(x - 0.5f, y - 0.5f) * 2;
        return Color{0, 0, 0, 0.55f * std::clamp((1 - distance) * 1.8f, 0.f, 1.f)};
    });
}

void building(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, size = std::min(w, h) / 2.2f;
    unsigned seed = seedOf(picture);
    Color wall = fromHue(25 + seed % 30, 0.22f, 0.72f), roof = fromHue(seed / 3 % 360, 0.5f, 0.55f);
    canvas.place({w / 2, h - size}, size);
    canvas.box({0, 0.92f}, {0.9f, 0.06f}, 0.06f, Paint(Color{0, 0, 0, 0.4f}).softened(size / 10));
    auto tower = [&](float x, float top, float half) {
        block(canvas, {x, (top + 0.9f) / 2}, {half, (0.9f - top) / 2}, wall.lighter(-0.1f), 0.02f);
        solid(canvas, {{x - half - 0.1f, top}, {x, top - half * 2}, {x + half + 0.1f, top}}, roof, 0.02f);
        canvas.box({x, top + 0.22f}, {half * 0.28f, 0.09f}, 0.05f, {Color{1, 0.85f, 0.45f}, Color{0.9f, 0.6f, 0.25f}});
    };
    if (picture.look == "crane") {  // what it lifts moves behind the picture, between two houses
        stroke(canvas, {{-0.4f, 0}, {-0.4f, -1.15f}, {0.1f, -1.15f}}, 0.08f, wood);
        for (float x : {-0.63f, 0.63f}) {
            tower(x, -0.25f, 0.28f);
            block(canvas, {x, 0.66f}, {0.12f, 0.24f}, wood, 0.12f);
        }
        return canvas.place({0, 0}, 1);
    }
    // The remainder decides the side towers: 0 has the right one, 1 the left, 2 both. They come
    // before the main tower, which covers their inner edges.
    if (seed % 3 != 0) tower(-0.62f, -0.1f - seed / 5 % 3 * 0.1f, 0.2f);
    if (seed % 3 != 1) tower(0.62f, -0.2f + seed / 7 % 3 * 0.1f, 0.2f);
    // A picture higher than wide leaves room over the house, which the main tower uses: 100 by 150
    // gives 3.3 units, 1.1 more than the usual 2.2, and raises its top from -0.02 to -1.12.
    tower(0, -0.02f - std::max(0.f, h / size - 2.2f), 0.48f);
    block(canvas, {0, 0.66f}, {0.15f, 0.24f}, wood, 0.14f);
    for (float x : {-0.3f, 0.3f})
        canvas.box({x, 0.5f}, {0.07f, 0.1f}, 0.04f, {Color{1, 0.85f, 0.45f}, Color{0.9f, 0.6f, 0.25f}});
    if (!picture.shows.empty()) {  // a sign on the roof: what the house is for
        disc(canvas, {0, -0.3f}, 0.36f, wood.lighter(-0.1f));
        canvas.circle({0, -0.3f}, 0.31f, Paint(gold).stroked(0.04f));
        // `symbol` wants pixels and replaces the place set above, so the sign's middle at y = -0.3
        // is worked out again as h - 1.3 * size. `shows` must name a symbol here; words aren't
        // written.
        symbol(canvas, picture.shows, {w / 2, h - size * 1.3f}, size * 0.22f);
    }
    canvas.place({0, 0}, 1);
}

// --- light and magic; an animation grows, turns and fades from its first frame to its last ---

Color lightColor(const Picture& picture) {
    // Particles take their colour from their definition.
    if (mentions(picture, {"particleplist/"})) return {1, 1, 1};
    // The order is the rank: a path with both "fire" and "blue" gets the orange.
    if (mentions(picture, {"fire", "flame", "boom", "injured", "red"})) return {1, 0.5f, 0.15f};
    if (mentions(picture, {"thunder", "lightning", "frost", "shield", "blue", "skill", "classis", "lock"}))
        return {0.45f, 0.7f, 1};
    if (mentions(picture, {"venom", "vines", "green"})) return {0.45f, 0.9f, 0.35f};
    if (mentions(picture, {"magic", "ench", "target", "bigskill"})) return {0.75f, 0.5f, 1};
    return {1, 0.85f, 0.45f};
}

float progress(const Picture& picture) {
    // Eight frames give 0 to 0.875: 1 isn't reached, as it would repeat the first frame in looks
    // that turn. A single picture takes 0.35, where a burst is already open but not yet pale.
    return picture.frames > 1 ? (picture.frame - 1.f) / picture.frames : 0.35f;
}

/// Light by the distance from the middle (1 at the nearest edge) and the angle.
template <class Strength>
void shine(const Picture& picture, Canvas& canvas, Strength strength) {
    Color color = lightColor(picture);
    float w = picture.width, h = picture.height, size = std::min(w, h) / 2;
    canvas.shade([&](float x, float y) {
        // Measured in pixels against half the shorter side, so rings stay round in a long picture.
        float dx = (x - 0.5f) * w / size, dy = (y - 0.5f) * h / size, distance = std::hypot(dx, dy);
        // `strength` may go below 0, which counts as no light. The last fifth before the edge
        // fades to 0, so light isn't cut off by the picture's side.
        float light = std::max(0.f, strength(distance, std::atan2(dy, dx))) * std::clamp((1 - distance) * 5, 0.f, 1.f);
        // Strong light turns towards white before it is capped: 1.2 gives 0.65 of white at full
        // cover.
        return mix(color, {1, 1, 1}, std::clamp(light - 0.55f, 0.f, 0.8f)).faded(std::min(light, 1.f));
    });
}

void glow(const Picture& picture, Canvas& canvas) {
    shine(picture, canvas, [](float distance, float) { return std::pow(1 - std::min(distance, 1.f), 2.f) * 1.2f; });
}

void rays(const Picture& picture, Canvas& canvas) {
    // The cosine of six times the angle, without its sign, has twelve rays, so a twelfth of a turn
    // brings the picture back to its beginning.
    float turn = progress(picture) * 2 * pi / 12;
    float strength = picture.frames > 1 ? 1.3f * std::sin(pi * (0.15f + 0.8f * progress(picture))) : 1;
    shine(picture, canvas, [=](float distance, float angle) {
        return strength * (1 - distance) * (0.35f + 0.65f * std::pow(std::abs(std::cos((angle + turn) * 6)), 3.f));
    });
}

void burst(const Picture& picture, Canvas& canvas) {
    float t = progress(picture), radius = 0.15f + t * 0.7f, fade = 1 - t * t;
    shine(picture, canvas, [=](float distance, float angle) {
        float ring = std::exp(-std::pow((distance - radius) * 9, 2.f)),
              core = std::exp(-distance * distance * (8 + t * 40));
        float spikes = 0.55f + 0.45f * std::cos(angle * 9 + t * 2);
        return (ring * spikes * 1.1f + core * 1.2f) * fade;
    });
}

void flame(const Picture& picture, Canvas& canvas) {
    // A whole turn over the animation. `t` enters the sines by whole multiples, so the last frame
    // leads into the first.
    float t = progress(picture) * 2 * pi, w = picture.width, h = picture.height;
    Color color = lightColor(picture);
    canvas.shade([&](float x, float y) {
        float up = 1 - y, sway = std::sin(up * 6 - t) * 0.07f * up;
        float wide = 0.36f * std::sqrt(std::max(0.f, 1 - up)) * (0.85f + 0.15f * std::sin(up * 14 - t * 2));
        // The width goes to 0 at the tip; the lower limit keeps this from dividing by it.
        float inside = 1 - std::abs((x - 0.5f - sway) * std::min(w / h, 1.f)) / std::max(wide, 0.01f);
        float light = std::clamp(inside * 1.4f, 0.f, 1.f) * std::clamp(up * 8, 0.f, 1.f) * (1 - up * 0.5f);
        return mix(color, {1, 0.95f, 0.7f}, std::clamp(inside - up * 0.7f, 0.f, 1.f)).faded(light);
    });
}

/// Light that rises from a ring on the ground.
void aura(const Picture& picture, Canvas& canvas) {
    float t = progress(picture) * 2 * pi, w = picture.width, h = picture.height, flat = w * 0.16f / h;
    Color color = lightColor(picture);
    canvas.shade([&](float x, float y) {
        // Distance in a flattened ring: `flat` turns 0.16 of the width into a part of the height,
        // so the ring seems to lie on the ground, with its front close to the lower edge.
        float side = (x - 0.5f) * 2.1f, ring = std::hypot(side, (y - 1 + flat * 1.1f) / flat);
        float glow = std::exp(-std::pow((ring - 0.85f) * 7, 2.f)) * 1.2f;
        float streaks = 0.65f + 0.35f * std::sin(x * 31 + std::sin(t + x * 9) * 1.5f);
        // Light rises from the whole ring, its front half included, but mustn't hang below it:
        // under the middle line it counts within the ring alone.
        bool above = y < 1 - flat * 1.1f || ring < 0.85f;
        float column = above && std::abs(side) < 0.85f
                           ? y * streaks * 0.8f * std::clamp((0.85f - std::abs(side)) * 8, 0.f, 1.f)
                           : 0;
        float light = std::min(glow + column, 1.f);
        return mix(color, {1, 1, 1}, std::clamp(light - 0.5f, 0.f, 0.6f)).faded(light);
    });
}

void magic(const Picture& picture, Canvas& canvas) {
    float t = progress(picture), w = picture.width, h = picture.height, size = std::min(w, h) / 2 - 3;
    Color color = lightColor(picture);
    glow(picture, canvas);
    canvas.place({w / 2, h / 2}, size);
    for (float radius : {0.95f, 0.78f, 0.3f})
        canvas.circle({0, 0}, radius, Paint(color.lighter(0.3f).faded(0.85f)).stroked(0.03f).softened(2));
    // Two triangles, a sixth of a turn apart, make a star of six points. Over the animation they
    // turn by a third, after which a triangle looks the same, so the loop closes.
    for (float turn : {0.f, pi / 3}) {
        std::vector<Point> corners;
        for (int i = 0; i < 3; ++i) {
            float angle = turn + t * 2 * pi / 3 + i * 2 * pi / 3;
            corners.push_back({0.78f * std::cos(angle), 0.78f * std::sin(angle)});
        }
        canvas.polygon(corners, Paint(color.lighter(0.45f).faded(0.8f)).stroked(0.03f).softened(2));
    }
    canvas.place({0, 0}, 1);
}

void slash(const Picture& picture, Canvas& canvas) {
    float t = progress(picture), head = -2.4f + t * 3.6f;
    shine(picture, canvas, [=](float distance, float angle) {
        // How far a point lies behind the head of the stroke, 0 to 2 pi. `fmod` keeps the sign of
        // its first number, so 4 pi is added to keep that positive. Light and width fall with this
        // distance, which makes the tail.
        float behind = std::fmod(head - angle + 4 * pi, 2 * pi), along = std::exp(-behind * 1.1f);
        return std::exp(-std::pow((distance - 0.68f) * (7 + behind * 4), 2.f)) * along * 1.6f * (1 - t * t * 0.6f);
    });
}

void lightning(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height, x = w / 2;
    // Taken from the whole path, not by `seedOf`, so the frames of an animation get different
    // bolts.
    unsigned seed = hashOf(picture.path);
    Color color = lightColor(picture);
    std::vector<Point> corners{{x, 0}};
    // Eight steps down, each up to a quarter of the width off the middle. The generator's higher
    // bits are used, since its low ones repeat soon.
    for (int i = 1; i <= 8; ++i, seed = seed * 1103515245 + 12345)
        corners.push_back({w / 2 + (float(seed >> 16 & 255) / 255 - 0.5f) * w * 0.5f, h * i / 8});
    for (auto [width, alpha] : {std::pair{w / 8, 0.3f}, {w / 18, 0.6f}, {w / 45, 1.f}})
        for (size_t i = 1; i < corners.size(); ++i)
            canvas.line(corners[i - 1], corners[i], width,
                        Paint(color.lighter(alpha * 0.8f).faded(alpha)).softened(width / 2 + 1));
}

// --- the rest ---

/// Sixteen cells of a quarter of the width: the digits, plus, minus and the words of `shows`, one a cell.
void digits(const Picture& picture, Canvas& canvas) {
    static const std::map<std::string, Color> colors{{"red", {0.95f, 0.25f, 0.2f}},
                                                     {"blue", {0.35f, 0.6f, 1}},
                                                     {"green", {0.4f, 0.85f, 0.35f}},
                                                     {"yellow", {1, 0.82f, 0.25f}},
                                                     {"lv", {1, 0.75f, 0.35f}}};
    // Digits at the end of the name don't count for the colour: red2.png is red. Names that aren't
    // in the table get cream.
    std::string name = stemOf(picture.path);
    while (!name.empty() && std::isdigit(static_cast<unsigned char>(name.back()))) name.pop_back();
    Color color = colors.contains(name) ? colors.at(name) : cream;
    std::vector<std::string> cells{"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "+", "-"};
    for (size_t from = 0; from < picture.shows.size();) {
        size_t to = std::min(picture.shows.find(' ', from), picture.shows.size());
        cells.push_back(picture.shows.substr(from, to - from));
        from = to + 1;
    }
    float side = picture.width / 4.f;
    // Twelve cells are fixed, so four words fit and further ones are dropped; the first of them
    // stands at the left of the fourth row.
    for (size_t i = 0; i < cells.size() && i < 16; ++i) {
        Point centre{side * (i % 4 + 0.5f), side * (i / 4 + 0.5f)};
        if (symbols().contains(cells[i]))
            symbol(canvas, cells[i], centre, side * 0.36f);
        else
            canvas.text(cells[i], centre, side * 1.3f, side * 0.96f, color, true);
    }
}

void line(const Picture& picture, Canvas& canvas) {
    float w = picture.width, h = picture.height;
    bool upright = h > w;
    canvas.shade([&](float x, float y) {
        float along = upright ? y : x, across = upright ? x : y;
        return mix(gold, darkGold, across).faded(std::clamp(std::min(along, 1 - along) * 6, 0.f, 1.f));
    });
}

void badge(const Picture& picture, Canvas& canvas) {
    canvas.place({picture.width / 2.f, picture.height / 2.f}, std::min(picture.width, picture.height) / 2.f);
    disc(canvas, {0, 0}, 0.95f, {0.9f, 0.16f, 0.14f});
    canvas.place({0, 0}, 1);
    if (picture.shows.empty())
        canvas.text("!", {picture.width / 2.f, picture.height / 2.f}, picture.height * 0.85f, picture.width, cream,
                    false);
    else
        content(picture, canvas, 0.6f);
}

void spinner(const Picture& picture, Canvas& canvas) {
    canvas.place({picture.width / 2.f, picture.height / 2.f}, std::min(picture.width, picture.height) / 2.f);
    for (int i = 0; i < 10; ++i) {
        float angle = 2 * pi * i / 10;
        canvas.circle({0.76f * std::cos(angle), 0.76f * std::sin(angle)}, 0.08f + i * 0.012f,
                      gold.lighter(0.3f).faded(0.15f + i * 0.085f));
    }
    canvas.place({0, 0}, 1);
}

/// A ring round the middle, and an arrow that keeps nudging it.
void pointer(const Picture& picture, Canvas& canvas) {
    float t = progress(picture), nudge = 8 * std::sin(t * 2 * pi);
    canvas.place({picture.width / 2.f, picture.height / 2.f}, 1);
    // This ring widens from 34 towards 60 while it fades, so little is left of it when the
    // animation starts again.
    canvas.circle({0, 0}, 34 + 26 * t, Paint(gold.faded(1 - t)).stroked(5));
    canvas.circle({0, 0}, 32, Paint(ink).stroked(9));
    canvas.circle({0, 0}, 32, Paint(Color{1, 0.9f, 0.3f}).stroked(5));
    // Replaces the place, doesn't add to it. The arrow's tip is its point (0, 0), so `nudge` moves
    // the tip along the arrow's own direction, 8 pixels to and fro, and is back at 0 when the loop
    // closes.
    canvas.place({picture.width / 2.f - 14 + nudge, picture.height / 2.f + 14 - nudge}, 1);
    const std::vector<Point> arrow{{0, 0}, {-8, 44}, {-20, 32}, {-44, 56}, {-56, 44}, {-32, 20}, {-44, 8}};
    canvas.polygon(arrow, ink, 4);
    canvas.polygon(arrow, {Color{1, 1, 1}, gold});
    canvas.place({0, 0}, 1);
}

void flag(const Picture& picture, Canvas& canvas) {
    float t = progress(picture) * 2 * pi, h = picture.height;
    canvas.shade([&](float x, float y) {
        float wave = std::sin(x * 7 - t) * 0.07f * x;
        bool cloth = x < 0.95f && y - wave > 0.12f && y - wave < 0.8f;
        Color color = mix({0.8f, 0.2f, 0.18f}, {0.5f, 0.08f, 0.1f}, 0.5f + 0.5f * std::sin(x * 7 - t + 1));
        return cloth ? color : clear;
    });
    canvas.line({2, 2}, {2, h - 2}, 4, wood);
}

void bird(const Picture& picture, Canvas& canvas) {
    // Above 0 the tips of the wings are raised, below 0 lowered, so one loop is one beat. The
    // least widths below keep a tiny bird visible.
    float w = picture.width, h = picture.height, wing = std::sin(progress(picture) * 2 * pi) * h * 0.35f;
    for (float side : {-1.f, 1.f})
        canvas.line({w / 2, h / 2}, {w / 2 + side * w * 0.42f, h / 2 - wing}, std::max(2.f, h / 8), ink);
    canvas.circle({w / 2, h / 2}, std::max(1.5f, h / 7), ink);
}

const std::map<std::string, std::function<void(const Picture&, Canvas&)>>& looks() {
    // The keys are what a list may give as look. Some share a function: "crane" and "building" go
    // to the same one, which asks `look` again, so a rename has to be made there too. Being static
    // in a function, the table is built at the first call, and once even with several threads.
    static const std::map<std::string, std::function<void(const Picture&, Canvas&)>> all{
        {"aura", aura},
        {"badge", badge},
        {"bar", bar},
        {"bird", bird},
        {"body", figure},
        {"bubble", bubble},
        {"building", building},
        {"burst", burst},
        {"button",
         [](const Picture& p, Canvas& c) {
             button(p, c, {0.68f, 0.36f, 0.16f});
         }},
        {"card", card},
        {"castle", castle},
        {"chosen-row",
         [](const Picture& p, Canvas& c) {
             surface(p, c, {0.55f, 0.4f, 0.2f}, {0.32f, 0.2f, 0.12f}, gold, roundingOf(p, 12));
         }},
        {"clear", [](const Picture&, Canvas&) {}},
        {"crane", building},
        {"digits", digits},
        {"figure", figure},
        {"fill", filling},
        {"flag", flag},
        {"flame", flame},
        {"frame", frame},
        {"glow", glow},
        {"ground", ground},
        {"hall", hall},
        {"head", head},
        {"highlight", highlight},
        {"honour", honour},
        {"hills",
         [](const Picture& p, Canvas& c) {
             strip(p, c, 0.5f, {0.42f, 0.55f, 0.5f}, {0.3f, 0.4f, 0.36f}, 0.35f);
         }},
        {"icon", [](const Picture& p, Canvas& c) { content(p, c, 0.94f); }},
        {"landscape", landscape},
        {"letter", letter},
        {"lightning", lightning},
        {"line", line},
        {"magic", magic},
        {"map", chart},
        {"medal", medal},
        {"opponent", opponent},
        {"page", page},
        {"panel", panel},
        {"paper", paper},
        {"pointer", pointer},
        {"rays", rays},
        {"ribbon", ribbon},
        {"row", row},
        {"shade",
         [](const Picture& p, Canvas& c) {
             // `shows` is the strength of the black here, a number from 0 to 1, and not words.
             float strength = p.shows.empty() ? 0.6f : std::stof(p.shows);
             c.shade([=](float, float) { return Color{0, 0, 0, strength}; });
         }},
        {"shadow", shadow},
        {"side-panel", sidePanel},
        {"sky", sky},
        {"slash", slash},
        {"slot", slot},
        {"speech", speech},
        {"spinner", spinner},
        {"stairs", stairs},
        {"stand", stand},
        {"tab", tab},
        {"tower", demonTower},
        {"white", [](const Picture&, Canvas& c) { c.shade([](float, float) {
                                                      return Color{1, 1, 1};
                                                  }); }},
        {"values", values},
        {"words", words}};
    return all;
}

template <class Map>
std::vector<std::string> keysOf(const Map& map) {
    // A map is sorted by its keys, so the names come in alphabetical order.
    std::vector<std::string> names;
    for (const auto& [name, value] : map) names.push_back(name);
    return names;
}

}  // namespace

bool Picture::isPressed() const {
    std::string stem = stemOf(path);
    // A file called down.png is no pressed state, as nothing would be left of its name; okdown.png
    // is one. `seedOf` relies on this length.
    return stem.size() > 4 && stem.ends_with("down");
}

std::vector<std::string> lookNames() {
    return keysOf(looks());
}

std::vector<std::string> symbolNames() {
    return keysOf(symbols());
}

void draw(const Picture& picture, Canvas& canvas) {
    // The canvas has to have the picture's size and its first place: the looks measure by the
    // picture, `shade` by the canvas.
    auto look = looks().find(picture.look);
    if (look == looks().end()) throw std::runtime_error("no look is called \"" + picture.look + "\"");
    look->second(picture, canvas);
    // Comes last, since it works on the finished pixels; a look needs no pressed version of its
    // own.
    if (picture.isPressed() && picture.look != "tab") canvas.tint(0.72f);
}
