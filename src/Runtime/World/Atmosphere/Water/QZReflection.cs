namespace SrpEngine;

/// <summary>The mirror pass of a <see cref="WaterReflection"/>.</summary>
public sealed class QZReflection : SelectiveMirrorPass
{
    public QZReflection(uint cullMask, ReflectionDrawTag drawTag, RenderingLayerMask renderMask)
        : base(cullMask, drawTag, renderMask) => SetAttributeFlag(AttributeFlag.None);
}
