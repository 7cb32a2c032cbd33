using Brennik;

[assembly: ScriptForeignType(typeof(Singleton<TexturePool>), "Brennik.Singleton_Brennik_TexturePool")]
