namespace Engine;

/// <summary>Which tiles of a texture sheet a particle plays.</summary>
[ScriptType("Engine.SheetAnimation")]
public enum SheetAnimation
{
    WholeSheet = 0,
    SingleRow = 1,
}
