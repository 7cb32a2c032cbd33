/// <summary>Has no behaviour; it exists so that the prefabs that carry it load.</summary>
public sealed class UIReAdjustLocalPosToInt : Behaviour;
