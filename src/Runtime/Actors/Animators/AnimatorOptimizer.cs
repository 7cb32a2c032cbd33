/// <summary>A marker that prefabs may carry; it has no behaviour.</summary>
public sealed class AnimatorOptimizer : Behaviour;
