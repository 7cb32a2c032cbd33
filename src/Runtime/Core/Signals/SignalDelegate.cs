namespace Brennik;

/// <summary>A handler of a <see cref="Signal"/>.</summary>
[ScriptType("Brennik.SignalDelegate")]
public delegate void SignalDelegate(object[] args);
