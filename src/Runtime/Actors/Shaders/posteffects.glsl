// The post-effect stage and the rim light of role and effect shaders, which declare the properties that it reads.
#pragma keywords ENABLE_POST_EFFECT ENABLE_RIM

#ifdef FRAGMENT

// The bits of _PostEffectType.
const int HD_TEXTURE = 1;
const int GRAY = 2;
const int MULTI_COLOR = 4;
const int DISSOLVE = 8;
const int SPECIAL_GRAY = 16;
const int RIM = 32;
const int CLIP_RECT = 64;
const int CLOTH_CLIP = 128;
const int CLOTH_CLIP_REVERSED = 256;
const int GRAY_DISSOLVE = 512;

// In units of the dissolve texture's values.
const float DISSOLVE_EDGE_WIDTH = 0.07;

bool hasPostEffect(int bits)
{
#ifdef ENABLE_POST_EFFECT
    return (_PostEffectType & bits) != 0;
#else
    return false;
#endif
}

vec4 sampleMainTexture(vec2 uv)
{
#ifdef ENABLE_POST_EFFECT
    return texture(_MainTex, uv, hasPostEffect(HD_TEXTURE) ? -1.0 : 0.0);
#else
    return texture(_MainTex, uv);
#endif
}

// The dissolve pattern or the cloth mask.
float postEffectMask(Surface s)
{
    return texture(_PostEffectTex, s.uv * _PostEffectTex_ST.xy + _PostEffectTex_ST.zw).r;
}

// Discards what is dissolved or clipped. Depth and shadow passes must discard the same, so describeSurface calls this.
void clipPostEffects(Surface s)
{
#ifdef ENABLE_POST_EFFECT
    float mask = postEffectMask(s);
    bool isDissolved = hasPostEffect(DISSOLVE | GRAY_DISSOLVE) && (mask < _PostEffectParam.x || _PostEffectParam.x >= 1.0);
    if (isDissolved || hasPostEffect(mask > 0.5 ? CLOTH_CLIP : CLOTH_CLIP_REVERSED))
        discard;
#ifndef PASS_SHADOW
    bool isOutside = any(lessThan(gl_FragCoord.xy, _ClipRect.xy)) || any(greaterThan(gl_FragCoord.xy, _ClipRect.zw));
    if (hasPostEffect(CLIP_RECT) && isOutside)
        discard;
#endif
#endif
}

// The hit blink and the frozen look each have an intensity and a power, and share the colour.
vec3 rimLight(Surface s)
{
    float edge = max(1.0 - abs(dot(s.normal, s.view)), 0.0001);
    return _RimBingDongColor.rgb * (_RimIntensity * pow(edge, _RimFresnel) + _RimBingDongIntensity * pow(edge, _RimBingDongFresnel));
}

vec3 applyPostEffects(Surface s, vec3 color)
{
#ifdef ENABLE_POST_EFFECT
    float gray = dot(color, vec3(0.2126, 0.7152, 0.0722));
    // Scripts pass sRGB colours, as plain vectors.
    vec3 tint = pow(max(_PostEffectParam.rgb, 0.0), vec3(2.2));
    if (hasPostEffect(GRAY))
        color = gray * (_PostEffectParam == vec4(0.0) ? vec3(1.0) : tint);
    if (hasPostEffect(MULTI_COLOR))
        color *= tint;
    if (hasPostEffect(SPECIAL_GRAY))
        color = gray * _PostEffectParam.rgb;
    if (hasPostEffect(GRAY_DISSOLVE))
        color = vec3(gray);

    // The edge grows from nothing, so that a dissolve at 0 looks like the plain model.
    float width = clamp(_PostEffectParam.x, 0.00001, DISSOLVE_EDGE_WIDTH);
    float glow = 1.0 - clamp((postEffectMask(s) - _PostEffectParam.x) / width, 0.0, 1.0);
    if (hasPostEffect(DISSOLVE | GRAY_DISSOLVE) && _PostEffectParam.x > 0.0)
        color = mix(color, hasPostEffect(DISSOLVE) ? vec3(4.0, 1.1, 0.15) : vec3(1.2), glow * glow);
#endif
#if defined(ENABLE_RIM)
    color += rimLight(s);
#elif defined(ENABLE_POST_EFFECT)
    color += hasPostEffect(RIM) ? rimLight(s) : vec3(0.0);
#endif
    return color;
}

#endif
