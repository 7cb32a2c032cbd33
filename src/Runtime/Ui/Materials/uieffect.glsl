// The steps that the effects of UI graphics add to a fragment's colour, for all shaders that graphics may be drawn with.

#ifndef VERTEX

// Mode 0 blends, 1 adds, 2 screens; the layer's alpha is its weight.
vec3 mixLayer(vec3 base, vec4 layer, int mode)
{
    if (mode != 1 && mode != 2)
        return mix(base, layer.rgb, layer.a);
    vec3 light = layer.rgb * layer.a;
    vec3 lit = mode == 1 ? base + light : 1.0 - (1.0 - base) * (1.0 - light);
    // Blending clamps colours before it multiplies them by alpha, except premultiplied ones. Their own light may be brighter than white.
    return mix(lit, max(base, min(lit, 1.0)), uiPremultiplied());
}

#ifdef UIEFFECT_INNER_BEVEL
// The slope is the alpha on the light's side less that on the other one: an edge faces the light where the shape ends towards it.
vec3 addInnerBevel(vec3 base, float slope)
{
    base = mixLayer(base, vec4(_HighlightColor.rgb, _HighlightColor.a * max(slope, 0.0)), _HighlightColorMode);
    return mixLayer(base, vec4(_ShadowColor.rgb, _ShadowColor.a * max(-slope, 0.0)), _ShadowColorMode);
}
#endif

vec3 addGrayscale(vec3 base)
{
#if defined(UIEFFECT_GRAYSCALE)
    return vec3(luminance(base));
#elif defined(UIEFFECT_GRAYSCALE_LERP)
    return mix(vec3(luminance(base)), base, _GrayLerp);
#else
    return base;
#endif
}

#endif
