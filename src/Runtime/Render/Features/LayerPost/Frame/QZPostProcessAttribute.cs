namespace QZPostProcessing;

/// <summary>Registers a class of effect settings with the layer post stack and names its renderer.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class QZPostProcessAttribute(Type renderer, QZPostProcessEvent eventType, string menuItem, bool allowInSceneView = true) : Attribute
{
    public readonly Type renderer = renderer;
    public readonly QZPostProcessEvent eventType = eventType;
    public readonly string menuItem = menuItem;
    public readonly bool allowInSceneView = allowInSceneView;
    public readonly bool builtinEffect;

    /// <summary>For the effects that the built-in stack calls by itself.</summary>
    public QZPostProcessAttribute(Type renderer, string menuItem, bool allowInSceneView = true)
        : this(renderer, QZPostProcessEvent.BeforeTransparent, menuItem, allowInSceneView) => builtinEffect = true;
}
