namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Keeps taps from hitting what the player has not seen yet. Where he has moved the pointer, a tap counts at once.
/// Where something appears or changes under the resting pointer, taps count only when there was time to read it.
/// </summary>
static class TapRule
{
    const double TimeToRead = 0.5;

    /// <summary>Whoever knows the way taps on at one place, every half second to second, before he sees what came there.</summary>
    const double TimeToLookUp = 1.2;

    /// <summary>The most seconds between the presses of a double click; people who mean two clicks take longer.</summary>
    const double DoubleClickTime = 0.45;

    /// <summary>As many lie between two taps where one goes on.</summary>
    const double ShortestRepeat = 0.25;

    /// <summary>What lies under the pointer: a control, something that never reacts to taps, or the scene.</summary>
    /// <param name="Object">Null for the scene.</param>
    /// <param name="Says">A hash of what the player has to read there; null while it cannot be seen yet.</param>
    readonly record struct Thing(SceneObject Object, int? Says, bool Answers);

    /// <summary>Where the hand rests, on what, and from when on that takes a tap.</summary>
    static (Vector2 Place, Thing On, double From) _rest;

    /// <summary>Where the hand last tapped, on what, and when.</summary>
    static (Vector2 Place, Thing On, double Time) _tap;

    static double Now => UiInput.SeenTime;
    static double SinceTap => IsHere(_tap.Place) ? Now - _tap.Time : double.PositiveInfinity;

    /// <summary>A resting hand strays by up to 12 reference units.</summary>
    static bool IsHere(Vector2 place) => Vector2.Distance(place, _rest.Place) <= 12 * UiSpace.Scale;

    /// <summary>Only what lies under the hand has to be read.</summary>
    internal static bool IsRead(SceneObject control) => Now >= _rest.From || control && control != _rest.On.Object;

    internal static bool IsSecondTap => _rest.On.Object == _tap.On.Object && SinceTap <= DoubleClickTime;

    /// <summary>What never answers, such as the shield over windows that change, hides no tap before it.</summary>
    internal static void NoteTap(Vector2 hand)
    {
        if (_rest.On.Answers || SinceTap > TimeToLookUp)
            _tap = (hand, _rest.On, Now);
        _rest.Place = hand;
    }

    internal static void Reset() => (_rest, _tap) = (default, (default, default, double.NegativeInfinity));

    internal static void Look(Vector2 hand, SceneObject target)
    {
        // What has gone without ever answering was only in his way.
        if (_tap.On is { Answers: false, Object.ActiveInHierarchy: false })
            _tap.Time = double.NegativeInfinity;
        // It would keep all of its place in memory until the next tap.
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

    /// <summary>What fades in says nothing until it can be seen.</summary>
    static Thing Meet(SceneObject target)
    {
        var control = UiInput.Control(target);
        int says = control?.Get<Button>() is { Careful: true } button ? button.Says() : 0;
        return new(control ?? target, target is { Graphic.IsSeen: false } ? null : says, control || !target);
    }

    /// <summary>What is not careful only has to know that the second press of a double click is none for it.</summary>
    static double TakenFrom(Thing found)
    {
        var button = found.Object?.Get<Button>();
        bool isSurprise = found != _tap.On && SinceTap <= TimeToLookUp && button is not { GoesOn: true };
        if (button is { Careful: true })
            return Now + (isSurprise ? TimeToLookUp : TimeToRead);
        return isSurprise ? _tap.Time + DoubleClickTime : 0;
    }

    /// <summary>What the server has made of a click may have changed all around the button.</summary>
    internal static void NoteAnswer(Button button)
    {
        if (button.Object == _rest.On.Object)
            _rest.From = Math.Max(_rest.From, button.GoesOn ? _tap.Time + ShortestRepeat : Now + TimeToRead);
        // Until then the player has waited for it, so it is as if he had tapped just now.
        if (button.Object == _tap.On.Object)
            _tap.Time = Now;
    }
}
