// What every shader that draws scene objects knows: the view, the object, and the vertex.

layout(std140, binding = 0) uniform View
{
    mat4 view;
    mat4 projection;
    mat4 viewProjection;
    mat4 inverseView;
    mat4 inverseProjection;
    mat4 inverseViewProjection;
    vec4 viewRange;     // near, far, width and height of the target in pixels
    vec4 time;          // game time, time since the scene was loaded, length of the frame, real time
};

struct ObjectRecord
{
    vec4 rows[3];                   // of the matrix to the world
    vec4 lightmapScaleOffset;
    uvec2 lights;                   // up to eight, a byte each
    uint lightCount;
    uint mainLight;                 // 1 if the main light reaches the object, 2 if shadows don't fall on it
};

layout(std430, binding = 1) readonly buffer Objects
{
    ObjectRecord objects[];
};

vec3 viewPosition() { return inverseView[3].xyz; }

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 tangent;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 uv0;
layout(location = 5) in vec4 uv1;
layout(location = 6) in vec4 uv2;
layout(location = 7) in vec4 uv3;
layout(location = 10) in uint objectIndex;

flat out uint objectId;

// Depth and colour passes must agree to the bit.
invariant gl_Position;

vec3 toWorld(vec3 point)
{
    ObjectRecord o = objects[objectIndex];
    vec4 p = vec4(point, 1.0);
    return vec3(dot(o.rows[0], p), dot(o.rows[1], p), dot(o.rows[2], p));
}

vec3 vectorToWorld(vec3 v)
{
    ObjectRecord o = objects[objectIndex];
    return vec3(dot(o.rows[0].xyz, v), dot(o.rows[1].xyz, v), dot(o.rows[2].xyz, v));
}

// Normals stay at right angles to the surface when an object is scaled unevenly.
vec3 normalToWorld(vec3 n)
{
    ObjectRecord o = objects[objectIndex];
    vec3 x = o.rows[0].xyz, y = o.rows[1].xyz, z = o.rows[2].xyz;
    mat3 cofactors = mat3(cross(y, z), cross(z, x), cross(x, y));
    return normalize(transpose(cofactors) * n) * sign(dot(cross(x, y), z));
}

vec4 clipPosition()
{
    objectId = objectIndex;
    return viewProjection * vec4(toWorld(position), 1.0);
}

#else

flat in uint objectId;

#endif
