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

        private readonly MaterialLayer fadeMaterial;
        private readonly PropertyOverride alphaBlock = new();
        private PropertyBlock? propertyBlock;

        public RenderItem() =>
            fadeMaterial = new MaterialLayer((material, slot) => slot == 0 ? materal! : material, MaterialRank.Look);

        internal void UseFadeMaterial()
        {
            if (renderer != null && materal != null)
                fadeMaterial.Set(renderer);
        }

        internal void Restore()
        {
            fadeMaterial.Clear();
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
