/*
 * Keeps two colour slots and one depth texture, created on demand. PushIntermediate calls
 * PrepareIntermediates for each camera, and NextIntermediateColorRT then moves to the other slot,
 * leaving the previous image in its own slot to be sampled. A slot may hold the screen's own
 * texture instead of a temporary one, and ReleaseColor tells the two apart. ReleaseIntermediates
 * must come after the final blit, since it drops the image.
 */
namespace SrpEngine;

// The two intermediate colour textures and their common depth. They live for one frame at most.
public sealed partial class RenderTarget
{
    private static readonly string[] intermediateColorRTNames = ["IntermediateColor1", "IntermediateColor2"];

    private readonly RenderTexture?[] intermediateColorRTs = new RenderTexture?[2];
    private RenderTexture? intermediateDepthRt;

    // The colour texture in use; −1 if none is.
    private int intermediateRTIndex = -1;

    // The slot that takes the screen's own texture, since the last frame ended there with a mere copy to the screen; −1 for none.
    private int screenSlot = -1;
    /// <summary>
    /// The screen's texture while a slot holds it, otherwise null. It didn't come from the
    /// temporary pool and mustn't be released to it.
    /// </summary>
    private RenderTexture? screen;
    /// <summary>
    /// The size last asked for. The slot not in use may still have an older size until CreateColor
    /// next reaches it.
    /// </summary>
    private int curRtWidth;
    private int curRtHeight;
    private int curRTDepth;

    /// <summary>The intermediate colour target; null until a camera renders into one.</summary>
    public RenderTexture? GetIntermediateColorRT() => intermediateRTIndex < 0 ? null : intermediateColorRTs[intermediateRTIndex];

    public RenderTexture? GetIntermediateDepthRT() => intermediateDepthRt;

    /// <summary>Swaps the ping-pong colour targets, so that the one drawn so far can be sampled.</summary>
    public RenderTexture NextIntermediateColorRT(PipelineContext context, RenderBufferAction colorAction)
    {
        // If the last full bind was to the current image, the top entry is replaced and not
        // covered, so a chain of effects doesn't deepen the stack.
        if (intermediateRTIndex >= 0 && stateStack.Count > 0 && activeState.colorRT == GetIntermediateColorRT())
            pool.Release(stateStack.Pop());
        // Copies nothing if the old image already has this size; the new target's content is then
        // undefined until the effect draws it.
        TryCreateNextIntermediateColorRT(context, curRtWidth, curRtHeight, keep: true);
        TryCreateNextIntermediatDepthRT(context, curRtWidth, curRtHeight, curRTDepth, keep: true);
        var color = GetIntermediateColorRT()!;
        Bind(context, Push(color, intermediateDepthRt, colorAction, RenderBufferAction.DepthOnlyStore));
        return color;
    }

    /// <summary>
    /// Call this once the camera's size is set in Cameras. With unchanged size and depth bits, the
    /// existing textures and their content simply stay in use.
    /// </summary>
    private void PrepareIntermediates(PipelineContext context, bool keepsColor, bool keepsDepth)
    {
        var (width, height) = (Cameras.cameraWidth, Cameras.camerHeight);
        var depthBits = RenderTextures.GetDepthBit(context);
        if (GetIntermediateColorRT() == null)
        {
            // Turns −1 into slot 0, but keeps the index if its slot was merely emptied, as happens
            // when a final blit gives the screen's texture back.
            intermediateRTIndex = Math.Max(intermediateRTIndex, 0);
            CreateColor(context, width, height);
        }
        else if (width != curRtWidth || height != curRtHeight)
        {
            // Resizing goes to the other slot, so that the old image survives long enough to be
            // copied over.
            TryCreateNextIntermediateColorRT(context, width, height, keepsColor);
        }
        TryCreateNextIntermediatDepthRT(context, width, height, depthBits, keepsDepth);
    }

    private void TryCreateNextIntermediateColorRT(PipelineContext context, int width, int height, bool keep)
    {
        // Must be read before the index moves on. The index runs −1, 0, 1, 0 and so on.
        var old = GetIntermediateColorRT();
        intermediateRTIndex = (intermediateRTIndex + 1) % intermediateColorRTs.Length;
        CreateColor(context, width, height);
        // Only a change of size needs the copy; otherwise the old image remains readable in its
        // own slot.
        if (keep && old != null && (old.Width != width || old.Height != height))
            Copy(context, "BlitInDiffIntermediateColorRT", old, GetIntermediateColorRT(), context.resources.builtinShaders.blit!);
    }

    private void TryCreateNextIntermediatDepthRT(PipelineContext context, int width, int height, int bits, bool keep)
    {
        var old = intermediateDepthRt;
        if (old != null && old.Width == width && old.Height == height && old.DepthBits == bits)
            return;
        // The old texture is released only at the end, because the copy reads from it.
        intermediateDepthRt = RenderTexture.GetTemporary(RenderTextures.GetDepthRtDescriptor(context, width, height, bits));
        intermediateDepthRt.Name = "IntermediateDepth";
        (curRtWidth, curRtHeight, curRTDepth) = (width, height, intermediateDepthRt.DepthBits);
        if (old == null)
            return;
        if (keep)
            Copy(context, "BlitInDiffIntermediateDepthRT", old, intermediateDepthRt, context.resources.builtinShaders.copyDepth!);
        RenderTexture.ReleaseTemporary(old);
    }

    private void CreateColor(PipelineContext context, int width, int height)
    {
        // A reference into the array, so the assignments below fill the slot itself.
        ref var slot = ref intermediateColorRTs[intermediateRTIndex];
        // A texture of the right size is reused as it is, with its old content.
        if (slot != null && (slot.Width != width || slot.Height != height))
            ReleaseColor(ref slot);
        if (slot == null)
        {
            // Full gives the current camera's size, which is then overridden, since callers may
            // ask for another.
            var descriptor = RenderTextures.GetHDRColorRtDescriptor(context, RtDimensionSize.Full, needAlpha: false) with { Width = width, Height = height };
            // Example: if the last frame's image ended in slot 1 and was merely copied, slot 1 now
            // takes the screen's texture. Drawing the last image there makes that copy
            // unnecessary.
            if (intermediateRTIndex == screenSlot)
                slot = screen = cameraTarget.ScreenAs(descriptor);
            // Reached with null for an ordinary slot, and also if ScreenAs had no texture to
            // offer.
            if (slot == null)
            {
                slot = RenderTexture.GetTemporary(descriptor);
                slot.Name = intermediateColorRTNames[intermediateRTIndex];
            }
        }
        (curRtWidth, curRtHeight) = (width, height);
    }

    /// <summary>
    /// Doesn't bind the earlier target again; callers bind or blit to their own target afterwards.
    /// </summary>
    private static void Copy(PipelineContext context, string name, RenderTexture from, RenderTexture? to, Shader shader)
    {
        var commands = CommandBuffer.Get(name);
        commands.Blit((TargetId)from, to, context.TryGetSharedMaterial(shader));
        context.Run(commands);
    }

    private void ReleaseColor(ref RenderTexture? slot)
    {
        // The screen's texture is only forgotten, not released.
        if (ReferenceEquals(slot, screen))
            screen = null;
        else
            RenderTexture.ReleaseTemporary(slot);
        slot = null;
    }

    /// <summary>Copies the image out of the screen's texture, for a final blit that draws there.</summary>
    private RenderTexture LeaveScreen(PipelineContext context, RenderTexture image)
    {
        // The copy is made explicitly below, because keep would skip it for textures of equal
        // size.
        TryCreateNextIntermediateColorRT(context, image.Width, image.Height, keep: false);
        var copy = GetIntermediateColorRT()!;
        Copy(context, "LeaveScreen", image, copy, context.resources.builtinShaders.blit!);
        return copy;
    }

    /// <summary>
    /// Leaves screenSlot alone, as the next frame's CreateColor relies on it.
    /// </summary>
    private void ReleaseIntermediates()
    {
        foreach (ref var texture in intermediateColorRTs.AsSpan())
            ReleaseColor(ref texture);
        RenderTexture.ReleaseTemporary(ref intermediateDepthRt);
        intermediateRTIndex = -1;
        curRtWidth = curRtHeight = curRTDepth = 0;
    }
}
