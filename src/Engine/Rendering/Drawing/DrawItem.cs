namespace Engine;

/// <summary>One part of a renderer with one pass of its material, on its way to the device.</summary>
internal struct DrawItem
{
    public int Slot;
    public DrawPart Part;
    public MaterialState Material;
    public ShaderPass Pass;
    public PropertySheet? Block;
}
