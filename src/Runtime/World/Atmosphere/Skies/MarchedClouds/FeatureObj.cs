/// <summary>A component that holds a material for a render feature.</summary>
public class FeatureObj : Behaviour
{
    public Material? mat;

    /// <summary>Writes a frame's values to the material.</summary>
    public virtual void UpdateMatProperty()
    {
    }
}
