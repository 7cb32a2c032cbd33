namespace Brennik;

/// <summary>Hears a <see cref="Signal"/>.</summary>
[ScriptType("Brennik.SignalDelegate")]
public delegate void SignalDelegate(object[] args);
