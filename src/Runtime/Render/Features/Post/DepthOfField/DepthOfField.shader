// Depth of field of the volume post stack: five passes for the Gaussian mode, then those of the bokeh mode.
shader "SrpEngine/Post/DepthOfField"
property vector _CoCParams      // start and end of the band, blur radius
property vector _NewCoCParams   // focus distance, lens coefficient, largest radius, 1 / aspect

common
#include "bokeh.glsl"

#ifdef FRAGMENT
uniform sampler2D _CameraDepthTexture2;
uniform sampler2D _FullCoCTexture;
uniform sampler2D _HalfCoCTexture;
uniform sampler2D _BlurTexture;

// A Gaussian in evenly spaced taps, without the middle one.
const float EVEN_WEIGHTS[3] = float[](0.21675, 0.11129, 0.03661);

float sceneDistance() { return eyeDepth(tap(_CameraDepthTexture2, uv).r); }

// The prefiltered colours are multiplied by their CoC, with the CoC in alpha, so that a sharp foreground doesn't bleed into the blur
// behind it. The taps stay so close together that no grid shows.
vec4 blurByCoC(vec2 axis)
{
    vec4 middle = tap(_MainTex, uv);
    vec2 stride = axis * texelSize(_MainTex) * middle.a * _CoCParams.z * 1.75;
    vec4 sum = middle * 0.2707;
    for (int i = 1; i <= 3; i++)
        sum += (tap(_MainTex, uv + stride * float(i)) + tap(_MainTex, uv - stride * float(i))) * EVEN_WEIGHTS[i - 1];
    return sum;
}

vec4 gather(const int taps) { return bokehGather(taps, _NewCoCParams.z, _NewCoCParams.w); }
#endif
end

pass CoCCalculation
    fullscreen
    fragment
        void main() { target = vec4(saturate((sceneDistance() - _CoCParams.x) / max(_CoCParams.y - _CoCParams.x, 1e-4))); }
    end

pass FragPrefilter
    fullscreen
    fragment
        void main()
        {
            float amount = tap(_HalfCoCTexture, uv).r + 1e-3;
            // So wide that a single bright pixel can't fall between the taps of the blur.
            target = vec4(boxBlur(_MainTex, uv, texelSize(_MainTex)).rgb * amount, amount);
        }
    end

pass FragBlurH
    fullscreen
    fragment
        void main() { target = blurByCoC(vec2(1.0, 0.0)); }
    end

pass FragBlurV
    fullscreen
    fragment
        void main() { target = blurByCoC(vec2(0.0, 1.0)); }
    end

pass FragComposite
    fullscreen
    fragment
        void main()
        {
            target = nearestTap(_MainTex, uv);
            vec4 blurred = tap(_BlurTexture, uv);
            target.rgb = mix(target.rgb, blurred.rgb / blurred.a, smoothstep(0.0, 0.5, nearestTap(_FullCoCTexture, uv).r));
        }
    end

pass FragCoCNew
    fullscreen
    fragment
        void main() { target = vec4(encodeCoC(sceneDistance(), _NewCoCParams.x, _NewCoCParams.y, _NewCoCParams.z)); }
    end

pass FragPrefilterNew
    fullscreen
    fragment
        void main() { target = bokehPrefilter(_FullCoCTexture); }
    end

pass FragCombineNew
    fullscreen
    fragment
        void main() { target = bokehCombine(_BlurTexture, _FullCoCTexture, _NewCoCParams.z); }
    end

pass BokehSmallKernel
    fullscreen
    fragment
        void main() { target = gather(SMALL_KERNEL_TAPS); }
    end

pass BokehMediumKernel
    fullscreen
    fragment
        void main() { target = gather(MEDIUM_KERNEL_TAPS); }
    end

pass BokehLargeKernel
    fullscreen
    fragment
        void main() { target = gather(LARGE_KERNEL_TAPS); }
    end

pass BokehVeryLargeKernel
    fullscreen
    fragment
        void main() { target = gather(VERY_LARGE_KERNEL_TAPS); }
    end

pass PostFilter
    fullscreen
    fragment
        void main() { target = boxBlur(_MainTex, uv, 0.5 * texelSize(_MainTex)); }
    end

pass AfterAOBlur
    fullscreen
    fragment
        uniform vec4 _Offsets;
        void main() { target = gaussianBlur(_MainTex, uv, _Offsets.xy); }
    end
