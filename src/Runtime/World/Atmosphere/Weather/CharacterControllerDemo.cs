using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>Moves its object with W, A, S and D and turns it with I, J, K and L, for looking around a weather scene.</summary>
public sealed class CharacterControllerDemo : Behaviour
{
    public float speed = 2f;

    protected override void OnFrame()
    {
        Transform.EulerAngles += new Vector3(Axis(Key.K, Key.I), Axis(Key.L, Key.J), 0f);
        var forward = (Transform.Forward with { Y = 0f }).Normalized();
        var right = (Transform.Right with { Y = 0f }).Normalized();
        Transform.Position -= (forward * Axis(Key.S, Key.W) + right * Axis(Key.A, Key.D)) * (speed * Time.DeltaTime);
    }

    // The positive key wins while both are held.
    private static float Axis(Key positive, Key negative) => Input.IsDown(positive) ? 1f : Input.IsDown(negative) ? -1f : 0f;
}
