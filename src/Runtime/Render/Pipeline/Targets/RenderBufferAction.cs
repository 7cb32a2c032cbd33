namespace SrpEngine;

/// <summary>How one buffer is loaded, cleared and stored when it is drawn into.</summary>
public partial struct RenderBufferAction
{
    private static readonly string[] colorActionCmdNameDic = new string[4];
    private static readonly string[] actionCmdNameDic = new string[4 * 4];

    /// <summary>Lets buffers go without loading and storing where nobody needs it.</summary>
    public static bool isEnableOptimize;

    public readonly RenderBufferType bufferType;
    public RenderBufferActionType actionType;
    private ClearFlag clearFlag;
    private Color clearColor = Color.Black;

    public RenderBufferAction(RenderBufferType bufferType, RenderBufferActionType actionType)
    {
        this.bufferType = bufferType;
        this.actionType = actionType;
    }

    public RenderBufferAction(RenderBufferType bufferType, RenderBufferActionType actionType, ClearFlag clearFlag, Color clearColor)
        : this(bufferType, actionType)
    {
        this.clearFlag = clearFlag;
        this.clearColor = clearColor;
        AutoOptimizeAction();
    }

    private static bool IsOptimizing => isEnableOptimize && SystemInfos.IsUseLoadSoreActions();

    /// <summary>Clears more, in another colour.</summary>
    public void AddClear(ClearFlag clearFlag, Color clearColor)
    {
        this.clearColor = clearColor;
        this.clearFlag |= clearFlag;
        AutoOptimizeAction();
    }

    public readonly ClearFlag GetClearFlag() => clearFlag;

    public readonly Color GetClearColor() => clearColor;

    /// <summary>What is cleared needn't be loaded.</summary>
    public void AutoOptimizeAction()
    {
        if ((clearFlag & (bufferType == RenderBufferType.Color ? ClearFlag.Color : ClearFlag.Depth)) == 0)
            return;
        actionType = actionType switch
        {
            RenderBufferActionType.Load_NoStore => RenderBufferActionType.NoLoad_NoStore,
            RenderBufferActionType.Load_Store => RenderBufferActionType.NoLoad_Store,
            _ => actionType,
        };
    }

    /// <summary>Depth that neither this nor a later camera reads needn't be stored.</summary>
    public void OptimizeAction(PipelineContext context)
    {
        AutoOptimizeAction();
        if (bufferType == RenderBufferType.Color || (context.camerasAttributeFlag & AttributeFlag.AnyDepth) != 0)
            return;
        actionType = actionType switch
        {
            RenderBufferActionType.NoLoad_Store => RenderBufferActionType.NoLoad_NoStore,
            RenderBufferActionType.Load_Store => RenderBufferActionType.Load_NoStore,
            _ => actionType,
        };
    }

    public LoadAction GetLoadAction()
    {
        if (!IsOptimizing)
            return LoadAction.Load;
        AutoOptimizeAction();
        return actionType is RenderBufferActionType.Load_Store or RenderBufferActionType.Load_NoStore ? LoadAction.Load : LoadAction.DontCare;
    }

    public readonly StoreAction GetStoreAction() =>
        IsOptimizing && actionType is RenderBufferActionType.Load_NoStore or RenderBufferActionType.NoLoad_NoStore ? StoreAction.DontCare : StoreAction.Store;

    /// <summary>The name of a command buffer that binds a colour target in this way.</summary>
    public static string GetCmdName(RenderBufferAction colorAction) => IsOptimizing
        ? colorActionCmdNameDic[(int)colorAction.actionType] ??= $"SetRenderTarget({GetActionName(colorAction.actionType)})"
        : "SetRenderTarget";

    /// <summary>The name of a command buffer that binds a colour and a depth target in this way.</summary>
    public static string GetCmdName(RenderBufferAction colorAction, RenderBufferAction depthAction) => IsOptimizing
        ? actionCmdNameDic[(int)colorAction.actionType * 4 + (int)depthAction.actionType] ??=
            $"SetRenderTarget({GetActionName(colorAction.actionType)}, {GetActionName(depthAction.actionType)})"
        : "SetRenderTarget";

    public static string GetActionName(RenderBufferActionType actionType) => actionType switch
    {
        RenderBufferActionType.Load_Store => "Load_Store",
        RenderBufferActionType.Load_NoStore => "Load_NoStore",
        RenderBufferActionType.NoLoad_Store => "NoLoad_Store",
        RenderBufferActionType.NoLoad_NoStore => "NoLoad_NoStore",
        _ => "None",
    };
}
