using System.Numerics;

namespace Engine;

/// <summary>
/// The base of everything that a canvas draws. A graphic builds a mesh once and again only after it was marked dirty; the work
/// is done in the canvas pass, so marking is cheap and allowed anywhere.
/// </summary>
[ScriptType("Engine.UI.Graphic")]
public abstract partial class Graphic : UiBehaviour
{
    /// <summary>A fraction: two edges on the same pixel differ by less of their distance.</summary>
    private const float RoundingError = 0.01f;

    public static readonly Overridable<Graphic, Material?> MaterialState =
        new(static graphic => ref graphic.material, static graphic => graphic.MarkMaterialDirty());

    [Saved("material")]
    private Material? material;

    protected Graphic() => Color = Color.White;

    /// <summary>The material of every graphic that has no material of its own.</summary>
    [ScriptMember]
    public static Material DefaultMaterial =>
        field != null ? field : field = new Material(Shader.Find("Qel/UIDefault")) { Name = "Default UI", HideFlags = HideFlags.DontUnload };

    /// <summary>Multiplied with the texture.</summary>
    [Saved("color"), ScriptMember, Overridable(nameof(MarkVerticesDirty))]
    public partial Color Color { get; set; }

    /// <summary>Whether the pointer can hit the graphic.</summary>
    [Saved("raycastTarget"), ScriptMember]
    public bool RaycastTarget { get; set; } = true;

    /// <summary>The graphic's own material; assigning null restores the default UI material.</summary>
    [ScriptMember, Overridable]
    public virtual Material? Material
    {
        get => material != null ? material : DefaultMaterial;
        set => MaterialState.Write(this, value);
    }

    /// <summary>The material that the graphic is currently drawn with.</summary>
    [ScriptMember]
    public Material? CurrentMaterial => CanvasItem.Material;

    /// <summary><see cref="Material"/> after all material modifiers on the object have run; null draws nothing.</summary>
    [ScriptMember]
    public virtual Material? MaterialForRendering
    {
        get
        {
            var result = RunModifiers(Material, stencilSteps: false);
            return RunModifiers(result, stencilSteps: true);
        }
    }

    [ScriptMember]
    public virtual Texture? MainTexture => Texture2D.White;

    /// <summary>The nearest enabled canvas on this object or an ancestor.</summary>
    [ScriptMember]
    public Canvas? Canvas
    {
        get
        {
            if (canvas != null)
                return canvas;
            var found = Canvas.FindAbove(Transform);
            // A disabled graphic gets no canvas notifications, so a cached canvas would go stale.
            if (IsRunning)
                canvas = found;
            return found;
        }
    }

    [OutlivesUse] private Canvas? canvas;

    /// <summary>The mesh, material and clip state that the graphic submits to its canvas.</summary>
    public CanvasItem CanvasItem => field ??= new CanvasItem(this);

    /// <summary>Fills the empty builder with the graphic's mesh. The base implementation adds one quad.</summary>
    protected virtual void PopulateMesh(UiMeshBuilder mesh)
    {
        var rect = PixelAdjustedRect;
        mesh.AddRect(rect.Min, rect.Max, Vector2.Zero, Vector2.One, Color32.From(Color));
    }

    /// <summary>Runs when mesh and material are up to date again.</summary>
    [ScriptMember]
    public virtual void GraphicUpdateComplete()
    {
    }

    /// <summary>Snaps a local point to the nearest screen pixel on a pixel-perfect canvas; otherwise returns it unchanged.</summary>
    public Vector2 PixelAdjust(Vector2 point) =>
        Canvas is { PixelPerfect: true } above ? above.ToPixel(Transform, point) : point;

    protected Rect PixelAdjustedRect
    {
        get
        {
            var rect = RectTransform.Rect;
            if (Canvas is not { PixelPerfect: true })
                return rect;
            var (min, max) = (PixelAdjust(rect.Min), PixelAdjust(rect.Max));
            // A line that is thinner than a pixel would end up with no thickness at all.
            for (var axis = 0; axis < 2; axis++)
            {
                if (max[axis] - min[axis] <= RoundingError * MathF.Abs(rect.Size[axis]))
                    (min[axis], max[axis]) = (rect.Min[axis], rect.Max[axis]);
            }
            return Rect.FromMinMax(min, max);
        }
    }

    protected override void OnEnable()
    {
        JoinCanvas();
        GetComponent<Mask>().OrNull()?.NotifyMaskedGraphics();
    }

    protected override void OnDisable()
    {
        LeaveCanvas();
        LayoutPass.Mark(RectTransform);
        GetComponent<Mask>().OrNull()?.NotifyMaskedGraphics();
    }

    protected override void OnDestroy() => CanvasItem.Release();

    protected override void OnParentChanged() => ChangeCanvas();

    protected override void OnCanvasChanged() => ChangeCanvas();

    protected override void OnCanvasGroupChanged() => CanvasItem.MarkAlphaDirty();

    protected override void OnRectChanged()
    {
        CanvasItem.MarkMoved();
        MarkVerticesDirty();
        if (!LayoutPass.Covers(RectTransform))
            MarkLayoutDirty();
    }

    private protected override void OnMoved() => CanvasItem.MarkMoved();

    private Material? RunModifiers(Material? result, bool stencilSteps)
    {
        var components = GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IMaterialModifier modifier && modifier.IsStencilStep == stencilSteps && !components[i].IsDying)
                result = modifier.ModifyMaterial(result);
        }
        return result;
    }

    private void ChangeCanvas()
    {
        if (!IsRunning)
            return;
        LeaveCanvas();
        JoinCanvas();
    }

    private void JoinCanvas()
    {
        CanvasItem.MarkAlphaDirty();
        Canvas.OrNull()?.MarkOrderChanged();
        MarkAllDirty();
    }

    private void LeaveCanvas()
    {
        canvas.OrNull()?.MarkOrderChanged();
        canvas = null;
    }
}
