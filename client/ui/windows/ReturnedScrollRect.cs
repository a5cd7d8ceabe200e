namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A list out of which things are pulled. It lets go when the pointer gets above its pivot, and lies again where it lay if
/// the pull was meant for one of them.
/// </summary>
public sealed class ReturnedScrollRect : ScrollView
{
    /// <summary>Whether the press was on something that can be pulled out.</summary>
    public Func<bool> IsOneMeant { get; set; }

    public override void OnDrag(PointerEvent e)
    {
        if (!Window.ToLocalPoint(e.Position, out var point))
            return;
        if (point.Y <= 0)
        {
            base.OnDrag(e);
        }
        else if (IsOneMeant())
        {
            TakeBack();
        }
        else
        {
            OnEndDrag(e);
            Stop();
        }
    }
}
