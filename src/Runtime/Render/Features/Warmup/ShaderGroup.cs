namespace SrpEngine.WebGL;

/// <summary>The groups in which shaders are warmed up.</summary>
public enum ShaderGroup { RolePhong = 0, RolePbr = 1, MapPhong = 2, MapPbr = 3, Effect = 4, Other = 5 }
