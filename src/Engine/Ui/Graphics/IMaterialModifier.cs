namespace Engine;

/// <summary>Replaces the material of the graphic on the same object. Modifiers run in component order, disabled ones included, and stencil steps last.</summary>
public interface IMaterialModifier
{
    /// <returns>The material for the next modifier; the argument itself for no change.</returns>
    Material? ModifyMaterial(Material? material);

    /// <summary>Whether this step only adds stencil state. It would be lost to a later modifier that brings another material.</summary>
    bool IsStencilStep => false;
}
