// Blends the ground materials. Of a texel's four slots only the two strongest are sampled, which halves the cost.

// For each splat: (normal slice, mask slice, has normal map, has mask map), (normal scale, height, metallic, roughness), (scale, offset).
uniform vec4 terrain_TerrainSplatInfoArray[48];

struct Splat
{
    vec3 color;
    vec3 normal;    // in tangent space
    vec4 mask;      // metallic, occlusion, height, roughness
};

// Keeps a map of the whole terrain from wrapping around at its edges.
vec2 edgeToEdge(sampler2D map, vec2 uv)
{
    vec2 halfTexel = 0.5 / vec2(textureSize(map, 0));
    return clamp(uv, halfTexel, 1.0 - halfTexel);
}

// The footprint is the log2 of a pixel's size in terrain coordinates. Implicit derivatives would jump where the splat changes.
vec4 sampleSlice(sampler2DArray array, vec2 uv, float slice, float footprint)
{
    return textureLod(array, vec3(uv, slice), footprint + log2(float(textureSize(array, 0).x)));
}

Splat sampleSplat(int index, vec2 terrainUv, float footprint)
{
    index = min(index, 15);
    vec4 maps = terrain_TerrainSplatInfoArray[index * 3];
    vec4 scalars = terrain_TerrainSplatInfoArray[index * 3 + 1];
    vec4 scaleOffset = terrain_TerrainSplatInfoArray[index * 3 + 2];
    vec2 uv = terrainUv * scaleOffset.xy + scaleOffset.zw;
    footprint += log2(max(abs(scaleOffset.x), 0.0001));

    Splat splat;
    splat.color = sampleSlice(terrain_SplatTexture2DArray, uv, float(index), footprint).rgb;
    splat.normal = vec3(0.0, 0.0, 1.0);
    #if defined(TERRAIN_SPLAT_NORMAL_MAPS) && !defined(DIFFUSE_ONLY)
    vec3 normal = sampleSlice(terrain_NormalMap2DArray, uv, maps.x, footprint).xyz * 2.0 - 1.0;
    splat.normal = vec3(normal.xy * scalars.x, mix(1.0, normal.z, maps.z));
    #endif

    // Without a mask map, what is bright counts as high.
    splat.mask = vec4(1.0, 1.0, sqrt(splat.color.g), 1.0);
    #ifdef TERRAIN_SPLAT_MASK_MAPS
    splat.mask = mix(splat.mask, sampleSlice(terrain_MaskMap2DArray, uv, maps.y, footprint), maps.w);
    #endif
    splat.mask = splat.mask * vec4(scalars.z, 1.0, 1.0, scalars.w) + vec4(0.0, 0.0, scalars.y, 0.0);
    return splat;
}

// Sorts two (weight, splat) pairs, the heavier first.
void order(inout vec2 first, inout vec2 second)
{
    bool isSwapped = second.x > first.x;
    vec2 heavier = isSwapped ? second : first;
    second = isSwapped ? first : second;
    first = heavier;
}

void paintSplats(inout Surface s)
{
    vec3 weights = texture(terrain_SplatControl, edgeToEdge(terrain_SplatControl, s.uv)).rgb;
    vec4 ids = vec4(0.0, 1.0, 2.0, 3.0);
    #ifdef TERRAIN_SPLAT_IDS
    ivec2 size = textureSize(terrain_SplatID, 0);
    ids = round(texelFetch(terrain_SplatID, clamp(ivec2(s.uv * size), ivec2(0), size - 1), 0) * 255.0);
    #endif
    vec2 a = vec2(max(1.0 - weights.r - weights.g - weights.b, 0.0), ids.x);
    vec2 b = vec2(weights.r, ids.y), c = vec2(weights.g, ids.z), d = vec2(weights.b, ids.w);
    order(a, b);
    order(c, d);
    order(a, c);
    order(b, d);
    order(b, c);

    // The geometric mean of the two axes keeps ground sharp at grazing angles.
    float footprint = 0.25 * log2(max(dot(dFdx(s.uv), dFdx(s.uv)) * dot(dFdy(s.uv), dFdy(s.uv)), 1e-36));
    Splat first = sampleSplat(int(a.y), s.uv, footprint);
    Splat second = sampleSplat(int(b.y), s.uv, footprint);

    // Less the third weight, a splat has faded out before another takes its place. Heights then shift and sharpen the blend.
    float blend = (b.x - c.x) / max(a.x + b.x - 2.0 * c.x, 0.0001);
    blend += (second.mask.z - first.mask.z) * 4.0 * blend * (1.0 - blend);
    blend = clamp(0.5 + (blend - 0.5) / clamp(terrain_Transition, 0.001, 1.0), 0.0, 1.0);

    vec4 mask = mix(first.mask, second.mask, blend);
    s.color = mix(first.color, second.color, blend);
    s.metallic = mask.x;
    s.occlusion = mask.y;
    s.smoothness = 1.0 - mask.w;
    #ifdef TERRAIN_SPLAT_NORMAL_MAPS
    applyNormalMap(s, mix(first.normal, second.normal, blend) * 0.5 + 0.5, 1.0);
    #endif
}
