namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Ignores taps on something that the player has not seen yet. When a target accepts taps:
/// <list type="bullet">
/// <item>The pointer has moved to it: at once.</item>
/// <item>
/// A careful button (<see cref="Button.Careful"/>) has appeared or changed under the resting pointer: after half a
/// second, in which the player can read it. If he has just tapped on something else there, after 1.2 seconds.
/// </item>
/// <item>Something else has appeared there: at once, but not the second press of a double click.</item>
/// <item>The resting pointer has slipped to a neighbour of the old target: when the old target would have.</item>
/// <item>
/// The result of a click on it has arrived: after half a second. With <see cref="Button.AllowsQuickTaps"/>, a quarter
/// of a second after the tap.
/// </item>
/// </list>
/// </summary>
/// <remarks>
/// For each event, <see cref="UiInput"/> calls <see cref="UpdatePointer"/> first, because all other members use its
/// result. An accepted press becomes the last tap (<see cref="RecordTap"/>), after it was compared with the one before
/// (<see cref="IsDoubleClick"/>).
/// </remarks>
static class TapFilter
{
    const double ReadingSeconds = 0.5;

    /// <summary>
    /// Seconds after a tap during which the next one at the same position may come from habit. Experienced players tap
    /// every 0.5 to 1 seconds, without looking at what has appeared there.
    /// </summary>
    const double HabitTapSeconds = 1.2;

    /// <summary>The maximum time between the presses of a double click. Two separate clicks take longer.</summary>
    const double MaxDoubleClickSeconds = 0.45;

    /// <summary>The minimum time between two taps on a button with <see cref="Button.AllowsQuickTaps"/>.</summary>
    const double MinRepeatSeconds = 0.25;

    /// <summary>The target under the pointer: a control, an object that ignores taps, or the scene.</summary>
    /// <param name="Object">Null for the scene.</param>
    /// <param name="ContentHash">
    /// A hash of what the player can read on a careful button; 0 for other targets. Null while the target is not
    /// visible yet, so that it becomes a new target when it appears.
    /// </param>
    readonly record struct HitTarget(SceneObject Object, int? ContentHash, bool IsControlOrScene);

    /// <summary>Where the pointer rests, the target there, and the time from which the target accepts taps.</summary>
    static (Vector2 Position, HitTarget Target, double AcceptsFrom) _restingPointer;

    /// <summary>The position, the target and the time of the last tap.</summary>
    static (Vector2 Position, HitTarget Target, double Time) _lastTap;

    static double Now => UiInput.VisibleTime;
    static double SecondsSinceLastTapHere =>
        IsNearRestingPointer(_lastTap.Position) ? Now - _lastTap.Time : double.PositiveInfinity;

    /// <summary>Whether the last tap was so recent that the next one may come from habit.</summary>
    static bool IsLastTapRecent => SecondsSinceLastTapHere <= HabitTapSeconds;

    /// <summary>Ignores movements of up to 12 reference units, because a resting hand is never quite still.</summary>
    static bool IsNearRestingPointer(Vector2 position) =>
        Vector2.Distance(position, _restingPointer.Position) <= 12 * UiSpace.Scale;

    /// <summary>False only for a new target under the resting pointer, until the player had time to read it.</summary>
    /// <param name="control">A control, which need not be under the pointer; null for the scene.</param>
    internal static bool HadTimeToRead(SceneObject control)
    {
        bool isUnderPointer = !control || control == _restingPointer.Target.Object;
        return !isUnderPointer || Now >= _restingPointer.AcceptsFrom;
    }

    internal static bool IsDoubleClick =>
        _restingPointer.Target.Object == _lastTap.Target.Object && SecondsSinceLastTapHere <= MaxDoubleClickSeconds;

    /// <summary>
    /// Stores a tap as the last one. If the target ignores taps, like the shield over windows that are changing, the
    /// tap does not replace a recent one.
    /// </summary>
    internal static void RecordTap(Vector2 position)
    {
        if (_restingPointer.Target.IsControlOrScene || !IsLastTapRecent)
            _lastTap = (position, _restingPointer.Target, Now);
        _restingPointer.Position = position; // From now on, the pointer rests here, still on the same target.
    }

    internal static void Reset()
    {
        _restingPointer = default;
        _lastTap = default;
        _lastTap.Time = double.NegativeInfinity;
    }

    internal static void UpdatePointer(Vector2 position, SceneObject target)
    {
        // Forgets the last tap if its target ignored taps and has disappeared, because it was only in the player's way.
        if (_lastTap.Target is { IsControlOrScene: false, Object.ActiveInHierarchy: false })
            _lastTap.Time = double.NegativeInfinity;
        // Releases a destroyed target, which would keep its whole scene in memory until the next tap.
        if (_lastTap.Target.Object is { IsAlive: false } && !IsLastTapRecent)
            _lastTap.Target = default;

        var found = DescribeTarget(target);
        if (!IsNearRestingPointer(position))
            _restingPointer = (position, found, AcceptsFrom: 0);
        else if (found != _restingPointer.Target)
        {
            // If the old target is still at the old position, the pointer has only slipped to a neighbour, which may
            // have appeared together with the old target.
            var targetAtOldPosition = DescribeTarget(UiInput.FindFrontmostObject(_restingPointer.Position));
            bool isNeighbour = targetAtOldPosition == _restingPointer.Target;
            double acceptsFrom = isNeighbour ? _restingPointer.AcceptsFrom : GetTapAcceptTime(found);
            _restingPointer = (position, found, acceptsFrom);
        }
    }

    /// <param name="target">The frontmost object under the pointer; null for the scene.</param>
    static HitTarget DescribeTarget(SceneObject target)
    {
        var control = UiInput.FindControl(target);
        int contentHash = control?.GetComponent<Button>() is { Careful: true } button ? GetContentHash(button) : 0;
        bool isScene = !target;
        bool isVisible = isScene || target.Graphic.IsVisible;
        return new(
            Object: control ?? target,
            ContentHash: isVisible ? contentHash : null,
            IsControlOrScene: control || isScene
        );
    }

    /// <summary>
    /// Returns a hash of what the player can read on the button: its graphics, whether it is enabled, and the subjects
    /// of the components above it (<see cref="IHasSubject"/>). Children with their own canvas, such as tooltips, are
    /// ignored.
    /// </summary>
    static int GetContentHash(Button button)
    {
        var hash = new HashCode();
        hash.Add(button.IsInteractable);
        AddVisibleContent(button.Object, ref hash);

        // The button can look the same and still do something else, for example serve the next customer.
        for (var t = button.Transform; t != null; t = t.Parent)
        {
            foreach (var c in t.Object.Components)
            {
                if (c is IHasSubject owner)
                    hash.Add(owner.Subject);
            }
        }
        return hash.ToHashCode();
    }

    static void AddVisibleContent(SceneObject o, ref HashCode hash)
    {
        if (o.Graphic is { IsActiveAndEnabled: true } graphic)
            hash.Add(graphic.VisibleContent);
        foreach (var child in o.Transform.Children)
            if (child.Object.ActiveSelf && child.Object.GetComponent<Canvas>() == null)
                AddVisibleContent(child.Object, ref hash);
    }

    /// <summary>
    /// Returns the time from which a new target under the resting pointer accepts taps. A careful button must be read
    /// first. Other targets only ignore the second press of a double click.
    /// </summary>
    static double GetTapAcceptTime(HitTarget target)
    {
        var button = target.Object?.GetComponent<Button>();
        bool allowsQuickTaps = button is { AllowsQuickTaps: true };

        // The next tap may still be meant for the old target, so the player gets more time to notice the new one.
        bool mayTapFromHabit = target != _lastTap.Target && IsLastTapRecent && !allowsQuickTaps;
        if (button is { Careful: true })
            return Now + (mayTapFromHabit ? HabitTapSeconds : ReadingSeconds);
        return mayTapFromHabit ? _lastTap.Time + MaxDoubleClickSeconds : 0;
    }

    /// <summary>
    /// Called when the result of a click has arrived. If the pointer still rests on the button, the player gets time to
    /// read again, because other things near it may have changed.
    /// </summary>
    internal static void OnClickAnswered(Button button)
    {
        if (button.Object == _restingPointer.Target.Object)
        {
            double acceptsFrom = button.AllowsQuickTaps ? _lastTap.Time + MinRepeatSeconds : Now + ReadingSeconds;
            _restingPointer.AcceptsFrom = Math.Max(_restingPointer.AcceptsFrom, acceptsFrom);
        }

        // The player had to wait for the result, so from here on, his tap is treated as if it were made now.
        if (button.Object == _lastTap.Target.Object)
            _lastTap.Time = Now;
    }
}
