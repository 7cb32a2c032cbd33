namespace SrpEngine.Modules;

/// <summary>How many messages of one type there are.</summary>
public readonly record struct MsgInfo(ushort msgType, int count);
