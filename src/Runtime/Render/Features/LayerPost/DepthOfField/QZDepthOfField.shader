// Depth of field of the layer post stack. The renderer addresses the passes by index.
shader "QZ/DepthOfField"
property float _Distance = 10
property float _LensCoeff = 0
property float _MaxCoC = 0.01
property float _RcpAspect = 1

common
#include "bokeh.glsl"

#ifdef FRAGMENT
uniform sampler2D _CameraDepthTexture;
uniform sampler2D _CoCTex;
uniform sampler2D _DepthOfFieldTex;
#endif
end

pass CoCCalculation
    fullscreen
    fragment
        void main() { target = vec4(encodeCoC(eyeDepth(tap(_CameraDepthTexture, uv).r), _Distance, _LensCoeff, _MaxCoC)); }
    end

// Mixes the CoC with an earlier one in _MainTex.
pass CoCTemporalFilter
    fullscreen
    fragment
        void main() { target = mix(tap(_CoCTex, uv), tap(_MainTex, uv), 0.85); }
    end

pass DownsampleAndPrefilter
    fullscreen
    fragment
        void main() { target = bokehPrefilter(_CoCTex); }
    end

pass BokehSmallKernel
    fullscreen
    fragment
        void main() { target = bokehGather(SMALL_KERNEL_TAPS, _MaxCoC, _RcpAspect); }
    end

pass BokehMediumKernel
    fullscreen
    fragment
        void main() { target = bokehGather(MEDIUM_KERNEL_TAPS, _MaxCoC, _RcpAspect); }
    end

pass BokehLargeKernel
    fullscreen
    fragment
        void main() { target = bokehGather(LARGE_KERNEL_TAPS, _MaxCoC, _RcpAspect); }
    end

pass BokehVeryLargeKernel
    fullscreen
    fragment
        void main() { target = bokehGather(VERY_LARGE_KERNEL_TAPS, _MaxCoC, _RcpAspect); }
    end

pass PostFilter
    fullscreen
    fragment
        void main() { target = boxBlur(_MainTex, uv, 0.5 * texelSize(_MainTex)); }
    end

pass Combine
    fullscreen
    fragment
        void main() { target = bokehCombine(_DepthOfFieldTex, _CoCTex, _MaxCoC); }
    end

// Red in front of the focus, blue behind it.
pass DebugOverlay
    fullscreen
    fragment
        void main()
        {
            float coc = decodeCoC(tap(_CoCTex, uv).r, 1.0);
            target = vec4(luminance(tap(_MainTex, uv).rgb) + saturate(vec3(-coc, 0.0, coc)), 1.0);
        }
    end
