namespace Brennik;

public sealed class RuntimeSceneDriver : Behaviour;
