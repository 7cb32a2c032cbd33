namespace QZPostProcessing;

/// <summary>Orders and records the effects of a layer that draw passes of their own after the built-in stack.</summary>
public sealed class QZLayerRenderInjection(QZPostProcessLayer qZPostProcessLayer)
{
    private readonly Dictionary<QZPostProcessEvent, List<SerializedBundleRef>> sortedBundles = [];
    private readonly List<QZPostProcessEffectRenderer> m_ActiveEffects = [];

    /// <summary>Brings the saved order of the after-stack effects up to date and uses it from now on.</summary>
    public void InitBundles(List<SerializedBundleRef> afterStackBundles)
    {
        UpdateBundleSortList(afterStackBundles, QZPostProcessEvent.AfterStack);
        sortedBundles[QZPostProcessEvent.AfterStack] = afterStackBundles;
    }

    /// <summary>Drops effects that no longer exist from a saved order, appends new ones, and resolves all to the layer's bundles.</summary>
    public void UpdateBundleSortList(List<SerializedBundleRef> list, QZPostProcessEvent postEvent)
    {
        var effects = qZPostProcessLayer.GetBundles()!.Values
            .Where(bundle => bundle.attribute.eventType == postEvent && !bundle.attribute.builtinEffect)
            .ToDictionary(static bundle => bundle.settings.GetType().FullName!);
        list.RemoveAll(reference => reference.assemblyQualifiedName is not { } name || !effects.ContainsKey(name));
        foreach (var name in effects.Keys.Except(list.Select(static reference => reference.assemblyQualifiedName)).ToArray())
            list.Add(new SerializedBundleRef { assemblyQualifiedName = name });
        foreach (var reference in list)
            reference.bundle = effects[reference.assemblyQualifiedName!];
    }

    public bool HasActiveEffects(QZPostProcessEvent postEvent, QZPostProcessRenderContext context) =>
        sortedBundles.TryGetValue(postEvent, out var list) && CollectActiveEffects(list, context) > 0;

    /// <summary>Records an event's effects into a temporary target, which becomes the context's source.</summary>
    /// <returns>The id of that target.</returns>
    public int RenderInjectionPoint(QZPostProcessEvent postEvent, QZPostProcessRenderContext context, string marker, int releaseTargetAfterUse = QZTargetPool.NoTarget)
    {
        var finalDestination = context.destination;
        var target = qZPostProcessLayer.GetTargetPool().AcquireScreenTarget(context);
        context.destination = TargetId.Named(target);
        RenderList(sortedBundles[postEvent], context, marker);
        (context.source, context.destination) = (TargetId.Named(target), finalDestination);
        QZTargetPool.Release(context.command, releaseTargetAfterUse);
        return target;
    }

    /// <summary>Records the active effects of a list in order, from the context's source through temporary targets to its destination.</summary>
    public void RenderList(List<SerializedBundleRef> list, QZPostProcessRenderContext context, string marker)
    {
        context.command.BeginSample(marker);
        var count = CollectActiveEffects(list, context);
        var pool = qZPostProcessLayer.GetTargetPool();
        var ping = count > 1 ? pool.AcquireScreenTarget(context) : QZTargetPool.NoTarget;
        var pong = count > 2 ? pool.AcquireScreenTarget(context) : QZTargetPool.NoTarget;
        var finalDestination = context.destination;
        for (var i = 0; i < count; i++)
        {
            if (i > 0)
                context.source = context.destination;
            context.destination = i == count - 1 ? finalDestination : TargetId.Named(i % 2 == 0 ? ping : pong);
            m_ActiveEffects[i].Render(context);
        }
        QZTargetPool.Release(context.command, ping);
        QZTargetPool.Release(context.command, pong);
        context.command.EndSample();
    }

    private int CollectActiveEffects(List<SerializedBundleRef> list, QZPostProcessRenderContext context)
    {
        m_ActiveEffects.Clear();
        foreach (var reference in list)
        {
            if (reference.bundle is { } bundle && bundle.IsActive(context))
                m_ActiveEffects.Add(bundle.renderer);
        }
        return m_ActiveEffects.Count;
    }
}
