namespace Brennik;

/// <summary>A handler of a <see cref="Signal"/>. A Lua handler gets the elements of the array as separate arguments.</summary>
[ScriptType("Brennik.SignalDelegate")]
public delegate void SignalDelegate(params object[] args);
