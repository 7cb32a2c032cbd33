namespace SrpEngine;

/// <summary>Marks a number whose bits are rendering layers. For editors.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RenderingLayerMaskAtrribute : Attribute;
