using System.Numerics;

namespace Engine;

/// <summary>
/// The base of everything that a canvas draws. A graphic builds a mesh once and again only after it was marked dirty; the work
/// is done in the canvas pass, so marking is cheap and allowed anywhere.
/// </summary>
[ScriptType("Engine.UI.Graphic")]
public abstract partial class Graphic : UiBehaviour
{
    [Saved("material")]
    private Material? material;

    /// <summary>The material of all graphics that have none of their own.</summary>
    [ScriptMember]
    public static Material DefaultMaterial =>
        field != null ? field : field = new Material(Shader.Find("Qel/UIDefault")) { Name = "Default UI", HideFlags = HideFlags.DontUnload };

    /// <summary>Multiplied with the texture.</summary>
    [Saved("color"), ScriptMember]
    public virtual Color Color
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkVerticesDirty();
        }
    } = Color.White;

    /// <summary>Whether the pointer can hit the graphic.</summary>
    [Saved("raycastTarget"), ScriptMember]
    public bool RaycastTarget { get; set; } = true;

    /// <summary>The graphic's own material; none stands for the default one of all UI.</summary>
    [ScriptMember]
    public virtual Material? Material
    {
        get => material != null ? material : DefaultMaterial;
        set
        {
            if (ReferenceEquals(material, value))
                return;
            material = value;
            MarkMaterialDirty();
        }
    }

    /// <summary>What the graphic is drawn with at the moment.</summary>
    [ScriptMember]
    public Material? CurrentMaterial => CanvasItem.Material;

    /// <summary>Asks everybody on the object what to draw with next, starting from <see cref="Material"/>; none draws nothing.</summary>
    [ScriptMember]
    public virtual Material? MaterialForRendering
    {
        get
        {
            var result = Material;
            var components = GameObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is IMaterialModifier modifier && !components[i].IsDying)
                    result = modifier.ModifyMaterial(result);
            }
            return result;
        }
    }

    [ScriptMember]
    public virtual Texture? MainTexture => Texture2D.White;

    /// <summary>The nearest canvas above that is switched on.</summary>
    [ScriptMember]
    public Canvas? Canvas
    {
        get
        {
            if (canvas != null)
                return canvas;
            var found = Canvas.FindAbove(Transform);
            // While the graphic is off, nobody tells it of another one.
            if (IsRunning)
                canvas = found;
            return found;
        }
    }

    private Canvas? canvas;

    /// <summary>What the graphic gives its canvas to draw.</summary>
    public CanvasItem CanvasItem => field ??= new CanvasItem(this);

    /// <summary>Fills the mesh; the builder comes empty. The base makes a rectangle.</summary>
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

    /// <summary>A point in the graphic's own space, moved to the nearest screen pixel if the canvas asks for that; else returned as it is.</summary>
    public Vector2 PixelAdjust(Vector2 point) =>
        Canvas is { PixelPerfect: true } above ? above.ToPixel(Transform, point) : point;

    protected Rect PixelAdjustedRect
    {
        get
        {
            var rect = RectTransform.Rect;
            return Canvas is { PixelPerfect: true } ? Rect.FromMinMax(PixelAdjust(rect.Min), PixelAdjust(rect.Max)) : rect;
        }
    }

    protected override void OnEnable() => JoinCanvas();

    protected override void OnDisable()
    {
        LeaveCanvas();
        LayoutPass.Mark(RectTransform);
    }

    protected override void OnDestroy() => CanvasItem.Release();

    protected override void OnParentChanged() => ChangeCanvas();

    protected override void OnCanvasChanged() => ChangeCanvas();

    protected override void OnCanvasGroupChanged() => CanvasItem.MarkFaded();

    protected override void OnRectChanged()
    {
        CanvasItem.MarkMoved();
        MarkVerticesDirty();
        if (!LayoutPass.Covers(RectTransform))
            MarkLayoutDirty();
    }

    private protected override void OnMoved() => CanvasItem.MarkMoved();

    private void ChangeCanvas()
    {
        if (!IsRunning)
            return;
        LeaveCanvas();
        JoinCanvas();
    }

    private void JoinCanvas()
    {
        CanvasItem.MarkFaded();
        Canvas?.MarkOrderChanged();
        MarkAllDirty();
    }

    private void LeaveCanvas()
    {
        if (canvas != null)
            canvas.MarkOrderChanged();
        canvas = null;
    }
}
