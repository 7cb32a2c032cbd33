// The sky, sun, moon, stars, clouds and lightning of the weather shader. At night the scene's light is the moon, with the sun opposite.
VARYING vec3 ray;
CONSTANT vec3 toLight, zenith, horizon, sunsetColor, glowColor, discColor, cloudLit, cloudShade;
CONSTANT vec4 shapeTransform, detailTransform;      // scale and offset of the cloud textures
CONSTANT vec4 cloudShape;                           // threshold, edge sharpness, weight of the detail, depth of the shading
CONSTANT vec4 layer;                                // curvature of the cloud layer, relief, sharpness of the sun's glow, shaft width
CONSTANT float overcast;                            // 1 closes the cloud layer
CONSTANT vec2 cloudLight;                           // the horizontal direction from which the clouds are lit
#ifdef ENABLE_NIGHT
CONSTANT vec3 stars;                                // scale and intensity
#endif
#ifdef ENABLE_RAIN_STORM
CONSTANT vec4 flashes[4];                           // direction times sharpness, and brightness
CONSTANT vec3 flashColor;
CONSTANT vec4 bolt;                                 // the horizontal direction, a seed and the brightness of the flash that strikes
#endif

#ifdef VERTEX

uniform float _SunScattered, _StarIntensity, _StormIntensity;
uniform vec4 _SkyColor, _CloudColor, _CloudBottomColor, _DayNightSunColor, _StormColor, _SunWorldPos, _SunParams, _StarScale;
uniform vec4 _CloudDrift;               // how far the shape (xy) and the detail (zw) have moved, in tiles
uniform vec4 _CloudUVScale;             // tiles per metre of the shape (xy), and the detail's multiple of that (zw)
uniform vec4 _CloudShapParams;          // weight of the detail, coverage bias, relief
uniform vec4 _CloudThicknessParams;     // edge sharpness, depth of the shading, thickness (0 clear, 2 overcast), coverage per thickness
uniform vec4 _CloudCameraParams, _CloudSphereCenter;
uniform vec4 _StormPosArray[4];
uniform float _StormBrightnessArray[4], _StormStrikeArray[4];

// The palette for a height of the sun: night, twilight, the golden hour, day.
vec3 byHeight(float height, vec3 night, vec3 twilight, vec3 golden, vec3 day)
{
    vec3 low = mix(night, twilight, smoothstep(-0.3, -0.02, height));
    return mix(mix(low, golden, smoothstep(-0.04, 0.16, height)), day, smoothstep(0.16, 0.55, height));
}

void setColors(float height)
{
    vec3 top = byHeight(height, vec3(0.002, 0.005, 0.022), vec3(0.02, 0.035, 0.14), vec3(0.05, 0.12, 0.36), vec3(0.05, 0.2, 0.66));
    vec3 rim = byHeight(height, vec3(0.016, 0.03, 0.075), vec3(0.24, 0.15, 0.26), vec3(0.56, 0.42, 0.46), vec3(0.5, 0.68, 0.9));
    vec3 lit = byHeight(height, vec3(0.06, 0.085, 0.16), vec3(0.75, 0.22, 0.18), vec3(1.1, 0.58, 0.3), vec3(1.02, 1.0, 0.97));
    vec3 shade = byHeight(height, vec3(0.006, 0.01, 0.028), vec3(0.06, 0.05, 0.12), vec3(0.2, 0.16, 0.28), vec3(0.42, 0.52, 0.7));
    vec3 grey = vec3(dot(rim, vec3(0.3, 0.5, 0.2))) + vec3(0.01, 0.015, 0.03);
    float clear = 1.0 - overcast;
    zenith = mix(top, grey, overcast) * _SkyColor.rgb;
    horizon = mix(rim, grey, overcast) * _SkyColor.rgb;
    cloudLit = mix(lit, grey * 1.4, overcast * 0.92) * _CloudColor.rgb;
    cloudShade = mix(shade, grey, overcast * 0.92) * _CloudBottomColor.rgb;
    sunsetColor = byHeight(height, vec3(0.0), vec3(0.8, 0.15, -0.05), vec3(0.7, 0.14, -0.22), vec3(0.0)) * clear;
#ifdef ENABLE_NIGHT
    float risen = smoothstep(0.0, 0.12, -height) * clear;
    glowColor = vec3(0.05, 0.075, 0.14) * risen;
    discColor = vec3(0.95, 0.97, 1.0) * risen;
    stars = vec3(_StarScale.xy, _StarIntensity * smoothstep(0.03, 0.25, -height) * clear);
#else
    glowColor = _DayNightSunColor.rgb / max(_DayNightSunColor.r, 1.0) * 0.7 * clear;
    discColor = vec3(3.0, 2.6, 1.8) * smoothstep(0.0, 0.03, height) * clear;
#endif
}

#ifdef ENABLE_RAIN_STORM
void setLightning(vec3 eye)
{
    flashColor = _StormColor.rgb * _StormIntensity;
    bolt = vec4(0.0, 1.0, 0.0, 0.0);
    for (int i = 0; i < 4; i++)
    {
        // Flashes are placed anywhere in the view, and lifted into the clouds here.
        vec3 offset = _StormPosArray[i].xyz - eye + vec3(0.0, 0.0, 0.001);
        vec3 towards = normalize(offset);
        float brightness = square(_StormBrightnessArray[i]);
        float glow = _StormStrikeArray[i] > 0.0 ? 1.0 : 0.06;
        float sharpness = 60.0 * length(offset) / max(_StormPosArray[i].w, 1.0);
        flashes[i] = vec4(normalize(vec3(towards.x, 0.25 + 0.5 * abs(towards.y), towards.z)) * sharpness, brightness * glow);
        if (_StormStrikeArray[i] > 1.0 && brightness > bolt.w)
            bolt = vec4(normalize(towards.xz), fract(_StormPosArray[i].w * 0.37), brightness);
    }
}
#endif

void main()
{
    fullscreenVertex();
    gl_Position.z = 1.0;
    vec3 eye;
    ray = viewRay(position.xy, eye);
    toLight = normalize(_SunWorldPos.xyz);
    float coverage = _CloudThicknessParams.z * _CloudThicknessParams.w + _CloudShapParams.y;
    overcast = smoothstep(0.55, 0.77, coverage);
    cloudLight = toLight.xz;
#ifdef ENABLE_NIGHT
    // Until the moon is high, the clouds are still lit by the sun.
    cloudLight *= 2.0 * smoothstep(0.0, 0.35, toLight.y) - 1.0;
    setColors(-abs(toLight.y));
#else
    setColors(toLight.y);
#endif
    vec2 tiles = _CloudUVScale.xy * _CloudCameraParams.w;
    shapeTransform = vec4(tiles, eye.xz * _CloudUVScale.xy + _CloudDrift.xy);
    detailTransform = vec4(tiles * _CloudUVScale.zw, eye.xz * _CloudUVScale.xy * _CloudUVScale.zw + _CloudDrift.zw);
    cloudShape = vec4(1.0 - coverage, 3.5 * _CloudThicknessParams.x, _CloudShapParams.x, _CloudThicknessParams.y * (1.0 - 0.3 * overcast));
    layer = vec4(2.0 * _CloudCameraParams.w / _CloudSphereCenter.w, _CloudShapParams.z * (1.0 - 0.5 * overcast), 150.0 / max(_SunScattered, 0.01), 8.0 * square(_SunParams.x / _SunParams.y));
#ifdef ENABLE_RAIN_STORM
    setLightning(eye);
#endif
}

#else

layout(location = 0) out vec4 target;

vec3 clearSky(vec3 d, float cosine)
{
    float height = max(d.y, 0.0);
    float haze = square(square(1.0 - height));
    vec3 color = mix(zenith, horizon, haze);
#ifdef ENABLE_NIGHT
    color += sunsetColor * haze * square(haze) * square(square(0.5 - 0.5 * cosine));
    color += textureLod(_StarTex, starCoordinates(d) * stars.xy, 0.0).rgb * stars.z * (1.0 - haze);
    float maria = textureLod(_CloudTex, (d - toLight).xy * 5.0 + 0.3, 0.0).r;
    return mix(color + glowColor * lobe(cosine, 150.0), discColor * (0.4 + 0.8 * maria), smoothstep(0.99952, 0.99957, cosine) * discColor.b);
#else
    color += sunsetColor * haze * square(haze) * square(square(0.5 + 0.5 * cosine));
    return color + glowColor * lobe(cosine, 4.0 * layer.z) + discColor * smoothstep(0.9996, 0.9999, cosine);
#endif
}

#ifdef ENABLE_RAIN_STORM
float flashGlow(vec3 d)
{
    float glow = 0.0;
    for (int i = 0; i < 4; i++)
        glow += flashes[i].w / (1.0 + length(flashes[i].xyz) - dot(d, flashes[i].xyz));
    return glow;
}

// A jagged channel from the clouds to the ground, with one fork.
float lightningBolt(vec3 d)
{
    float kinks = abs(fract(d.y * 23.0 + bolt.z) - 0.5) + 0.5 * abs(fract(d.y * 61.0) - 0.5);
    float across = d.x * bolt.y - d.z * bolt.x + 0.011 * kinks;
    float jag = textureLod(_CloudNoise, vec2(bolt.z, d.y * 0.7), 0.0).r - 0.5;
    float fromTrunk = abs(across + 0.1 * jag + (bolt.z - 0.5) * 0.3 * (d.y - 0.3));
    float fromFork = abs(across + (0.1 - 1.1 * (0.3 - d.y)) * jag + (bolt.z - 1.7) * 0.3 * (d.y - 0.3));
    float channel = 1.0 / (1.0 + square(fromTrunk * 900.0)) + 0.08 / (1.0 + fromTrunk * 120.0);
    channel += 0.5 * step(d.y, 0.3) * smoothstep(0.1, 0.25, d.y) / (1.0 + square(fromFork * 1300.0));
    return 3.0 * channel * smoothstep(0.43, 0.32, d.y) * step(0.0, dot(d.xz, bolt.xy)) * smoothstep(0.35, 0.7, bolt.w);
}
#endif

void main()
{
    vec3 d = normalize(ray);
    float cosine = dot(d, toLight);
    vec3 color = clearSky(d, cosine);

    // Where the ray meets a layer that curves down to the horizon, in multiples of its height.
    float height = max(d.y, 0.0);
    vec2 plane = d.xz * 2.0 / (height + sqrt(height * height + layer.x));
    vec2 shapeUv = plane * shapeTransform.xy + shapeTransform.zw;
    vec2 detailUv = plane * detailTransform.xy + detailTransform.zw;
    float density = textureLod(_CloudTex, shapeUv, 0.0).r + (textureLod(_CloudNoise, detailUv, 0.0).r - 0.5) * cloudShape.z - cloudShape.x;
    vec2 slope = textureLod(_CloudNormal1, shapeUv, 0.0).xy - 0.5 + (textureLod(_CloudNormal2, detailUv, 0.0).xy - 0.5) * 0.45;
    float opacity = max(smoothstep(0.0, 1.0, density * cloudShape.y), overcast) * smoothstep(0.0, 0.12, height);

    // Thick cores are dark; flanks that face the light or the zenith are bright, and so are thin edges in front of the light.
    float facing = dot(slope, cloudLight - d.xz * (0.4 + 0.8 * toLight.y)) * layer.y;
    float depth = 0.5 * (density + sqrt(density * density + 0.06 * overcast));
    float light = clamp(0.88 - depth * cloudShape.w + facing, 0.0, 1.0);
    vec3 cloud = mix(cloudShade, cloudLit, light * light * (3.0 - 2.0 * light)) + glowColor * lobe(cosine, layer.z) * light;
#ifdef ENABLE_RAIN_STORM
    vec3 flash = flashColor * flashGlow(d);
    cloud += flash * (0.08 + 0.5 * light * light);
    color += flash * 0.2;
#endif
    color = mix(color, mix(cloud, color, 0.6 * square(square(square(1.0 - height)))), opacity);
#ifdef ENABLE_RAIN_STORM
    color += flashColor * lightningBolt(d);
#endif

    float dither = (pixelNoise(gl_FragCoord.xy) - 0.5) / 255.0;
    target = vec4(square(lobe(cosine, layer.w)) * (1.0 - 0.85 * opacity), max(sqrt(max(color, 0.0)) + dither, 1.0 / 255.0));
}

#endif
