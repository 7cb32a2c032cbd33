/// <summary>The colour of a scene fade.</summary>
[Saved]
public sealed class FadeColor
{
    public float colorR;
    public float colorG;
    public float colorB;
    public float colorA;
}
