using System.Numerics;

namespace Engine;

/// <summary>
/// A list that comes to rest only at certain places, such as its lines or pages. It alone knows them: its scroll view asks for one whenever
/// something scrolls the list, and goes there. A place is the distance by which the list is scrolled from its left or lower end.
/// </summary>
public interface IRestingPlaces
{
    /// <summary>The axis along which the list scrolls: 0 for x, 1 for y.</summary>
    int Axis { get; }

    /// <summary>The place nearest to a distance, or one some steps to the right or upwards from there. It may lie past the list's ends.</summary>
    float RestingPlace(float scrolled, int steps);

    /// <summary>Whether a notch of the wheel always turns one page, whatever the sensitivity of the scroll view.</summary>
    bool ArePages => false;

    /// <summary>Called when the wheel or the keyboard sends the list to a place, for one that goes there in its own way.</summary>
    void TurnTo(float place)
    {
    }
}

// Where such a list stops. Its two ends are places, too.
// - After a drag, a fling or a move by a script: at the nearest place.
// - After a notch of the wheel: at the next one, counted from where the list is going. Parts of a notch add up.
// - After an arrow key: at the nearest one that shows the focused control.
public partial class ScrollRect
{
    /// <summary>How quickly the wheel turns a list, as a fraction of the remaining way in each second.</summary>
    private const float TurnSpeed = 15f;

    /// <summary>Where the content was last put and where it goes from there, at a speed of 0 if a list moves it itself.</summary>
    private (Vector2 From, Vector2 To, float Speed) way;

    /// <summary>The list that snaps in this frame, even if <see cref="Places"/> is a pager on it, and how far it was scrolled then.</summary>
    private (IRestingPlaces? Places, float Speed, Vector2 From) snap;

    private float partOfNotch;

    /// <summary>Where the wheel and the keyboard lead. Null lets the content rest anywhere.</summary>
    public IRestingPlaces? Places { get; set; }

    /// <summary>The distances by which the content is scrolled from its left and lower ends.</summary>
    public Vector2 Scrolled
    {
        get
        {
            if (Content == null)
                return Vector2.Zero;
            var (view, content) = (View.Rect, ContentRect);
            // Content that is too small fills the view as if it had grown about its pivot.
            return view.Min - content.Min + Vector2.Max(view.Size - content.Size, Vector2.Zero) * Content.Pivot;
        }
        set
        {
            // The second time makes up for rounding.
            for (var i = 0; i < 2 && Content != null; i++)
                Content.AnchoredPosition += Scrolled - value;
        }
    }

    /// <summary>Where the content is going. A list that moves it step by step sets this after each one; any other movement ends the way.</summary>
    public Vector2 Destination
    {
        get
        {
            var scrolled = Scrolled;
            if (!scrolled.Equals(way.From))
                return scrolled;
            // The content may have become shorter on its way.
            return Movement == ScrollMovement.Unrestricted ? way.To : Vector2.Clamp(way.To, Vector2.Zero, Vector2.Max(Range, Vector2.Zero));
        }
        set => way = (Scrolled, value, 0f);
    }

    /// <summary>Lets a list go to its nearest place. One that snaps calls this in each frame in which it is neither held nor jumping.</summary>
    public void Snap(IRestingPlaces places, float speed)
    {
        if (speed <= 0f)
            return;
        Places ??= places;
        snap = (places, speed, Scrolled);
        // A game that locks a list by switching its scroll view off doesn't mean to stop it between two places.
        if (!IsActiveAndEnabled)
            StepToRest(Time.UiDeltaTime);
    }

    private float FindPlace(IRestingPlaces places, float scrolled, int steps)
    {
        var place = places.RestingPlace(scrolled, 0);
        // If the nearest place lies ahead, it is the first step.
        if (steps != 0)
            place = places.RestingPlace(scrolled, (place - scrolled) * steps > Tolerance ? steps - Math.Sign(steps) : steps);
        if (Movement == ScrollMovement.Unrestricted)
            return place;
        var end = MathF.Max(Range[places.Axis], 0f);
        return steps == 0 && MathF.Abs(end - scrolled) < MathF.Abs(place - scrolled) ? end : Math.Clamp(place, 0f, end);
    }

    /// <summary>Turns a list by notches of the wheel, to the right or upwards. Touchpads and fine wheels report parts of one.</summary>
    /// <returns>False at the end of the list.</returns>
    private bool Turn(IRestingPlaces places, float notches)
    {
        if (Content == null || (ScrollSensitivity <= 0f && !places.ArePages))
            return false;
        // The way back doesn't begin with the rest of a notch, and ten tenths may come to a little less than a whole.
        partOfNotch = (partOfNotch * notches > 0f ? partOfNotch : 0f) + notches;
        var steps = (int)(partOfNotch + MathF.CopySign(0.001f, notches));
        partOfNotch -= steps;
        var scrolled = Destination[places.Axis];
        var place = FindPlace(places, scrolled, steps != 0 ? steps : Math.Sign(notches));
        var reach = places.ArePages ? place : FindPlace(places, scrolled + steps * ScrollSensitivity, 0);
        if (steps != 0)
            GoTo(places, steps > 0 ? MathF.Max(place, reach) : MathF.Min(place, reach));
        return MathF.Abs(place - scrolled) > Tolerance;
    }

    /// <summary>Sends a list to the nearest of its places in a range.</summary>
    private void Reveal(IRestingPlaces places, float low, float high)
    {
        var place = FindPlace(places, Destination[places.Axis], 0);
        // A place just at its edge will do.
        var inside = Math.Clamp(place, low - 2f * Tolerance, MathF.Max(low, high) + 2f * Tolerance);
        GoTo(places, FindPlace(places, inside, Math.Sign(inside - place)));
    }

    private void GoTo(IRestingPlaces places, float place)
    {
        if (MathF.Abs(place - Destination[places.Axis]) <= Tolerance)
            return;
        way = (Scrolled, Destination.WithElement(places.Axis, place), TurnSpeed);
        Velocity = Vector2.Zero;
        places.TurnTo(place);
    }

    /// <returns>Whether the list is still on its way.</returns>
    private bool StepToRest(float seconds)
    {
        if (snap.Places is null && way.Speed <= 0f)
            return false;
        var (from, to) = (Scrolled, Destination);
        var speed = MathF.Max(to.Equals(from) ? 0f : way.Speed, snap.Speed);
        if (snap.Places is { } places)
            to[places.Axis] = FindPlace(places, to[places.Axis], 0);
        var distance = Vector2.Distance(from, to);
        if (distance <= Tolerance || speed <= 0f)
            return false;
        // It arrives when its speed covers the rest in 0.03 seconds.
        Scrolled = distance <= speed * 0.03f ? to : Vector2.Lerp(from, to, Math.Min(speed * seconds, 1f));
        way = (Scrolled, to, speed);
        return true;
    }
}
