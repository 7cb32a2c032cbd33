// The steps of a gather-based bokeh blur. A circle of confusion (CoC) is a signed radius in image heights, negative in front of the
// focus; textures hold it scaled to 0..1 by the largest radius.
#include "post.glsl"

#ifdef FRAGMENT
const int SMALL_KERNEL_TAPS = 12;
const int MEDIUM_KERNEL_TAPS = 22;
const int LARGE_KERNEL_TAPS = 42;
const int VERY_LARGE_KERNEL_TAPS = 70;

float encodeCoC(float distance, float focus, float lensCoefficient, float maxRadius)
{
    return saturate((distance - focus) * lensCoefficient / (max(distance, 1e-4) * maxRadius) * 0.5 + 0.5);
}

float decodeCoC(float encoded, float maxRadius) { return (encoded * 2.0 - 1.0) * maxRadius; }

// The half-size colour, with the CoC in alpha.
vec4 bokehPrefilter(sampler2D cocTexture) { return vec4(tap(_MainTex, uv).rgb, tap(cocTexture, uv).r); }

// Gathers over a golden-angle spiral. Alpha is how much the blurred foreground covers the pixel.
vec4 bokehGather(const int taps, float maxRadius, float inverseAspect)
{
    float texel = texelSize(_MainTex).y;
    vec4 center = tap(_MainTex, uv);
    float centerCoC = decodeCoC(center.a, maxRadius);
    vec4 far = vec4(center.rgb, 1.0);
    vec4 near = vec4(0.0);
    vec2 direction = vec2(1.0, 0.0);
    for (int i = 0; i < taps; i++)
    {
        float radius = maxRadius * sqrt((float(i) + 0.5) / float(taps));
        vec4 neighbor = tap(_MainTex, uv + direction * radius * vec2(inverseAspect, 1.0));
        float coc = decodeCoC(neighbor.a, maxRadius);
        // The background can't spread over something sharper; the foreground spreads over everything.
        far += vec4(neighbor.rgb, 1.0) * saturate((min(coc, centerCoC) - radius) / texel + 1.0);
        near += vec4(neighbor.rgb, 1.0) * saturate((-coc - radius) / texel + 1.0) * step(texel * 0.5, -coc);
        direction = GOLDEN_TURN * direction;
    }
    float coverage = saturate(near.a * 3.0 / float(taps));
    return vec4(mix(far.rgb / far.a, near.rgb / max(near.a, 1e-4), coverage), coverage);
}

vec4 bokehCombine(sampler2D blurTexture, sampler2D cocTexture, float maxRadius)
{
    vec4 sharp = tap(_MainTex, uv);
    vec4 blurred = tap(blurTexture, uv);
    float radiusInPixels = abs(decodeCoC(tap(cocTexture, uv).r, maxRadius)) * viewRange.w;
    return vec4(mix(sharp.rgb, blurred.rgb, max(smoothstep(0.7, 2.0, radiusInPixels), blurred.a)), sharp.a);
}
#endif
