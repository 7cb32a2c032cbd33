namespace SrpEngine.Modules;

/// <summary>Is told when an object enters or leaves the main camera's view.</summary>
public interface ICulling
{
    void InVisible();

    void OutVisible();
}
