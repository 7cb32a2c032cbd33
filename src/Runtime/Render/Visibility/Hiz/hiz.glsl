// The Hi-Z pyramid stores nearness, 1 - depth: half floats are precise near 0, where the whole distance then lies.
// The farthest surface of an area is therefore its minimum.

float hizNearness(float depth) { return 1.0 - depth; }

// The texel of level 0: the farthest of all depth pixels that it touches. The depth texture can have any size.
float hizFromDepth(sampler2D depthMap, ivec2 texel, ivec2 pyramidSize)
{
    ivec2 depthSize = textureSize(depthMap, 0);
    ivec2 first = texel * depthSize / pyramidSize;
    ivec2 end = ((texel + 1) * depthSize + pyramidSize - 1) / pyramidSize;
    float farthest = 0.0;
    for (int y = first.y; y < end.y; y++)
        for (int x = first.x; x < end.x; x++)
            farthest = max(farthest, texelFetch(depthMap, ivec2(x, y), 0).r);

    // Neither rounding to a half float nor a 16-bit depth texture may bring an occluder nearer.
    const float HalfRounding = 1.0 / 1024.0, DepthRounding = 1.0 / 65535.0;
    return max(hizNearness(farthest) * (1.0 - HalfRounding) - DepthRounding, 0.0);
}
