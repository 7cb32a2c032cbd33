namespace Brennik;

/// <summary>A buffer that grows to just what is needed.</summary>
public sealed class NetBuffer(int capacity) : SrpEngine.Modules.NetBuffer(capacity)
{
    protected override int Grow(int current, int needed) => needed;
}
