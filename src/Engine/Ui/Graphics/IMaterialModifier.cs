namespace Engine;

/// <summary>Replaces the material of the graphic on the same object. Modifiers run in component order, disabled ones included.</summary>
public interface IMaterialModifier
{
    /// <returns>The material for the next modifier; the argument itself for no change.</returns>
    Material? ModifyMaterial(Material? material);
}
