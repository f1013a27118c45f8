/*
 * Draws lists of triangles through OpenGL ES 3.0, into the window or into sheets, which are array
 * textures known by number. Open must succeed before sheets are used; it fills the one shared
 * state, and its buffer bindings stay in force for Draw. A sheet gets its texture when it is first
 * sent, copied, drawn from or drawn into. Work on a sheet as a target runs between BindFrame and
 * LeaveFrame, so that the window is bound again afterwards. Close and Lost both empty the state,
 * after which Open can start anew.
 */
#include "engine/render/card.h"
#include <GLES3/gl3.h>
#include <cstddef>
#include <utility>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/picture_file.h"

namespace {

// The vertex part blends light and dark so that a pixel needs one multiplication, and one more for the dark. Where a
// triangle has but one colour, the pixels don't even blend that of its corners.
constexpr char VERTEX_SHADER[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 light;
layout(location = 3) in vec4 darkAndLayer;
uniform float up;
out highp vec3 uv;
#ifdef SHADED
out mediump vec4 factor;
out mediump vec3 dark;
#else
flat out mediump vec4 factor;
#endif
void main() {
  float layer = darkAndLayer.a * 255.0;
  float additive = step(127.5, layer);
  uv = vec3(texel * (1.0 / 65536.0), layer - 128.0 * additive);
#ifdef SHADED
  dark = darkAndLayer.rgb * light.a;
  factor = vec4((light.rgb - darkAndLayer.rgb) * light.a, light.a * (1.0 - additive));
#else
  factor = vec4(light.rgb * light.a, light.a * (1.0 - additive));
#endif
  gl_Position = vec4(position.x, position.y * up, 0.0, position.z);
})";

// Texels are premultiplied. In the shaded kind a white texel ends up in the light colour and a
// black one in the dark colour, as factor holds their difference and dark is added by the texel's
// alpha. The mask kind discards a pixel below half alpha, so that its mark stays as it was.
constexpr char FRAGMENT_SHADER[] = R"(
precision mediump float;
uniform mediump sampler2DArray sheet;
in highp vec3 uv;
#ifdef SHADED
in mediump vec4 factor;
in mediump vec3 dark;
#else
flat in mediump vec4 factor;
#endif
out vec4 color;
void main() {
  vec4 texel = texture(sheet, uv);
#ifdef MASK
  if (texel.a < 0.5) discard;
#endif
  color = texel * factor;
#ifdef SHADED
  color.rgb += texel.a * dark;
#endif
})";

struct Program {
  GLuint id = 0;
  GLint up = -1;
  // Uniforms stay with their program, so the last value is remembered here. 0 is neither of the
  // two values Draw uses, so the first use always sets it.
  float upNow = 0;
};

// A width of 0 marks a free slot. With a width but no texture, the sheet is reserved and takes no
// memory on the card yet.
struct Sheet {
  GLuint texture = 0;
  int width = 0, height = 0, layers = 0;
};

struct State {
  uint32_t epoch = 0;
  Program programs[3];                     // by CardCommand::Kind
  GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
  std::vector<Sheet> sheets;
  GLuint frame = 0, maskBuffer = 0;        // to draw into sheets and to copy them
  // The mask buffer is shared by all sheets; this is the size it was last made for.
  int maskWidth = 0, maskHeight = 0;
  GLint window = 0, windowBuffer = 0;      // what was bound at the start: iOS has made them itself, elsewhere both are 0
};
State& card = *new State;                 // never destroyed: textures may outlive everything else at the end
// Outside the state, so that emptying it doesn't start the count again and a new context never
// gets an old number.
uint32_t epochs = 0;
std::function<void()> contextMaker;

GLuint Compile(GLenum type, const char* define, const char* source) {
  GLuint shader = glCreateShader(type);
  // The version must be the first line of a shader, so the define can only go between it and the
  // source.
  const char* parts[] = {"#version 300 es\n", define, source};
  glShaderSource(shader, 3, parts, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good) {
    char why[512] = "";
    glGetShaderInfoLog(shader, sizeof(why), nullptr, why);
    LogError(Text("a shader can't be compiled: ", std::string_view(why)));
  }
  return shader;
}

Program& Use(CardCommand::Kind kind) {
  static constexpr const char* DEFINES[] = {"", "#define SHADED\n", "#define MASK\n"};
  Program& program = card.programs[int(kind)];
  if (!program.id) {                       // made when first needed: a start pays for one only
    program.id = glCreateProgram();
    GLuint shaders[] = {Compile(GL_VERTEX_SHADER, DEFINES[int(kind)], VERTEX_SHADER),
                        Compile(GL_FRAGMENT_SHADER, DEFINES[int(kind)], FRAGMENT_SHADER)};
    for (GLuint shader : shaders) glAttachShader(program.id, shader);
    glLinkProgram(program.id);
    // Attached shaders are only marked here; they go when the program does.
    for (GLuint shader : shaders) glDeleteShader(shader);
    program.up = glGetUniformLocation(program.id, "up");
  }
  glUseProgram(program.id);
  return program;
}

// Binds the texture only when it has just made it, so callers that need it bound must do that
// themselves.
GLuint TextureOf(uint16_t number) {
  Sheet& sheet = card.sheets[number];
  if (sheet.texture) return sheet.texture;
  glGenTextures(1, &sheet.texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, sheet.texture);
  // This storage can't change its size later, which is why SetLayers starts with a new texture.
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, sheet.width, sheet.height, sheet.layers);
  for (GLenum filter : {GL_TEXTURE_MAG_FILTER, GL_TEXTURE_MIN_FILTER}) glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
  for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D_ARRAY, wrap, GL_CLAMP_TO_EDGE);
  return sheet.texture;
}

void BindFrame(uint16_t sheet, int layer = 0) {
  const GLuint texture = TextureOf(sheet);
  if (!card.frame) glGenFramebuffers(1, &card.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, card.frame);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, 0, layer);
}

/// Also lets go of the sheet, which would stay in memory after its end, and of the masks: as far as they reach the next one could be
/// read, and no further.
void LeaveFrame() {
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, 0, 0, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, 0);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(card.window));
}

void UseMask(const CardCommand& command) {
  using Mask = CardCommand::Mask;
  if (command.mask == Mask::Ignore) {
    glDisable(GL_STENCIL_TEST);
    return;
  }
  glEnable(GL_STENCIL_TEST);
  // Write marks wherever it draws. The others touch only pixels whose mark equals the value: Raise
  // with 1 turns 1 into 2, and Lower with 2 turns it back, so masks can lie within masks.
  glStencilFunc(command.mask == Mask::Write ? GL_ALWAYS : GL_EQUAL, command.maskValue, 255);
  // In the order of CardCommand::Mask; a new entry there needs one here.
  static constexpr GLenum CHANGES[] = {GL_KEEP, GL_KEEP, GL_REPLACE, GL_INCR, GL_DECR, GL_ZERO};
  glStencilOp(GL_KEEP, GL_KEEP, CHANGES[int(command.mask)]);
}

}  // namespace

void Card::SetContextMaker(std::function<void()> maker) { contextMaker = std::move(maker); }

bool Card::Open() {
  if (card.epoch) return true;
  static bool failed = false;
  // Taken out before the call, so it runs once only. It must come before the first question to
  // OpenGL, which has no answer without a current context.
  if (std::function<void()> make = std::exchange(contextMaker, {})) make();
  const GLubyte* version = glGetString(GL_VERSION);
  if (!version) {
    if (!std::exchange(failed, true)) LogError("nothing can be drawn: there is no OpenGL ES 3.0 context");
    return false;
  }
  card.epoch = ++epochs;
  // Slot 0 stands for the window and never gets a texture.
  card.sheets.resize(1);
  // Must be asked before anything here binds a frame of its own.
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &card.window);
  glGetIntegerv(GL_RENDERBUFFER_BINDING, &card.windowBuffer);
  glGenVertexArrays(1, &card.vertexArray);
  glGenBuffers(1, &card.vertexBuffer);
  glGenBuffers(1, &card.indexBuffer);
  glBindVertexArray(card.vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, card.vertexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card.indexBuffer);
  for (int i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
  glEnable(GL_BLEND);
  // For premultiplied colours. An additive vertex has its alpha factor set to 0, so what is behind
  // stays whole and the colour is added; both ways can thus share one draw call. A layer byte of
  // 130 means additive, on layer 2.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_DITHER);
  return true;
}

static std::string TextOf(GLenum name) {
  const GLubyte* text = glGetString(name);
  return text ? reinterpret_cast<const char*>(text) : "Unknown";
}
std::string Card::Name() { return TextOf(GL_RENDERER); }
std::string Card::Interface() { return TextOf(GL_VERSION); }

// Needs the context to be current still, as it deletes what was made in it.
void Card::Close() {
  if (!card.epoch) return;
  for (const Program& program : card.programs)
    if (program.id) glDeleteProgram(program.id);
  for (const Sheet& sheet : card.sheets)
    if (sheet.texture) glDeleteTextures(1, &sheet.texture);
  glDeleteVertexArrays(1, &card.vertexArray);
  glDeleteBuffers(1, &card.vertexBuffer);
  glDeleteBuffers(1, &card.indexBuffer);
  if (card.frame) glDeleteFramebuffers(1, &card.frame);
  if (card.maskBuffer) glDeleteRenderbuffers(1, &card.maskBuffer);
  card = {};
}

// The context has taken its objects with it, so their names are dropped without a call to OpenGL.
void Card::Lost() { card = {}; }

uint32_t Card::Epoch() { return card.epoch; }

uint16_t Card::AddSheet(int width, int height) {
  // The lowest free number is used again: with 1 to 3 taken and 2 removed, the next sheet is 2.
  // The width must not be 0, or the slot would still count as free.
  size_t free = 1;
  while (free < card.sheets.size() && card.sheets[free].width) ++free;
  if (free == card.sheets.size()) card.sheets.emplace_back();
  card.sheets[free] = {0, width, height, 1};
  return uint16_t(free);
}

void Card::RemoveSheet(uint16_t sheet) {
  if (card.sheets[sheet].texture) glDeleteTextures(1, &card.sheets[sheet].texture);
  card.sheets[sheet] = {};
}

void Card::SetLayers(uint16_t sheet, int layers) {
  // Copied first, because RemoveSheet clears the size too.
  const Sheet before = card.sheets[sheet];
  RemoveSheet(sheet);
  card.sheets[sheet] = {0, before.width, before.height, layers};
}

void Card::Upload(uint16_t sheet, int layer, int x, int y, int width, int height, const uint32_t* pixels, int pixelsInRow) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, TextureOf(sheet));
  // Lets a part of a larger picture be sent without copying its rows together first.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, pixelsInRow);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, layer, width, height, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void Card::Copy(const Spot& from, const Spot& to, int width, int height) {
  BindFrame(from.sheet, from.layer);
  glBindTexture(GL_TEXTURE_2D_ARRAY, TextureOf(to.sheet));
  glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, to.x, to.y, to.layer, from.x, from.y, width, height);
  LeaveFrame();
}

void Card::Draw(const Picture& picture, std::span<const CardVertex> vertices, std::span<const uint16_t> indices,
                std::span<const CardCommand> commands) {
  if (picture.target) {
    BindFrame(picture.target);
    // New storage is made only when the size changes. Otherwise the marks of the picture drawn
    // before are still in it, so commands that use masks must begin with clearMasks.
    if (card.maskWidth != picture.width || card.maskHeight != picture.height) {
      if (!card.maskBuffer) glGenRenderbuffers(1, &card.maskBuffer);
      glBindRenderbuffer(GL_RENDERBUFFER, card.maskBuffer);
      glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, picture.width, picture.height);
      glBindRenderbuffer(GL_RENDERBUFFER, GLuint(card.windowBuffer));
      card.maskWidth = picture.width;
      card.maskHeight = picture.height;
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, card.maskBuffer);
  } else {
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(card.window));
  }
  glViewport(0, 0, picture.width, picture.height);
  if (picture.clear) {
    // Red is in the lowest byte: 0xff000080 gives a red of 128 / 255 and full alpha.
    auto share = [&](int shift) { return float(picture.background >> shift & 255) / 255.0f; };
    glClearColor(share(0), share(8), share(16), share(24));
    glClear(GL_COLOR_BUFFER_BIT);
  }

  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
  const float up = picture.target ? -1.0f : 1.0f;      // pictures have their first row at the top, the window at the bottom
  // Null for the first command, so that it sets everything; later ones set only what differs from
  // the one before.
  const CardCommand* last = nullptr;
  uint32_t firstVertex = ~0u;
  for (const CardCommand& command : commands) {
    if (command.clearMasks) glClear(GL_STENCIL_BUFFER_BIT);
    if (!last || command.kind != last->kind) {
      Program& program = Use(command.kind);
      if (program.upNow != up) glUniform1f(program.up, program.upNow = up);
      const bool colors = command.kind != CardCommand::Kind::Mask;
      glColorMask(colors, colors, colors, colors);
    }
    if (!last || command.mask != last->mask || command.maskValue != last->maskValue) UseMask(command);
    if (!last || command.sheet != last->sheet) glBindTexture(GL_TEXTURE_2D_ARRAY, TextureOf(command.sheet));
    // Indices have 16 bits and count from firstVertex, so one buffer can hold more than 65536
    // vertices. The attributes are moved instead: at 24 bytes a vertex, firstVertex 1000 begins at
    // byte 24000.
    if (command.firstVertex != firstVertex) {
      firstVertex = command.firstVertex;
      auto at = [&](size_t member) { return reinterpret_cast<const void*>(firstVertex * sizeof(CardVertex) + member); };
      glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(CardVertex), at(offsetof(CardVertex, x)));
      // Not normalised: the shader divides by 65536 itself, so 32768 is exactly the middle of the
      // sheet.
      glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, GL_FALSE, sizeof(CardVertex), at(offsetof(CardVertex, u)));
      glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(CardVertex), at(offsetof(CardVertex, light)));
      glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(CardVertex), at(offsetof(CardVertex, darkAndLayer)));
    }
    // The offset is in bytes, two for an index.
    glDrawElements(GL_TRIANGLES, GLsizei(command.indexCount), GL_UNSIGNED_SHORT, reinterpret_cast<const void*>(size_t(command.firstIndex) * 2));
    last = &command;
  }
  // glClear obeys this mask as well: after a last command of the mask kind, the next picture's
  // background would not be cleared.
  glColorMask(true, true, true, true);
  if (picture.target) LeaveFrame();
}

Image Card::Read(uint16_t target, int width, int height) {
  if (target) BindFrame(target);
  Image image(width, height);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  if (target) {
    LeaveFrame();
    return image;
  }
  // Sheets are drawn upside down and already have their top row first; the window's rows come from
  // the bottom and are swapped in pairs. Of 5 rows, 0 changes with 4 and 1 with 3, and the middle
  // one stays.
  for (int y = 0; y < height / 2; ++y)
    std::swap_ranges(&image.pixels[size_t(y) * width], &image.pixels[size_t(y) * width] + width, &image.pixels[size_t(height - 1 - y) * width]);
  return image;
}
