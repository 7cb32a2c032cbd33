/// <summary>Fades a fixed list of renderers through property blocks; for a fade-out they get prepared transparent materials.</summary>
[ScriptType]
public sealed class ActorFadeout : Behaviour
{
    public RenderItem[] renderList = [];

    private readonly FadeTimer timer = new();

    [ScriptMember]
    public int GetListSize() => renderList.Length;

    /// <summary>Afterwards the renderers are opaque again, so the callback should hide the model.</summary>
    [ScriptMember]
    public void Fadeout(float time, Action? callback)
    {
        if (timer.IsReversedBy(isFadeIn: false))
            Restore();
        foreach (var item in renderList)
            item.UseFadeMaterial();
        timer.Start(isFadeIn: false, time, callback);
    }

    /// <summary>Ramps the alpha on the renderers' own materials, which must blend for it to show.</summary>
    [ScriptMember]
    public void Fadein(float time, Action? callback)
    {
        if (timer.IsReversedBy(isFadeIn: true))
            Restore();
        SetAlpha(0f);
        timer.Start(isFadeIn: true, time, callback);
    }

    protected override void OnCreate()
    {
        foreach (var item in renderList)
            item.RememberMaterial();
    }

    protected override void OnFrame()
    {
        if (!timer.IsRunning)
            return;
        SetAlpha(timer.Alpha);
        if (timer.Advance())
            Restore();
    }

    private void SetAlpha(float alpha)
    {
        foreach (var item in renderList)
            item.SetAlpha(alpha);
    }

    private void Restore()
    {
        foreach (var item in renderList)
            item.RestoreMaterial();
        SetAlpha(1f);
    }

    /// <summary>A renderer and the transparent material that it fades out with.</summary>
    [Saved]
    public sealed class RenderItem
    {
        public Renderer? renderer;
        public Material? materal;

        private Material? orignalMaterial;
        private PropertyBlock? propertyBlock;

        internal void RememberMaterial() => orignalMaterial = renderer.OrNull()?.SharedMaterial;

        internal void UseFadeMaterial() => SetMaterial(materal);

        internal void RestoreMaterial() => SetMaterial(orignalMaterial);

        internal void SetAlpha(float alpha)
        {
            if (renderer == null)
                return;
            propertyBlock ??= new PropertyBlock();
            propertyBlock.SetColor(ShaderProperty.MainColor, new Color(1f, 1f, 1f, alpha));
            renderer.SetPropertyBlock(propertyBlock);
        }

        private void SetMaterial(Material? material)
        {
            if (renderer != null && material != null)
                renderer.SharedMaterial = material;
        }
    }
}
