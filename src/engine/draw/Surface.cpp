/*
 * Makes textures, and surfaces that are a texture with a framebuffer around it. A surface
 * remembers the number of the context it was made in, so that names from a lost one are forgotten
 * rather than deleted.
 */
#include "engine/draw/Surface.hpp"
#include "engine/draw/Window.hpp"
#include <algorithm>
#include <epoxy/gl.h>

namespace engine {

unsigned makeTexture(int width, int height, int levels)
{
    unsigned name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, width, height);
    for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    return name;
}

static unsigned contexts = 0;
void Surface::startAgain() { contexts++; }

Surface::~Surface() { drop(); }

void Surface::drop()
{
    // In a new context the same numbers may belong to other objects, so deleting them there would
    // hit those.
    if (frame && context == contexts && Window::isOpen()) {
        glDeleteFramebuffers(1, &frame);
        glDeleteTextures(1, &texture);
    }
    frame = texture = 0;
}

void Surface::fit(int wide, int high)
{
    wide = std::max(1, wide), high = std::max(1, high);
    // Nothing is bound on this way out, whereas a newly made surface leaves its framebuffer bound.
    if (frame && context == contexts && width == wide && height == high) return;
    drop();
    context = contexts;
    width = wide, height = high;
    texture = makeTexture(width, height);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

} // namespace engine
