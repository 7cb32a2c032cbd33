namespace Brennik;

/// <summary>A marker component without behaviour that test scenes contain.</summary>
public sealed class TestCase : Behaviour;
