// For skies that are meshes: whatever the mesh's size, it stays around the camera and behind everything.
#include "scene.glsl"
#include "sky.glsl"

VARYING vec3 direction;

#ifdef VERTEX
void skyVertex(vec3 towards)
{
    objectId = objectIndex;
    direction = towards;
    gl_Position = skyPosition(towards);
}
#else
layout(location = 0) out vec4 target;
#endif
