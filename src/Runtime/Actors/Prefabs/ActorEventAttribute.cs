/// <summary>Tells authoring tools that a field holds the name of an animation event.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ActorEventAttribute : Attribute;
