// The inputs of every scene shader: view uniforms, per-instance data and vertex attributes.
#include "viewuniforms.glsl"

struct InstanceData
{
    vec4 rows[3];                   // the first three rows of the local-to-world matrix
    vec4 lightmapScaleOffset;
    uvec2 lights;                   // up to eight light indices, a byte each
    uint lightCount;
    uint mainLight;                 // 0 = not lit by the main light, 1 = lit and shadowed, 2 = lit without receiving shadows
};

layout(std430, binding = 1) readonly buffer Objects
{
    InstanceData objects[];
};

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 tangent;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 uv0;
layout(location = 5) in vec4 uv1;
layout(location = 6) in vec4 uv2;
layout(location = 7) in vec4 uv3;
layout(location = 8) in vec4 boneIndices;   // for materials with ENABLE_SKIN_GPU, which skin in their own shader
layout(location = 9) in vec4 boneWeights;
layout(location = 10) in uint objectIndex;

// The fields of objects[objectIndex], which are faster to read as attributes.
layout(location = 11) in vec4 objectRows[3];
layout(location = 14) in vec4 objectLightmapScaleOffset;
layout(location = 15) in uvec4 objectLights;    // lights, lightCount, mainLight

flat out uint objectId;

// All instances of an indirect draw share one InstanceData with the identity transform; the shader fetches its own by gl_InstanceID.
uniform int indirectInstance;
bool isIndirectDraw() { return indirectInstance != 0; }

// Depth and colour passes must produce bit-identical positions.
invariant gl_Position;

// A direction on the far plane, where z = w. Parallel rays would all see the same point of the sky, so they spread over 60 degrees.
vec4 skyPosition(vec3 towards)
{
    vec3 seen = mat3(view) * towards;
    if (projection[3][3] != 0.0)
        return vec4(seen.xy * vec2(projection[0][0], projection[1][1]) / abs(projection[1][1]) * 1.732, -seen.z, -seen.z);
    return (projection * vec4(seen, 1.0)).xyww;
}

vec3 toWorld(vec3 point)
{
    vec4 p = vec4(point, 1.0);
    return vec3(dot(objectRows[0], p), dot(objectRows[1], p), dot(objectRows[2], p));
}

vec3 vectorToWorld(vec3 v)
{
    return vec3(dot(objectRows[0].xyz, v), dot(objectRows[1].xyz, v), dot(objectRows[2].xyz, v));
}

// -1 for an object that is mirrored, else 1, also for one that is scaled flat.
float handedness() { return dot(cross(objectRows[0].xyz, objectRows[1].xyz), objectRows[2].xyz) < 0.0 ? -1.0 : 1.0; }

// The cofactor matrix keeps normals perpendicular under non-uniform scale.
vec3 normalToWorld(vec3 n)
{
    vec3 x = objectRows[0].xyz, y = objectRows[1].xyz, z = objectRows[2].xyz;
    mat3 cofactors = mat3(cross(y, z), cross(z, x), cross(x, y));
    return normalize(transpose(cofactors) * n) * handedness();
}

vec4 clipPosition()
{
    objectId = objectIndex;
    return viewProjectionTimes(vec4(toWorld(position), 1.0));
}

#else

flat in uint objectId;

#endif
