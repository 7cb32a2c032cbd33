/*
 * Gives each caller a fresh RenderBufferAction, so changing one copy never affects another.
 * Presets without a clear are built by Keep and leave the action as named. Presets with a clear
 * are built by Clear, whose constructor runs AutoOptimizeAction at once and may change the action.
 */
namespace SrpEngine;

// The usual ways to bind a buffer. Those that clear do it with transparent black.
public partial struct RenderBufferAction
{
    public static RenderBufferAction ColorLoadStore => Keep(RenderBufferType.Color, RenderBufferActionType.Load_Store);

    public static RenderBufferAction ColorResolve => ColorLoadStore;

    public static RenderBufferAction ColorOnlyLoad => Keep(RenderBufferType.Color, RenderBufferActionType.Load_NoStore);

    public static RenderBufferAction ColorOnlyStore => Keep(RenderBufferType.Color, RenderBufferActionType.NoLoad_Store);

    public static RenderBufferAction ColorNoLoadNoStore => Keep(RenderBufferType.Color, RenderBufferActionType.NoLoad_NoStore);

    public static RenderBufferAction ColorMemoryless => ColorNoLoadNoStore;

    /// <summary>
    /// Asks for Load_Store but comes out as NoLoad_Store, because the clear covers colour and so
    /// makes loading pointless. The result equals ColorOnlyStoreClearAll.
    /// </summary>
    public static RenderBufferAction ColorLoadStoreClearAll => Clear(RenderBufferActionType.Load_Store, ClearFlag.All);

    public static RenderBufferAction ColorResolveClearAll => ColorLoadStoreClearAll;

    /// <summary>
    /// Ends as NoLoad_NoStore by the same rule, not as the Load_NoStore passed in.
    /// </summary>
    public static RenderBufferAction ColorOnlyLoadClearAll => Clear(RenderBufferActionType.Load_NoStore, ClearFlag.All);

    public static RenderBufferAction ColorOnlyStoreClearAll => Clear(RenderBufferActionType.NoLoad_Store, ClearFlag.All);

    public static RenderBufferAction ColorOnlyStoreClearColor => Clear(RenderBufferActionType.NoLoad_Store, ClearFlag.Color);

    public static RenderBufferAction ColorMemorylessClearAll => Clear(RenderBufferActionType.NoLoad_NoStore, ClearFlag.All);

    public static RenderBufferAction ColorMemorylessClearColor => Clear(RenderBufferActionType.NoLoad_NoStore, ClearFlag.Color);

    public static RenderBufferAction DepthLoadStore => Keep(RenderBufferType.Depth, RenderBufferActionType.Load_Store);

    public static RenderBufferAction DepthResolve => DepthLoadStore;

    public static RenderBufferAction DepthOnlyLoad => Keep(RenderBufferType.Depth, RenderBufferActionType.Load_NoStore);

    public static RenderBufferAction DepthOnlyStore => Keep(RenderBufferType.Depth, RenderBufferActionType.NoLoad_Store);

    public static RenderBufferAction DepthNoLoadNoStore => Keep(RenderBufferType.Depth, RenderBufferActionType.NoLoad_NoStore);

    public static RenderBufferAction DepthMemoryless => DepthNoLoadNoStore;

    /// <summary>
    /// Uses the constructor that sets no clear flag, so the action stays as given until
    /// OptimizeAction or AddClear changes it.
    /// </summary>
    private static RenderBufferAction Keep(RenderBufferType buffer, RenderBufferActionType action) => new(buffer, action);

    /// <summary>
    /// Fixed to the colour buffer. A depth clear travels in the flags of this colour action, which
    /// is where WrapperTarget looks for it.
    /// </summary>
    private static RenderBufferAction Clear(RenderBufferActionType action, ClearFlag flag) =>
        new(RenderBufferType.Color, action, flag, Color.Clear);
}
