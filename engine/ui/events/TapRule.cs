namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Keeps taps from hitting what the player has not seen yet. Where he has moved the pointer, a tap counts at once.
/// Where something appears or changes under the resting pointer, taps count only when there was time to read it.
/// </summary>
static class TapRule
{
    const double TimeToRead = 0.5;

    /// <summary>
    /// Seconds after a tap in which the next one at the same place may come from habit: a player who knows the way taps
    /// every half to whole second, without looking at what has appeared there.
    /// </summary>
    const double TimeToLookUp = 1.2;

    /// <summary>
    /// The most seconds between the presses of a double click. People who mean two clicks take longer.
    /// </summary>
    const double DoubleClickTime = 0.45;

    /// <summary>The fewest seconds between two taps on a button with <see cref="Button.GoesOn"/>.</summary>
    const double ShortestRepeat = 0.25;

    /// <summary>What lies under the pointer: a control, something that never reacts to taps, or the scene.</summary>
    /// <param name="Object">Null for the scene.</param>
    /// <param name="Says">A hash of what the player has to read there; null while it cannot be seen yet.</param>
    readonly record struct Thing(SceneObject Object, int? Says, bool Answers);

    /// <summary>Where the pointer rests, on what, and from which time on that accepts a tap.</summary>
    static (Vector2 Place, Thing On, double From) _rest;

    /// <summary>The place, the target and the time of the last tap.</summary>
    static (Vector2 Place, Thing On, double Time) _tap;

    static double Now => UiInput.SeenTime;
    static double SinceTap => IsHere(_tap.Place) ? Now - _tap.Time : double.PositiveInfinity;

    /// <summary>
    /// Whether the pointer still rests at this place. A resting hand strays by up to 12 reference units.
    /// </summary>
    static bool IsHere(Vector2 place) => Vector2.Distance(place, _rest.Place) <= 12 * UiSpace.Scale;

    /// <summary>
    /// Whether the player has had time to read a control. Only the one under the resting pointer needs that time.
    /// </summary>
    internal static bool IsRead(SceneObject control) => Now >= _rest.From || control && control != _rest.On.Object;

    internal static bool IsSecondTap => _rest.On.Object == _tap.On.Object && SinceTap <= DoubleClickTime;

    /// <summary>
    /// Remembers a tap. One on something that never reacts, such as the shield over changing windows, does not replace
    /// a recent tap.
    /// </summary>
    internal static void NoteTap(Vector2 hand)
    {
        if (_rest.On.Answers || SinceTap > TimeToLookUp)
            _tap = (hand, _rest.On, Now);
        _rest.Place = hand;
    }

    internal static void Reset() => (_rest, _tap) = (default, (default, default, double.NegativeInfinity));

    internal static void Look(Vector2 hand, SceneObject target)
    {
        // A tap is forgotten if its target has disappeared and never reacted: that target was only in the player's way.
        if (_tap.On is { Answers: false, Object.ActiveInHierarchy: false })
            _tap.Time = double.NegativeInfinity;
        // A destroyed object would otherwise keep its whole scene in memory until the next tap.
        if (_tap.On.Object is { IsAlive: false } && SinceTap > TimeToLookUp)
            _tap.On = default;
        var found = Meet(target);
        if (!IsHere(hand))
            _rest = (hand, found, 0);
        else if (found != _rest.On)
        {
            bool hasStrayed = Meet(UiInput.Frontmost(_rest.Place)) == _rest.On;
            _rest = (hand, found, hasStrayed ? _rest.From : TakenFrom(found));
        }
    }

    /// <summary>
    /// Describes what lies under the pointer. Its hash is null until it has faded in far enough to be seen.
    /// </summary>
    static Thing Meet(SceneObject target)
    {
        var control = UiInput.Control(target);
        int says = control?.Get<Button>() is { Careful: true } button ? button.Says() : 0;
        return new(control ?? target, target is { Graphic.IsSeen: false } ? null : says, control || !target);
    }

    /// <summary>
    /// The time from which something new under the resting pointer accepts taps. A careful button has to be read first;
    /// anything else only ignores the second press of a double click.
    /// </summary>
    static double TakenFrom(Thing found)
    {
        var button = found.Object?.Get<Button>();
        bool isSurprise = found != _tap.On && SinceTap <= TimeToLookUp && button is not { GoesOn: true };
        if (button is { Careful: true })
            return Now + (isSurprise ? TimeToLookUp : TimeToRead);
        return isSurprise ? _tap.Time + DoubleClickTime : 0;
    }

    /// <summary>
    /// Called when the answer to a click has arrived. It may have changed all around the button, so the player gets
    /// time to read.
    /// </summary>
    internal static void NoteAnswer(Button button)
    {
        if (button.Object == _rest.On.Object)
            _rest.From = Math.Max(_rest.From, button.GoesOn ? _tap.Time + ShortestRepeat : Now + TimeToRead);
        // The player has waited for the answer, so his tap counts as if it were made now.
        if (button.Object == _tap.On.Object)
            _tap.Time = Now;
    }
}
