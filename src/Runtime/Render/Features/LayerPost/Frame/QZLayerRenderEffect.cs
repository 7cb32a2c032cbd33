namespace QZPostProcessing;

/// <summary>Records single built-in effects of a layer, and blends profiles into its settings.</summary>
public sealed class QZLayerRenderEffect(QZPostProcessLayer qZPostProcessLayer)
{
    /// <summary>Records an effect if it is on. With a temporary target, that becomes the context's source.</summary>
    /// <returns>The id of the target to release later, or −1.</returns>
    public int RenderEffect<T>(QZPostProcessRenderContext context, bool useTempTarget) where T : QZPostProcessEffectSettings
    {
        var bundle = qZPostProcessLayer.GetBundle<T>();
        if (!bundle.IsActive(context))
            return QZTargetPool.NoTarget;
        if (!useTempTarget)
        {
            bundle.renderer.Render(context);
            return QZTargetPool.NoTarget;
        }
        var finalDestination = context.destination;
        var target = qZPostProcessLayer.GetTargetPool().AcquireScreenTarget(context);
        context.destination = TargetId.Named(target);
        bundle.renderer.Render(context);
        (context.source, context.destination) = (context.destination, finalDestination);
        return target;
    }

    /// <summary>Moves the layer's settings towards the overridden parameters of a profile's active settings.</summary>
    public void OverrideSettings(List<QZPostProcessEffectSettings> baseSettings, float interpFactor)
    {
        foreach (var settings in baseSettings)
        {
            if (settings == null || !settings.active || !QZPostProcessManager.instance.settingsTypes.ContainsKey(settings.GetType()))
                continue;
            var targets = qZPostProcessLayer.GetBundle(settings.GetType()).settings.parameters;
            for (var i = 0; i < targets.Count; i++)
            {
                if (settings.parameters[i] is { overrideState: true } parameter)
                    targets[i].Interp(targets[i], parameter, interpFactor);
            }
        }
    }
}
