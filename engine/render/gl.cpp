/*
 * Wraps OpenGL objects, from the text of a shader to the call that draws. A program is read,
 * compiled and linked at its first Load and then shared by name; Use has to come before Set,
 * because values go to the program in use. Buffers, tables and targets make their objects at the
 * first Fill or Resize with a window open, and free them only while one is. What is bound is
 * shared state: resizing and copying leave their own frames bound, so a caller binds its target
 * again before it draws.
 */
#include "engine/render/gl.h"

#include "engine/objects/asset.h"
#include "engine/render/window.h"
#include "engine/text/log.h"

#include <epoxy/gl.h>

#include <fstream>
#include <map>
#include <memory>
#include <sstream>

namespace engine::gl {

bool IsReady() {
    return Window::IsOpen();
}

namespace {

// Puts included files in the place of their #include lines, which have to begin in the first
// column. The top file has depth 0, so one that includes itself is taken in five times; the sixth
// attempt logs an error and adds nothing.
std::string ReadShader(const std::string& i_Name, int i_Depth = 0) {
    std::ifstream file(Assets::root() + "/shaders/" + i_Name + ".glsl");
    if (!file || i_Depth > 4) {
        Log::Error("The shader {} cannot be read", i_Name);
        return {};
    }
    std::string text, line;
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.starts_with("#include \"")) {
            text += ReadShader(line.substr(10, line.find('"', 10) - 10), i_Depth + 1);
            text += "#line " + std::to_string(number + 1) + "\n";
        } else
            text += line + "\n";
    }
    return text;
}

unsigned Compile(const std::string& i_Name, const std::string& i_Text, GLenum i_Stage) {
    // GLSL wants #version before all else. The closing #line makes the file's first line count as
    // 1 despite the lines put before it.
    std::string full =
        std::string("#version 330 core\n#define ") + (i_Stage == GL_VERTEX_SHADER ? "VERTEX" : "FRAGMENT") + "\n" +
        (HasReversedDepth() ? "#define FAR_DEPTH 0.0\n" : "#define FAR_DEPTH 1.0\n") + "#line 1\n" + i_Text;
    unsigned shader = glCreateShader(i_Stage);
    const char* source = full.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int ok = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (!ok) {
        char log[2000] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        Log::Error("shaders/{}.glsl: {}", i_Name, log);
    }
    return shader;
}

} // namespace

Program* Program::Load(std::string_view i_Name) {
    static std::map<std::string, std::unique_ptr<Program>, std::less<>> s_Programs;
    if (!IsReady()) return nullptr;
    auto it = s_Programs.find(i_Name);
    if (it != s_Programs.end()) return it->second.get();
    // The entry is made before compiling and stays if that fails, with an id of 0: Use then
    // answers false, and later calls neither compile nor log again.
    auto& program = s_Programs[std::string(i_Name)];
    program = std::make_unique<Program>();
    std::string text = ReadShader(std::string(i_Name));
    unsigned id = glCreateProgram();
    for (GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        unsigned shader = Compile(std::string(i_Name), text, stage);
        glAttachShader(id, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(id);
    int ok = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &ok);
    if (ok) {
        program->m_Id = id;
        program->FindOwnValues();
    } else {
        char log[2000] = "";
        glGetProgramInfoLog(id, sizeof log, nullptr, log);
        Log::Error("shaders/{}.glsl: {}", i_Name, log);
        glDeleteProgram(id);
    }
    return program.get();
}

bool Program::Use() {
    if (m_Id) glUseProgram(m_Id);
    return m_Id != 0;
}
// A name that the shader lacks, or does not use, is remembered as -1. glUniform ignores that
// location, so setting such a value does no harm.
int Program::Location(const char* i_Name) {
    auto [it, bNew] = m_Locations.try_emplace(i_Name, -1);
    if (bNew) it->second = glGetUniformLocation(m_Id, i_Name);
    return it->second;
}
void Program::FindOwnValues() {
    int count = 0;
    glGetProgramiv(m_Id, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        char name[200] = "";
        int size = 0;
        GLenum type = 0;
        glGetActiveUniform(m_Id, GLuint(i), sizeof name, nullptr, &size, &type, name);
        if (name[0] != '_') continue;
        if (type == GL_FLOAT) m_OwnNumbers.push_back(Location(name));
        if (type == GL_FLOAT_VEC4) m_OwnVectors.push_back(Location(name));
    }
}
// Uniforms stay in a program from one draw to the next: without this, a value set for one thing
// would show on another that leaves it out. The program has to be in use.
void Program::ClearOwnValues() {
    for (int location : m_OwnNumbers) glUniform1f(location, 0);
    for (int location : m_OwnVectors) glUniform4f(location, 0, 0, 0, 0);
}
void Program::Set(const char* n, int i) {
    glUniform1i(Location(n), i);
}
void Program::Set(const char* n, float f) {
    glUniform1f(Location(n), f);
}
void Program::Set(const char* n, const Vector2& v) {
    glUniform2f(Location(n), v.x, v.y);
}
void Program::Set(const char* n, const Vector3& v) {
    glUniform3f(Location(n), v.x, v.y, v.z);
}
void Program::Set(const char* n, const Vector4& v) {
    glUniform4f(Location(n), v.x, v.y, v.z, v.w);
}
void Program::Set(const char* n, const Matrix4& m) {
    glUniformMatrix4fv(Location(n), 1, GL_FALSE, m.data());
}
void Program::Set(const char* n, const float* i_Values, int i_Count) {
    glUniform1fv(Location(n), i_Count, i_Values);
}
void Program::Set(const char* n, const std::vector<Vector4>& v) {
    if (!v.empty()) glUniform4fv(Location(n), GLsizei(v.size()), &v[0].x);
}
// The sampler is given the unit, not the texture's id. Textures of several samples bind to a
// target of their own, so i_bSamples has to match how the texture was made.
void Program::SetTexture(const char* n, int i_Unit, unsigned i_Texture, bool i_bSamples) {
    glActiveTexture(GL_TEXTURE0 + GLenum(i_Unit));
    glBindTexture(i_bSamples ? GL_TEXTURE_2D_MULTISAMPLE : GL_TEXTURE_2D, i_Texture);
    Set(n, i_Unit);
}

Buffer::~Buffer() {
    if (!m_Array || !IsReady()) return;
    glDeleteVertexArrays(1, &m_Array);
    glDeleteBuffers(1, &m_Vertices);
    glDeleteBuffers(1, &m_Indices);
}

// With i_bOften the storage gets room to spare and is kept while the data fit; otherwise each fill
// allocates the exact size. The layout is read only when the objects are made and holds from then
// on. A fill without indices keeps the old data but sets the count to 0, so that the plain Draw
// draws nothing.
void Buffer::Fill(std::initializer_list<Attribute> i_Layout, const void* i_Vertices, size_t i_Bytes,
                  const uint32_t* i_Indices, size_t i_IndexCount, bool i_bOften) {
    m_Count = i_IndexCount;
    if (!IsReady() || !i_IndexCount) return;
    bool bNew = !m_Array;
    if (bNew) {
        glGenVertexArrays(1, &m_Array);
        glGenBuffers(1, &m_Vertices);
        glGenBuffers(1, &m_Indices);
    }
    // The vertex array remembers the index buffer bound while it is active. Bound any later, some
    // other array would be given these indices.
    glBindVertexArray(m_Array);
    auto fill = [&](GLenum target, unsigned buffer, size_t& room, size_t size, const void* data) {
        glBindBuffer(target, buffer);
        if (!i_bOften || size > room) {
            // 1000 bytes reserve 1500: a later 1400 fit into that, while 1600 make it 2400.
            room = i_bOften ? size + size / 2 : size;
            glBufferData(target, GLsizeiptr(room), i_bOften ? nullptr : data,
                         i_bOften ? GL_STREAM_DRAW : GL_STATIC_DRAW);
        }
        if (i_bOften) glBufferSubData(target, 0, GLsizeiptr(size), data);
    };
    fill(GL_ARRAY_BUFFER, m_Vertices, m_RoomVertices, i_Bytes, i_Vertices);
    fill(GL_ELEMENT_ARRAY_BUFFER, m_Indices, m_RoomIndices, i_IndexCount * sizeof(uint32_t), i_Indices);
    if (!bNew) return;
    int stride = 0, offset = 0;
    // Parts of 3 floats, 4 bytes and 2 floats give a stride of 12 + 4 + 8 = 24, and below offsets
    // of 0, 12 and 16.
    for (const Attribute& a : i_Layout) stride += a.bBytes ? a.parts : a.parts * 4;
    unsigned index = 0;
    for (const Attribute& a : i_Layout) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index++, a.parts, a.bBytes ? GL_UNSIGNED_BYTE : GL_FLOAT, a.bBytes, stride,
                              reinterpret_cast<void*>(intptr_t(offset)));
        offset += a.bBytes ? a.parts : a.parts * 4;
    }
}

void Buffer::Update(size_t i_FirstByte, const void* i_Vertices, size_t i_Bytes) {
    if (!m_Array || i_FirstByte + i_Bytes > m_RoomVertices) return;
    glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
    glBufferSubData(GL_ARRAY_BUFFER, GLintptr(i_FirstByte), GLsizeiptr(i_Bytes), i_Vertices);
}

void Buffer::Draw(size_t i_First, size_t i_Count, bool i_bLines) const {
    if (!m_Array || !i_Count) return;
    glBindVertexArray(m_Array);
    glDrawElements(i_bLines ? GL_LINES : GL_TRIANGLES, GLsizei(i_Count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(i_First * sizeof(uint32_t)));
}

Table::~Table() {
    if (m_Id && IsReady()) glDeleteTextures(1, &m_Id);
}
void Table::Fill(int i_Width, int i_Height, const float* i_Numbers) {
    if (!IsReady()) return;
    if (!m_Id) glGenTextures(1, &m_Id);
    glActiveTexture(GL_TEXTURE15); // nobody draws with this one
    glBindTexture(GL_TEXTURE_2D, m_Id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R32F, i_Width, i_Height, 0, GL_RED, GL_FLOAT, i_Numbers);
    // The default filter expects mipmaps, which this texture has not got. Nearest also hands out
    // the numbers as they were stored, never a blend of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
}

// The ids become 0 even when the context is gone, so a later Resize starts afresh. OpenGL ignores
// an id of 0, which covers kinds without colour or depth.
void Target::Release() {
    if (m_Frame && IsReady()) {
        glDeleteFramebuffers(1, &m_Frame);
        glDeleteTextures(1, &m_Color);
        glDeleteTextures(1, &m_Depth);
    }
    m_Frame = m_Color = m_Depth = 0;
}

// The same size and kind return at once, so this can be called before each use. Any change loses
// the contents and leaves the new frame bound, but the viewport is set only by Bind.
void Target::Resize(int i_Width, int i_Height, Kind i_Kind) {
    if (!IsReady() || (m_Frame && i_Width == m_Width && i_Height == m_Height && i_Kind == m_Kind)) return;
    Release();
    m_Width = i_Width;
    m_Height = i_Height;
    m_Kind = i_Kind;
    glActiveTexture(GL_TEXTURE15); // nobody draws with this one
    glGenFramebuffers(1, &m_Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
    GLenum format = i_Kind.bFloat ? GL_RGBA16F : GL_RGBA8;
    auto attach = [&](unsigned& id, GLenum where, GLenum internal, GLenum outer, GLenum type) {
        glGenTextures(1, &id);
        if (i_Kind.samples) {
            glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, id);
            glTexImage2DMultisample(GL_TEXTURE_2D_MULTISAMPLE, i_Kind.samples, internal, i_Width, i_Height, GL_TRUE);
            glFramebufferTexture2D(GL_FRAMEBUFFER, where, GL_TEXTURE_2D_MULTISAMPLE, id, 0);
            return;
        }
        glBindTexture(GL_TEXTURE_2D, id);
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(internal), i_Width, i_Height, 0, outer, type, nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        if (i_Kind.bShadow) {
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
        }
        glFramebufferTexture2D(GL_FRAMEBUFFER, where, GL_TEXTURE_2D, id, 0);
    };
    if (i_Kind.bColor)
        attach(m_Color, GL_COLOR_ATTACHMENT0, format, GL_RGBA, i_Kind.bFloat ? GL_HALF_FLOAT : GL_UNSIGNED_BYTE);
    if (i_Kind.bDepth) attach(m_Depth, GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT32F, GL_DEPTH_COMPONENT, GL_FLOAT);
    if (!i_Kind.bColor) {
        // A frame without colour must not name a colour buffer, or it counts as incomplete.
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("A picture of {} x {} cannot be drawn into", i_Width, i_Height);
}

void Target::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
    glViewport(0, 0, m_Width, m_Height);
}
// OpenGL copies depth only with GL_NEAREST, and from several samples only between equal sizes.
// Afterwards this frame is bound for reading and the other for drawing.
void Target::CopyDepthTo(const Target& i_Other) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, i_Other.m_Frame);
    glBlitFramebuffer(0, 0, m_Width, m_Height, 0, 0, i_Other.m_Width, i_Other.m_Height, GL_DEPTH_BUFFER_BIT,
                      GL_NEAREST);
}

void BindScreen() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, Window::width(), Window::height());
}

// The core profile draws only with a vertex array bound, even an empty one. No attributes come
// with it, so the vertex shader has to make the three corners from gl_VertexID.
void DrawFullScreen() {
    static unsigned s_Array = 0;
    if (!s_Array) glGenVertexArrays(1, &s_Array);
    glBindVertexArray(s_Array);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void SetBlend(Blend i_Blend) {
    if (i_Blend == Blend::None) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    GLenum source = i_Blend == Blend::Premultiplied ? GL_ONE : GL_SRC_ALPHA;
    // Alpha has factors of its own, so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 =
    // 0.75, where GL_SRC_ALPHA would give 0.5.
    glBlendFuncSeparate(source, i_Blend == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}
void SetDepth(bool i_bTest, bool i_bWrite) {
    (i_bTest ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(i_bWrite);
}
void SetCull(bool i_bCull) {
    (i_bCull ? glEnable : glDisable)(GL_CULL_FACE);
}

// Settled at the first call, which therefore needs a context. The barrier covers only what is
// drawn before it, so it takes another call after further drawing.
bool ReadWhatIsDrawn() {
    static const bool s_bCan =
        Window::DrawsInSoftware() && (epoxy_gl_version() >= 45 || epoxy_has_gl_extension("GL_ARB_texture_barrier"));
    if (s_bCan) glTextureBarrier();
    return s_bCan;
}

bool HasReversedDepth() {
    static const bool s_bHas = epoxy_gl_version() >= 45 || epoxy_has_gl_extension("GL_ARB_clip_control");
    return s_bHas;
}
Matrix4 ReverseDepth(const Matrix4& i_Projection) { // -1..1 becomes 1..0
    // z becomes -0.5 * z + 0.5 * w: near, at -1, gives 1, the middle gives 0.5 and far, at 1,
    // gives 0. Floats are finest around 0, which is where the distance now lies.
    Matrix4 turn;
    turn.m[2][2] = -0.5f;
    turn.m[3][2] = 0.5f;
    return turn * i_Projection;
}

} // namespace engine::gl
