// The grid of patches, as the culling kernel and the terrain's shader both see it. Positions are metres from the terrain's origin.
#include "terrainlist.glsl"

uniform vec4 terrain_TerrainPos;
uniform vec4 terrain_TerrainSize;
uniform vec4 terrain_PatchSize;
uniform int terrain_HeightmapResoulution;
uniform sampler2D terrain_HeightmapTexture;

// The last column and row may be partial. Sizes are multiples of a patch more often than not, and division needn't be exact.
ivec2 patchCounts()
{
    vec2 nearest = round(terrain_TerrainSize.xz / terrain_PatchSize.x);
    return ivec2(nearest) + ivec2(lessThan(nearest * terrain_PatchSize.x, terrain_TerrainSize.xz));
}

ivec2 patchCell(int index) { return ivec2(index % patchCounts().x, index / patchCounts().x); }

// The outer samples lie on the terrain's edges.
vec2 samplesPerMetre() { return float(terrain_HeightmapResoulution - 1) / terrain_TerrainSize.xz; }

float heightSample(ivec2 texel)
{
    return texelFetch(terrain_HeightmapTexture, min(texel, terrain_HeightmapResoulution - 1), 0).r * terrain_TerrainSize.y;
}
