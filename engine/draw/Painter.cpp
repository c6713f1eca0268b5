/*
 * Notes down quads as vertices, indices and calls, and hands them to SDL only in `send`. A frame
 * starts with `begin`, which sets the mapping to pixels and the outermost clip. The drawing
 * methods all end in `drawQuad`, which turns points into pixels, drops what lies outside the clip
 * and lets `startCall` join the quad to the last call if it can. `prepare` takes the same path but
 * makes textures instead of noting vertices.
 */
#include "engine/draw/Painter.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/draw/Renderer.h"
#include "engine/draw/Sheet.h"
#include "engine/stage/Node.h"

namespace {

/// In square points. Unpacking so much takes about a quarter of a frame.
constexpr float PreparedInFrame = 500'000;

/// Colours are multiplied by their alpha everywhere, in textures and vertices alike.
SDL_BlendMode blendMode(Blend blend) {
    // The source factor is one because the colour already carries its alpha: half-opaque white
    // arrives as 128 and adds 128 over black. Multiplying by alpha again would leave 64.
    static const SDL_BlendMode normal =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    static const SDL_BlendMode additive =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
    return blend == Blend::Additive ? additive : normal;
}

SDL_Color premultiplied(Color color, float opacity) {
    float alpha = std::clamp(opacity, 0.f, 1.f);
    auto part = [alpha](int value) { return Uint8(std::lround(value * alpha)); };
    return {part(color.r), part(color.g), part(color.b), part(255)};
}

bool isNear(float a, float b) {
    return std::fabs(a - b) < 0.001f;
}

}  // namespace

// A call stores only where it starts and ends where the next one starts, so calls must stay in the
// order in which they were noted.
struct Painter::Notes {
    /// What goes out in one call.
    struct Call {
        // Holds the texture until the call is sent, since `hardware` is a bare pointer.
        Ref<Texture> texture;
        SDL_Texture* hardware;
        Blend blend;
        SDL_Rect clip;
        int firstVertex;
        int firstIndex;
    };

    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    std::vector<Call> calls;
    std::vector<SDL_Rect> clips;
    int sentCalls = 0;
    /// While preparing: the area of the pictures made so far.
    std::optional<float> prepared;
};

Painter::Painter() : notes(std::make_unique<Notes>()) {}

Painter::~Painter() = default;

// Cuts `source` to the texture and shrinks the target in step. With a texture 100 wide, a source
// from -10 to 30 and a target from 0 to 80, the stretch is 2 and the picture covers 20 to 80.
void Painter::drawTexture(Texture* texture, Rect source, Rect target, Color color, Blend blend) {
    if (!texture || source.width == 0 || source.height == 0) return;
    Size size = texture->getSize();
    float stretchX = target.width / source.width;
    float stretchY = target.height / source.height;
    float left = std::max(source.x, 0.f);
    float right = std::min(source.right(), size.width);
    float top = std::max(source.y, 0.f);
    float bottom = std::min(source.y + source.height, size.height);
    // Also stops an empty texture before the divisions by its size.
    if (left >= right || top >= bottom) return;

    // The source counts from its top, the target from its bottom.
    float x0 = target.x + (left - source.x) * stretchX;
    float x1 = target.x + (right - source.x) * stretchX;
    float y0 = target.top() - (top - source.y) * stretchY;
    float y1 = target.top() - (bottom - source.y) * stretchY;
    float u0 = left / size.width;
    float u1 = right / size.width;
    float v0 = top / size.height;
    float v1 = bottom / size.height;
    drawQuad(texture, {{{x0, y0}, {u0, v0}}, {{x1, y0}, {u1, v0}}, {{x1, y1}, {u1, v1}}, {{x0, y1}, {u0, v1}}}, color,
             blend);
}

void Painter::drawRect(Rect target, Color color) {
    Point corner = target.origin();
    drawQuad(nullptr,
             {{corner, {}},
              {{target.right(), target.y}, {}},
              {{target.right(), target.top()}, {}},
              {{target.x, target.top()}, {}}},
             color, Blend::Normal);
}

void Painter::drawQuad(Texture* texture, const Vertex (&corners)[4], Color color, Blend blend) {
    Transform place = toPixels * transform;
    Point points[4];
    for (int i = 0; i < 4; ++i) points[i] = place.apply(corners[i].position);

    const SDL_Rect& clip = notes->clips.back();
    auto [minX, maxX] = std::minmax({points[0].x, points[1].x, points[2].x, points[3].x});
    auto [minY, maxY] = std::minmax({points[0].y, points[1].y, points[2].y, points[3].y});
    // Tests the box around the quad, so a turned one may pass without being visible.
    if (maxX <= clip.x || minX >= clip.x + clip.w || maxY <= clip.y || minY >= clip.y + clip.h) return;
    // After the clip test, so that only pictures within view use up the allowance.
    if (notes->prepared) return prepare(texture);

    SDL_Texture* hardware = texture ? texture->getHardware() : nullptr;
    if (texture && !hardware) return;
    Rect covered = texture ? texture->covered : Rect();
    if (texture && texture->followsScale && isNear(place.a, toPixels.a) && isNear(place.d, toPixels.d) &&
        isNear(place.b, 0) && isNear(place.c, 0)) {
        // Made for the screen's own pixels: anywhere between two of them it would blur.
        Point shift(std::round(points[0].x) - points[0].x, std::round(points[0].y) - points[0].y);
        for (Point& point : points) point += shift;
    }

    int first = startCall(texture, hardware, blend);
    SDL_Color tint = premultiplied(color, opacity);
    for (int i = 0; i < 4; ++i) {
        Point inTexture = corners[i].texture;
        notes->vertices.push_back(
            {{points[i].x, points[i].y},
             tint,
             {covered.x + inTexture.x * covered.width, covered.y + inTexture.y * covered.height}});
    }
    // Two triangles share the diagonal from corner 0 to 2. A second quad in a call gets 4, 5, 6,
    // 6, 7, 4.
    for (int corner : {0, 1, 2, 2, 3, 0}) notes->indices.push_back(first + corner);
}

// Compares with the last call only: joining an earlier one would change what lies on top. The
// index counts from the call's own first vertex, where `send` points SDL: after two quads in a
// call it is 8.
int Painter::startCall(Texture* texture, SDL_Texture* hardware, Blend blend) {
    const SDL_Rect& clip = notes->clips.back();
    const Notes::Call* last = notes->calls.empty() ? nullptr : &notes->calls.back();
    if (!last || last->hardware != hardware || last->blend != blend || !SDL_RectEquals(&last->clip, &clip)) {
        notes->calls.push_back(
            {texture, hardware, blend, clip, int(notes->vertices.size()), int(notes->indices.size())});
        last = &notes->calls.back();
    }
    return int(notes->vertices.size()) - last->firstVertex;
}

void Painter::prepare(Node& node) {
    notes->prepared = 0;
    node.visit(*this);
    notes->prepared.reset();
}

void Painter::prepare(Texture* texture) {
    // The sum is checked before a picture is made, so the last one may overshoot: at 499,999 one
    // more of any size still goes through.
    if (!texture || texture->hardware || *notes->prepared >= PreparedInFrame) return;
    if (texture->getHardware()) *notes->prepared += texture->getSize().width * texture->getSize().height;
}

void Painter::pushClip(Rect stageRect) {
    Rect pixels = toPixels.apply(stageRect);
    // Edges are rounded, not the width, so that neighbouring clips meet: 10.4 to 20.6 becomes 10
    // to 21.
    int left = std::lround(pixels.x);
    int top = std::lround(pixels.y);
    SDL_Rect clip{left, top, int(std::lround(pixels.right())) - left, int(std::lround(pixels.top())) - top};
    SDL_Rect inside{clip.x, clip.y, 0, 0};
    SDL_IntersectRect(&notes->clips.back(), &clip, &inside);
    notes->clips.push_back(inside);
}

void Painter::popClip() {
    notes->clips.pop_back();
}

int Painter::getCallCount() const {
    return notes->sentCalls + int(notes->calls.size());
}

void Painter::begin(Rect area, Point origin, float pixelScale) {
    transform = {};
    opacity = 1;
    // Flips y, as the stage counts upwards and pixels downwards. With scale 2, origin 0 and an
    // area from 0 to 100, stage y 100 maps to 0 and y 0 to 200.
    toPixels = {pixelScale, 0, 0, -pixelScale, origin.x - area.x * pixelScale, origin.y + area.top() * pixelScale};
    notes->vertices.clear();
    notes->indices.clear();
    notes->calls.clear();
    notes->sentCalls = 0;
    // The outermost clip, on which `drawQuad` relies; pops must not outnumber pushes, or no clip
    // is left.
    notes->clips = {SDL_Rect{int(std::floor(origin.x)), int(std::floor(origin.y)),
                             int(std::ceil(area.width * pixelScale)), int(std::ceil(area.height * pixelScale))}};
}

void Painter::send(Point shift) {
    SDL_Renderer* renderer = getRenderer();
    if (shift != Point()) {
        for (SDL_Vertex& vertex : notes->vertices) {
            vertex.position.x += shift.x;
            vertex.position.y += shift.y;
        }
        for (Notes::Call& call : notes->calls) {
            call.clip.x += int(shift.x);
            call.clip.y += int(shift.y);
        }
    }
    auto& calls = notes->calls;
    for (size_t i = 0; i < calls.size(); ++i) {
        const Notes::Call& call = calls[i];
        bool last = i + 1 == calls.size();
        int vertexCount = (last ? int(notes->vertices.size()) : calls[i + 1].firstVertex) - call.firstVertex;
        int indexCount = (last ? int(notes->indices.size()) : calls[i + 1].firstIndex) - call.firstIndex;
        SDL_RenderSetClipRect(renderer, &call.clip);
        if (call.hardware)
            SDL_SetTextureBlendMode(call.hardware, blendMode(call.blend));
        else
            SDL_SetRenderDrawBlendMode(renderer, blendMode(call.blend));
        SDL_RenderGeometry(renderer, call.hardware, notes->vertices.data() + call.firstVertex, vertexCount,
                           notes->indices.data() + call.firstIndex, indexCount);
    }
    notes->sentCalls += int(calls.size());
    // The vertices stay until `begin`; calls noted later start behind them.
    calls.clear();
}

// Sees only calls not yet sent, so it has to be asked before `send`.
bool Painter::showsSheet() const {
    return std::ranges::any_of(notes->calls, [](const Notes::Call& call) { return sheet::isSheet(call.hardware); });
}
