#include "engine/draw/Renderer.h"

#include "engine/base/Singletons.h"
#include "engine/draw/MaskPicture.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include <cstddef>
#include <utility>

namespace engine {

namespace {

/// Sends vertices and indices to the graphics card.
class Stream {
public:
    void Send(const DrawList& list) {
        if (list.Indices.empty()) return;
        if (!_array) Create();
        glBindVertexArray(_array.Id());
        glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
        SendTo(GL_ARRAY_BUFFER, list.Vertices);
        SendTo(GL_ELEMENT_ARRAY_BUFFER, list.Indices);
    }

private:
    template <class T>
    static void SendTo(unsigned place, const std::vector<T>& values) {
        glBufferData(
            place, static_cast<GLsizeiptr>(values.size() * sizeof(T)), values.data(), GL_STREAM_DRAW);
    }
    void Create() {
        _array = GlObject(GlKind::VertexArray);
        _vertices = GlObject(GlKind::Buffer);
        _indices = GlObject(GlKind::Buffer);
        glBindVertexArray(_array.Id());
        glBindBuffer(GL_ARRAY_BUFFER, _vertices.Id());
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices.Id());
        unsigned location = 0;
        std::size_t offset = 0;
        const auto attribute = [&](int count, unsigned type, std::size_t bytes) {
            glEnableVertexAttribArray(location);
            glVertexAttribPointer(location++,
                count,
                type,
                type == GL_UNSIGNED_BYTE,
                sizeof(DrawnVertex),
                reinterpret_cast<const void*>(offset));
            offset += bytes;
        };
        attribute(2, GL_FLOAT, sizeof(Vec2));
        attribute(4, GL_UNSIGNED_BYTE, 4);
        attribute(4, GL_FLOAT, sizeof(Vec4));
    }

    GlObject _array, _vertices, _indices;
};

class Renderer {
public:
    /// Draws a picture into a texture or the window. `offset` is the place of the picture's lower left corner
    /// there.
    void Draw(const DrawList& list, Vec2 pixels, Vec2 offset) {
        _stream.Send(list);
        glViewport(static_cast<int>(offset.X),
            static_cast<int>(offset.Y),
            static_cast<int>(pixels.X),
            static_cast<int>(pixels.Y));
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glDisable(GL_CULL_FACE);
        glDisable(GL_DEPTH_TEST);
        glEnable(GL_SCISSOR_TEST);
        for (const DrawCall& call : list.Calls) Draw(call, pixels, offset);
        glDisable(GL_SCISSOR_TEST);
        glBindVertexArray(0);
    }
    const Texture& White() {
        if (!_white) {
            _white = Texture::Make(1, 1, TextureFormat::Rgba8);
            const std::uint32_t white = 0xFFFFFFFF;
            _white->Write(0, 0, 1, 1, &white);
        }
        return *_white;
    }

private:
    void Draw(const DrawCall& call, Vec2 pixels, Vec2 offset) {
        const Shader& own = call.Material ? call.Material->Shader() : *Shader::Find("sprite");
        const Shader& shader = call.Mask ? own.Masked() : own;
        glUseProgram(shader.Program());
        glUniform4f(shader.Uniform("view"), 2 / pixels.X, 2 / pixels.Y, -1, -1);
        if (call.Material) {
            for (const auto& [name, value] : call.Material->Values()) {
                glUniform4f(shader.Uniform(name), value.R, value.G, value.B, value.A);
            }
        }
        if (call.Mask) {
            const Vec2 corner = call.Mask->Area.Min() + offset;
            glUniform4f(shader.Uniform("corner"), corner.X, corner.Y, 0, 0);
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(GL_TEXTURE_2D, call.Mask->Texture->Id());
            glActiveTexture(GL_TEXTURE0);
        }
        glBindTexture(GL_TEXTURE_2D, call.Picture ? call.Picture->Id() : White().Id());
        glScissor(static_cast<int>(call.Clip.X + offset.X),
            static_cast<int>(call.Clip.Y + offset.Y),
            static_cast<int>(call.Clip.Width),
            static_cast<int>(call.Clip.Height));
        glDrawElements(GL_TRIANGLES,
            static_cast<int>(call.Count),
            GL_UNSIGNED_INT,
            reinterpret_cast<const void*>(std::size_t{call.First} * sizeof(std::uint32_t)));
    }

    Stream _stream;
    std::shared_ptr<Texture> _white;
};

/// Draws the pictures of masks that these draw calls are the first to need.
void DrawMasks(const DrawList& list) {
    for (const DrawCall& call : list.Calls) {
        if (!call.Mask || call.Mask->Texture) continue;
        const Box area = call.Mask->Area;
        const auto texture = RenderTexture::Make(static_cast<int>(area.Width),
            static_cast<int>(area.Height),
            {.Format = TextureFormat::R8, .IsExact = true});
        DrawInto(*texture, call.Mask->Shape, Color::Clear(), area.Min());
        call.Mask->Texture = texture;
    }
}

}  // namespace

DrawList Covering(
    Vec2 pixels, std::shared_ptr<const Texture> picture, std::shared_ptr<const Material> material) {
    View view;
    view.Pixels = pixels;
    Batch batch(view);
    batch.BeginOverlay();
    MeshBuilder mesh;
    mesh.AddBox({{}, pixels}, Color::White(), {0, 0, 1, 1});
    batch.Add(mesh, {std::move(picture), std::move(material), Color::White()});
    return batch.Finish();
}

void DrawInto(RenderTexture& target, const DrawList& list, Color clear, Vec2 corner) {
    DrawMasks(list);
    target.Begin(clear);
    Singleton<Renderer>().Draw(list, corner + target.DrawnSize(), corner * -1);
    target.End();
}

bool Painter::Paint(const std::shared_ptr<RenderTexture>& target, DrawList list, Color clear) {
    const bool isNew = _target.lock() != target || _clear != clear || !(_list == list);
    if (isNew) DrawInto(*target, list, clear);
    _target = target;
    _clear = clear;
    DrawList old = std::exchange(_list, std::move(list));
    old.Clear();
    // The memory of the old draw calls is kept for the next ones only while the picture keeps changing.
    _old = isNew ? std::move(old) : DrawList();
    return isNew;
}

void DrawIntoWindow(const DrawList& list, Color clear, Vec2 windowPixels, Box box) {
    DrawMasks(list);
    Gl();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    if (box.Size() != windowPixels) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<int>(box.X),
        static_cast<int>(box.Y),
        static_cast<int>(box.Width),
        static_cast<int>(box.Height));
    glClearColor(clear.R, clear.G, clear.B, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    Singleton<Renderer>().Draw(list, box.Size(), box.Min());
}

void DrawIntoWindow(const Texture& picture, Vec2 windowPixels, Box box) {
    // This shared pointer doesn't own the texture. That is safe, because the draw calls that hold it end with
    // this function.
    const std::shared_ptr<const Texture> lent(std::shared_ptr<void>(), &picture);
    DrawIntoWindow(Covering(box.Size(), lent), Color{0, 0, 0, 1}, windowPixels, box);
}

}  // namespace engine
