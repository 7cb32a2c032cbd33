// Screen-space shadows of the main light: resolved over the frame directly, or through a low-resolution mask.
shader "SrpEngine/ScreenShadow"
property texture _MainTex = white

common
#include "scene.glsl"
#ifdef VERTEX
out vec2 uv;
flat out mat4 clipToOrigin;     // gives positions relative to viewOriginPoint, which stay precise far from the world's origin
void fullscreenVertex()
{
    mat4 cameraToOrigin = inverseView;
    cameraToOrigin[3].xyz -= viewOriginPoint.xyz;
    clipToOrigin = cameraToOrigin * inverseProjection;
    gl_Position = vec4(position.xy, 0.0, 1.0);
    uv = position.xy * 0.5 + 0.5;
}
#else
#include "shadows.glsl"
#include "fogopacity.glsl"
in vec2 uv;
flat in mat4 clipToOrigin;
uniform sampler2D _CameraDepthTexture;

// The shadow attenuation of the surface at a screen position: 1 where it is lit or hidden by fog, and for the sky.
float shadowAttenuationAt(vec2 screenUv)
{
    // Reconstruct the position at the depth texel's centre, or slopes would shadow themselves.
    ivec2 size = textureSize(_CameraDepthTexture, 0);
    ivec2 texel = min(ivec2(screenUv * vec2(size)), size - 1);
    float depth = texelFetch(_CameraDepthTexture, texel, 0).r;
    if (depth >= 1.0)
        return 1.0;
    screenUv = (vec2(texel) + 0.5) / vec2(size);
    vec4 point = clipToOrigin * vec4(vec3(screenUv, depth) * 2.0 - 1.0, 1.0);
    vec3 world = point.xyz / point.w + viewOriginPoint.xyz;
#ifdef _MAIN_LIGHT_SHADOWS_CASCADE
    float light = sampleShadowMap(world, shadowCascade(world));
#else
    float light = sampleShadowMap(world, 0);
#endif
    return mix(1.0, light, fogTransmittance(world));
}
#endif
end

pass Resolve
    cull off
    depthtest off
    depthwrite off
    keywords _SCREEN_SOFT_SHADOW
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        uniform sampler2D _SoftShadowMaskTex;
        uniform vec4 _ScreenShadowColor;
        uniform float _ScreenShadowIntensity;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 scene = texture(_MainTex, uv);
        #ifdef _SCREEN_SOFT_SHADOW
            float light = texture(_SoftShadowMaskTex, uv).r;
        #else
            float light = shadowAttenuationAt(uv);
        #endif
            target = vec4(mix(scene.rgb, scene.rgb * _ScreenShadowColor.rgb, (1.0 - light) * _ScreenShadowIntensity), scene.a);
        }
    end

pass Mask
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = vec4(shadowAttenuationAt(uv)); }
    end

pass Blur
    cull off
    depthtest off
    depthwrite off
    vertex
        void main() { fullscreenVertex(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main()
        {
            vec2 texel = 1.0 / vec2(textureSize(_MainTex, 0));
            float light = 0.0;
            for (int y = -1; y <= 1; y++)
                for (int x = -1; x <= 1; x++)
                    light += texture(_MainTex, uv + vec2(x, y) * texel).r;
            target = vec4(light / 9.0);
        }
    end
