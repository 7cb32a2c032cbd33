namespace Brennik;

/// <summary>A second name under which prefabs carry a <see cref="LookAtConstraint"/>.</summary>
public sealed class LookTarget : LookAtConstraint;
