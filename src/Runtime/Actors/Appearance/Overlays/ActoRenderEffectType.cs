/// <summary>The kinds of overlay.</summary>
public enum ActoRenderEffectType
{
    DissolveEffect,
    FadeEffect,
    BlinkEffect,
}
