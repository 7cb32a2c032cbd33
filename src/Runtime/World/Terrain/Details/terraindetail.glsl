// For the vertex stage of a detail's surface shader: its transform, whichever renderer draws it.
#include "terrainlist.glsl"

uniform sampler2D terrain_ObjectToWorldRWTex;
uniform sampler2D terrain_ObjectToWorldIndicesRWTex;
uniform int terrain_ObjectToWorldIndexOffset;
uniform vec4 terrain_DetailOffset;      // how far the terrain has moved since the transforms were made

// A matrix's 16 texels lie in one row. Its last row isn't read: it holds the instance's tile.
vec3 detailColumn(ivec2 first, int column)
{
    first.x += column * 4;
    return vec3(
        texelFetch(terrain_ObjectToWorldRWTex, first, 0).r,
        texelFetch(terrain_ObjectToWorldRWTex, first + ivec2(1, 0), 0).r,
        texelFetch(terrain_ObjectToWorldRWTex, first + ivec2(2, 0), 0).r);
}

// Places the vertex in the world, and returns the instance's pivot.
vec3 placeDetail(inout Vertex v)
{
    if (!isIndirectDraw())
        return toWorld(vec3(0.0));
    int index = int(texelFetch(terrain_ObjectToWorldIndicesRWTex, listTexel(terrain_ObjectToWorldIndexOffset + gl_InstanceID), 0).r);
    ivec2 first = listTexel(index * 16);
    mat4 localToWorld = mat4(mat4x3(detailColumn(first, 0), detailColumn(first, 1), detailColumn(first, 2), detailColumn(first, 3)));
    localToWorld[3].xyz += terrain_DetailOffset.xyz;
    transformVertex(v, localToWorld, position, normal, tangent);
    return localToWorld[3].xyz;
}
