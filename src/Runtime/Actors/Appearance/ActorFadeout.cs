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

    protected override void OnFrame()
    {
        if (!timer.IsRunning)
            return;
        SetAlpha(timer.Alpha);
        if (timer.Advance())
            Restore();
    }

    protected override void OnFreed()
    {
        timer.Cancel();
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
            item.Restore();
    }

    /// <summary>A renderer and the transparent material that it fades out with.</summary>
    [Saved]
    public sealed class RenderItem
    {
        public Renderer? renderer;
        public Material? materal;

        private readonly Override<Renderer, Material[]> fadeMaterials = new(Renderer.MaterialsState);
        private readonly PropertyOverride alphaBlock = new();
        private PropertyBlock? propertyBlock;

        internal void UseFadeMaterial()
        {
            if (renderer != null && materal != null)
                fadeMaterials.Set(renderer, [materal, .. Renderer.MaterialsState.OwnValue(renderer).Skip(1)]);
        }

        internal void Restore()
        {
            fadeMaterials.Clear();
            alphaBlock.Clear();
        }

        internal void SetAlpha(float alpha)
        {
            if (renderer == null)
                return;
            propertyBlock ??= new PropertyBlock();
            propertyBlock.SetColor(ShaderProperty.MainColor, new Color(1f, 1f, 1f, alpha));
            alphaBlock.Set(renderer, propertyBlock);
        }
    }
}
