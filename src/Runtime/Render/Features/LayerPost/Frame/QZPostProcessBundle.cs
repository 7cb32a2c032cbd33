/*
 * Pairs an effect's settings with a renderer that is created on first use, so an effect that never
 * draws costs none. The attribute on the settings class names the renderer type and decides
 * whether scene views show it. The bundle owns both and must not be used after Release.
 */
namespace QZPostProcessing;

/// <summary>One effect of a layer: its blended settings and its renderer.</summary>
[ScriptOpen]
public sealed class QZPostProcessBundle
{
    private QZPostProcessEffectRenderer? m_Renderer;

    internal QZPostProcessBundle(QZPostProcessEffectSettings settings)
    {
        this.settings = settings;
        settings.HideFlags = HideFlags.DontUnload;
        attribute = settings.GetType().GetAttribute<QZPostProcessAttribute>();
    }

    public QZPostProcessEffectSettings settings { get; }

    internal QZPostProcessAttribute attribute { get; }

    internal QZPostProcessEffectRenderer renderer => m_Renderer ??= CreateRenderer();

    internal bool IsActive(QZPostProcessRenderContext context) =>
        settings.IsEnabledAndSupported(context) && (attribute.allowInSceneView || !context.isSceneView);

    internal void Release()
    {
        // Reads the field, since the property would create a renderer just to release it.
        m_Renderer?.Release();
        EngineObject.DestroyNow(settings);
    }

    private QZPostProcessEffectRenderer CreateRenderer()
    {
        var created = (QZPostProcessEffectRenderer)Activator.CreateInstance(attribute.renderer)!;
        // Init may read the settings, so they are set first.
        created.SetSettings(settings);
        created.Init();
        return created;
    }
}
