namespace Brennik;

/// <summary>A cell of the authoring grid. Its corner heights are relative to the grid; L and R are the low and high x side, T and B the low and high z side.</summary>
[Saved]
public abstract class AbstractSceneCell
{
    public float HeightLT;
    public float HeightRT;
    public float HeightLB;
    public float HeightRB;
}
