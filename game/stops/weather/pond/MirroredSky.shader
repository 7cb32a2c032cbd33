// Stands in for the weather's sky in the pond's mirror, which a full-screen pass doesn't reach. Any real sky box is drawn over it.
shader "Court/MirroredSky"
queue background

property texture _Clouds = black
property color _ZenithColor = #6c9ce0
property float _Overcast = 0           // 1 under a closed grey cloud layer

common
#include "fog.glsl"
end

pass BaseOnly
    cull off
    depthtest off
    depthwrite off
    vertex
        out vec3 sky, cloud, direction;
        void main()
        {
            gl_Position = (viewProjection * vec4(position, 0.0)).xyww;
            direction = position;
            sky = mix(fogColor.rgb, _ZenithColor.rgb * dayNightTint(), smoothstep(0.0, 0.6, position.y));
            cloud = mix(fogColor.rgb, dayNightTint(), 0.6);
            vec3 grey = vec3(dot(fogColor.rgb, vec3(0.3, 0.5, 0.2)));
            sky = mix(sky, grey * 1.1, _Overcast);
            cloud = mix(cloud, grey * 1.5, _Overcast);
        }
    end
    fragment
        in vec3 sky, cloud, direction;
        layout(location = 0) out vec4 target;
        void main() { target = vec4(mix(sky, cloud, smoothstep(0.45, 0.75, texture(_Clouds, direction.xz * 0.25 / (abs(direction.y) + 0.15)).r)), 1.0); }
    end
