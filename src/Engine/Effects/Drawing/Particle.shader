// Unlit particles and trails. Premultiplied alpha lets one blend state cover everything from alpha-blended to additive.
shader "Brennik/Particle"
queue transparent

property texture _MainTex = white
property color _TintColor = #ffffff
property float _Strength = 1
property float _Additive = 0
property float _SoftDistance = 0.5
property float _AlphaMultiplier = 1
property int _PostEffectType = 0    // under ENABLE_POST_EFFECT, the bit 64 clips to _ClipRect, in screen pixels
property vector _ClipRect = 0 0 0 0
property float _ZTest = 4
property float _Stencil = 0
property float _StencilComp = 8
property float _StencilOp = 0
property float _StencilReadMask = 255
property float _StencilWriteMask = 255
property float _ColorMask = 15

common
#include "fog.glsl"
#if defined(SOFT_PARTICLES) && !defined(PASS_BASE_ONLY)
#define FADES_IN_DEPTH      // mirrors have no depth texture
#endif
#if defined(ENABLE_UI_CLIP) || defined(ENABLE_CLIP_RECT_OLD_FENNIX)
#define CLIPPED_IN_CANVAS
#include "uiclip.glsl"
#endif
end

pass DefaultUnlit
    cull off
    blend one oneminussourcealpha one oneminussourcealpha
    depthwrite off
    depthtest _ZTest
    stencil reference _Stencil test _StencilComp pass _StencilOp read _StencilReadMask write _StencilWriteMask
    colormask _ColorMask
    keywords SOFT_DOT SOFT_BAND SOFT_PARTICLES ENABLE_POST_EFFECT ENABLE_UI_CLIP ENABLE_CLIP_RECT_OLD_FENNIX
    vertex
        out vec2 uv;
        out vec4 tint;
        out vec3 fogGlow;
        out float viewDepth;
        #ifdef ENABLE_SCENE_GRADIENT
        out vec4 ring;      // the factor of the colour, and how grey it is
        #endif
        #ifdef FADES_IN_DEPTH
        // z and w in view space of the pixel in the middle of the depth range, and of a step in depth
        out vec2 unprojected;
        flat out vec2 unprojectedDepth;
        #endif
        void main()
        {
            gl_Position = clipPosition();
            #ifdef CLIPPED_IN_CANVAS
            outputClipRect(position.xy);
            #endif
            vec3 worldPosition = toWorld(position);
            uv = uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
            viewDepth = -(view * vec4(worldPosition, 1.0)).z;
            #ifdef FADES_IN_DEPTH
            unprojected = (inverseProjection * vec4(gl_Position.xy, 0.0, gl_Position.w)).zw;
            unprojectedDepth = inverseProjection[2].zw;
            #endif

            // Fog is linear in the colour, so it splits into a factor and an offset. Additive light only gets the factor.
            vec3 fogOffset = applyFog(vec3(0.0), worldPosition);
            vec3 transmittance = applyFog(vec3(1.0), worldPosition) - fogOffset;
            #ifdef ENABLE_SCENE_GRADIENT
            ring = vec4(transmittance, distance(worldPosition, _SceneGradCenter.xyz) < _SceneGradRangeData.x ? _SceneGradRangeData.w : 0.0);
            transmittance = vec3(1.0);
            #endif
            tint = color * _TintColor * vec4(transmittance * _Strength, _AlphaMultiplier);
            fogGlow = fogOffset * (1.0 - _Additive);
        }
    end
    fragment
        in vec2 uv;
        in vec4 tint;
        in vec3 fogGlow;
        in float viewDepth;
        #ifdef ENABLE_SCENE_GRADIENT
        in vec4 ring;
        #endif
        layout(location = 0) out vec4 target;
        #ifdef FADES_IN_DEPTH
        in vec2 unprojected;
        flat in vec2 unprojectedDepth;
        uniform sampler2D _CameraDepthTexture;
        #endif
        void main()
        {
            #ifdef ENABLE_POST_EFFECT
            const int CLIP_RECT = 64;
            if ((_PostEffectType & CLIP_RECT) != 0 && gl_FragCoord.xy != clamp(gl_FragCoord.xy, _ClipRect.xy, _ClipRect.zw))
                discard;
            #endif
            vec4 texel = texture(_MainTex, uv) * tint;
            #ifdef ENABLE_SCENE_GRADIENT
            texel.rgb = mix(texel.rgb, vec3(dot(texel.rgb, vec3(0.2126, 0.7152, 0.0722))), ring.a) * ring.rgb;
            #endif
            vec2 fromCentre = uv * 2.0 - 1.0;
            #if defined(SOFT_DOT)
            float falloff = max(1.0 - dot(fromCentre, fromCentre), 0.0);
            texel.a *= falloff * falloff * falloff;
            #elif defined(SOFT_BAND)
            float falloff = max(1.0 - fromCentre.y * fromCentre.y, 0.0);
            texel.a *= falloff * falloff;
            #endif
            #ifdef FADES_IN_DEPTH
            float depth = texture(_CameraDepthTexture, gl_FragCoord.xy / viewRange.zw).r;
            vec2 behind = unprojected * gl_FragCoord.w + unprojectedDepth * (depth * 2.0 - 1.0);
            // A mirror's oblique projection doesn't put the largest depth, that of the sky, at the far plane.
            texel.a *= depth >= 1.0 ? 1.0 : clamp((-behind.x / behind.y - viewDepth) / _SoftDistance, 0.0, 1.0);
            #endif
            #ifdef CLIPPED_IN_CANVAS
            texel.a *= clipRectCoverage();
            #endif
            target = vec4((texel.rgb + fogGlow) * texel.a, texel.a * (1.0 - _Additive));
        }
    end
