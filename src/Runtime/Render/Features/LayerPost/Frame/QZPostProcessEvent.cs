namespace QZPostProcessing;

/// <summary>Where an effect that isn't built in asks to be drawn; only <see cref="AfterStack"/> is ever rendered.</summary>
public enum QZPostProcessEvent { BeforeTransparent = 0, BeforeStack = 1, AfterStack = 2 }
