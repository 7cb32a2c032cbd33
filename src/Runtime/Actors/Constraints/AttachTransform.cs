using Brennik;

/// <summary>The follow constraint of cut-scenes, which scripts can set and which moves to an actor that replaces its object.</summary>
[ScriptType]
public sealed class AttachTransform : FollowConstraint;
