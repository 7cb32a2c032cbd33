namespace Engine;

/// <summary>Replaces the material of the graphic on the same object. All of them are asked in component order, disabled ones too.</summary>
public interface IMaterialModifier
{
    /// <returns>The material to go on with; the same one for no change.</returns>
    Material? ModifyMaterial(Material? material);
}
