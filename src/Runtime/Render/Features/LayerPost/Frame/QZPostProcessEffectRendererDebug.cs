namespace QZPostProcessing;

/// <summary>The base of components that record debugging passes when <see cref="QZPostProcessLayer.RenderBuiltinsDebug"/> is called.</summary>
public class QZPostProcessEffectRendererDebug : Behaviour
{
    public virtual void Render(QZPostProcessRenderContext context)
    {
    }
}
