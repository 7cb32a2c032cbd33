using Brennik;

/// <summary>Puts a grey material on all graphics below it, effects excepted. Outlined ones are greyed by the shader of their outline.</summary>
[ScriptType]
[CallbackOrder(ScrollRect.FollowerOrder + 1)]
public sealed class UIGrey : Behaviour
{
    private const string EffectTag = "UIEffect";

    private readonly Dictionary<Graphic, Override<Graphic, Material?>?> greyed = [];
    private Material? material;
    private bool isGrey;
    private readonly Descendants<Graphic> below;
    private Graphic[] seen = [];

    public UIGrey() => below = new Descendants<Graphic>(this);

    [ScriptMember]
    public bool GetIsGrey() => isGrey;

    /// <summary>Switching off gives the graphics back what they had before.</summary>
    [ScriptMember]
    public void SetIsGrey(bool isGrey, Material? greyMaterial)
    {
        if (this.isGrey == isGrey || (isGrey && greyMaterial == null))
            return;
        this.isGrey = isGrey;
        material = greyMaterial;
        Refresh(isGrey);
    }

    // The cells of a list come and go while their panel is grey.
    protected override void OnLateFrame()
    {
        if (isGrey && !ReferenceEquals(seen, below.All))
            Refresh(isGrey);
    }

    protected override void OnEnable() => Refresh(isGrey);

    // What leaves a closed panel, as for the pool, must not take the grey along.
    protected override void OnDisable()
    {
        if (!GameObject.ActiveInHierarchy)
            Refresh(false, isClosing: true);
    }

    protected override void OnDestroy() => Refresh(false);

    private static bool IsEffect(Graphic graphic)
    {
        var layer = graphic.GameObject.Layer;
        return graphic is UIEffect || graphic.GameObject.Tag == EffectTag || layer == GameLayers.UIEffect1 || layer == GameLayers.UI3DEffect;
    }

    /// <param name="isGrey">Whether the graphics are to be grey.</param>
    /// <param name="isClosing">Remembers those that a script has exempted, for when the panel opens again.</param>
    private void Refresh(bool isGrey, bool isClosing = false)
    {
        foreach (var (graphic, layer) in greyed)
        {
            var isExempt = isClosing && layer is not null && graphic != null && Graphic.MaterialState.ShownValue(graphic) != material;
            if ((isGrey || isExempt) && graphic != null && graphic.Transform.IsChildOf(Transform))
                continue;
            greyed.Remove(graphic!);
            if (layer is not null)
                layer.Clear();
            else if (graphic != null)
                graphic.GetComponent<UIMaterialEffect>()!.GreyOwners--;
        }
        if (!isGrey)
            return;
        seen = below.All;
        foreach (var graphic in seen)
        {
            if (!greyed.ContainsKey(graphic) && !IsEffect(graphic))
                greyed.Add(graphic, Grey(graphic));
        }
    }

    /// <summary>Returns null for outlined and emoji texts, whose meshes only their own shaders can draw, and grey.</summary>
    private Override<Graphic, Material?>? Grey(Graphic graphic)
    {
        if (graphic.HasComponent<OutlineEX>() || UIMaterialEffect.CanAddTo(graphic.Material))
        {
            graphic.GetOrAddComponent<UIMaterialEffect>().GreyOwners++;
            return null;
        }
        var layer = new Override<Graphic, Material?>(Graphic.MaterialState);
        layer.Set(graphic, material);
        return layer;
    }
}
