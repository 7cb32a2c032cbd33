/*
 * Brings OpenGL's culling, blending, depth, stencil and colour mask in line with the state for the
 * next draw. Apply compares that state with the cached one and returns if nothing differs;
 * otherwise its helpers turn the byte codes into OpenGL values and set them. The cache holds only
 * while other code leaves these settings alone, so EnableAllWrites, which changes the masks
 * directly, marks it as unknown. Depth clamping and the depth range are outside the cache and stay
 * as last set.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Applies render states to OpenGL, skipping calls that would change nothing.</summary>
internal static class RenderStates
{
    /// <summary>
    /// The state last applied; it means nothing while isKnown is false.
    /// </summary>
    private static RenderState current;
    private static bool isKnown;
    private static bool currentInverted;

    /// <summary>Swaps front and back faces, for mirrored views and objects.</summary>
    public static bool InvertCulling { get; set; }

    public static void Apply(in RenderState next)
    {
        // InvertCulling isn't part of RenderState and its setter calls no OpenGL, so a change to
        // it must be caught here and takes effect with the next Apply.
        if (isKnown && next == current && currentInverted == InvertCulling)
            return;
        var gl = GraphicsDevice.Gl;
        ApplyCulling(gl, next.Cull);
        ApplyBlending(gl, next);
        ApplyDepth(gl, next);
        ApplyStencil(gl, next);
        // Bits 8, 4, 2 and 1 stand for red, green, blue and alpha: 15 writes all four, 14 leaves
        // alpha as it is.
        if (!isKnown || next.ColorMask != current.ColorMask)
            gl.ColorMask((next.ColorMask & 8) != 0, (next.ColorMask & 4) != 0, (next.ColorMask & 2) != 0, (next.ColorMask & 1) != 0);
        // Stored only now, because the steps above still compare with the previous state.
        current = next;
        isKnown = true;
    }

    /// <summary>Switches depth clamping, which flattens geometry onto the near plane instead of clipping it (shadow pancaking).</summary>
    public static void ClampDepth(bool clamp) => SetEnabled(GraphicsDevice.Gl, EnableCap.DepthClamp, clamp);

    /// <summary>Gives all that is drawn the depth of the far plane.</summary>
    public static void DrawOnFarPlane(bool isFar) => GraphicsDevice.Gl.DepthRange(isFar ? 1f : 0f, 1f);

    /// <summary>Enables all colour, depth and stencil writes, since the write masks also apply to clears.</summary>
    public static void EnableAllWrites()
    {
        GraphicsDevice.Gl.ColorMask(true, true, true, true);
        GraphicsDevice.Gl.DepthMask(true);
        GraphicsDevice.Gl.StencilMask(0xff);
        // Otherwise an Apply with the cached state would return early and leave its masks unset.
        isKnown = false;
    }

    private static void ApplyCulling(GL gl, byte cull)
    {
        if (!isKnown || currentInverted != InvertCulling)
        {
            // Front faces are wound clockwise.
            gl.FrontFace(InvertCulling ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
            currentInverted = InvertCulling;
        }
        if (isKnown && cull == current.Cull)
            return;
        // 0 draws both faces, 1 culls front faces and other values cull back faces.
        SetEnabled(gl, EnableCap.CullFace, cull != 0);
        if (cull != 0)
            gl.CullFace(cull == 1 ? TriangleFace.Front : TriangleFace.Back);
    }

    private static void ApplyBlending(GL gl, in RenderState next)
    {
        // Factors 1 and 0 give source × 1 + target × 0, which is the source itself, so blending
        // can be off.
        var blends = next.SourceBlend != 1 || next.DestinationBlend != 0 || next.SourceAlphaBlend != 1 || next.DestinationAlphaBlend != 0;
        SetEnabled(gl, EnableCap.Blend, blends);
        if (blends)
            gl.BlendFuncSeparate(Factor(next.SourceBlend), Factor(next.DestinationBlend), Factor(next.SourceAlphaBlend), Factor(next.DestinationAlphaBlend));
    }

    private static void ApplyDepth(GL gl, in RenderState next)
    {
        // Without the test OpenGL doesn't write depth either, so "off" becomes "always".
        gl.Enable(EnableCap.DepthTest);
        // The cast works because both enums carry OpenGL's own constants; code 4, for example,
        // becomes Lequal.
        gl.DepthFunc(next.DepthTest == 0 ? DepthFunction.Always : (DepthFunction)Comparison(next.DepthTest));
        gl.DepthMask(next.DepthWrite != 0);
        var hasBias = next.DepthSlope != 0f || next.DepthOffset != 0f;
        SetEnabled(gl, EnableCap.PolygonOffsetFill, hasBias);
        if (hasBias)
            gl.PolygonOffset(next.DepthSlope, next.DepthOffset);
    }

    private static void ApplyStencil(GL gl, in RenderState next)
    {
        // Tests 0 and 8 let everything pass, so with operation 0 (keep) the stencil has no effect.
        // Test 8 with operation 2 still needs it enabled, to write the reference.
        var usesStencil = next.StencilTest is not (0 or 8) || next.StencilPass != 0;
        SetEnabled(gl, EnableCap.StencilTest, usesStencil);
        if (!usesStencil)
            return;
        gl.StencilFunc((StencilFunction)Comparison(next.StencilTest), next.StencilReference, next.StencilRead);
        // The stencil changes only where both the stencil and the depth test pass; the two failure
        // cases keep it.
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, next.StencilPass switch
        {
            1 => StencilOp.Zero,
            2 => StencilOp.Replace,
            3 => StencilOp.Incr,
            4 => StencilOp.Decr,
            5 => StencilOp.Invert,
            6 => StencilOp.IncrWrap,
            7 => StencilOp.DecrWrap,
            _ => StencilOp.Keep,
        });
        // A state without stencil returns before this and leaves the old mask, which clears still
        // obey until EnableAllWrites resets it.
        gl.StencilMask(next.StencilWrite);
    }

    private static void SetEnabled(GL gl, EnableCap capability, bool on)
    {
        if (on)
            gl.Enable(capability);
        else
            gl.Disable(capability);
    }

    /// <summary>
    /// Codes outside 1 to 7, among them 0 and 8, compare as Always.
    /// </summary>
    private static GLEnum Comparison(byte code) => code switch
    {
        1 => GLEnum.Never,
        2 => GLEnum.Less,
        3 => GLEnum.Equal,
        4 => GLEnum.Lequal,
        5 => GLEnum.Greater,
        6 => GLEnum.Notequal,
        7 => GLEnum.Gequal,
        _ => GLEnum.Always,
    };

    /// <summary>
    /// Code 1 has no case of its own and reaches One through the default, as do unlisted codes.
    /// </summary>
    private static BlendingFactor Factor(byte code) => code switch
    {
        0 => BlendingFactor.Zero,
        2 => BlendingFactor.DstColor,
        3 => BlendingFactor.SrcColor,
        4 => BlendingFactor.OneMinusDstColor,
        5 => BlendingFactor.SrcAlpha,
        6 => BlendingFactor.OneMinusSrcColor,
        7 => BlendingFactor.DstAlpha,
        8 => BlendingFactor.OneMinusDstAlpha,
        9 => BlendingFactor.SrcAlphaSaturate,
        10 => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.One,
    };
}
