// The camera that draws; the layout matches ViewUniforms.cs.
layout(std140, binding = 0) uniform View
{
    mat4 view;
    mat4 projection;
    mat4 viewProjection;
    mat4 inverseView;
    mat4 inverseProjection;
    mat4 inverseViewProjection;
    vec4 viewRange;     // near, far, width and height of the target in pixels
    vec4 time;          // game time, time since the scene was loaded, delta time, real time
    mat4 originToClip;  // viewProjection for positions relative to viewOrigin, a point near the camera
    vec4 viewOrigin;
};

vec3 viewPosition() { return inverseView[3].xyz; }

// From the world to clip space. Kilometres out, viewProjection itself would round away which of two surfaces is nearer. All passes must
// agree on depth to the bit, so where a shader multiplies by viewProjection, WorldToClip.cs has it call these.
vec4 clipPosition(vec3 world) { return originToClip * vec4(world - viewOrigin.xyz, 1.0); }
vec4 clipPosition(vec4 world) { return originToClip * vec4(world.xyz - viewOrigin.xyz * world.w, world.w); }
mat4 clipPosition(mat4 m) { return mat4(clipPosition(m[0]), clipPosition(m[1]), clipPosition(m[2]), clipPosition(m[3])); }
