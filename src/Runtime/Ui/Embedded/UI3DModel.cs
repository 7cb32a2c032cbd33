using System.Numerics;
using Brennik;

/// <summary>An invisible graphic that shows the 3D models below it between the graphics of a canvas.</summary>
[ScriptType]
public sealed partial class UI3DModel : EmbeddedGraphic
{
    private const string ClearDepthObject = "UIClearZDepth";

    /// <summary>Added to the rank of particle renderers, which draw after all meshes.</summary>
    private const int ParticleRank = 60000;

    private const int TransparentQueue = 3000;

    private bool isSupportClip;

    private protected override bool AcceptsClip => isSupportClip;

    private protected override int ContentLayer => GameLayers.UI3D;

    private protected override bool ChangesMaterials => true;

    /// <summary>Has no effect; scripts call it on every widget of a greyed panel.</summary>
    [ScriptMember]
    public void SetIsGrey(bool isGray)
    {
    }

    /// <summary>Whether the nearest rectangular mask clips the models.</summary>
    [ScriptMember]
    public void SetIsSupportClip(bool isSupportClip)
    {
        if (this.isSupportClip == isSupportClip)
            return;
        this.isSupportClip = isSupportClip;
        RecalculateClipping();
    }

    public override void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder)
    {
        incOrder = EmbeddedRenderer.AssignOrders(Contents, order, maxOrder);
        if (Contents.Count > 0)
            RefreshClearZDepthOrder();
    }

    /// <summary>Turns clipping off until the mask reports its next rectangle.</summary>
    [ScriptMember]
    public void InitiativeSetClipRect() => SetClipRect(default, false);

    // The models may reach beyond the graphic's rectangle.
    public override void Cull(Rect clipRect, bool validRect)
    {
    }

    // The models lie below the graphic, so a mask on its own object clips them too.
    protected override RectMask? FindMask() =>
        !isSupportClip ? null : GetComponent<RectMask>() is { IsActiveAndEnabled: true } own ? own : RectMask.FindAbove(Transform, staysInMasks: true);

    protected override void OnEnable()
    {
        Group.Join();
        base.OnEnable();
        FollowRenderers();
        RejoinStencilMask();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Release(static _ => true);
        foreach (var cullingMode in animatorCullModeDic.Values)
            cullingMode.Clear();
        animatorCullModeDic.Clear();
        Group.Leave();
        RejoinStencilMask();
    }

    protected override void OnParentChanged()
    {
        if (IsActiveAndEnabled)
            Group.Join();
        base.OnParentChanged();
        if (IsActiveAndEnabled)
            RejoinStencilMask();
    }

    private protected override void Write(Material material)
    {
        // Only the transparent range is sorted together with canvases.
        material.LeastRenderQueue = TransparentQueue;
        base.Write(material);
    }

    /// <summary>Moves the canvas that clears the depth buffer, if the group has one, above every model of the group.</summary>
    private void RefreshClearZDepthOrder()
    {
        if (Group.Canvas == null || Group.Canvas.Transform.Find(ClearDepthObject) is not { } clearDepth)
            return;
        clearDepth.GameObject.SetActive(true);
        if (clearDepth.GetComponent<Canvas>() is not { } canvas)
            return;
        canvas.OverrideSorting = true;
        canvas.SortingOrder = Group.Canvas.SortingOrder + OverrideOrderGroupMgr.Instance.GroupCanvasOrderInterval - 1;
    }
}
