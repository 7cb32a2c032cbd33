// Visualises the depth buffer over the whole screen: near is warm and light, far is dark and blue.
shader "Court/DepthView"
queue overlay

common
#include "scene.glsl"
end

pass DefaultUnlit
    cull off
    depthtest always
    depthwrite off
    vertex
        out vec2 uv;
        void main()
        {
            objectId = objectIndex;
            uv = uv0.xy;
            gl_Position = vec4(uv0.xy * 2.0 - 1.0, 0.0, 1.0);
        }
    end
    fragment
        uniform sampler2D _CameraDepthTexture;
        in vec2 uv;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 viewSpace = inverseProjection * vec4(vec3(uv, texture(_CameraDepthTexture, uv).r) * 2.0 - 1.0, 1.0);
            float depth = log(1.0 - viewSpace.z / viewSpace.w) / log(1.0 + viewRange.y);
            vec3 colour = mix(vec3(1.0, 0.78, 0.45), vec3(0.5, 0.12, 0.2), smoothstep(0.2, 0.55, depth));
            target = vec4(mix(colour, vec3(0.02, 0.03, 0.12), smoothstep(0.5, 0.95, depth)), 1.0);
        }
    end
