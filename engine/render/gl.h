// A thin layer over OpenGL: programs, buffers and targets that free themselves, and do nothing without a context.
#pragma once

#include "engine/math/matrix.h"
#include "engine/math/shapes.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class Texture;
}

namespace engine::gl {

bool IsReady(); // a window with a context is open

// content/shaders/<name>.glsl holds both stages, told apart by VERTEX and FRAGMENT; #include "x" takes in another file.
class Program {
public:
    static Program* Load(std::string_view i_Name); // none without a context; one that does not compile draws nothing
    bool Use();                                    // false when it cannot draw

    void Set(const char* i_Name, int i);
    void Set(const char* i_Name, float f);
    void Set(const char* i_Name, const Vector2& v);
    void Set(const char* i_Name, const Vector3& v);
    void Set(const char* i_Name, const Vector4& v);
    void Set(const char* i_Name, const Color& c) { Set(i_Name, Vector4(c.r, c.g, c.b, c.a)); }
    void Set(const char* i_Name, const Matrix4& m);
    void Set(const char* i_Name, const float* i_Values, int i_Count);
    void Set(const char* i_Name, const std::vector<Vector4>& i_Values);
    void SetTexture(const char* i_Name, int i_Unit, unsigned i_Texture, bool i_bSamples = false);
    void ClearOwnValues(); // those whose names begin with "_", of whatever was drawn before: all are 0 again
    int64_t frame = -1;    // the view whose common values it has
private:
    int Location(const char* i_Name);
    void FindOwnValues();
    unsigned m_Id = 0;
    std::unordered_map<std::string, int> m_Locations;
    std::vector<int> m_OwnNumbers, m_OwnVectors;
};

// Vertices of one layout, drawn as triangles; refilled every frame or once.
class Buffer {
public:
    struct Attribute {
        int parts;           // 1 to 4
        bool bBytes = false; // 0..255 read as 0..1
    };
    Buffer() = default;
    Buffer(const Buffer&) = delete;
    Buffer& operator=(const Buffer&) = delete;
    ~Buffer();
    void Fill(std::initializer_list<Attribute> i_Layout, const void* i_Vertices, size_t i_Bytes,
              const uint32_t* i_Indices, size_t i_IndexCount, bool i_bOften = false);
    void Update(size_t i_FirstByte, const void* i_Vertices, size_t i_Bytes); // a part of what it holds
    void Draw(size_t i_First, size_t i_Count, bool i_bLines = false) const;
    void Draw() const { Draw(0, m_Count); }
    bool IsEmpty() const { return m_Count == 0; }

private:
    unsigned m_Array = 0, m_Vertices = 0, m_Indices = 0;
    size_t m_Count = 0, m_RoomVertices = 0, m_RoomIndices = 0;
};

// A table of numbers that shaders look up.
class Table {
public:
    Table() = default;
    Table(const Table&) = delete;
    Table& operator=(const Table&) = delete;
    ~Table();
    void Fill(int i_Width, int i_Height, const float* i_Numbers);
    unsigned id() const { return m_Id; }

private:
    unsigned m_Id = 0;
};

// A picture to draw into.
class Target {
public:
    Target() = default;
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;
    ~Target() { Release(); }
    struct Kind {
        bool bColor = true, bFloat = false, bDepth = false, bShadow = false;
        int samples = 0;
        bool operator==(const Kind&) const = default;
    };
    void Resize(int i_Width, int i_Height, Kind i_Kind);
    void Release();
    void Bind() const;
    void CopyDepthTo(const Target& i_Other) const; // as large as this one; of several samples it has one
    unsigned color() const { return m_Color; }
    unsigned depth() const { return m_Depth; }
    int width() const { return m_Width; }
    int height() const { return m_Height; }

private:
    friend void BindScreen();
    unsigned m_Frame = 0, m_Color = 0, m_Depth = 0;
    int m_Width = 0, m_Height = 0;
    Kind m_Kind;
};

void BindScreen();
void DrawFullScreen(); // one triangle over the whole target
enum class Blend { None, Alpha, Premultiplied, Add };
void SetBlend(Blend i_Blend);
void SetDepth(bool i_bTest, bool i_bWrite);
void SetCull(bool i_bCull);
// From now on shaders can look up the depth that they are tested against, as far as it is drawn. A processor that draws can, and
// has no time for a copy; graphics cards keep it packed and need one: false.
bool ReadWhatIsDrawn();
bool HasReversedDepth(); // far is 0: distant coasts do not flicker
Matrix4 ReverseDepth(const Matrix4& i_Projection);

} // namespace engine::gl
