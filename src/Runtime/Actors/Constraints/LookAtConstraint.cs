namespace Brennik;

/// <summary>Keeps its object facing a target, after animation.</summary>
public class LookAtConstraint : Behaviour
{
    public Transform? target;

    protected override void OnLateFrame()
    {
        if (target != null)
            Transform.LookAt(target.Position);
    }
}
