namespace SrpEngine;

/// <summary>Marks an integer field whose bits are rendering layers. For editors.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RenderingLayerMaskAtrribute : Attribute;
