// The sun's disc and halo. They depend on the view direction alone; the sphere, which may enclose the camera, only covers their pixels.
shader "Brennik/SunDisc"

property float _DiscRadius = 0.025     // radians
property float _HaloRadius = 0.2

common
#include "scene.glsl"
end

pass Disc
    cull front
    depthtest off
    depthwrite off
    blend one one zero one
    vertex
        uniform vec4 _ClimoraSunColor, _ClimoraSunTintColor;
        out vec3 ray;
        flat out vec3 radiance;
        void main()
        {
            // On the far plane, so that a sun beyond it isn't clipped.
            gl_Position = clipPosition();
            gl_Position.z = gl_Position.w * 0.99999;
            ray = toWorld(position) - viewPosition();
            radiance = pow(_ClimoraSunColor.rgb * _ClimoraSunTintColor.rgb, vec3(2.2)) * _ClimoraSunColor.w * _ClimoraSunTintColor.a;
        }
    end
    fragment
        uniform sampler2D _CameraDepthTexture;
        uniform vec4 _ClimoraSunDirectionDown;
        in vec3 ray;
        flat in vec3 radiance;
        layout(location = 0) out vec4 target;
        void main()
        {
            float angle = length(normalize(ray) + _ClimoraSunDirectionDown.xyz);
            float disc = 1.0 - smoothstep(0.8 * _DiscRadius, _DiscRadius, angle);
            float halo = max(1.0 - angle / _HaloRadius, 0.0);
            float isSky = step(1.0, textureLod(_CameraDepthTexture, gl_FragCoord.xy / viewRange.zw, 0.0).r);
            target = vec4(radiance * (4.0 * disc + 0.6 * halo * halo * halo) * isSky, 0.0);
        }
    end
