#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/Atlas.h"
#include "engine/render/Painter.h"

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Vertex;

namespace Engine {

class ScaledCopies;

// Draws through SDL_RenderGeometry. What it collects goes out at Flush(), without what lies below something that covers
// the whole screen. Textures whose picture a worker is still reading don't show yet, so that no frame waits for them.
//
// Where SDL draws in memory, upright rectangles are put there directly, which is several times as fast. Colour
// gradients are cut into strips for that. Of the rest, large triangles are cut into pieces: SDL crashes on them.
class SdlPainter : public Painter {
public:
    // Takes the renderer, not the memory that it draws on, if that can be reached.
    explicit SdlPainter(SDL_Renderer* renderer, SDL_Surface* memory = nullptr);
    SdlPainter(const SdlPainter&) = delete;
    SdlPainter& operator=(const SdlPainter&) = delete;
    ~SdlPainter() override;

    Vector2 Size() const override { return _size; }
    void Draw(const Texture* texture, std::span<const ScreenVertex> vertices, std::span<const std::uint32_t> indices,
              Blend blend = Blend::Normal) override;
    bool TakeIn(const Texture& texture, std::int64_t& room) override { return _atlas->TakeIn(texture, room); }
    void SetClip(const std::optional<Rect>& clip) override;
    const std::optional<Rect>& Clip() const override { return _clip; }
    void Clear(const Color& color) override;

    void Flush();
    // The same at the end of a frame, but draws only where it differs from the last one. What it drew, in pixels from
    // the upper left; without a value when that was everything.
    std::optional<std::vector<SDL_Rect>> FlushChanges();
    // The next frame is drawn as a whole.
    void ForgetLast() { _drawsAll = true; }
    // Of what the renderer draws on from now on.
    void SetSize(int width, int height);
    SDL_Renderer* Renderer() const { return _renderer; }
    bool IsSoftware() const { return _software; }
    int Uploads() const { return _atlas->Uploads(); }
    // Whether it draws textures that a worker is still reading. Otherwise they don't show yet.
    void SetWaits(bool waits) { _waits = waits; }
    // Before the first renderer is made.
    static void Prepare();

protected:
    // Gives the renderer back; nothing is drawn afterwards.
    void Close();

private:
    struct Upright;
    struct Corner;
    struct Step;
    struct Trace;

    // The next triangles are drawn in another way.
    void EndBatch();
    void PassOnClip();
    void Drop();
    // Nobody will see what was drawn up to now.
    void Forget();
    bool Covers(const Upright& box) const;

    // False when the corners are no rectangle along the screen's axes.
    bool DrawUpright(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c, const ScreenVertex& d);
    // A turned picture in the software renderer, whose triangles would be jagged. False when it isn't one.
    bool DrawTurned(const std::array<const ScreenVertex*, 4>& corners);
    void Triangle(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c);
    void Tiles(const Upright& box);
    void Strips(const Upright& box);
    void Emit(const Upright& box);
    // A part of the page, turned round where its width or height is below 0.
    void EmitDirect(const SDL_Rect& part, const SDL_Rect& target, const Color32& color);
    void Emit(std::span<const Corner> corners);
    void EmitRepeated(std::span<const Corner> corners);
    void EmitCut(std::span<const Corner> corners);

    // For FlushChanges().
    std::vector<Trace> Traces() const;
    std::vector<SDL_Rect> Changes(const std::vector<Trace>& now) const;
    void DrawWithin(const std::vector<SDL_Rect>& areas, const std::vector<Trace>& traces);

    // What the clip shows, in whole pixels.
    SDL_Rect Shown() const;
    // The memory that is drawn on now; none when it can't be reached.
    SDL_Surface* Memory() const;

    SDL_Renderer* _renderer;
    SDL_Surface* _memory;  // what it draws on, if that is no window
    bool _software = false;
    bool _waits = false;
    Vector2 _size;
    std::optional<Rect> _clip;
    Rect _shown;  // what the clip shows, in pixels from the upper left
    std::unique_ptr<Atlas> _atlas;
    std::unique_ptr<ScaledCopies> _copies;  // none when a graphics card scales

    Atlas::Place _place;
    int _pictureWidth = 0, _pictureHeight = 0;
    Blend _blend = Blend::Normal;
    bool _isOpaque = false;  // the picture
    // For Flush(). Vertices and indices belong to the steps; those of the next one stand behind.
    std::vector<Step> _steps;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
    std::size_t _firstVertex = 0, _firstIndex = 0;
    // For FlushChanges().
    std::vector<Trace> _last;     // of the last frame; none when it can't be built upon
    void* _lastPixels = nullptr;  // which it was drawn on
    bool _drawsAll = true;        // something else than the steps has changed
};

}  // namespace Engine
