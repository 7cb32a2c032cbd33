// For full-screen passes: uv runs from (0, 0) at the bottom left to (1, 1).
#ifdef VERTEX
layout(location = 0) in vec3 position;
out vec2 uv;

void fullscreenVertex()
{
    gl_Position = vec4(position.xy, 0.0, 1.0);
    uv = position.xy * 0.5 + 0.5;
}
#else
in vec2 uv;
#endif
