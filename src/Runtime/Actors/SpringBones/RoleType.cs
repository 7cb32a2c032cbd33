/// <summary>The body type of a player character.</summary>
[ScriptType]
public enum RoleType { Man = 0, Woman = 1 }
