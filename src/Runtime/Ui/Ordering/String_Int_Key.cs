/// <summary>The name of an effect and the instance id of its nearest canvas; effects with equal keys share their sorting orders.</summary>
internal readonly record struct String_Int_Key(string strValue, int intValue);
