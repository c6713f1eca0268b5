#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

class Node;

/// Puts textured triangles on the screen, or into a texture. Neighbours of one texture and blend mode go out in one
/// call, so a node only says what it looks like and never thinks about the hardware.
class Painter {
public:
    struct Vertex {
        Point position;
        /// 0 to 1 from the picture's upper left corner.
        Point texture;
    };

    /// Where things are drawn: from the coordinates of what is being drawn to those of the stage.
    Transform transform;
    /// 0 to 1, for all that is drawn.
    float opacity = 1;

    /// A part of a texture, `source` in points from its upper left corner, into `target`; a target of negative width or
    /// height mirrors it. Where `source` reaches beyond the texture nothing is drawn.
    void drawTexture(Texture* texture, Rect source, Rect target, Color color = {}, Blend blend = Blend::Normal);
    void drawRect(Rect target, Color color);

    /// Draws only inside a rectangle of the stage from here on. Clips nest; each push is undone by a pop.
    void pushClip(Rect stageRect);
    void popClip();

    /// Draws nothing of a node that is about to be seen, but makes some of the pictures that it lacks: as many as a
    /// frame has time for. So the frame that first shows it need not unpack them all.
    void prepare(Node& node);

    /// Draw calls since the frame began, for the bench.
    int getCallCount() const;

    // For the screen and for textures that are drawn into: what is drawn is noted down first and then sent in one go,
    // so that a texture seen for the first time can be painted in between.
    Painter();
    ~Painter();
    /// Starts anew. `area` is the part of the stage to be seen, at `origin` in pixels from the upper left corner.
    void begin(Rect area, Point origin, float pixelScale);
    /// To the renderer's present target, moved by so many pixels.
    void send(Point shift = {});
    bool showsSheet() const;

private:
    struct Notes;
    void drawQuad(Texture* texture, const Vertex (&corners)[4], Color color, Blend blend);
    void prepare(Texture* texture);
    /// Makes the next vertices go out with these; gives the index of the first.
    int startCall(Texture* texture, SDL_Texture* hardware, Blend blend);

    Transform toPixels;
    std::unique_ptr<Notes> notes;
};
